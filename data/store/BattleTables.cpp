#include <algorithm>
#include <string_view>

#include "api/master/Ability.h"
#include "api/master/Enemy.h"
#include "api/master/EnemySkill.h"
#include "api/master/Event.h"
#include "api/master/Item.h"
#include "api/master/Skill.h"
#include "api/master/Wave.h"
#include "api/master/Word.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/EnemyData.h"
#include "data/cards/EquipData.h"
#include "data/cards/ItemData.h"
#include "data/cards/LuckBoostData.h"
#include "data/cards/SkillData.h"
#include "data/store/Tables.h"
#include "engine/base/Utf.h"
#include "words/facts/SkillTriggerData.h"

namespace Ivra::Util {

using namespace Http::Battle;
using namespace Scenes::Common;

namespace {

constexpr int32_t kHighestCombo = 21;  // more combos count as so many

bool IsNamed(const SkillEffectData* effect, std::string_view part) {
    return effect && effect->effect_name.find(part) != std::string::npos;
}

}  // namespace

int32_t IDataRepository::UpdateSkillBase(std::vector<SkillBase> rows) {
    return Load(tables_->skills, std::move(rows), &SkillBase::uniq_id);
}

int32_t IDataRepository::UpdateSkillData(const Records<const SkillData>& skills) {
    tables_->skills.clear();
    for (const auto& skill : skills) tables_->skills[skill->id] = skill;
    return static_cast<int32_t>(tables_->skills.size());
}

std::shared_ptr<const SkillData> IDataRepository::GetSkillData(int32_t skillId) const {
    return Find(tables_->skills, skillId);
}

std::shared_ptr<SkillData> IDataRepository::GetSkillDataClone(int32_t skillId) const {
    const auto skill = GetSkillData(skillId);
    return skill ? std::make_shared<SkillData>(*skill) : nullptr;
}

int32_t IDataRepository::UpdateSkillEffectBase(std::vector<SkillEffectBase> rows) {
    return Load(tables_->skillEffects, std::move(rows), &SkillEffectBase::effect_id);
}

std::shared_ptr<const SkillEffectData> IDataRepository::GetSkillEffectData(int32_t effectId) const {
    return Find(tables_->skillEffects, effectId);
}

bool IDataRepository::IsDrmEffect(int32_t effectId) const {
    return IsNamed(GetSkillEffectData(effectId).get(), "_drm_");
}

bool IDataRepository::IsUniqueEffect(int32_t effectId) const {
    return IsNamed(GetSkillEffectData(effectId).get(), "_unq");
}

bool IDataRepository::IsDclEffect(int32_t effectId) const {
    return IsNamed(GetSkillEffectData(effectId).get(), "_dcl_");
}

int32_t IDataRepository::UpdateSkillEffectSetBase(std::vector<SkillEffectSetBase> rows) {
    return Load(tables_->skillEffectSets, std::move(rows), &SkillEffectSetBase::skill_effect_set_id);
}

std::shared_ptr<const SkillEffectSetData> IDataRepository::GetSkillEffectSetData(int32_t skillEffectSetId) const {
    return Find(tables_->skillEffectSets, skillEffectSetId);
}

int32_t IDataRepository::UpdateSkillTriggerBase(std::vector<SkillTriggerBase> rows) {
    return Load(tables_->skillTriggers, std::move(rows), &SkillTriggerBase::uniq_id);
}

std::shared_ptr<const SkillTriggerData> IDataRepository::GetSkillTriggerData(int32_t triggerId) const {
    return Find(tables_->skillTriggers, triggerId);
}

int32_t IDataRepository::UpdateSkillOptionBase(std::vector<SkillOptionBase> rows) {
    return Load(tables_->skillLuckBoosts, std::move(rows), &SkillOptionBase::boost_id);
}

std::shared_ptr<const SkillLuckBoostData> IDataRepository::GetSkillOptionData(int32_t boostId) const {
    return Find(tables_->skillLuckBoosts, boostId);
}

int32_t IDataRepository::UpdateAbilityBase(std::vector<AbilityBase> rows) {
    return Load(tables_->abilities, std::move(rows), &AbilityBase::uniq_id);
}

std::shared_ptr<AbilityData> IDataRepository::GetAbilityData(int32_t abilityId) const {
    const auto row = Find(tables_->abilities, abilityId);
    return row ? std::make_shared<AbilityData>(*row) : std::make_shared<AbilityData>();
}

int32_t IDataRepository::UpdateEnemyAbilityBase(std::vector<EnemyAbilityBase> rows) {
    return Load(tables_->enemyAbilities, std::move(rows), &EnemyAbilityBase::uniq_id);
}

std::shared_ptr<AbilityData> IDataRepository::GetEnemyAbilityData(int32_t abilityId) const {
    const auto row = Find(tables_->enemyAbilities, abilityId);
    return row ? std::make_shared<AbilityData>(*row) : std::make_shared<AbilityData>();
}

int32_t IDataRepository::UpdateAbilityLuckBoostBase(std::vector<AbilityOptionBase> rows) {
    return Load(tables_->abilityLuckBoosts, std::move(rows), &AbilityOptionBase::boost_id);
}

std::shared_ptr<const AbilityLuckBoostData> IDataRepository::GetAbilityLuckBoostData(int32_t boostId) const {
    return Find(tables_->abilityLuckBoosts, boostId);
}

int32_t IDataRepository::UpdateAbilityComboBoostBase(std::vector<AbilityComboBoostBase> rows) {
    std::map<int32_t, std::vector<AbilityComboBoostData::Row>> groups;
    for (const auto& row : Share(std::move(rows))) groups[row->boost_id].push_back(row);
    tables_->abilityComboBoosts.clear();
    for (const auto& [boostId, levels] : groups) {
        tables_->abilityComboBoosts.emplace(boostId, std::make_shared<AbilityComboBoostData>(levels));
    }
    return static_cast<int32_t>(groups.size());
}

Engine::Decimal IDataRepository::GetAbilityComboBoostData(int32_t boostId, int32_t comboNum) const {
    const auto boost = Find(tables_->abilityComboBoosts, boostId);
    const auto row = boost ? Find(boost->datas(), std::min(comboNum, kHighestCombo)) : nullptr;
    return row ? Engine::Decimal::Scaled(row->rare1, 2) : Engine::Decimal(1);
}

int32_t IDataRepository::UpdateEnemyBase(std::vector<EnemyBase> rows) {
    return Load(tables_->enemies, std::move(rows), &EnemyBase::base_id);
}

std::shared_ptr<EnemyData> IDataRepository::GetEnemyData(int32_t uniqueId) const {
    return Find(tables_->enemies, uniqueId);
}

int32_t IDataRepository::UpdateEnemySkillBase(std::vector<EnemySkillBase> rows) {
    return Load(tables_->enemySkills, std::move(rows), &EnemySkillBase::uniq_id);
}

std::shared_ptr<EnemySkillData> IDataRepository::GetEnemySkillData(int32_t skillId) const {
    auto skill = Find(tables_->enemySkills, skillId);
    if (skill) skill->isSkill = true;
    return skill;
}

int32_t IDataRepository::UpdateEnemyActionPatternBase(std::vector<EnemyActionPatternBase> rows) {
    return Load(tables_->enemyActionPatterns, std::move(rows), &EnemyActionPatternBase::pattern_id);
}

std::shared_ptr<EnemyActionPatternData> IDataRepository::GetEnemyActionPattern(int32_t pattern_id) const {
    return Find(tables_->enemyActionPatterns, pattern_id);
}

int32_t IDataRepository::UpdateEnemyActionPatternConditionBase(std::vector<EnemyActionPatternConditionBase> rows) {
    return Load(tables_->enemyActionPatternConditions, std::move(rows), &EnemyActionPatternConditionBase::condition_id);
}

std::shared_ptr<EnemyActionPatternConditionData> IDataRepository::GetEnemyActionPatternCondition(
    int32_t condition_id) const {
    return Find(tables_->enemyActionPatternConditions, condition_id);
}

int32_t IDataRepository::UpdateDungeonWordsBase(std::vector<DungeonWordsBase> rows) {
    Table<DungeonWordsData> steps;
    const int32_t count = Load(steps, std::move(rows), &DungeonWordsBase::uniq_id);
    tables_->dungeonWords.clear();
    for (const auto& [id, step] : steps) tables_->dungeonWords[step->master->dungeon_words_id].push_back(step);
    return count;
}

Records<DungeonWordsData> IDataRepository::GetDungeonWords(int32_t dungeonWordsId) const {
    return ListOf(tables_->dungeonWords, dungeonWordsId);
}

int32_t IDataRepository::UpdateWordBase(std::vector<Http::Word::WordBase> rows) {
    const int32_t count = Load(tables_->words, std::move(rows), &Http::Word::WordBase::uniq_id);
    tables_->wordsByLength.clear();
    for (const auto& [id, word] : tables_->words) {
        // What the row says of its length is not to be relied on.
        tables_->wordsByLength[static_cast<int32_t>(Engine::Utf16Length(word->master->word))].push_back(id);
    }
    return count;
}

std::shared_ptr<WordData> IDataRepository::getWordData(int32_t id) const { return Find(tables_->words, id); }

std::vector<int32_t> IDataRepository::getWordDataIDs(int32_t len) const { return ListOf(tables_->wordsByLength, len); }

int32_t IDataRepository::UpdateThemeBase(std::vector<Http::ThemeBase> rows) {
    return Load(tables_->themes, std::move(rows), &Http::ThemeBase::theme_id);
}

std::shared_ptr<ThemeData> IDataRepository::GetThemeData(int32_t theme_id) const {
    return Find(tables_->themes, theme_id);
}

Records<ThemeData> IDataRepository::GetThemeDataAll() const { return ValuesOf(tables_->themes); }

int32_t IDataRepository::UpdateHomeworkFilterBase(std::vector<Http::Homework::HomeworkFilterBase> rows) {
    return Load(tables_->homeworkFilters, std::move(rows), &Http::Homework::HomeworkFilterBase::type);
}

Records<const Http::Homework::HomeworkFilterBase> IDataRepository::GetHomeworkFilter() const {
    return ValuesOf(tables_->homeworkFilters);
}

int32_t IDataRepository::UpdateItemBase(std::vector<Http::Item::ItemBase> rows) {
    return Load(tables_->items, std::move(rows), &Http::Item::ItemBase::item_id);
}

std::shared_ptr<ItemData> IDataRepository::GetItemData(int32_t uniqueId) const {
    return Find(tables_->items, uniqueId);
}

int32_t IDataRepository::UpdateEquipItemBase(std::vector<Http::EquipItem::EquipItemBase> rows) {
    return Load(tables_->equipItems, std::move(rows), &Http::EquipItem::EquipItemBase::equip_item_id);
}

std::shared_ptr<EquipData> IDataRepository::GetEquipItemData(int32_t uniqueId) const {
    return Find(tables_->equipItems, uniqueId);
}

int32_t IDataRepository::UpdateAmuletBase(std::vector<Http::Amulet::AmuletBase> rows) {
    return Load(tables_->amulets, std::move(rows), &Http::Amulet::AmuletBase::amulet_id);
}

std::shared_ptr<AmuletData> IDataRepository::GetAmuletData(int32_t uniqueId) const {
    return Find(tables_->amulets, uniqueId);
}

}  // namespace Ivra::Util
