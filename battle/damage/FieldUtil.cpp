/*
 * Keeps the Field buff on cards and enemies in line with the ability of the current field.
 * SetFieldBuffIcon fetches that ability once and hands it to the passes over hands, placed cards
 * and enemies, which change a mark only where it differs from who is favoured. For cards the
 * change is also noted in isDispBuffEffect, which UpdateCardViewBuffIcon later consumes to play
 * the effect; enemies have their icon refreshed at once.
 */
#include "battle/damage/FieldUtil.h"

#include "battle/damage/BattleField.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/BattleHeaderView.h"
#include "data/cards/CharaData.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityData;
using Common::AbilityType;
using Common::BuffCategory;
using Common::BuffType;
using Common::CharaData;

namespace {

bool HasFieldBuff(const Common::BuffList& buffs) { return buffs.GetBuffStatus(BuffCategory::Field); }

// The count is unlimited because the mark follows the field and not a number of turns;
// SetFieldBuff and SetBuffEnemy take it off.
void AddFieldBuff(Common::BuffList& buffs) { buffs.AddBuff(BuffCategory::Field, 1, Common::BuffList::INFINITY_COUNT); }
void RemoveFieldBuff(Common::BuffList& buffs) { buffs.RemoveBuff(BuffCategory::Field, BuffType::Buff, true); }

bool& IsToShow(CharaData& chara) { return chara.isDispBuffEffect[static_cast<size_t>(BuffCategory::Field)]; }

}  // namespace

// The player's part of a turn enables the button.
void FieldUtil::UpdateFieldButton(bool isActive) {
    BattleHeaderView& header = *Game().view->foreView->BattleHeaderUIView;
    // The field is looked up at the tap, so the window shows the turns left at that moment, and
    // stays shut when there is no field.
    header.SetActiveFieldButton(isActive, [] {
        const BattleField::Field* field = Game().BattleField->CurrentField();
        if (field) Game().view->foreView->FieldWindow->OpenWindow(field->FieldAbilityData, field->RemainTurn());
    });
    header.SetEnableFieldButton(false);
}

void FieldUtil::SetFieldBuffIcon() {
    const AbilityData* ability = Game().BattleField->GetFieldAbilityData();
    SetBuffHands(ability);
    SetBuffWords(ability);
    SetBuffEnemy(ability);
}

void FieldUtil::SetFieldBuffIcon(CharaData* chara, bool isEffect) {
    if (chara) SetFieldBuff(*chara, Game().BattleField->GetFieldAbilityData(), isEffect);
}

void FieldUtil::SetFieldBuff(CharaData& chara, const AbilityData* fieldAbility, bool isEffect) {
    const bool isTarget = CheckFieldAbilityTarget(chara, fieldAbility);
    // Nothing to do when mark and favour agree, so repeated calls neither stack marks nor announce
    // them again. A null ability favours nobody and thus clears the mark.
    if (isTarget == HasFieldBuff(chara.buffList)) return;
    if (isTarget) {
        AddFieldBuff(chara.buffList);
    } else {
        RemoveFieldBuff(chara.buffList);
    }
    // With isEffect false the mark changes silently, and a flag set earlier stays as it is.
    if (isEffect) IsToShow(chara) = true;
}

void FieldUtil::SetBuffHands(const AbilityData* fieldAbility) {
    for (const Player* player : Party().Players()) {
        for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
            const auto chara = player->Deck().GetHandCards(i);
            if (!chara) return;
            SetFieldBuff(*chara, fieldAbility, true);
        }
    }
    // The views come after the marks, because UpdateCardViewBuffIcon acts on the flags that
    // SetFieldBuff sets.
    for (int32_t i = 0; i < CardManager::SingleHands; ++i) {
        CardView* view = Game().cardManager->GetCardView(i);
        if (view && view->IsShown()) UpdateCardViewBuffIcon(*view);
    }
}

void FieldUtil::SetBuffWords(const AbilityData* fieldAbility) {
    for (const AttackerPtr& attacker : Party().Attackers()) {
        // wordIndex picks the entry of Words() below, so a negative one must be skipped.
        if (!attacker || !attacker->charaData || attacker->wordIndex < 0) continue;
        SetFieldBuff(*attacker->charaData, fieldAbility, true);
        if (IsToShow(*attacker->charaData))
            Game().Words()[attacker->wordIndex]->UpdateBuffIcon(BuffCategory::Field, true, true);
    }
}

void FieldUtil::SetBuffEnemy(const AbilityData* fieldAbility) {
    for (Enemy* enemy : Enemies().AliveEnemies()) {
        const bool isTarget = fieldAbility && enemy->IsFieldTarget(*fieldAbility);
        Common::BuffList& buffs = enemy->Data()->buffList;
        if (isTarget == HasFieldBuff(buffs)) continue;
        if (isTarget) {
            AddFieldBuff(buffs);
        } else {
            RemoveFieldBuff(buffs);
        }
        Enemies().UpdateBuffIcon(enemy->Index(), BuffCategory::Field, true, true);
    }
}

void FieldUtil::UpdateCardViewBuffIcon(CardView& cardView) {
    // Clears the flag in the same step that reads it, so a change is shown once. A view without a
    // card returns before that.
    if (!cardView.charaData || !std::exchange(IsToShow(*cardView.charaData), false)) return;
    const bool hasChanged = cardView.UpdateBuffIcon(BuffCategory::Field, true, true);
    cardView.UpdateBuffEffect(BuffCategory::Field, hasChanged, true, true);
}

bool FieldUtil::CheckFieldAbilityTarget(const CharaData& chara, const AbilityData* fieldAbility) {
    if (!fieldAbility) return false;
    // One matching affect is enough, while within an affect element, race, rarity and text must
    // all fit.
    for (const auto& affect : fieldAbility->GetAffects(AbilityType::FieldParamUPCharacterCondition)) {
        if (CheckAbilityAffectTarget(*affect, chara)) return true;
    }
    return false;
}

bool FieldUtil::CheckAbilityAffectTarget(const Common::AbilityAffect& affect, const CharaData& chara) {
    return chara.ElementCheck(affect.attrs) && chara.RaceCheck(affect.races) && chara.RarityCheck(affect.targetRare) &&
           CheckTargetText(chara, affect.targetTxt);
}

bool FieldUtil::CheckTargetText(const CharaData& chara, const std::string& text) {
    // The card's whole Kana has to occur in the text: with the text "abcd", "bc" passes and "bd"
    // doesn't. An empty text sets no condition.
    return text.empty() || text.find(chara.Kana.String()) != std::string::npos;
}

int32_t FieldUtil::GetSkillAffectFieldId(const Common::SkillAffect& affect) {
    // The category decides what word3_val means: Calculation::GetDamageFix takes the same member
    // as damage, so 500 there must not pass for field 500.
    return affect.category == Common::SkillCategory::ExpandField ? affect.word3_val : 0;
}

bool FieldUtil::IsAlrasdySameFieldExpanded(const Common::SkillAffect& affect) {
    return IsAlrasdySameFieldExpanded(GetSkillAffectFieldId(affect));
}

bool FieldUtil::IsAlrasdySameFieldExpanded(int32_t fieldId) {
    const GameManager* game = GameManager::Instance();
    // Can be asked without a battle: no manager, no BattleField or no current field all give
    // false.
    const BattleField::Field* field = game && game->BattleField ? game->BattleField->CurrentField() : nullptr;
    return field && field->FieldId == fieldId;
}

}  // namespace Ivra::Scenes::Battle
