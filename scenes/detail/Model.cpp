#include "scenes/detail/Model.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/SkillData.h"
#include "data/store/IDataRepository.h"

namespace Ivra::Scenes::Common::Charadetail {

void Model::Initialize(const Options& newOptions) {
    options = newOptions;
    closed = options.closed;
    IsMetamorphose = false;
    preview_ = nullptr;
}

std::shared_ptr<CardData> Model::CurrentCardData() const {
    auto other = IsMetamorphose ? MetamorphoseCardData() : nullptr;
    return other ? other : Card();
}

// Made anew each time: the card may have grown since the last one.
std::shared_ptr<CardData> Model::MetamorphoseCardData() const {
    const auto changes = Card()->GetReleasedAbilityAffects(AbilityType::Metamorphose, GetAbilityFlags::None);
    Util::IDataRepository& store = Card()->Repository();
    auto form = changes.empty() ? nullptr : store.GetCardBase(changes.front()->targetCard);
    return form ? std::make_shared<CardData>(Card()->individual, std::move(form), &store) : nullptr;
}

int32_t Model::OtherForm() const {
    const CardData& card = *Card();
    if (options.disableModeShift || !card.individual || !card.SubMaster) return 0;
    const auto shifts =
        card.GetAbilityAffects(AbilityType::ModeShift, GetAbilityFlags::LimitBonus, ReleaseAbilityFlags::Released);
    if (shifts.empty() || shifts.front()->targetCard <= 0) return 0;
    return (card.IsModeShifted() ? card.BaseMaster : card.SubMaster)->base_id;
}

bool Model::HasModeShift() const {
    return Card()->HasReleasedAbility(AbilityType::ModeShift, GetAbilityFlags::LimitBonus);
}

void Model::Preview(int32_t baseId) {
    auto record = std::make_shared<Http::Card::CardInfo>(*options.card->individual);
    record->current_base_id = baseId;
    preview_ = std::make_shared<CardData>(std::move(record), options.card->BaseMaster, &options.card->Repository());
}

bool Model::HasFieldSkill() const {
    const auto opensField = [](const auto& skill) { return skill && skill->HasType(SkillCategory::ExpandField); };
    const Http::Card::CardBase& row = *Card()->master();
    const Util::IDataRepository& store = Card()->Repository();
    return opensField(store.GetSkillData(row.super_skill_id)) || opensField(store.GetSkillData(row.skill_id));
}

int32_t Model::HP() const {
    const auto card = CurrentCardData();
    if (!card->individual) return card->master()->hp;
    return IsMetamorphose ? card->LvUpHp(card->individual->lv) : card->individual->hp;
}

int32_t Model::Atk() const {
    const auto card = CurrentCardData();
    if (!card->individual) return card->master()->atk;
    return IsMetamorphose ? card->LvUpAtk(card->individual->lv) : card->individual->atk;
}

int32_t Model::KoedamaHp() const { return Card()->individual ? Card()->individual->koedama_hp : 0; }
int32_t Model::KoedamaAtk() const { return Card()->individual ? Card()->individual->koedama_atk : 0; }
int32_t Model::MaxHp() const { return CurrentCardData()->BaseMaster->max_hp; }
int32_t Model::MaxAtk() const { return CurrentCardData()->BaseMaster->max_atk; }

}  // namespace Ivra::Scenes::Common::Charadetail
