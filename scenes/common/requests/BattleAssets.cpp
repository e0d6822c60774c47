/*
 * Gathers the names of the files that a battle needs: equipment and cards of the selected deck,
 * then the quest's waves with their lesson messages, then the background. Each part is appended as
 * it comes, so a name shared by two parts stands in the list twice. Without a selected deck its
 * part is left out.
 */
#include "scenes/common/requests/BattleAssets.h"

#include "api/master/Quest.h"
#include "api/master/Wave.h"
#include "data/cards/BgSetData.h"
#include "data/cards/CardData.h"
#include "data/cards/EquipData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"

namespace Ivra::Scenes::Common {

std::vector<std::string> BattleAssets(const QuestData& quest) {
    constexpr int32_t kFirstMessage = 10000;  // smaller types are lessons without files of their own
    const Util::IDataRepository& store = Util::Context::data();
    std::vector<std::string> names;
    const auto add = [&names](const std::vector<std::string>& more) {
        names.insert(names.end(), more.begin(), more.end());
    };
    if (const auto deck = store.selectedUserDeck()) {
        const auto equipment = deck->equipId > 0 ? store.GetEquipItemData(deck->equipId) : nullptr;
        if (equipment) add(equipment->GetUseAssetPathList());
        for (const auto& card : deck->cards) {
            if (card) add(card->GetUseAssetPathList(false));
        }
    }
    for (const auto& wave : store.GetWaveDataByQuestId(quest.master->quest_id)) {
        add(wave->GetUseAssetPathList());
        const auto lesson = store.GetBtlTutorialBase(wave->master->uniq_id);
        // The test for an empty list has to precede front(). Only the first type counts: 10012
        // adds btl_msg_10012.png and btl_msg_10012.acb, while 9999 adds nothing.
        if (!lesson || lesson->tutorial_type.empty() || lesson->tutorial_type.front() < kFirstMessage) continue;
        const std::string message = "btl_msg_" + std::to_string(lesson->tutorial_type.front());
        add({message + ".png", message + ".acb"});
    }
    add(BgSetData::GetUseAssetPathList(quest, store.GetBgSetData(quest.master->bg_set_id).get()));
    return names;
}

}  // namespace Ivra::Scenes::Common
