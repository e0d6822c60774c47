/*
 * Holds what enemy gimmicks on the letter row have in common: the skill that laid them, the enemy
 * that owns them, the cards that resist them, and the shots and damage that come from the owner.
 * SetSkill has to come first, because the owner is looked up anew through the stored index and the
 * number and damage are read from the stored skill. Kinds of gimmick add their behaviour through
 * the virtual methods, and the end of a wave or the player's death leads through
 * InitControllerData to RemoveGimmick.
 */
#include "battle/gimmick/WordGimmickController.h"

#include <algorithm>
#include <charconv>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/hand/Bullet.h"
#include "battle/hand/Word.h"
#include "data/cards/CharaData.h"
#include "engine/base/Log.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::CharaData;
using Engine::Routine;
using ZLKIT::GUI::Manager;

namespace {

constexpr float kFlight = 0.5f;

}  // namespace

WordGimmickController::WordGimmickController() = default;
WordGimmickController::~WordGimmickController() = default;

Enemy* WordGimmickController::GetOwner() const { return Enemies().GetEnemyByIndex(enemyIndex); }

// Stores the skill only; IsExecute and EnableTurn stay as they are, so laying the gimmick is a
// separate step.
void WordGimmickController::SetSkill(int32_t ownerIndex, const Common::EnemySkillAffect& affect, int32_t skillId) {
    enemyIndex = ownerIndex;
    GimmickAffect = affect;
    GimmickSkillId = skillId;
}

// The units go first, while the gimmick is still whole, and only then is the owner told. Without
// an owner the units are still removed.
void WordGimmickController::RemoveGimmick() {
    RemoveAllUnits();
    if (Enemy* owner = GetOwner()) owner->SetRemoveGimmickController(this);
}

void WordGimmickController::InitControllerData() {
    IsExecute = false;
    EnableTurn = 0;
    RemoveGimmick();
}

// Reads digits from the very start of the text and stops at the first other character, so "12,3"
// gives 12. Text without leading digits, or a number too big for 32 bits, leaves the preset 1 in
// place and is logged.
int32_t WordGimmickController::ReadNumber(const std::string& meaning) const {
    const std::string& text = GimmickAffect.enemy_params;
    int32_t number = 1;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec != std::errc()) {
        Engine::Log::Fault(meaning + " is no number: '" + text + "' (skill " + std::to_string(GimmickSkillId) + ")");
    }
    return number;
}

bool WordGimmickController::IsMatchResistAbility(AbilityType type) const {
    // None is ruled out first, since a gimmick that nothing resists answers None itself and would
    // otherwise match.
    return type != AbilityType::None && type == ResistAbilityType();
}

Common::AbilityAffects WordGimmickController::ResistAffects(const CharaData& chara) const {
    using Common::GetAbilityFlags;
    Common::AbilityAffects affects =
        chara.GetReleasedAbilityAffects(ResistAbilityType(), GetAbilityFlags::LimitBonus | GetAbilityFlags::Amulet);
    // Drops abilities whose luck condition this card does not meet, so both callers below count
    // only what works now.
    std::erase_if(affects,
                  [&](const auto& affect) { return !affect->IsNoneOrEnableLuckBoost(chara.Luck(), chara.Rarity()); });
    return affects;
}

bool WordGimmickController::IsReleasedResistAbility(const CharaData* chara) const {
    return chara && !ResistAffects(*chara).empty();
}

int32_t WordGimmickController::GetResistValue(const CharaData* chara) const {
    int32_t best = 0;
    if (!chara) return best;
    // The highest value counts, not the sum: 30 and 50 give 50. No card, or no resisting ability,
    // gives 0.
    for (const auto& affect : ResistAffects(*chara)) best = std::max(best, affect->gimmickResistValue);
    return best;
}

Routine WordGimmickController::ShootBulletsToUnitPlaces(std::vector<int32_t> places) const {
    Enemy* owner = GetOwner();
    if (!owner || !owner->UI() || places.empty()) co_return;
    Engine::Transform* root = owner->UI()->transform;
    Manager::Create("Prefabs/Battle/eff_gimmick_muzzle", root, "Battle");
    // Shared with the arrival callbacks, which the bullets keep and which must find the counter
    // even if this routine is gone.
    const auto inFlight = std::make_shared<size_t>(0);
    for (const int32_t place : places) {
        Engine::Transform* target = Game().Words()[place]->transform;
        Bullet* bullet = owner->CreateBullet(root);
        if (!Manager::Create("Prefabs/Battle/eff_gimmick_bullet", bullet->transform, "Battle")) {
            // A bullet without its picture is taken away before it is counted, so the wait at the
            // end does not depend on it.
            Engine::SceneObject::Destroy(bullet->gameObject);
            continue;
        }
        ++*inFlight;
        // The target is held as a reference and tested on arrival, because the slot may have gone
        // during the flight. The count drops in either case.
        bullet->SetDestination(target, kFlight, [inFlight, to = Engine::Ref<Engine::Transform>(target)] {
            --*inFlight;
            if (to) Manager::Create("Prefabs/Battle/eff_gimmick_hit", to, "Battle");
        });
    }
    while (*inFlight > 0) co_await Engine::NextFrame{};
}

DamageParam WordGimmickController::DamageTo(const AttackerPtr& attacker) const {
    const auto leaderAbility = Party().GetRelationLeaderAbility(attacker.get());
    // The owner is used without a test, so call this only while the enemy exists.
    const Enemy& owner = *GetOwner();
    return owner.CalcFixedDamage(owner.Master().atk, attacker, leaderAbility.get(), &GimmickAffect, nullptr, true);
}

}  // namespace Ivra::Scenes::Battle
