/*
 * Answers what the lists need to know about a quest: whether it is locked and why, which stars it
 * has, and which badge it wears. The button uses these answers to draw itself, and the list's
 * control asks IsLocked again on a tap, so both follow the same rule. Most of it only reads;
 * ReserveSortie is the one that writes to the shared store.
 */
#include "scenes/map/select/QuestRules.h"

#include <algorithm>

#include "api/quest/QuestInfo.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "data/util/MapRecorder.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/requests/EntryRules.h"

namespace Ivra::Scenes::Map {

using Common::QuestData;
using TextTable = ZLKIT::Text::Manager;

// A quest without individual data or without a release condition counts as open. When this is
// true, both pointers are there, and callers rely on that.
bool QuestRules::IsLocked(const QuestData& quest) {
    return quest.individual && quest.individual->release_condition && quest.individual->release_condition->is_mask;
}

// A needed quest gives a fixed sentence that doesn't name it. Otherwise the text is filled with
// element, rarity and number, in that order.
std::string QuestRules::ConditionText(const Http::Quest::ConditionInfo& needed) {
    if (needed.quest_id != 0) return TextTable::GetText("quest_release_condition_stage");
    const std::string element =
        TextTable::GetText(Util::IvraCommon::GetElementTextKey(static_cast<CardElement>(needed.element)));
    return TextTable::GetText("quest_release_condition", {element, needed.rarity, needed.num});
}

std::vector<bool> QuestRules::StarsOf(const QuestData& quest) {
    std::vector<bool> stars(Util::Context::data().GetMissionDataByQuestId(quest.master->quest_id).size());
    // The number of stars comes from the quest's tasks, not from the player's data. With three
    // tasks and a mission_clear of {1, 0} the result is true, false, false; surplus entries are
    // dropped.
    const size_t known = quest.individual ? std::min(stars.size(), quest.individual->mission_clear.size()) : 0;
    for (size_t i = 0; i < known; ++i) stars[i] = quest.individual->mission_clear[i] > 0;
    return stars;
}

const char* QuestRules::BadgePath(const QuestData& quest) {
    constexpr int32_t kDiscounted = 1, kDiscountedFirst = 3;
    const int32_t discount = quest.master->discount_flg;
    // Only flags 1 and 3 give a badge. With flag 2, or without individual data, there is none,
    // whatever badge_type says.
    if (!quest.individual || (discount != kDiscounted && discount != kDiscountedFirst)) return nullptr;
    switch (static_cast<QuestData::BADGE_TYPE>(quest.individual->badge_type)) {
        case QuestData::BADGE_TYPE::BOTH:
            return "Sprites/Badge/spr_badge_solo_multi_0";
        case QuestData::BADGE_TYPE::SOLO:
            return "Sprites/Badge/spr_badge_solo_0";
        case QuestData::BADGE_TYPE::MULTI:
            return "Sprites/Badge/spr_badge_multi_0";
        default:
            return nullptr;
    }
}

void QuestRules::SayTooLittleLuck(const QuestData& quest) {
    SePlayer::Play(Sound::COMMON::DECISION);
    Common::EntryRules::Tell(Common::EntryError::LuckMax, &quest);
}

bool QuestRules::ReserveSortie(int32_t questId) {
    Util::IDataRepository& store = Util::Context::data();
    const auto quest = store.GetQuestData(questId);
    const auto& progress = store.GetQuestProgress();
    // Everything is checked before the first write, so a false result leaves the store as it was.
    if (!quest || !quest->master || !progress) return false;
    const auto select = std::make_shared<Common::QuestSelect>();
    select->eventID = 0;
    select->stageID = quest->master->stage_id;
    select->questId = questId;
    select->SetQuestData(quest);
    progress->eventProgress->setAdventureMap(false);
    progress->setOpenQuestSelect(select);
    store.selectedBattleData = std::make_shared<Common::BattleData>(quest);
    store.MapRecorder().LastStoryMapId = 0;
    store.SaveMapStatus = Util::IDataRepository::MAP_STATUS::NORMAL;
    return true;
}

}  // namespace Ivra::Scenes::Map
