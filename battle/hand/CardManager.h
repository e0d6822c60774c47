#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "battle/hand/CardSkillTrigger.h"
#include "battle/hand/CardStateView.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "framework/core/touch/Info.h"

namespace Ivra::Scenes::Common {
class CharaData;
class SkillData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

class CardView;
class Player;
class Word;

// The hand: it shows the cards of one player and turns touches into moves. A finger picks a card up and drops it onto a
// free letter slot; a tap on a card's letter offers its other letters, a tap on its figure tells about its skill.
//
// What a placement does is not decided here: a drop goes to GameManager::OnSetCard. A card that isn't taken there
// returns to its place in the hand.
class CardManager : public Engine::Component {
public:
    // Places in the hand: a player's own cards, and in shared battles an assist card behind them. Loops over own cards
    // end at SingleHands, loops over all at HandCardNum.
    static constexpr int32_t SingleHands = 4;
    static constexpr int32_t MultiHands = 5;
    static constexpr int32_t AssistHandIndex = 4;
    static inline int32_t HandCardNum = SingleHands;  // of this battle

    // The frames of letters, by the card's rarity and the letter's element.
    static constexpr int32_t FrameTypeNum = 2;
    static constexpr int32_t FrameNum = 8;
    static constexpr int32_t RarityMin = 1;
    static constexpr int32_t RarityMax = 7;

    static constexpr float MoveStartRange = 10;  // pixels on each axis: a shorter way is a tap

    bool IsReady() const { return isReady; }  // the frames are loaded

    // Makes the views of all places.
    Engine::Routine CreateHands();
    // Shows a player's cards. It goes on over some frames; CardsLoadedCnt counts the figures that are there.
    void StartActiveCardsRoutine(Player* player);
    int32_t CardsLoadedCnt = 0;

    // By the place in the hand; empty until CreateHands has made them.
    const std::vector<Engine::Ref<CardView>>& cardViews() const { return cardViews_; }
    CardView* GetCardView(int32_t handIndex) const;  // nullptr when there is none
    CardView* AssistCardView() const;                // nullptr in quiz battles
    Engine::SceneObject* AssistCardRoot() const { return projectedCardPositions_[AssistHandIndex]; }
    std::vector<Engine::Ref<CardSkillTrigger>> SkillTriggers;
    CardSkillTrigger* AssistSkillTrigger() const { return assistSkillTrigger; }

    // The cards have come into the hand.
    bool AppearanceAnimeEnd() const;
    bool AssistAppearanceAnimeEnd() const;
    // A card is running away; nothing else may be placed until it has.
    static bool CheckRunAwayMoving();
    void AssistCardEnable(bool active);
    void AssistSkillTriggerEnable(bool active);
    // The marks that depend on what lies on the slots.
    void UpdateCardViewParts();

    // What the player holds.
    int32_t ReserveCardIndex() const { return selectedCardIndex; }  // -1: nothing
    Engine::Ref<Word> currentWord;                                  // the slot that the held card aims at
    int32_t OptionCardId = -1;                                      // whose letters are offered
    void OnTouchStart(const ZLKIT::Touch::Info& finger);
    void OnTouchMove(const ZLKIT::Touch::Info& finger);
    void OnTouchEnd(const ZLKIT::Touch::Info& finger);
    // The row has taken the card.
    void OnSetCard(int32_t index);
    // The held card goes back, unless it was placed.
    void ResetCollision(bool isClearSelect, bool isSetCard);
    // Where cards may be carried, as the screen is now.
    void ResetDragArea();

    // Offers the card's other letters; false when it has none, or this isn't the time. In quiz battles the letter is
    // chosen in a dialog, which doesn't count.
    bool OpenKanaOptionWindow(int32_t index);
    bool CheckOptionCollision(Engine::Vector2 screenPoint) const;
    bool CanOpenKanaWindow() const;
    void TutorialWordSetChack();

    Engine::SpriteAsset GetKanaFrameSpriteM(int32_t rarity, int32_t id) const;
    Engine::SpriteAsset GetKanaFrameSpriteS(int32_t rarity, int32_t id) const;
    static int32_t GetFrameType(int32_t rarity) { return rarity > 4 ? 1 : 0; }
    Engine::SpriteAsset GetKanaRaritySpriteM(int32_t id) const;
    Engine::SpriteAsset GetKanaRaritySpriteS(int32_t id) const;
    static Engine::SpriteAsset GetAttackSkillIconSprite(const Common::SkillData* skill);

    // The bad states that a card shows. A place without a view shows none.
    void AddFriendState(int32_t handIndex, BadStateType type, int32_t level);
    void RemoveFriendState(int32_t handIndex, BadStateType type, float delay);
    void RemoveFriendStateAll(int32_t handIndex);
    // One turn has passed; the states that are left, or nullptr.
    const CardStateView::States* FriendStateTurn(int32_t handIndex);
    void PlayRecoverStateAnim(CardView* card, float delay);
    // `txt` names the state that a barrier has blocked, or else the card has resisted.
    void PlayBarrierActiveAnim(int32_t handIndex, const std::string& txt, bool isBarrier, bool isLocalPlayer);
    Engine::SceneObject* PlayBarrierIdleAnim(int32_t handIndex, Common::BuffCategory type, int32_t subCategory);
    void DestroyBarrier(int32_t handIndex);

protected:
    void OnCreate() override;
    void OnFirstFrame() override;
    void OnEnable() override;
    void OnFrame() override;
    void OnDisable() override;

    std::array<Engine::Ref<Engine::SceneObject>, MultiHands> projectedCardPositions_;
    Engine::Ref<Engine::SceneObject> DragAreaObject;
    Engine::Ref<Engine::SceneObject> DragOptionAreaObject;
    Engine::TemplateOf<CardSkillTrigger> skillTriggerPrefab;
    std::array<Engine::Ref<Engine::SceneObject>, SingleHands> skillTriggerRoot;
    Engine::Ref<CardSkillTrigger> assistSkillTrigger;

public:
    RECORD(CardManager, projectedCardPositions_, DragAreaObject, DragOptionAreaObject, skillTriggerPrefab,
           skillTriggerRoot, assistSkillTrigger)

private:
    using Frames = std::array<std::array<Engine::SpriteAsset, FrameNum>, FrameTypeNum>;
    using Rarities = std::array<Engine::SpriteAsset, RarityMax + 1>;

    Engine::Routine CreateHand(int32_t index);
    Engine::Routine ActiveCards(Engine::Ref<Player> player);
    template <class Do>
    void EachCard(const Do& act) const {
        for (int32_t i = 0; i < HandCardNum; ++i) {
            if (CardView* card = GetCardView(i)) act(*card);
        }
    }

    static bool IsOpenOtherWindow();
    static bool IsLocked();
    static Engine::Vector3 WorldPoint(const ZLKIT::Touch::Info& finger);
    static bool IsHit(const ZLKIT::Touch::Info& finger, const Engine::SceneObject* object);
    static bool IsSelectEquipIcon(const ZLKIT::Touch::Info& finger);
    static Player* ShownPlayer();
    void PutHandBack(int32_t exceptIndex = -1);
    void InspectOnly(const ZLKIT::Touch::Info& finger);
    void RememberEarlyTouch(const ZLKIT::Touch::Info& finger);
    void SelectKana(const ZLKIT::Touch::Info& finger);
    static void PickUp(CardView& card, const ZLKIT::Touch::Info& finger);
    void SelectChara();
    static void SelectEquip();
    void Tap(CardView& card);
    void Drop(CardView& card);
    static void ShowTutorialHighlight(CardView& card);
    void DragCancel();
    static void CancelReservations(const Word& word);
    void PutBackIfLost();
    void SetDefaultPriorityAll();
    void TouchKanaOption(const ZLKIT::Touch::Info& finger);
    void ChooseKana(int32_t option, CardView& card, const ZLKIT::Touch::Info& finger);
    void OpenQuizKanaSelect(CardView& card);
    static Engine::Routine RecoverState(Engine::Ref<CardView> card, float delay);
    static Engine::Routine EndBarrier(Engine::Ref<CardView> card);

    // A card was taken while the row was still busy with the one before.
    struct EarlyTouch {
        std::shared_ptr<Common::CharaData> card;
        int32_t turn = 0;
        ZLKIT::Touch::Info start;
        std::optional<ZLKIT::Touch::Info> end;  // it was dropped, too
    };

    bool isReady = false;
    Frames kanaFrameSpritesM, kanaFrameSpritesS;
    Rarities kanaRaritySpritesM, kanaRaritySpritesS;
    std::vector<Engine::Ref<CardView>> cardViews_;
    Engine::RoutineHandle activeCards_;

    Engine::Rect dragAreaRect;  // in the world
    int32_t selectedCardIndex = -1;
    bool isKanaOptionOperate = false;  // the touch belongs to the window of letters
    bool isDragKanaOption = false;     // the held card was taken from there
    bool isQuizKanaSelectOpen = false;
    std::optional<EarlyTouch> earlyTouch_;
};

}  // namespace Ivra::Scenes::Battle
