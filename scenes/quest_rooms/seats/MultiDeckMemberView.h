#pragma once

#include <array>
#include <cstdint>
#include <functional>

#include "data/store/model/DeckData.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "scenes/quest_rooms/seats/MultiDeckMemberPosChange.h"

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
    Engine::Ref<Engine::SceneObject> objWanted, objPlayer, objPlayerDetail, objPlayerDeck, objHost;
    Engine::Ref<Engine::Transform> tranLeader;
    std::array<Engine::Ref<Engine::Transform>, DeckData::MAX_CARD_NUM> transIcons;
    Engine::Ref<Engine::Text> txtPlayerName, txtDan, txtHP, txtATK, txtStatus;
    Engine::Ref<Engine::Image> imgDan, imgStatus;
    Engine::Ref<Engine::SceneObject> objFukidashi;  // a balloon with a stamp
    Engine::Ref<Engine::Image> posStamp;
    Engine::Ref<MultiDeckMemberPosChange> multiDeckMemberPosChange;
    RECORD(MultiDeckMemberView, btnEvent, objWanted, objPlayer, objPlayerDetail, objPlayerDeck, objHost, tranLeader,
           transIcons, txtPlayerName, txtDan, txtHP, txtATK, txtStatus, imgDan, imgStatus, objFukidashi, posStamp,
           multiDeckMemberPosChange)

    std::function<void()> onClickDeck;
    std::function<void(const std::shared_ptr<CardData>& leader)> onLongClickIcon;

    void SetDeckData(const UserProperty& member);
    void Clear();  // the seat is free
    void ChangeMode(InfoMode mode);
    void SetPlayerStatus(int32_t status);
    // An empty path takes the stamp away.
    void ShowStamp(const std::string& picture);

    static int32_t GetDeckAtk(const DeckData& deck);

protected:
    void OnCreate() override;

private:
    static void ShowIcon(Engine::Ref<CharaIconView>& icon, Engine::Transform* place,
                         const std::shared_ptr<CardData>& card);

    Engine::Ref<CharaIconView> leaderIcon_;
    std::array<Engine::Ref<CharaIconView>, DeckData::MAX_CARD_NUM> iconViews_;  // made when the deck is first looked at
    std::shared_ptr<DeckData> deck_;
    InfoMode mode_ = InfoMode::Detail;
};

}  // namespace Ivra::Scenes::Common
