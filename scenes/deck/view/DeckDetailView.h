#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "data/store/model/DeckData.h"
#include "engine/object/Component.h"
#include "engine/object/Routine.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

// One page of a deck view: the cards of one deck in their twelve places.
class DeckDetailView : public Engine::Component {
public:
    using CardEvent = std::function<void(const DeckCardData&)>;
    template <class T>
    using Each = std::array<Engine::Ref<T>, DeckData::MAX_CARD_NUM>;

    Each<Engine::SceneObject> objDeckIconFrameList;  // the icons are made below these
    Each<Engine::SceneObject> objEmptyIconList;
    Each<Engine::SceneObject> objEmptyTextList;  // "put one here", on the first empty place
    RECORD(DeckDetailView, objDeckIconFrameList, objEmptyIconList, objEmptyTextList)

    // `ready` is called once, when all icons are there.
    static DeckDetailView* Create(int32_t deckNo, CardEvent press, CardEvent longPress,
                                  std::function<void()> ready = {});

    int32_t DeckNo() const { return deckNo; }
    void SetDeckNo(int32_t no) { deckNo = no; }
    const std::shared_ptr<DeckData>& Deck() const { return deckData; }

    // Shows the player's deck of this page's number, or the cards of the given one.
    void updateDeckDetailView(const DeckData* deck, const std::function<void()>& completion = {});
    void SetCardData(std::shared_ptr<CardData> card, size_t slot);
    void switchBlankView(bool status);
    void updateDeckParamType(CharaParamPart::ParamType type);
    // Greys out what the player doesn't have, in whatever form.
    void UserCardByDeckParamType();
    void SetActive(const CardData* card, bool isActive);
    void SetCheckMark(const CardData* card, size_t slot, bool isChecked);
    void playLeaderAbilityTargetEffect();
    void resetLeaderAbilityTargetEffect();
    // Takes away what other screens have put on the icons.
    void deleteAddParts();

    std::shared_ptr<CharaData> getDeckLeader() const;
    CharaIconView* getDeckCard(size_t slot) const { return charaIconViewList.at(slot); }
    int32_t getHp() const { return deckData ? deckData->hpSum() : 0; }
    std::string getLeaderSkillName() const;
    bool IsLeaderAbilityActive() const { return deckData && deckData->IsLeaderAbilityActive(); }
    bool HasLeaderAbility() const { return deckData && deckData->HasLeaderAbility(); }

protected:
    void OnFrame() override;

private:
    void ViewSetup(std::function<void()> ready);
    Engine::Routine CreateIcon(size_t slot, std::shared_ptr<std::function<void()>> ready);
    void Report(const CardEvent& event, const CharaIconView& icon) const;

    int32_t deckNo = 0;
    CardEvent onClickIcon, onLongClickIcon;
    std::shared_ptr<DeckData> deckData;
    Each<CharaIconView> charaIconViewList;
    int32_t isCardViewCreate = 0;  // icons that are still being made
    Util::IDataRepository* repository = nullptr;
};

}  // namespace Ivra::Scenes::Common
