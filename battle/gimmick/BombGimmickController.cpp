/*
 * Runs a bomb from its laying to its end. Laying it sets the number of missing words and the turns
 * left, then puts up the caution that shows both. OnCheckWord notes the words that may count, and
 * OnShowComboOne uses them up through CountDown. OnPlayerPreAttack pays out once no word is
 * missing; OnGimmickInvoke takes off a turn and sets the bomb off at 0. The subclasses decide
 * which words are noted, when a shown word counts, and how the condition reads.
 */
#include "battle/gimmick/BombGimmickController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/BombTypeView.h"
#include "data/cards/CharaData.h"
#include "data/store/IDataRepository.h"
#include "framework/ui/text/Manager.h"
#include "words/facts/SkillTriggerData.h"
#include "words/facts/WordCheckResult.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick {

using Engine::Ref;
using Engine::Routine;
using Engine::Seconds;
using TextTable = ZLKIT::Text::Manager;

// Both are defined here because the header only declares SkillTriggerData, and a unique_ptr needs
// the whole type to delete it.
BombGimmickControllerBase::BombGimmickControllerBase() = default;
BombGimmickControllerBase::~BombGimmickControllerBase() = default;

void BombGimmickControllerBase::InitMissionParam() {
    remainMissionNum = ReadNumber("A bomb's number of words");
    // The affect's fields are put into a trigger row so that SkillTriggerData can test words for
    // the bomb.
    Http::Battle::SkillTriggerBase row;
    row.min = GimmickAffect.gimmick_min;
    row.init_val = GimmickAffect.gimmick_initial_value;
    row.theme_id = GimmickAffect.gimmick_theme_id;
    row.specific_word = GimmickAffect.gimmick_specific_word;
    wordConditions = std::make_unique<Common::SkillTriggerData>(row);
    EnableTurn = GimmickAffect.turn;
    IsExecute = true;
    matchWords.clear();
}

Routine BombGimmickControllerBase::OnEnemyFirst() {
    // Turns left mean that a bomb is already running, so no second one is laid over it.
    if (EnableTurn > 0) co_return;
    InitMissionParam();
    co_await DispBombTypeWindow();
    // The bomb lies over the whole row, so the bullets go to each slot: a row of 7 gives the
    // places 0 to 6.
    std::vector<int32_t> places(Game().wordManager->wordLength);
    for (size_t slot = 0; slot < places.size(); ++slot) places[slot] = static_cast<int32_t>(slot);
    co_await ShootBulletsToUnitPlaces(places);
    co_await InstantiateOrderGimmick();
}

Routine BombGimmickControllerBase::OnBattleResume() {
    if (EnableTurn > 0) co_return;
    InitMissionParam();
    co_await InstantiateOrderGimmick();
    // InitMissionParam has set the numbers of a fresh bomb, so the saved ones must come after it.
    // They also come after the caution is made, so that the update can show them.
    const Util::ResumeData& saved = Game().repository->resumeData().data;
    remainMissionNum = saved.orderGimmickMissionNum;
    EnableTurn = saved.orderGimmickEnableTurn;
    OrderGimmickUpdate();
}

Routine BombGimmickControllerBase::DispBombTypeWindow() {
    const Ref<BombTypeView> view = BombTypeView::Open(UiView().InformationTextPos(), GimmickAffect);
    co_await Seconds{2};
    // The view may have been destroyed during the two seconds.
    if (view) view->Close();
}

Routine BombGimmickControllerBase::InstantiateOrderGimmick() {
    caution = GimmickCautionView::Create(SlotRow().LiveMakimonoTrans());
    // Without a skill the condition stays empty, and without a caution the bomb runs on unseen.
    const auto skill = GetOwner()->SelectSkill();
    if (caution)
        caution->StartCaution(skill ? GetConditionText(*skill) : std::string(), remainMissionNum, EnableTurn,
                              GimmickAffect);
    co_await Seconds{0.8f};
}

void BombGimmickControllerBase::CountDown() {
    // Stops at 0, as the party may make more words than the bomb asks for.
    remainMissionNum = std::max(remainMissionNum - 1, 0);
    OrderGimmickUpdate();
}

void BombGimmickControllerBase::OrderGimmickUpdate() {
    if (caution) caution->UpdateCaution(remainMissionNum, EnableTurn);
}

Routine BombGimmickControllerBase::OnPlayerPreAttack() {
    // Words still missing leave the bomb for OnGimmickInvoke to deal with.
    if (remainMissionNum > 0) co_return;
    if (caution) co_await caution->MissionComplete(false);
    co_await Seconds{0.8f};
    co_await IgnitionMissionClear();
    co_await Seconds{0.8f};
    RemoveGimmick();
}

Routine BombGimmickControllerBase::OnGimmickInvoke(Attackers attackers) {
    // The turn is taken off before the test, so a bomb with 1 turn left goes off in this call, and
    // one with 3 in the third.
    --EnableTurn;
    OrderGimmickUpdate();
    if (EnableTurn > 0) co_return;
    Game().IsNoTimeBomb = false;
    if (caution) co_await caution->MissionFailure();
    co_await Seconds{0.8f};
    co_await IgnitionMissionFailure(std::move(attackers));
    RemoveGimmick();
}

Routine BombGimmickControllerBase::OnEnemyKilled() {
    // With no word missing, OnPlayerPreAttack pays out and removes the bomb itself, even if its
    // own damage fells the owner.
    if (remainMissionNum <= 0) co_return;
    // Falls before the waits; OnTurnEnd removes a bomb that is in this state.
    IsExecute = false;
    if (caution) co_await caution->MissionComplete(true);
    co_await Seconds{0.8f};
    RemoveGimmick();
}

void BombGimmickControllerBase::OnTurnEnd() {
    if (!IsExecute) RemoveGimmick();
}

void BombGimmickControllerBase::RemoveAllUnits() {
    // Back at 0, this lets OnEnemyFirst lay another bomb.
    EnableTurn = 0;
    IsExecute = false;
    remainMissionNum = 0;
    matchWords.clear();
    if (caution) caution->Close();
    caution = nullptr;
}

// Words of a kind.

void TimeBombGimmickController::OnCheckWord(const WordResults& results) {
    for (const auto& result : results) {
        // Two results with the same text make two entries, each good for one count.
        if (wordConditions && wordConditions->CheckWord(*result)) matchWords.push_back({result->str(), true, nullptr});
    }
}

Routine TimeBombGimmickController::OnShowComboOne(Result resultWord, Ref<Word>) {
    // Entries already used are skipped, so a word counts again only if it was noted again.
    const auto match = std::find_if(matchWords.begin(), matchWords.end(), [&](const MatchWord& noted) {
        return noted.enable && noted.word == resultWord->str();
    });
    if (match == matchWords.end()) co_return;
    match->enable = false;
    CountDown();
}

std::string TimeBombGimmickController::GetConditionText(const Common::EnemySkillData& skill) const {
    if (!skill.conditionalSentence.empty()) return skill.conditionalSentence;
    const std::string ending = wordConditions->specificWord.empty() ? "の言葉をつくれ" : "をつくれ";
    return wordConditions->GetSkillTriggerText(28, "/", "/") + ending;
}

// Skills of an element.

void ElementBombGimmickController::OnCheckWord(const WordResults&) {
    // Goes by the attackers and not the results, so their skill words must be set before this
    // runs.
    for (const AttackerPtr& attacker : Party().Attackers()) {
        if (attacker->element != GimmickAffect.gimmick_element) continue;
        // An attacker gives at most one entry for each check. Its skill word goes before its super
        // skill word, but only where plain skills count.
        const std::string& word =
            CountsSkills() && !attacker->skillWord.empty() ? attacker->skillWord : attacker->superSkillWord;
        if (!word.empty()) matchWords.push_back({word, true, attacker});
    }
}

bool ElementBombGimmickController::IsHit(const MatchWord& match, const WordCheckResult& result) const {
    const AttackParam& attacker = *match.attacker;
    if (attacker.charaData) {
        for (const int32_t triggerId : attacker.charaData->SuperSkillTriggerIds()) {
            const auto trigger = Game().repository->GetSkillTriggerData(triggerId);
            // A trigger for 3 combos is met by the word shown at exactly 3, whatever that word is;
            // 0 means that it asks for none.
            if (trigger && trigger->comboCount > 0 && trigger->comboCount == result.comboCount) return true;
        }
    }
    const bool isTrigger = attacker.IncludeSuperSkillWord(result.str(), result.start) ||
                           (CountsSkills() && attacker.IncludeSkillWord(result.str(), result.start));
    // A word that contains the trigger must also cover the card's own slot.
    return isTrigger && result.IsInRange(attacker.wordIndex);
}

Routine ElementBombGimmickController::OnShowComboOne(Result resultWord, Ref<Word>) {
    // Goes on after a hit, since one word can set off several cards: with two hits, 3 missing
    // words become 1.
    for (MatchWord& match : matchWords) {
        if (!match.enable || !IsHit(match, *resultWord)) continue;
        match.enable = false;
        CountDown();
    }
    co_return;
}

std::string ElementBombGimmickController::GetConditionText(const Common::EnemySkillData& skill) const {
    if (!skill.conditionalSentence.empty()) return skill.conditionalSentence;
    const std::string element =
        TextTable::GetText("battle_gimmick_elements_" + Element::GetElementName(GimmickAffect.gimmick_element));
    return TextTable::GetText(CountsSkills() ? "battle_skill_trigger_normal_skill" : "battle_skill_trigger_super_skill",
                              {element, remainMissionNum});
}

}  // namespace Ivra::Scenes::Battle::Gimmick::OrderGimmick
