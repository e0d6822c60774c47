/*
 * Builds the hand of cards in a battle and lets other code reach a card by its hand index. The
 * pictures are loaded at the first frame, CreateHands makes the views, and
 * StartActiveCardsRoutine, which needs those views, fills them with a player's deck and waits for
 * their models. The methods for bad states and barriers find the card through GetCardView and hand
 * the work to its StateView, or do nothing when there is no card. While enabled, the manager also
 * listens for touches.
 */
#include "battle/hand/CardManager.h"

#include <algorithm>

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/BattleData.h"
#include "data/cards/CharaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/touch/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/Bone2DSnapshot.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::CardManager)

namespace Ivra::Scenes::Battle {

using Engine::Routine;
using Engine::SpriteAsset;

void CardManager::OnCreate() {
    for (Engine::SceneObject* anchor : skillTriggerRoot) {
        // Made once for each anchor, in the anchors' order, and hidden until something switches
        // one on.
        SkillTriggers.emplace_back(skillTriggerPrefab.Instantiate(anchor->transform))->gameObject->SetActive(false);
    }
}

void CardManager::OnFirstFrame() {
    const auto load = [](const char* format, const Engine::FormatArguments& which) {
        return Game().battleResources->LoadSprite(Engine::Format(format, which));
    };
    for (int32_t family = 0; family < FrameTypeNum; ++family) {
        for (int32_t id = 0; id < FrameNum; ++id) {
            // The two numbers in the name are also the two array indexes, so the getters below can
            // use a frame family and an id directly.
            kanaFrameSpritesM[family][id] = load("Sprites/Kana/M/kana_frame_{0:0}_{1:0}", {family, id});
            kanaFrameSpritesS[family][id] = load("Sprites/Kana/S/kana_frame_{0:0}_{1:0}", {family, id});
        }
    }
    // Both ends are included and the rarity itself is the index, just as the bounds tests in the
    // getters expect.
    for (int32_t rarity = RarityMin; rarity <= RarityMax; ++rarity) {
        kanaRaritySpritesM[rarity] = load("Sprites/Kana/M/kana_rarity_{0:0}", {rarity});
        kanaRaritySpritesS[rarity] = load("Sprites/Kana/S/kana_rarity_{0:0}", {rarity});
    }
    // Set last, so that whoever sees it true finds the picture tables filled.
    isReady = true;
}

void CardManager::OnEnable() {
    using ZLKIT::Touch::Manager;
    // The callbacks hold a bare pointer to this object, which also serves as the key to take them
    // back. OnDisable therefore has to undo all three registrations.
    Manager::RegisterStart(this, [this](const auto& finger) { OnTouchStart(finger); });
    Manager::RegisterMove(this, [this](const auto& finger) { OnTouchMove(finger); });
    Manager::RegisterRelease(this, [this](const auto& finger) { OnTouchEnd(finger); });
}

void CardManager::OnDisable() {
    using ZLKIT::Touch::Manager;
    Manager::UnRegisterStart(this);
    Manager::UnRegisterMove(this);
    Manager::UnRegisterRelease(this);
}

// Making and showing the hand.

Routine CardManager::CreateHands() {
    // The places exist as null from the start, so GetCardView can be asked for a card that is
    // still being made.
    cardViews_.assign(HandCardNum, nullptr);
    for (int32_t i = 0; i < HandCardNum; ++i) co_await CreateHand(i);
    AssistCardRoot()->SetActive(!Game().isSoloDeck);
    // The assist card starts hidden even when its root is shown; AssistCardEnable brings it out
    // later.
    AssistCardEnable(false);
}

Routine CardManager::CreateHand(int32_t index) {
    Engine::SceneObject* anchor = projectedCardPositions_[index];
    const bool isAssist = index == AssistHandIndex;
    // Filled by the callback through a reference. That works because the routine, and this
    // variable with it, stays alive until the creation has been waited for.
    Engine::Ref<CardView> card;
    co_await ZLKIT::GUI::Manager::CreateAsync(
        [&card](Engine::SceneObject* made) { card = made ? made->GetComponent<CardView>() : nullptr; },
        isAssist ? "Prefabs/Battle/Card_multi" : "Prefabs/Battle/Card", anchor->transform, "Battle");
    if (card) {
        anchor->SetActive(true);
        card->handIndex = index;
        // The studio goes by hand index and must be in place before the setup that follows.
        card->studio = Common::Bone2DSnapshot::GetStudioByIndex(index);
        card->studio->InitCamera();
        if (isAssist) {
            card->SetupAssist();
        } else {
            card->Setup(index);
        }
        // Stored only after the setup, so others do not get a card that is not set up yet. The
        // live effect may still be on its way.
        cardViews_[index] = card;
        if (Game().BattleData->IsLive()) co_await card->SetupLiveEffect();
    }
    // Counts finished attempts, including one that made no card, so it is no proof that a view
    // exists.
    ++Game().CardCreateCnt;
}

void CardManager::StartActiveCardsRoutine(Player* player) {
    // An earlier run is stopped before the counter goes back to 0, so that two routines do not
    // wait on the same count.
    activeCards_.Stop();
    CardsLoadedCnt = 0;
    activeCards_ = StartRoutine(ActiveCards(player));
}

Routine CardManager::ActiveCards(Engine::Ref<Player> player) {
    EachCard([&](CardView& card) {
        // Marks the cards as another player's when the move is not the local player's.
        card.isOtherCard = !player->IsLocalPlayerMove;
        card.ShowCard(player->Deck().GetCardByIndex(card.handIndex));
        card.ResetPosition();
        card.ShowValidAbility(false);
        // The model may be ready only after the manager is gone, so the callback holds a reference
        // and tests it. Each report raises the count that the loop below waits for.
        card.UpdateCharaModel([manager = Engine::Ref<CardManager>(this)](int32_t) {
            if (manager) ++manager->CardsLoadedCnt;
        });
    });
    while (CardsLoadedCnt < SingleHands) co_await Engine::NextFrame{};
    // Comes after the wait, so abilities are checked once the models have been reported.
    UpdateCardViewParts();
}

CardView* CardManager::GetCardView(int32_t handIndex) const {
    // A negative index, one past the end, or any index before CreateHands gives null, which
    // callers must expect.
    return handIndex >= 0 && handIndex < std::ssize(cardViews_) ? cardViews_[handIndex].Get() : nullptr;
}

CardView* CardManager::AssistCardView() const {
    // A quiz has no assist card for callers, whatever the hand holds.
    return Game().BattleData->IsQuiz() ? nullptr : GetCardView(AssistHandIndex);
}

bool CardManager::AppearanceAnimeEnd() const {
    for (int32_t i = 0; i < SingleHands; ++i) {
        const CardView* card = GetCardView(i);
        // A missing card counts as finished, so it cannot hold up whoever waits for the hand. The
        // assist card is asked about separately below.
        if (card && card->IsAppearanceAnime) return false;
    }
    return true;
}

bool CardManager::AssistAppearanceAnimeEnd() const {
    // Only a hand of MultiHands size is asked for its assist card; otherwise the answer is true at
    // once.
    const CardView* card = HandCardNum == MultiHands ? AssistCardView() : nullptr;
    return !card || !card->IsAppearanceAnime;
}

bool CardManager::CheckRunAwayMoving() {
    // Static, so it may be called with no battle running; without a game or a manager the answer
    // is false.
    const GameManager* game = GameManager::Instance();
    const CardManager* manager = game ? game->cardManager.Get() : nullptr;
    return manager &&
           std::ranges::any_of(manager->cardViews_, [](const CardView* c) { return c && c->IsRunAwayMoving(); });
}

void CardManager::AssistCardEnable(bool active) {
    CardView* card = AssistCardView();
    // Without an assist card, as in a quiz, the skill trigger is left alone too.
    if (!card) return;
    card->gameObject->SetActive(active);
    AssistSkillTriggerEnable(active);
}

void CardManager::AssistSkillTriggerEnable(bool active) { assistSkillTrigger->gameObject->SetActive(active); }

void CardManager::UpdateCardViewParts() {
    EachCard([](CardView& card) {
        card.CheckValidAbility();
        card.UpdateKanaExtraAbility();
    });
}

// Pictures.

SpriteAsset CardManager::GetKanaFrameSpriteM(int32_t rarity, int32_t id) const {
    // The rarity only selects the frame family. An id outside the table gives no picture instead
    // of reading past the array.
    return id >= 0 && id < FrameNum ? kanaFrameSpritesM[GetFrameType(rarity)][id] : nullptr;
}
SpriteAsset CardManager::GetKanaFrameSpriteS(int32_t rarity, int32_t id) const {
    return id >= 0 && id < FrameNum ? kanaFrameSpritesS[GetFrameType(rarity)][id] : nullptr;
}
SpriteAsset CardManager::GetKanaRaritySpriteM(int32_t id) const {
    return id >= RarityMin && id <= RarityMax ? kanaRaritySpritesM[id] : nullptr;
}
SpriteAsset CardManager::GetKanaRaritySpriteS(int32_t id) const {
    return id >= RarityMin && id <= RarityMax ? kanaRaritySpritesS[id] : nullptr;
}
SpriteAsset CardManager::GetAttackSkillIconSprite(const Common::SkillData* skill) {
    return skill ? Util::ImageResourceManager::GetLodeadIcon(Util::ItemUtil::GetSkillIconPath(skill)) : nullptr;
}

// Bad states.

void CardManager::AddFriendState(int32_t handIndex, BadStateType type, int32_t level) {
    if (const CardView* card = GetCardView(handIndex)) card->StateView->AddState(type, level);
}

void CardManager::RemoveFriendState(int32_t handIndex, BadStateType type, float delay) {
    CardView* card = GetCardView(handIndex);
    if (!card) return;
    // The state goes at once; the delay holds back only the animation.
    card->StateView->RemoveState(type);
    PlayRecoverStateAnim(card, delay);
}

void CardManager::RemoveFriendStateAll(int32_t handIndex) {
    if (const CardView* card = GetCardView(handIndex)) card->StateView->RemoveStateAll();
}

const CardStateView::States* CardManager::FriendStateTurn(int32_t handIndex) {
    const CardView* card = GetCardView(handIndex);
    // Points into the card's StateView, so it must not be kept longer than the card. Null means no
    // card, which is different from a card without states.
    return card ? &card->StateView->StateTurn() : nullptr;
}

void CardManager::PlayRecoverStateAnim(CardView* card, float delay) { StartRoutine(RecoverState(card, delay)); }

Routine CardManager::RecoverState(Engine::Ref<CardView> card, float delay) {
    if (delay > 0) co_await Engine::Seconds{delay};
    // The card may have been destroyed during the delay.
    if (card) card->PlayRecoverStateAnim();
}

void CardManager::PlayBarrierActiveAnim(int32_t handIndex, const std::string& txt, bool isBarrier, bool isLocalPlayer) {
    using enum Common::BuffCategory;
    CardView* card = GetCardView(handIndex);
    if (!card) return;
    // Without a barrier only the text is shown, and neither icon nor effect is touched.
    if (!isBarrier) return card->StateView->PlayRegistAnim(txt);
    if (isLocalPlayer) {
        card->StateView->PlayBarrierActiveAnim(txt);
        // Runs on its own, so the caller does not wait for the barrier to go.
        StartRoutine(EndBarrier(card));
    }
    card->StateView->PlayBarrierActiveAnimOnce(txt);
    // The icon is updated first, because the effect needs to know whether it changed.
    const bool hasChanged = card->UpdateBuffIcon(BarrierBadStatus, false, false, false);
    card->UpdateBuffEffect(BarrierBadStatus, hasChanged, isLocalPlayer, isLocalPlayer);
}

Routine CardManager::EndBarrier(Engine::Ref<CardView> card) {
    // Leaves the barrier visible for 0.7 seconds before its effect is taken away.
    co_await Engine::Seconds{0.7f};
    if (card) card->DestroyCardBuffEffect(Common::BuffCategory::BarrierBadStatus, false);
}

Engine::SceneObject* CardManager::PlayBarrierIdleAnim(int32_t handIndex, Common::BuffCategory type,
                                                      int32_t subCategory) {
    const CardView* card = GetCardView(handIndex);
    return card ? card->StateView->PlayBarrierIdleAnim(type, subCategory) : nullptr;
}

void CardManager::DestroyBarrier(int32_t handIndex) {
    if (const CardView* card = GetCardView(handIndex)) card->StateView->DestroyBarrier();
}

}  // namespace Ivra::Scenes::Battle
