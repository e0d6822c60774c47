#include "scenes/result/reward/DropCard.h"

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/result/Result.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"

namespace Ivra::Scenes::Result::Reward {

DropCard::DropCard(std::shared_ptr<const Http::Card::CardBase> master, bool isNew, int32_t beforeLuck,
                   int32_t afterLuck, const Util::IDataRepository& dataRepository)
    : Master(std::move(master)),
      IsNew(isNew),
      BeforeLuck(isNew ? 0 : beforeLuck),
      AfterLuck(afterLuck),
      dataRepository(&dataRepository) {}

std::vector<DropCard> DropCard::GetDropCards(const Cards& addCards, const Items& items,
                                             const Util::IDataRepository& store) {
    const auto familyOf = [&store](int32_t baseId) {
        const auto card = store.GetCardDataByBaseId(baseId);
        return card ? card->Family() : -1;
    };
    std::vector<DropCard> cards;
    for (const auto& added : addCards) {
        const auto card = added ? store.GetCardDataByBaseId(added->base_id) : nullptr;
        if (!card) continue;
        int32_t gained = 0;
        const auto count = [&](const Items& drops) {
            for (const auto& drop : drops) {
                if (drop && familyOf(drop->item_id) == card->Family()) gained += drop->num;
            }
        };
        for (const auto& enemy : store.selectedBattleData->enemyItems) count(enemy->items);
        count(items);
        cards.emplace_back(card->master(), added->is_new, added->luk - gained, added->luk, store);
    }
    return cards;
}

bool DropCard::IsEvolveParts() const { return Util::IvraCommon::isEvolvePartsChara(Master->base_id); }

bool DropCard::IsEvolved() const {
    if (Master->is_only_evolved) return true;
    const auto evolution = dataRepository->GetEvolveDataByBaseId(Master->base_id);
    return !evolution || evolution->master->after_id == Master->base_id;
}

bool DropCard::IsJustLuckMax() const { return BeforeLuck < Master->max_luk && AfterLuck >= Master->max_luk; }

}  // namespace Ivra::Scenes::Result::Reward
