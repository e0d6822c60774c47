/*
 * Works out a card's form, evolution, abilities, skills and limits of growth from the player's
 * record and the master rows. The record, BaseMaster and SubMaster are the shared state: SubMaster
 * is derived from the other two and has to be renewed after them, and master() and baseId() then
 * choose the form that the answers rest on. Abilities are built source by source with isRelease
 * and isGet set, merged and filtered by GetAbilities and reduced to affects by GetAbilityAffects.
 * The choice of SubMaster itself runs through that path.
 */
#include "data/cards/CardData.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "api/base/Rules.h"
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/ItemDef.h"
#include "data/cards/CardRecords.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "words/kana/KanaUtil.h"

namespace Ivra::Scenes::Common {

using Http::Card::CardBase;
using Http::Card::CardInfo;

namespace {

constexpr int32_t TokenCardType = 5;
constexpr int32_t FullLevel = 99;  // levels and luck that end here are full

// For type 0 a surplus on one side makes up for a lack on the other: value 900 and bonus 150
// against limits of 1000 and 50 give 1050 >= 1050, which is full, while type 1 says no for the
// same card. An unknown type counts as full.
bool IsMaxValue(int32_t type, int32_t value, int32_t bonus, int32_t maxValue, int32_t maxBonus) {
    switch (type) {
        case 0:
            return value + bonus >= maxValue + maxBonus;
        case 1:
            return value >= maxValue;
        case 2:
            return bonus >= maxBonus;
        default:
            return true;
    }
}

// What keeps a card from evolving: a material card that is missing, unevolved or without enough luck.
CardData::EvolveStatus CheckMaterials(const Http::Card::EvolveBase& evolve, Util::IDataRepository& store) {
    using enum CardData::EvolveStatus;
    // The fault is only reported. The check goes on, and a material without a luck entry is taken
    // to need a luck of 0.
    if (evolve.material_luks.size() < evolve.material_ids.size()) {
        ReportFault("Evolution " + std::to_string(evolve.evolve_id) + " has materials without a luck");
    }
    for (size_t i = 0; i < evolve.material_ids.size(); ++i) {
        const int32_t materialId = evolve.material_ids[i];
        // An id below 1 asks for nothing. The index still moves on, so that the lucks stay paired
        // with their materials.
        if (materialId < 1) continue;
        auto material = store.GetCardDataByBaseId(materialId);
        if (!material) return MATERIAL_LUCK_NOT_ENOUGH;
        // A card without a record isn't owned in the form asked for, so the family is searched for
        // another form.
        if (!material->individual) {
            material = store.GetCardDataByEvolveId(material->BaseMaster->evolve_base_id);
            if (!material) return MATERIAL_LUCK_NOT_ENOUGH;
            // This rests on later forms having higher ids: if 101 is needed and the player has
            // 100, the material must still evolve. A higher id passes on to the luck check.
            if (material->baseId() < materialId) return MATERIAL_NOT_EVOLVE;
        }
        const int32_t luck = i < evolve.material_luks.size() ? evolve.material_luks[i] : 0;
        if (material->Luck() < luck) return MATERIAL_LUCK_NOT_ENOUGH;
    }
    return AVAILABLE;
}

}  // namespace

// A null card, or one without a BaseMaster, equals nothing, not even itself.
bool CardData::EvolveBaseIdComparer::Equals(const CardData* x, const CardData* y) {
    return x && y && x->BaseMaster && y->BaseMaster && x->Family() == y->Family();
}

// Equal cards share a family and so a hash, as hashed containers need. A card without a BaseMaster
// hashes as 0.
int32_t CardData::EvolveBaseIdComparer::GetHashCode(const CardData& card) { return card.Family(); }

// UpdateSubMaster isn't run here, so no store is asked and SubMaster stays null.
CardData::CardData() : individual(std::make_shared<CardInfo>()), BaseMaster(std::make_shared<CardBase>()) {}

CardData::CardData(std::shared_ptr<CardInfo> card, std::shared_ptr<const CardBase> cardBase,
                   Util::IDataRepository* dataRepository)
    : individual(std::move(card)), BaseMaster(std::move(cardBase)), _repository(dataRepository) {
    UpdateSubMaster();
}

void CardData::UpdateIndividual(std::shared_ptr<CardInfo> card) {
    individual = std::move(card);
    // With a null record the card turns into a sample and keeps the rows that it had.
    if (!individual) return;
    BaseMaster = Expect(Repository().GetCardBase(individual->base_id), "cards", individual->base_id);
    // Must come after the new BaseMaster is set, because the shift ability is looked up through
    // that row.
    UpdateSubMaster();
}

void CardData::TakeOverGrowth(std::shared_ptr<CardInfo> card) {
    // Has to be read before the update, after which baseId() answers by the new record.
    const int32_t form = baseId();
    UpdateIndividual(std::move(card));
    if (!individual || form == baseId()) return;
    // The old form is kept if it is the record's own, or if it is the shift form and the ability
    // for it is both released and learned. Otherwise the card takes the form that the record
    // names.
    const bool isOpen =
        form == individual->base_id || (SubMaster && form == SubMaster->base_id &&
                                        HasReleasedAbility(AbilityType::ModeShift, GetAbilityFlags::LimitBonus));
    if (!isOpen) return;
    // The record may be shared with other cards, so the form is written to a copy. If the record
    // stands in 201 and this card in 202, only this card's copy gets current_base_id 202.
    individual = std::make_shared<CardInfo>(*individual);
    individual->current_base_id = form;
}

// One that a card turns into during a battle has no second form, though the record is that of a card which has.
void CardData::UpdateSubMaster() {
    // Clearing comes first for two reasons: an early return must not leave the form of a former
    // record, and master() has to answer with BaseMaster while the abilities are read below.
    SubMaster = nullptr;
    if (individual && BaseMaster && individual->base_id != BaseMaster->base_id) return;
    // Asked without a release condition, so the other form is known even before its ability is
    // learned. Whether the card may use it is a separate question for HasReleasedAbility.
    const auto shifts =
        GetAbilityAffects(AbilityType::ModeShift, GetAbilityFlags::LimitBonus, ReleaseAbilityFlags::None);
    if (shifts.empty()) return;
    const int32_t otherId = shifts.front()->targetCard;
    SubMaster = Expect(Repository().GetCardBase(otherId), "cards", otherId);
}

Util::IDataRepository& CardData::Repository() const { return StoreOr(_repository); }

int32_t CardData::Family() const { return BaseMaster ? BaseMaster->evolve_base_id : 0; }

const std::shared_ptr<const CardBase>& CardData::master() const {
    // With base_id 201, a current_base_id of 202 selects SubMaster, while 0 (not set) or 201 stays
    // with BaseMaster.
    const bool isShifted = SubMaster && individual && individual->current_base_id != 0 &&
                           individual->current_base_id != individual->base_id;
    return isShifted ? SubMaster : BaseMaster;
}

int32_t CardData::baseId() const {
    // Without a SubMaster the record's ids are passed over and the row decides. A card changed
    // during battle thus answers with the id of what it has become, in step with master().
    if (individual && SubMaster) return CardExtension::BaseId(individual.get());
    return BaseMaster ? BaseMaster->base_id : 0;
}

int32_t CardData::modelId() const {
    if (!master()) return 0;
    const int32_t id = baseId();
    // A locked figure, a sample, or an img_no below 1, which means no choice, leaves the form its
    // own figure.
    if (master()->is_skin_lock || !individual || individual->img_no < 1) return id;
    // A copy of a card that the player no longer has in this form shows the form's own figure.
    const auto owned = Repository().GetUserCardByBaseId(id);
    return owned && owned->card_id == individual->card_id ? individual->img_no : id;
}

bool CardData::IsModeShifted() const { return SubMaster && baseId() == SubMaster->base_id; }

bool CardData::UnlockModeShift() const {
    using enum ReleaseAbilityFlags;
    // None is the release flag here: the first lookup finds the ability in whatever state it is,
    // the second only if it is released and learned. The gap between the two is what is asked for.
    return IsModeShifted() && !GetAbilityAffects(AbilityType::ModeShift, GetAbilityFlags::LimitBonus, None).empty() &&
           !HasReleasedAbility(AbilityType::ModeShift, GetAbilityFlags::LimitBonus);
}

bool CardData::IsTokenChara() const { return master() && master()->card_type == TokenCardType; }

int32_t CardData::Luck() const { return individual ? individual->luk : 0; }

int32_t CardData::Rarity() const { return master() ? master()->rarity : 0; }

CardData::EvolveStatus CardData::evolveStatus() const {
    return GetEvolveStatus(individual.get(), master().get(), Repository(), false);
}

// The checks run from the fixed facts to the player's means, and the first one that fails names
// the status. For the same reason CheckMaterials reports only the first material that falls short.
CardData::EvolveStatus CardData::GetEvolveStatus(const CardInfo* individual, const CardBase* master,
                                                 Util::IDataRepository& dataRepository, bool IsEvolvedOnly) {
    using enum EvolveStatus;
    if (!master) return UNAVAILABLE;
    // The store finds the evolution from either end, so the id has to be compared with after_id to
    // tell an evolved card from one that can still evolve.
    const auto evolve = dataRepository.GetEvolveDataByBaseId(master->base_id);
    if (!evolve) return UNAVAILABLE;
    if (master->evolve_base_id > 0 && master->base_id == evolve->master->after_id) return ALREADY_EVOLVED;
    // With IsEvolvedOnly, AVAILABLE means just that an evolution lies ahead; level, materials and
    // items have not been looked at. A sample gets the same answer.
    if (IsEvolvedOnly || !individual) return AVAILABLE;
    // Stands before the item check, because the item can replace materials but not levels.
    if (individual->lv < master->max_lv) return LESS_LEVEL;
    const EvolveStatus status = CheckMaterials(*evolve->master, dataRepository);
    if (status == AVAILABLE || master->is_evolve_item_lock) return status;
    return Util::ItemUtil::GetItemPossessionNum(ItemDef::EVOLVE_ITEM) > 0 ? ITEM_AVAILABLE : status;
}

bool CardData::ExistLimitbonus() const { return master() && !master()->limit_bonus_ids.empty(); }

bool CardData::IsCompleteLimitBonus() const {
    if (!ExistLimitbonus()) return true;
    // The empty list is ruled out first, since all_of is true for it. A sample of a card that has
    // limit bonuses is therefore incomplete.
    return individual && !individual->limit_bonus.empty() &&
           std::ranges::all_of(individual->limit_bonus,
                               [](const auto& bonus) { return bonus->level >= bonus->max_level; });
}

std::shared_ptr<AbilityData> CardData::LeaderAbility() const {
    if (!master()) return nullptr;
    auto ability = AbilityOf(Repository(), master()->leader_ability);
    ability->isRelease = ability->isGet = true;
    return ability;
}

AbilityDatas CardData::NormalAbilities() const {
    AbilityDatas abilities;
    if (!master() || master()->abilities.empty()) return abilities;
    // Only the form matters here, so the short check is asked for, which spares the lookups of
    // materials and items.
    const EvolveStatus status = GetEvolveStatus(individual.get(), master().get(), Repository(), true);
    const bool isGrown = status == EvolveStatus::ALREADY_EVOLVED || status == EvolveStatus::UNAVAILABLE;
    for (const int32_t id : master()->abilities) {
        auto ability = AbilityOf(Repository(), id);
        // The list is empty only for the first ability, which is thus always released. With
        // abilities 11 and 12 and an evolution still ahead, 11 is released and 12 is listed but
        // locked.
        ability->isRelease = ability->isGet = abilities.empty() || isGrown;
        abilities.push_back(std::move(ability));
    }
    return abilities;
}

AbilityDatas CardData::LimitBonusAbilities() const {
    AbilityDatas abilities;
    if (!individual) return abilities;
    // Not the question of evolveStatus: here the forms are told apart by their ids.
    const bool isEvolved = Family() != 0 && individual->base_id > Family();
    for (const auto& bonus : individual->limit_bonus) {
        const auto levels =
            Expect(Repository().GetLimitBonusData(bonus->limit_bonus_id), "LimitBonus", bonus->limit_bonus_id);
        if (!levels) continue;
        auto ability = AbilityOf(Repository(), bonus->ability_id);
        // The two flags are independent: isRelease depends on the form, isGet on what the player
        // has bought. GetAbilities filters by each on its own.
        ability->isRelease = levels->IsReleased(isEvolved);
        ability->isGet = bonus->is_get;
        abilities.push_back(std::move(ability));
    }
    return abilities;
}

AbilityDatas CardData::AmuletAbilities() const {
    AbilityDatas abilities;
    if (!individual) return abilities;
    for (const int32_t id : individual->amulet) {
        const auto amulet = Expect(Repository().GetAmuletData(id), "amulets", id);
        // An amulet that the store doesn't know is left out and the others still count.
        if (!amulet) continue;
        auto ability = AbilityOf(Repository(), amulet->master->ability_id);
        ability->isRelease = ability->isGet = true;
        abilities.push_back(std::move(ability));
    }
    return abilities;
}

AbilityDatas CardData::GetAbilities(GetAbilityFlags getFlagType, ReleaseAbilityFlags releaseAbilityFlags) const {
    const auto asked = [&](GetAbilityFlags flag) { return HasFlag(getFlagType, flag); };
    // Sources that aren't asked for are not even built, which saves their lookups. Normal
    // abilities have no flag and always go in.
    return GetAbilities(asked(GetAbilityFlags::Leader) ? LeaderAbility() : nullptr, NormalAbilities(),
                        asked(GetAbilityFlags::LimitBonus) ? LimitBonusAbilities() : AbilityDatas(),
                        asked(GetAbilityFlags::Amulet) ? AmuletAbilities() : AbilityDatas(), getFlagType,
                        releaseAbilityFlags);
}

// The order of the result is leader, normal, limit bonus, amulet. Leader and amulet abilities pass
// whatever the release flags say.
AbilityDatas CardData::GetAbilities(const std::shared_ptr<AbilityData>& leaderAbility,
                                    const AbilityDatas& normalAbilities, const AbilityDatas& limitBonusAbilities,
                                    const AbilityDatas& amuletAbilities, GetAbilityFlags getFlagType,
                                    ReleaseAbilityFlags releaseAbilityFlags) {
    const bool isReleasedOnly = HasFlag(releaseAbilityFlags, ReleaseAbilityFlags::Released);
    const bool isLearnedOnly = HasFlag(releaseAbilityFlags, ReleaseAbilityFlags::Learned);
    AbilityDatas abilities;
    if (HasFlag(getFlagType, GetAbilityFlags::Leader) && leaderAbility) abilities.push_back(leaderAbility);
    for (const auto& ability : normalAbilities) {
        // Learned alone doesn't filter normal abilities, so a locked one stays in the list unless
        // Released is asked for too.
        if (ability->isRelease || !isReleasedOnly) abilities.push_back(ability);
    }
    if (HasFlag(getFlagType, GetAbilityFlags::LimitBonus)) {
        for (const auto& ability : limitBonusAbilities) {
            // A bonus that is bought but not open to the form has isGet true and isRelease false:
            // Learned alone keeps it, FullRelease drops it.
            if ((ability->isGet || !isLearnedOnly) && (ability->isRelease || !isReleasedOnly)) {
                abilities.push_back(ability);
            }
        }
    }
    if (HasFlag(getFlagType, GetAbilityFlags::Amulet)) {
        abilities.insert(abilities.end(), amuletAbilities.begin(), amuletAbilities.end());
    }
    return abilities;
}

// Affects come in the order of their abilities. That order matters to callers who take only the
// first one, such as UpdateSubMaster.
AbilityAffects CardData::GetAbilityAffects(AbilityType affectType, GetAbilityFlags getAbilityFlags,
                                           ReleaseAbilityFlags releaseAbilityFlags) const {
    AbilityAffects affects;
    for (const auto& ability : GetAbilities(getAbilityFlags, releaseAbilityFlags)) {
        std::ranges::move(ability->GetAffects(affectType), std::back_inserter(affects));
    }
    return affects;
}

AbilityAffects CardData::GetReleasedAbilityAffects(AbilityType affectType, GetAbilityFlags flag) const {
    return GetAbilityAffects(affectType, flag, ReleaseAbilityFlags::FullRelease);
}

// The result is grouped by type in the order given. The abilities are built again for each type,
// and a type named twice yields its affects twice.
AbilityAffects CardData::GetReleasedAbilityAffects(GetAbilityFlags flag,
                                                   std::span<const AbilityType> affectTypes) const {
    AbilityAffects affects;
    for (const AbilityType type : affectTypes) {
        std::ranges::move(GetReleasedAbilityAffects(type, flag), std::back_inserter(affects));
    }
    return affects;
}

bool CardData::HasReleasedAbility(AbilityType affectType, GetAbilityFlags flag) const {
    return !GetReleasedAbilityAffects(affectType, flag).empty();
}

std::vector<int32_t> CardData::GetAllGroups() const {
    if (!master()) return {};
    // A copy, since the groups that abilities add must not reach the shared row. The None flag
    // below limits those to normal abilities.
    std::vector<int32_t> groups = master()->card_groups;
    for (const auto& affect : GetReleasedAbilityAffects(AbilityType::DeckAddGroup, GetAbilityFlags::None)) {
        for (const auto& group : affect->groups) {
            if (std::ranges::find(groups, group.card_group_id) == groups.end()) groups.push_back(group.card_group_id);
        }
    }
    return groups;
}

std::shared_ptr<const SkillData> CardData::NormalSkillData() const {
    const int32_t id = master() ? master()->skill_id : 0;
    return Expect(Repository().GetSkillData(id), "skills", id);
}

std::shared_ptr<const SkillData> CardData::SuperSkillData() const {
    const int32_t id = master() ? master()->super_skill_id : 0;
    return Expect(Repository().GetSkillData(id), "skills", id);
}

// A skill named by two effects is listed twice. One that can't be found is left out, so the
// entries are never null.
std::vector<std::shared_ptr<const SkillData>> CardData::SubSkillDatas() const {
    std::vector<std::shared_ptr<const SkillData>> skills;
    const auto superSkill = SuperSkillData();
    if (!superSkill) return skills;
    for (const SkillAffect& affect : superSkill->skillAffect) {
        if (affect.target_skill <= 0) continue;
        if (auto skill = Expect(Repository().GetSkillData(affect.target_skill), "skills", affect.target_skill)) {
            skills.push_back(std::move(skill));
        }
    }
    return skills;
}

bool CardData::IsUnlockSuperSkill() const {
    if (!master()) return false;
    const auto evolve = Repository().GetEvolveDataByBaseId(master()->base_id);
    // Where an evolution exists, only the evolved form has the super skill unlocked, even if the
    // earlier row names one. Without an evolution, a skill id other than 0 is enough.
    return evolve ? master()->base_id == evolve->master->after_id : master()->super_skill_id != 0;
}

std::vector<Kana> CardData::GetOptionKanaList() const {
    if (!master()) return {};
    const CardBase& row = *master();
    return KanaUtil::GetOptionKanaList(row.kana_ability_id, Kana(row.base_word, row.element), row.element);
}

bool CardData::IsMaxLevel(int32_t lv) const {
    // A level below 1 means the card's own, which is 0 for a sample.
    const int32_t level = lv >= 1 ? lv : individual ? individual->lv : 0;
    // The row must end at the full level as well: a card whose max_lv is 70 isn't at the maximum
    // with level 70.
    return BaseMaster->max_lv == FullLevel && level >= FullLevel;
}

bool CardData::IsMaxLuk(int32_t luk) const {
    // Zero is a luck that can be asked about, so here only a negative value stands for the card's
    // own.
    return BaseMaster->max_luk == FullLevel && (luk >= 0 ? luk : Luck()) >= FullLevel;
}

bool CardData::IsMaxHpParam(int32_t type) const {
    // A sample counts as full, as it has no values to compare.
    return !individual ||
           IsMaxValue(type, individual->hp, individual->koedama_hp, BaseMaster->max_hp, BaseMaster->max_koedama_hp_num);
}

bool CardData::IsMaxAtkParam(int32_t type) const {
    return !individual || IsMaxValue(type, individual->atk, individual->koedama_atk, BaseMaster->max_atk,
                                     BaseMaster->max_koedama_atk_num);
}

int32_t CardData::LvUpAtk(int32_t level, const CardBase& master) {
    return Rules::GrownValue(level, master.atk, master.max_atk, master.max_lv);
}

int32_t CardData::LvUpHp(int32_t level, const CardBase& master) {
    return Rules::GrownValue(level, master.hp, master.max_hp, master.max_lv);
}

std::shared_ptr<CardData> CardData::GetMaxCard(int32_t baseId) {
    Util::IDataRepository& store = StoreOr(nullptr);
    std::shared_ptr<const CardBase> master = Expect(store.GetCardBase(baseId), "cards", baseId);
    if (!master) return nullptr;
    // Looked up by the family's id, so that whichever form was asked for leads to the same
    // evolution.
    const auto evolve = store.GetEvolveDataByBaseId(master->evolve_base_id);
    if (const int32_t evolvedId = evolve ? evolve->master->after_id : 0; evolvedId != 0 && evolvedId != baseId) {
        master = Expect(store.GetCardBase(evolvedId), "cards", evolvedId);
        if (!master) return nullptr;
    }

    auto card = std::make_shared<CardInfo>();
    card->base_id = master->base_id;
    card->card_id = master->card_no;
    card->lv = master->max_lv;
    card->luk = master->max_luk;
    card->atk = LvUpAtk(master->max_lv, *master);
    card->hp = LvUpHp(master->max_lv, *master);
    card->koedama_hp = master->max_koedama_hp_num;
    card->koedama_atk = master->max_koedama_atk_num;
    for (const int32_t id : master->limit_bonus_ids) {
        auto bonus = std::make_shared<Http::Battle::LimitBonus>();
        const auto levels = Expect(store.GetLimitBonusData(id), "LimitBonus", id);
        if (levels && levels->IsValidDatas()) {
            // The last entry is taken for the highest level, so Datas has to be in ascending
            // order.
            const auto& highest = *levels->Datas.back();
            *bonus = {highest.limit_bonus_id, highest.ability_id, true, highest.level, highest.level};
        }
        card->limit_bonus.push_back(std::move(bonus));
    }

    auto sample = std::make_shared<CardData>(card, master);
    // With first form 200, evolved form 201 and shift form 202 in one family, asking for 202
    // builds the sample on 201 and then sets it to 202; asking for 200 leaves it in 201.
    if (baseId != master->evolve_base_id &&
        sample->HasReleasedAbility(AbilityType::ModeShift, GetAbilityFlags::LimitBonus)) {
        // The sample holds this same record, so setting the form after its construction still
        // takes effect. It can't be done earlier, because the ability check needs the finished
        // sample.
        card->current_base_id = baseId;
    }
    return sample;
}

std::vector<std::shared_ptr<CardData>> CardData::GetCardListByEvolveId(int32_t evolve_base_card_id) {
    std::vector<std::shared_ptr<CardData>> cards;
    // An id of 0 or less stands for no family and gives an empty list without asking the store.
    if (evolve_base_card_id <= 0) return cards;
    Util::IDataRepository& store = StoreOr(nullptr);
    for (const auto& [baseId, row] : store.GetCardBaseAllEvolve(evolve_base_card_id)) {
        cards.push_back(store.GetCardDataByBaseId(baseId));
    }
    return cards;
}

int32_t CardExtension::BaseId(const CardInfo* card) {
    if (!card) return 0;
    // A current_base_id below 1 means that no form was chosen: with base_id 201 and
    // current_base_id 0 the answer is 201.
    return card->current_base_id >= 1 ? card->current_base_id : card->base_id;
}

}  // namespace Ivra::Scenes::Common
