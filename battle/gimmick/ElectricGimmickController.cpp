/*
 * Hurts the cards of a word for the electric letters it runs through, or heals the party if a card
 * resists strongly enough. Several controllers can own letters in one word, so each builds the
 * same list from the slots and the owner of the first letter strikes once for them all. Strike
 * adds up the damage of all the letters before it applies the card's resistance.
 */
#include "battle/gimmick/ElectricGimmickController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/BlockGimmickDamageUnit.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "data/cards/CharaData.h"
#include "framework/ui/text/Manager.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle {

using Engine::Ref;
using Engine::Routine;

namespace {

// The electric letters of a word, whoever laid them.
std::vector<const WordGimmickController*> ElectricLetters(const WordCheckResult& result) {
    // One entry for each letter, in slot order, so a controller with two letters in the word
    // appears twice.
    std::vector<const WordGimmickController*> letters;
    const auto words = Game().Words();
    for (int32_t slot = result.start; slot < result.start + result.length; ++slot) {
        const WordGimmickUnit* unit = words[slot]->gimmickUnit;
        if (unit && unit->Controller()->GimmickType() == GimmickType::BlockElectric)
            letters.push_back(unit->Controller());
    }
    return letters;
}

}  // namespace

Routine ElectricGimmickController::OnPreShowCombo(Result, Ref<Word> word) {
    const Ref<WordGimmickUnit> unit = word->gimmickUnit;
    if (!unit || unit->Controller() != this) co_return;
    // Cleared as soon as a word uses one of this controller's letters, before it is known whether
    // a card resists.
    Game().IsNoElectricDamage = false;
    co_await unit->PlayToEnd("confirm");
    if (unit) unit->Play("entry");
}

// With letters owned by A, B and A, the call on A strikes for all three and the call on B returns;
// without this check the card would be hit once by each owner.
Routine ElectricGimmickController::OnPreShowComboOneLetter(Result resultWord, Ref<Word> word) {
    const auto letters = ElectricLetters(*resultWord);
    // One of the owners strikes for all.
    if (!word->IsEntry() || letters.empty() || letters.front() != this) co_return;
    word->Zoom();
    Strike(*word, letters);
    co_await Engine::NextFrame{};
    if (word) word->ZoomOut();
}

// Takes the highest recValue2 among the resisting abilities and does not add them up; 0 means no
// healing.
int32_t ElectricGimmickController::GetSuperResistValue(const Common::CharaData& chara) const {
    int32_t best = 0;
    for (const auto& affect : ResistAffects(chara)) best = std::max(best, affect->recValue2);
    return best;
}

// Needs at least one letter, which the caller has checked, because the last one supplies the owner
// that deals the damage.
void ElectricGimmickController::Strike(const Word& word, const Letters& letters) const {
    const AttackerPtr attacker = word.Attacker();
    if (!AttackParam::IsNotNullAttackChara(attacker)) return;
    const Common::CharaData& chara = *attacker->charaData;
    BlockGimmickDamageUnit::Show("Prefabs/Battle/btl_gimmick_electric_damage", word);
    DamageParam dp;
    int64_t total = 0;
    for (const WordGimmickController* letter : letters) {
        // The cast relies on ElectricLetters keeping only BlockElectric units. Each pass replaces
        // dp, so everything but the summed damage comes from the last letter.
        dp = static_cast<const ElectricGimmickController*>(letter)->DamageTo(attacker);
        total += dp.damage;
    }
    dp.damage = total;
    dp.damageCategory = DamageParam::DamageCategory::Electric;
    if (const int32_t resist = GetResistValue(&chara); resist > 0) {
        // Healing counts once for each letter and replaces the damage altogether: a value of 50
        // over 3 letters heals 150. The product is made in 64 bits so that it cannot overflow.
        if (const int64_t heal = int64_t{GetSuperResistValue(chara)} * std::ssize(letters); heal > 0) {
            dp.damage = heal;
            dp.damageCategory = DamageParam::DamageCategory::Normal;
            word.wordChara->PlayTogeGuard(ZLKIT::Text::Manager::GetText("battle_guimmick_electric_guard"));
            UiView().PlayPlayerHeal(dp, 1, 1, BattleUIView::TextColorMaterial::Green, word.index);
            Party().HealDamage(heal, true);
            return;
        }
        // Resistance is a percentage: 50 against 200 damage cuts 100 and leaves 100. At 150 the
        // cut of 300 is held to 200, so damage ends at 0 and does not turn negative.
        const float cut = static_cast<float>(resist) / 100.f * static_cast<float>(dp.damage);
        dp.damage -= std::clamp<int64_t>(static_cast<int64_t>(cut), 0, dp.damage);
        dp.isResist = true;
    }
    letters.back()->GetOwner()->PlayDamage(attacker, nullptr, dp, {}, {}, false);
}

}  // namespace Ivra::Scenes::Battle
