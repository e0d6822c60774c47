#include "scenes/events/details/Detail.h"

#include <algorithm>

#include "api/collectword/CollectWordRanking.h"
#include "api/event/EventCalls.h"
#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventDetail {

using TextTable = ZLKIT::Text::Manager;

void DetailView::ShowPage(TabType type) {
    constexpr const char* titles[] = {"event_detail_tab_howto", "event_detail_tab_bonus", "event_detail_tab_reward",
                                      "event_detail_tab_ranking"};
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == static_cast<size_t>(type));
    txtTitle->SetText(TextTable::GetText(titles[static_cast<size_t>(type)]));
}

void DetailControl::Open(const Event& event) {
    type_ = event.type;
    eventId_ = event.id;
    DetailView& view = *OwnView<DetailView>();
    view.Setup("", "", nullptr, Dialog::Size::Default, Dialog::Buttons());
    view.btnUnderClose->Setup(TextTable::GetText("common_close"), [this] { OnClickClose(); });
    view.txtHowto->SetText(TextTable::GetText(event.howtoKey));
    view.txtTotalPoint->SetText(ProgressText(0));
    for (size_t i = 0; i < view.tabs.size(); ++i) {
        const auto tab = static_cast<TabType>(i);
        view.tabs[i]->SetOnSilently(tab == event.first);
        view.tabs[i]->onValueChanged.AddListener(this, [this, tab](bool isOn) {
            if (!isOn) return;
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            OwnView<DetailView>()->ShowPage(tab);
        });
    }
    view.tabs[static_cast<size_t>(TabType::Bonus)]->gameObject->SetActive(event.hasBonus);
    view.tabs[static_cast<size_t>(TabType::Ranking)]->gameObject->SetActive(event.isRanked);
    view.ShowPage(event.first);

    IVKT::Common::Connect::Request(Http::Event::EventHomeworkListRequest::Create(event.id),
                                   [self = Engine::Ref<DetailControl>(this)](const auto& answer, int32_t, const auto&) {
                                       if (!answer || !self || !self->view_) return;
                                       self->OwnView<DetailView>()->txtTotalPoint->SetText(self->ProgressText(answer->progress));
                                       self->SetReward(answer->homework_list);
                                   });
    if (event.isRanked) SetupRanking(0);
}

// What is still to be reached stands before what the player has. The tower has its highest floors on top.
void DetailControl::SetReward(const std::vector<std::shared_ptr<Http::Homework::HomeworkInfo>>& homework_list) {
    std::vector<RewardCellItem> rows;
    for (const auto& homework : homework_list) {
        for (const auto& item : homework->items) rows.push_back({homework, item});
    }
    if (type_ == event_detail_type::TOWER) std::ranges::reverse(rows);
    std::ranges::stable_partition(
        rows, [](const RewardCellItem& row) { return row.homework->progress < row.homework->reward_count; });
    DetailView& view = *OwnView<DetailView>();
    view.txtNoReward->SetActive(rows.empty());
    view.rewardReuseScroll->Clear();
    if (rows.empty()) return;
    const int count = static_cast<int>(rows.size());
    view.rewardReuseScroll->onStartItem = view.rewardReuseScroll->onUpdateItem =
        [type = type_, rows = std::move(rows)](int index, Engine::SceneObject* object) {
            const RewardCellItem& row = rows[static_cast<size_t>(index)];
            object->GetComponent<EventRewardItemView>()->Setup(type, *row.homework, *row.item);
        };
    view.rewardReuseScroll->Setup(count, view.eventRewardItemView, 0);
}

void DetailControl::SetupRanking(int32_t rank) {
    IVKT::Common::Connect::Request(Http::CollectWord::CollectWordRankingRequest::Create(eventId_, rank),
                                   [self = Engine::Ref<DetailControl>(this)](const auto& answer, int32_t, const auto&) {
                                       if (answer && self && self->view_) self->ShowRanking(answer->usr);
                                   });
}

void DetailControl::ShowRanking(const std::vector<std::shared_ptr<Http::Ranking::User>>& users) {
    Engine::Transform* const content = OwnView<DetailView>()->contentRanking;
    for (Engine::Transform* row : content->Children()) Engine::SceneObject::Destroy(row->gameObject);
    for (const auto& user : users) EventRankingItemCell::Create(*user, content);
    EventRankinBtnCell::Create(users.empty() ? 1 : users.back()->rank + 1, content,
                               [self = Engine::Ref<DetailControl>(this)](int32_t rank) {
                                   if (self) self->SetupRanking(rank);
                               });
}

}  // namespace Ivra::Scenes::Map::EventDetail

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::DetailView)
