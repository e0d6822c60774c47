#include <algorithm>

#include "api/base/Game.h"
#include "api/event/Event.h"
#include "api/eventportal/EventPortal.h"
#include "api/master/Banner.h"
#include "api/master/Event.h"
#include "api/quest/Quest.h"
#include "api/user/User.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "scenes/fortune/Gang.h"
#include "scenes/fortune/WaterDivination.h"
#include "scenes/home/event_portal/Scene.h"
#include "scenes/shell/missions/Argument.h"

namespace Ivra::Scenes::Home::EventPortal {

using Server::Define::Game;
using Util::Context;

namespace {

int32_t TypeOf(const Http::Event::EventInfo& event) {
    const auto row = Context::data().GetEventData(event.event_id);
    return row ? row->master->event_type : event.type;
}

bool IsOfAmulets(const SelectPtr& select) { return TypeOf(*select->GetTrialData()) == Game::EVENT_TYPE_AMULET_QUEST; }

SelectPtr MakeSelect(const std::shared_ptr<Http::Event::EventInfo>& event, std::shared_ptr<Common::QuestData> quest) {
    const auto select = std::make_shared<Common::QuestSelect>();
    select->eventID = event->event_id;
    select->stageID = Util::IDataRepository::GetStageIdByEventType(TypeOf(*event));
    select->SetStageData(Context::data().GetStageData(select->stageID));
    select->SetTrialData(event);
    if (quest) select->questId = quest->master->quest_id;
    select->SetQuestData(std::move(quest));
    return select;
}

}  // namespace

bool Model::CanPlayAmuletQuest() {
    const auto& user = Context::data().user;
    return user && user->rank >= kAmuletRank;
}

const std::vector<SelectPtr>& Model::AllQuestSelects() {
    if (!allQuestCache.empty()) return allQuestCache;
    const auto& events = PortalDetailBase->event_list;
    const bool listsQuests = events.size() == 1 && events.front() && PortalDetailBase->trial_ids.empty() &&
                             (TypeOf(*events.front()) != Game::EVENT_TYPE_AMULET_QUEST || CanPlayAmuletQuest());
    for (const auto& event : events) {
        if (!event) continue;
        if (!listsQuests) {
            allQuestCache.push_back(MakeSelect(event, nullptr));
            continue;
        }
        for (const auto& state : event->quest_list) {
            const auto quest = state ? Context::data().GetQuestData(state->quest_id) : nullptr;
            if (!quest) continue;
            quest->UpdateIndividual(state);
            allQuestCache.push_back(MakeSelect(event, quest));
        }
    }
    return allQuestCache;
}

std::vector<SelectPtr> Model::AmuletQuests() {
    std::vector<SelectPtr> quests;
    std::ranges::copy_if(AllQuestSelects(), std::back_inserter(quests), &IsOfAmulets);
    return quests;
}

std::vector<SelectPtr> Model::SuddenQuests() {
    std::vector<SelectPtr> quests;
    std::ranges::remove_copy_if(AllQuestSelects(), std::back_inserter(quests), &IsOfAmulets);
    return quests;
}

std::vector<BannerPtr> Model::BannerBases() const {
    std::vector<BannerPtr> banners;
    for (const int32_t id : PortalDetailBase->relation_banner_ids) {
        if (const auto banner = Context::data().GetBannerBaseData(id)) banners.push_back(banner);
    }
    return banners;
}

bool Model::HasNoticeEventPanel() const {
    using Map::Mission::Pannel::kEventBoard;
    const auto& notices = Context::data().panelMissionNotices();
    return notices.size() > kEventBoard && notices[kEventBoard] && notices[kEventBoard]->reward_num > 0;
}

std::shared_ptr<Http::Quest::QuestInfo> Model::FindQuest(int32_t questId) const {
    for (const auto& event : PortalDetailBase->event_list) {
        if (!event) continue;
        for (const auto& quest : event->quest_list) {
            if (quest && quest->quest_id == questId) return quest;
        }
    }
    return nullptr;
}

std::shared_ptr<Http::Quest::QuestInfo> Model::WaterDevineQuest() const {
    return FindQuest(Common::Collabo::WaterDivination::QUEST_ID);
}

std::shared_ptr<Http::Quest::QuestInfo> Model::GetFortunetellingQuest() const {
    return FindQuest(Common::Fortunetelling::GangDefine::QUEST_ID);
}

SelectPtr Model::WaterDevineQuestSelect() {
    constexpr int32_t kQuest = Common::Collabo::WaterDivination::QUEST_ID;
    const auto leadsThere = [](const SelectPtr& select) {
        if (select->HasQuest()) return select->questId == kQuest;
        const auto& quests = select->GetTrialData()->quest_list;
        return std::ranges::any_of(quests, [](const auto& quest) { return quest && quest->quest_id == kQuest; });
    };
    const auto& selects = AllQuestSelects();
    const auto found = std::ranges::find_if(selects, leadsThere);
    return found == selects.end() ? nullptr : *found;
}

}  // namespace Ivra::Scenes::Home::EventPortal
