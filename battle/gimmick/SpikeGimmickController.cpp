/*
 * Hurts the cards beside a spike when a word runs through it, then takes that spike off the row.
 * The base class lays the spikes and counts their turns; OnShowComboOne picks the targets and
 * plays the scene, and Strike works out the damage for each card.
 */
#include "battle/gimmick/SpikeGimmickController.h"

#include <algorithm>

#include "battle/damage/AbilityController.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/BlockGimmickDamageUnit.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

Engine::Routine SpikeGimmickController::OnShowComboOne(Result, Engine::Ref<Word> word) {
    const Engine::Ref<WordGimmickUnit> spike = word->gimmickUnit;
    if (!spike || spike->Controller() != this) co_return;
    const std::vector<Word*> targets = GetBothSideWords(word->index);
    // A spike with nobody to hurt stays unbroken.
    if (targets.empty()) co_return;
    Game().IsNoSpikeDamage = false;
    word->GimmickZoom();
    while (word->IsKanaactionPlaying) co_await Engine::NextFrame{};
    co_await spike->PlayToEnd("confirm");
    // The next OnTurnEnd counts this down to -1 and thereby removes the spikes still lying.
    EnableTurn = 0;
    for (Word* target : targets) target->Zoom();
    for (const Word* target : targets) Strike(*target);
    for (Word* target : targets) target->ZoomOut();
    // The unit may have gone during the waits above.
    if (spike) RemoveUnit(*spike);
}

void SpikeGimmickController::Strike(const Word& word) const {
    const AttackerPtr attacker = word.Attacker();
    if (!AttackParam::IsNotNullAttackChara(attacker)) return;
    const Common::CharaData& chara = *attacker->charaData;
    for (const auto& affect : ResistAffects(chara))
        Game().AbilityController->BlockSpikeAttackUpOneSelf(*affect, word.index);
    BlockGimmickDamageUnit::Show("Prefabs/Battle/btl_gimmick_toge_damage", word);
    DamageParam dp = DamageTo(attacker);
    dp.damageCategory = DamageParam::DamageCategory::Spike;
    // Resistance is a percentage: 250 damage with a value of 50 loses 125. The clamp keeps a value
    // above 100 from making the damage negative.
    if (const int32_t resist = GetResistValue(&chara); resist >= 1) {
        const float cut = static_cast<float>(resist) / 100.f * static_cast<float>(dp.damage);
        dp.damage -= std::clamp<int64_t>(static_cast<int64_t>(cut), 0, dp.damage);
        dp.isResist = true;
    }
    GetOwner()->PlayDamage(attacker, nullptr, dp, {}, {}, false);
}

}  // namespace Ivra::Scenes::Battle
