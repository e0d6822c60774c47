#include "battle/flow/TurnEffects.h"

#include <algorithm>
#include <utility>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/BadStatusUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleCameraController.h"
#include "battle/view/EffectManager.h"
#include "battle/view/common/InformationCommonView.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CharaData.h"
#include "engine/assets/Resources.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

// `Common` alone is the battle's own set of views here.
using Engine::Routine;
using Scenes::Common::AbilityAffect;
using Scenes::Common::AbilityType;
using Scenes::Common::AffectTarget;
using Scenes::Common::CharaData;
using Scenes::Common::GetAbilityFlags;

namespace {

Routine PlayBadStatusEffect(int32_t count, BadStateType type, std::string effect) {
    UiView().DispBadStatusCount(count, type);
    if (effect.empty()) co_return;
    Game().effectManager->Start(Engine::Resources::LoadTemplate(effect), nullptr);
    co_await Engine::Seconds{1};
}

// Poison and burning: what all who suffer from it lose together.
Routine TakeBadStatusDamage(BadStateType type) {
    int64_t total = 0;
    const int32_t count = BadStatusUtil::GetBadStatusCount(type, total);
    if (total <= 0) co_return;
    co_await PlayBadStatusEffect(count, type, BadStatusUtil::GetBadStatusDamageEffectPrefab(type));
    BattleCameraController::Vibration();
    Party().TakeDamage(total, true);
    SePlayer::Play(Sound::BATTLE::SE_ATTACK);
}

// Debilitation takes a part of the maximum away for as long as somebody suffers from it, and never all of it.
Routine ExecDebilitation() {
    constexpr BadStateType kType = BadStateType::Debilitation;
    PlayerManager& party = Party();
    int64_t total = 0;
    const int32_t count = BadStatusUtil::GetBadStatusCount(kType, total);
    total = std::min(total, party.Hp().MaxHp() - 1);
    if (party.Hp().DebilitationVal <= 0 && total <= 0) co_return;
    party.StartRoutine(PlayBadStatusEffect(count, kType,
                                           total != 0 ? BadStatusUtil::GetBadStatusDamageEffectPrefab(kType)
                                                      : BadStatusUtil::GetBadStatusHealEffectPrefab(kType)));
    co_await party.TakeDebilitation(total);
}

// A turn has passed for the states of a card in the hand; those that are over go.
void EndBadStates(int32_t hand, const std::shared_ptr<CharaData>& card) {
    CardView* view = Game().cardManager->GetCardView(hand);
    if (!view) return;
    view->StateView->SetupState(card);  // the card's own turns count, whatever was shown meanwhile
    const CardStateView::States& left = *Game().cardManager->FriendStateTurn(hand);
    for (int32_t n = 0; n < static_cast<int32_t>(BadStateType::TypeNum); ++n) {
        const auto type = static_cast<BadStateType>(n);
        if (!card->BadStatus.IsAffectValidated(type) || left.contains(type)) continue;
        card->RemoveBadState(type);
        view->ShowRecovered(type);
    }
}

// Pays the enemies back what they did to the cards of this turn.
Routine ExecDragonOverDrive(Attackers placed, std::shared_ptr<AbilityAffect> affect, AttackerPtr owner, bool isQuiz) {
    const bool isForAll = affect->target == AffectTarget::FriendAll;
    Attackers practitioners;
    if (isForAll && (isQuiz || !owner)) {
        for (const auto& attacker : placed) {
            const auto& card = attacker->charaData;
            if (!card || (!isQuiz && card->IsAssistChara())) continue;
            if (AbilityController::CheckAbilityTarget(*affect, *card)) practitioners.push_back(attacker);
        }
    } else if (owner) {
        practitioners.push_back(owner);
    }
    int64_t total = 0;
    for (const auto& attacker : practitioners) total += attacker->Damaged;
    total = std::min(total, Party().Hp().MaxHp() - 1);
    if (total <= 0) co_return;

    if (isQuiz && isForAll) {
        co_await Common::InformationCommonView::ShowInformation(
            ZLKIT::Text::Manager::GetText("battle_dragon_over_drive"), UiView().InformationTextPos(), 1);
    }
    const auto words = Game().Words();
    for (const auto& attacker : practitioners) {
        Word& word = *words[attacker->wordIndex];
        if (!IsHighQuality()) {
            word.KanaactionDecide();
            continue;
        }
        word.wordChara->PlayAtkSkill();
        while (!word.wordChara->isPlayEnd) co_await Engine::NextFrame{};
    }
    co_await Party().ActivePlayer()->ExecUnattributedDamage(total * affect->reflectValue, practitioners,
                                                            affect->effectName);
}

Routine ExecDragonOverDrives(Attackers placed, std::vector<std::shared_ptr<AbilityAffect>> affects, AttackerPtr owner,
                             bool isQuiz) {
    for (const auto& affect : affects) {
        if (!affect || affect->type != AbilityType::DragonOverDrive) continue;
        co_await ExecDragonOverDrive(placed, affect, owner, isQuiz);
    }
}

}  // namespace

Routine TurnEffects::ExecBadStatus() {
    if (!std::exchange(Game().isExecutedEntryCardBadStatus, true)) co_await TakeBadStatusDamage(BadStateType::Burning);
}

Routine TurnEffects::TurnBadStatusProc(Attackers placed) {
    co_await ExecDebilitation();
    co_await TakeBadStatusDamage(BadStateType::Poison);
    for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
        if (const auto card = Party().ActivePlayer()->Deck().GetHandCards(hand)) EndBadStates(hand, card);
    }
    for (const auto& attacker : placed) {
        if (attacker->charaData) attacker->charaData->RemoveBadStateAll();
    }
}

// The leader's ability strikes on behalf of all, those of the placed cards on their own behalf.
Routine TurnEffects::TurnEndDamageProc(Attackers placed, bool isQuiz) {
    const Engine::Ref<Player> player = Party().ActivePlayer();
    if (!player) co_return;
    const auto leader = player->Deck().leader;
    if (leader && leader->leaderAbility) {
        co_await ExecDragonOverDrives(placed, leader->leaderAbility->abilityAffect(), nullptr, isQuiz);
    }
    for (const auto& attacker : placed) {
        const auto card = attacker->charaData;
        if (!card) continue;
        if (!isQuiz && card->IsAssistChara()) {
            if (const auto ability = Party().GetRelationLeaderAbility(attacker.get())) {
                co_await ExecDragonOverDrives(placed, ability->abilityAffect(), attacker, isQuiz);
            }
        }
        co_await ExecDragonOverDrives(
            placed, card->GetReleasedAbilityAffects(AbilityType::DragonOverDrive, GetAbilityFlags::LimitBonus),
            attacker, isQuiz);
    }
}

}  // namespace Ivra::Scenes::Battle
