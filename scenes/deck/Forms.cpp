/*
 * Builds a deck card from a deep copy of the owned card's record, so choosing a form leaves the
 * owned one untouched.
 */
#include "scenes/deck/Forms.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/util/Extensions.h"

namespace Ivra::Scenes::Common::DeckEdit {

std::shared_ptr<CardData> InForm(const CardData& own, int32_t wantedBaseId) {
    auto record = std::make_shared<Http::Card::CardInfo>(Util::ObjectExtension::DeepClone(*own.individual));
    // Suppose base id 10 and second form 20: wanting 20 gives 20 only with the ability released,
    // and otherwise 10.
    const bool isSecond = own.SubMaster && own.SubMaster->base_id == wantedBaseId &&
                          own.HasReleasedAbility(AbilityType::ModeShift, GetAbilityFlags::LimitBonus);
    record->current_base_id = isSecond ? wantedBaseId : record->base_id;
    return std::make_shared<CardData>(std::move(record), own.BaseMaster);
}

}  // namespace Ivra::Scenes::Common::DeckEdit
