#pragma once

#include <array>
#include <cstdint>
#include <functional>

#include "data/store/model/DeckData.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberPosChange.h"
#include "widgets/CharaParamPart.h"

namespace Ivra {
struct UserProperty;
}

namespace Ivra::Scenes::Common {

class CharaIconView;

// One of the four seats of a quest's room: who sits there, his strength or his deck, and what he is doing.
class MultiDeckMemberView : public Engine::Component {
public:
    MEMBER_ENUM(InfoMode, Detail, Deck)

    Engine::Ref<IVKT::Scene::UI::LongPressEvent> btnEvent;  // above the whole seat
    Engine::Ref<Engine::SceneObject> objWanted, objLoading, objPlayer, objPlayerDetail, objPlayerDeck, objHost;
    Engine::Ref<Engine::Transform> tranLeader;
    std::array<Engine::Ref<Engine::Transform>, DeckData::MAX_CARD_NUM> transIcons;
    Engine::Ref<Engine::Text> txtPlayerName, txtDan, txtHP, txtATK, txtStatus;
    Engine::Ref<Engine::Image> imgDan, imgStatus;
    Engine::Ref<Engine::Image> objFukidashi;  // a balloon with a stamp
    Engine::Ref<Engine::Image> posStamp;
    Engine::Ref<MultiDeckMemberPosChange> multiDeckMemberPosChange;
    RECORD(MultiDeckMemberView, btnEvent, objWanted, objLoading, objPlayer, objPlayerDetail, objPlayerDeck, objHost,
           tranLeader, transIcons, txtPlayerName, txtDan, txtHP, txtATK, txtStatus, imgDan, imgStatus, objFukidashi,
           posStamp, multiDeckMemberPosChange)

    std::function<void()> onClickDeck;
    std::function<void(const std::shared_ptr<CardData>& leader)> onLongClickIcon;

    void loading();  // somebody is coming
    void SetDeckData(const std::shared_ptr<UserProperty>& member);
    void Clear();                                                                                   // the seat is free
    const std::shared_ptr<UserProperty>& PlayerUserProperty() const { return playerUserProperty; }  // nullptr: free
    int32_t totalHp() const { return totalHp_; }                                                    // of his deck
    void ChangeMode(InfoMode mode);
    void SetPlayerStatus(int32_t status);
    // An empty path takes the stamp away.
    void SetStamp(const std::string& picture);

    // While seats are being changed: the seat where who is shown here sits until then.
    int32_t PosChangeOriginalIndex = 0;
    void SetActivePosChange(bool isActive) { multiDeckMemberPosChange->SetActive(isActive); }
    void SetNormalPosChange() { multiDeckMemberPosChange->SetMode(MultiDeckMemberPosChange::Mode::Normal); }
    void SetSelectedPosChange() { multiDeckMemberPosChange->SetMode(MultiDeckMemberPosChange::Mode::Selected); }
    // Covers the seat; `event` shows who sits there from now on. Nobody can tap it meanwhile.
    void MovePosChange(std::function<void()> event) { multiDeckMemberPosChange->Trasition(std::move(event)); }

    static int32_t GetDeckAtk(const DeckData& deck);

protected:
    void OnCreate() override;

private:
    void OnClickDeck();
    void OnLongClick();
    void ShowOnly(const Engine::SceneObject* look);
    static void ShowIcon(Engine::Ref<CharaIconView>& icon, Engine::Transform* place,
                         const std::shared_ptr<CardData>& card, CharaParamPart::ParamType panel);

    std::shared_ptr<UserProperty> playerUserProperty;
    Engine::Ref<CharaIconView> leaderIcon;
    std::array<Engine::Ref<CharaIconView>, DeckData::MAX_CARD_NUM> iconViews_;  // made when the deck is first looked at
    int32_t totalHp_ = 0;
    InfoMode mode_ = InfoMode::Detail;
};

}  // namespace Ivra::Scenes::Common
