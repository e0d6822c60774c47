/*
 * Keeps one enemy's state in the fight and reports changes to Enemies(), which owns the bars and
 * icons. Initialize resets it for a wave; after that, damage and healing change hp and redraw the
 * bar. Guts run in a cycle: CheckGuts decides during a turn, PassGutsTurn counts the use, and
 * InitEnemyGuts works out what is left from the abilities. In shared battles CreateReplicationInfo
 * packs the state and SetReplicationInfo applies it elsewhere, so the two must agree on what is
 * left out.
 */
#include "battle/enemy/Enemy.h"

#include <algorithm>

#include "api/master/Card.h"
#include "api/result/Result.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/EnemyAbilityController.h"
#include "battle/enemy/EnemyBarrierController.h"
#include "battle/enemy/EnemyImage.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/hand/Bullet.h"
#include "battle/view/EffectManager.h"
#include "data/cards/AbilityData.h"
#include "data/cards/BattleData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "multiplay/battle_sync/ReplicationInfo.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityAffect;
using Common::AbilityType;
using Common::BuffCategory;

Enemy::Enemy() = default;
// Defined here, where EnemyThought is a complete type, as deleting it through its unique_ptr
// requires.
Enemy::~Enemy() = default;

void Enemy::Initialize(int32_t index, std::shared_ptr<Common::EnemyCharaData> data) {
    enemyIndex = index;
    charaData = std::move(data);
    if (image) image->SetEnemyIndex(index);
    RemainTurn = 0;
    remainTurnMax = Master().turn;
    hp = Battle::HitPoint(Master().hp);
    isAlive = true;
    thought = std::make_unique<EnemyThought>(index, charaData->param, Game().repository);
    // The component is added once and kept when the same enemy is initialized again; its index is
    // set each time.
    if (!abilityController) abilityController = gameObject->AddComponent<EnemyAbilityController>();
    abilityController->SetEnemyIndex(index);
    GimmickControllers.clear();
    removeGimmickControllers.clear();
    // Conditions give it abilities, and guts with them.
    std::ranges::fill(charaData->ability, nullptr);
    isUsedGutsTurn = false;
    usedGuts_ = 0;
    // With the abilities emptied and the count at 0, this leaves the enemy without guts until
    // abilities arrive.
    InitEnemyGuts();
    if (barrierController) barrierController->Clear();
    const auto& drops = Game().BattleData->enemyItems;
    const auto drop = std::ranges::find_if(drops, [index](const auto& item) {
        // The drop list counts enemies from 1: the enemy at index 2 looks for enemy_no 3 in the
        // current wave.
        return item->wave_no == Game().CurrentWave && item->enemy_no == index + 1;
    });
    dropItem = drop == drops.end() ? nullptr : *drop;
    IsPlayDropEffect = isPlayEndDropEffect = false;
    Enemies().SetHpbar(enemyIndex, hp);
}

void Enemy::NextTurn() {
    if (!isAlive) return;
    Enemies().SetHpbar(enemyIndex, hp);
    thought->ElapsedCoolTime();
    IsGimmickSetTurn = false;
}

EnemyUI* Enemy::UI() const { return UiView().GetEnemyUI(enemyIndex); }

const Http::Card::CardBase* Enemy::CardRow() const { return Game().repository->GetCardBase(Master().card_id).get(); }

Battle::Element Enemy::Element() const {
    // A negative value means not looked up yet. The result is stored, including the 0 for a
    // missing row; Race works the same way.
    if (element < 0) element = CardRow() ? CardRow()->element : 0;
    return Battle::Element(element);
}

std::string Enemy::Name() const { return CardRow() ? CardRow()->name : std::string(); }

int32_t Enemy::Race() const {
    if (race < 0) race = CardRow() ? CardRow()->species : 0;
    return race;
}

char16_t Enemy::Letter() const { return CardRow() ? CardRow()->base_word : u'\0'; }
int32_t Enemy::Rarity() const { return CardRow() ? CardRow()->rarity : 0; }

void Enemy::TakeDamage(int64_t damage) {
    // This changes the hit points and the bar; isAlive stays as it is, even at zero.
    hp.TakeDamage(damage);
    Enemies().SetHpbar(enemyIndex, hp);
}

void Enemy::HealDamage(int64_t amount) {
    hp.HealDamage(amount);
    Enemies().SetHpbar(enemyIndex, hp);
}

// Turns that were used stay used when the abilities change.
void Enemy::InitEnemyGuts() {
    const AbilityAffect* best = nullptr;
    for (const auto& ability : charaData->ability) {
        if (!ability) continue;
        for (const auto& affect : ability->GetAffects(AbilityType::DeckSurviveHp1)) {
            // Pairs compare the rate first and the count second: rate 50 with one use beats rate
            // 30 with five, and at equal rates the larger count wins.
            const auto strength = [](const AbilityAffect& a) { return std::pair(a.barriRate, a.barriCount); };
            if (!best || strength(*affect) > strength(*best)) best = affect.get();
        }
    }
    // The turns used are taken off the winner's count: 3 with one used leaves 2. The result can
    // fall to 0 or below, which CheckGuts reads as none left.
    GutsInfo = best ? GameManager::Guts{best->barriRate, best->barriCount - usedGuts_} : GameManager::Guts{};
}

bool Enemy::CheckGuts(int64_t damage, int64_t nowHp) {
    // Once guts have held in a turn, they hold against every further hit until PassGutsTurn.
    if (isUsedGutsTurn) return true;
    // Damage equal to the hit points is deadly too, so 100 against 100 goes on to the roll.
    if (nowHp > damage || GutsInfo.count <= 0) return false;
    // The roll runs from 1 to 100, so a rate of 30 succeeds on 1 to 30 and a rate of 0 cannot. A
    // failed roll leaves the flag down, and the next deadly hit rolls again.
    isUsedGutsTurn = Util::Random::RangeInclusive(1, 100) <= GutsInfo.rate;
    return isUsedGutsTurn;
}

void Enemy::PassGutsTurn() {
    // Reading and clearing the flag in one step counts one use for the turn, however many hits
    // were withstood.
    if (!std::exchange(isUsedGutsTurn, false)) return;
    ++usedGuts_;
    InitEnemyGuts();
}

void Enemy::RestoreAbilities(const std::vector<int32_t>& abilityIds, int32_t usedGuts) {
    // A shorter list leaves the remaining abilities untouched, while an id of 0 within it clears
    // its place.
    for (size_t i = 0; i < std::min(abilityIds.size(), charaData->ability.size()); ++i) {
        charaData->ability[i] = abilityIds[i] > 0 ? Game().repository->GetEnemyAbilityData(abilityIds[i]) : nullptr;
    }
    // The count has to be set before the guts are worked out, because it is subtracted there.
    usedGuts_ = usedGuts;
    InitEnemyGuts();
}

void Enemy::AddBuffEnemy(const Common::EnemySkillAffect& sa, Enemy& targetEnemy) {
    const bool isAtk = sa.category == Common::SkillCategory::BuffAtk;
    // Skills of any other category do nothing here.
    if (!isAtk && sa.category != Common::SkillCategory::BuffDef) return;
    const BuffCategory category = isAtk ? BuffCategory::Atk : BuffCategory::Defense;
    targetEnemy.Data()->buffList.AddBuff(category, isAtk ? sa.buff_atk_add_rate : sa.buff_decre_damage_rate,
                                         sa.buff_turn_num);
    Enemies().UpdateBuffIcon(targetEnemy.Index(), category, true, true);
}

bool Enemy::CheckAbilityCondition(const AbilityAffect& affect) const {
    const auto names = [](const std::vector<int32_t>& flags, int32_t index) {
        // A list without a positive flag names nobody in particular and so admits everyone. Flags
        // 0, 0, 1 admit index 2 alone; 0, 0, 0 admit all, even an index outside the list.
        if (std::none_of(flags.begin(), flags.end(), [](int32_t flag) { return flag > 0; })) return true;
        return index >= 0 && index < std::ssize(flags) && flags[index] >= 1;
    };
    if (affect.type == AbilityType::None) return false;
    if (!names(affect.attrs, Element().Value()) || !names(affect.races, Race())) return false;
    // The text is compared as UTF-16, so that a kana is one unit and can be found by a single
    // char16_t.
    if (!affect.targetTxt.empty() && Engine::ToUtf16(affect.targetTxt).find(Letter()) == std::u16string::npos)
        return false;
    // A rarity below 1 sets no condition; otherwise it must match exactly.
    return affect.targetRare < 1 || affect.targetRare == Rarity();
}

bool Enemy::IsFieldTarget(const Common::AbilityData& fieldAbility) const {
    const auto affects = fieldAbility.abilityAffect();
    return std::any_of(affects.begin(), affects.end(),
                       [this](const auto& affect) { return CheckAbilityCondition(*affect); });
}

void Enemy::OnPlayerAttackHit() {
    const Common::BuffList& buffs = charaData->buffList;
    // A shield block takes precedence: while one is up, the defense effect does not play.
    if (buffs.GetBuffLevel(BuffCategory::Defense) > 0 && buffs.GetBuffLevel(BuffCategory::ShieldBlock) == 0) {
        Enemies().StartPlayBuffReflection(enemyIndex, BuffCategory::Defense);
    }
}

void Enemy::SetReplicationInfo(const Battle::HitPoint& newHp, bool alive,
                               const std::vector<Common::BuffStatus>& buffStatus) {
    hp = newHp;
    isAlive = alive;
    // The host's buffs take the place of the own ones; shield blocks are not in its record and stay.
    Common::BuffList& buffs = charaData->buffList;
    for (int32_t i = 0; i < static_cast<int32_t>(BuffCategory::CategoryNum); ++i) {
        const auto category = static_cast<BuffCategory>(i);
        if (category == BuffCategory::ShieldBlock) continue;
        buffs.ClearBuff(category, Common::BuffType::Buff);
        buffs.ClearBuff(category, Common::BuffType::Debuff);
    }
    for (const Common::BuffStatus& buff : buffStatus) {
        buffs.AddBuff(buff.category, buff.value, buff.turn, 0, buff.range, buff.count, buff.subCategory);
    }
    // The icons are refreshed after all buffs are in, and for every category, so that those which
    // lost their buff are updated too.
    for (int32_t i = 0; i < static_cast<int32_t>(BuffCategory::CategoryNum); ++i) {
        Enemies().UpdateBuffIcon(enemyIndex, static_cast<BuffCategory>(i), true, true);
    }
}

EnemyReplicationInfo Enemy::CreateReplicationInfo() const {
    EnemyReplicationInfo info{enemyIndex, hp, isAlive, {}};
    for (const Common::BuffStatus& buff : charaData->buffList.status()) {
        // The receiver keeps its own shield blocks, so sending them would add them a second time.
        if (buff.category != BuffCategory::ShieldBlock) info.buffStatus.push_back(buff);
    }
    return info;
}

void Enemy::OnTarget() { Enemies().SetTargetIndex(enemyIndex, false); }

void Enemy::OnDetailDisp(bool isDisp) {
    isDetailDispTouching = isDisp;
    Enemies().DispTargetDetail(enemyIndex, isDisp);
}

Engine::Routine Enemy::ShowDetailDisp(float second) {
    // A finger on the enemy takes precedence: the timed display neither starts during a touch nor,
    // below, ends one.
    if (isDetailDispTouching || !UI()) co_return;
    UI()->ShowDetail();
    const Engine::Ref<Enemy> self = this;  // the next wave's enemies may have come meanwhile
    co_await Engine::Seconds{second};
    if (self && !isDetailDispTouching && UI()) UI()->HideDetail();
}

void Enemy::SetFocus() {
    // The exchange lets the animation play just on a real change. Without an image the flag is not
    // touched.
    if (image && std::exchange(isUnfocus_, false)) image->PlayFocus();
}

void Enemy::SetUnfocus() {
    if (image && !std::exchange(isUnfocus_, true)) image->PlayUnfocus();
}

Engine::Routine Enemy::SetAuraEffect(std::string effectName) {
    co_await Game().effectManager->GetEffectDataObject(effectName, [this](Engine::TemplateAsset effect) {
        objBossAuraEffect = Game().effectManager->Call(effect, transform);
    });
}

void Enemy::StopAuraEffect() {
    Engine::SceneObject::Destroy(objBossAuraEffect);
    // Cleared so that no pointer to the destroyed object stays behind.
    objBossAuraEffect = nullptr;
}

Bullet* Enemy::CreateBullet(Engine::Transform* parent) {
    Engine::SceneObject* object = Engine::SceneObject::Create("bullet", parent);
    object->transform->SetLocalPosition({0, 0, -120});
    return object->AddComponent<Bullet>();
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::Enemy)
