// What bad states and abilities do to hit points at fixed points of the turn.

#include <algorithm>

#include "assets/sound/SePlayer.h"
#include "battle/damage/AbilityController.h"
#include "battle/damage/BadStatusUtil.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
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
using Scenes::Common::AbilityAffect;
using Scenes::Common::AbilityType;
using Scenes::Common::AffectTarget;
using Scenes::Common::CharaData;
using Scenes::Common::GetAbilityFlags;

Engine::Routine Control::TurnBadStatusProc() {
    co_await ExecDebilitation();
    co_await ExecPoison();
    for (int32_t hand = 0; hand < CardManager::SingleHands; ++hand) {
        if (const auto card = Party().ActivePlayer()->Deck().GetHandCards(hand)) EndBadStates(hand, card);
    }
    for (const auto& attacker : setPlayerList) {
        if (attacker->charaData) attacker->charaData->RemoveBadStateAll();
    }
}

// A turn has passed for the states of a card in the hand; those that are over go.
void Control::EndBadStates(int32_t hand, const std::shared_ptr<CharaData>& card) {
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

// Debilitation takes a part of the maximum away for as long as somebody suffers from it, and never all of it.
Engine::Routine Control::ExecDebilitation() {
    PlayerManager& party = Party();
    int64_t total = 0;
    const int32_t count = BadStatusUtil::GetBadStatusCount(BadStateType::Debilitation, total);
    total = std::min(total, party.Hp().MaxHp() - 1);
    const int64_t current = party.Hp().DebilitationVal;
    if (current <= 0 && total <= 0) co_return;
    StartRoutine(PlayBadStatusEffect(count, BadStateType::Debilitation,
                                     total != 0
                                         ? BadStatusUtil::GetBadStatusDamageEffectPrefab(BadStateType::Debilitation)
                                         : BadStatusUtil::GetBadStatusHealEffectPrefab(BadStateType::Debilitation)));
    co_await party.TakeDebilitation(total);
}

Engine::Routine Control::ExecPoison() {
    int64_t total = 0;
    const int32_t count = BadStatusUtil::GetBadStatusCount(BadStateType::Poison, total);
    if (total > 0) co_await TakeBadStatusDamage(count, total, BadStateType::Poison);
}

Engine::Routine Control::ExecBadStatus() {
    if (std::exchange(isExecutedEntryCardBadStatus, true)) co_return;
    co_await ExecBurning();
}

Engine::Routine Control::ExecBurning() {
    int64_t total = 0;
    const int32_t count = BadStatusUtil::GetBadStatusCount(BadStateType::Burning, total);
    if (total > 0) co_await TakeBadStatusDamage(count, total, BadStateType::Burning);
}

Engine::Routine Control::TakeBadStatusDamage(int32_t count, int64_t damage, BadStateType type) {
    co_await PlayBadStatusEffect(count, type, BadStatusUtil::GetBadStatusDamageEffectPrefab(type));
    BattleCameraController::Vibration();
    Party().TakeDamage(damage, true);
    SePlayer::Play(Sound::BATTLE::SE_ATTACK);
}

Engine::Routine Control::PlayBadStatusEffect(int32_t count, BadStateType type, std::string effect) {
    UiView().DispBadStatusCount(count, type);
    if (effect.empty()) co_return;
    Game().effectManager->Start(Engine::Resources::LoadTemplate(effect), nullptr);
    co_await Engine::Seconds{1};
}

Engine::Routine Control::TurnEndDamageProc() { return TurnEndDamage(false); }
Engine::Routine Control::TurnEndDamageProc_Quiz() { return TurnEndDamage(true); }

// The leader's ability strikes on behalf of all, those of the placed cards on their own behalf.
Engine::Routine Control::TurnEndDamage(bool isQuiz) {
    const Engine::Ref<Battle::Player> player = Party().ActivePlayer();
    if (!player) co_return;
    const auto leader = player->Deck().leader;
    if (leader && leader->leaderAbility) {
        co_await ExecDragonOverDrive(leader->leaderAbility->abilityAffect(), nullptr, player, isQuiz);
    }
    const Attackers placed = setPlayerList;
    for (const auto& attacker : placed) {
        const auto card = attacker->charaData;
        if (!card) continue;
        if (!isQuiz && card->IsAssistChara()) {
            if (const auto ability = Party().GetRelationLeaderAbility(attacker.get())) {
                co_await ExecDragonOverDrive(ability->abilityAffect(), attacker, player, isQuiz);
            }
        }
        co_await ExecDragonOverDrive(
            card->GetReleasedAbilityAffects(AbilityType::DragonOverDrive, GetAbilityFlags::LimitBonus), attacker,
            player, isQuiz);
    }
}

Engine::Routine Control::ExecDragonOverDrive(Affects affects, AttackerPtr owner, Engine::Ref<Battle::Player> player,
                                             bool isQuiz) {
    for (const auto& affect : affects) {
        if (affect && affect->type == AbilityType::DragonOverDrive) {
            co_await ExecDragonOverDrive(affect, owner, player, isQuiz);
        }
    }
}

// Pays the enemies back what they did to the cards of this turn.
Engine::Routine Control::ExecDragonOverDrive(std::shared_ptr<AbilityAffect> affect, AttackerPtr owner,
                                             Engine::Ref<Battle::Player> player, bool isQuiz) {
    const bool isForAll = affect->target == AffectTarget::FriendAll;
    Attackers practitioners;
    if (isForAll && (isQuiz || !owner)) {
        for (const auto& attacker : setPlayerList) {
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
    co_await player->ExecUnattributedDamage(total * affect->reflectValue, practitioners, affect->effectName);
}

}  // namespace Ivra::Scenes::Battle
