/*
 * Runs the tabbed window that event dialogs share: how-to, bonus, rewards and ranking. Open stores
 * what the later calls need, wires the tabs, shows the first page and sends the requests for the
 * rewards and, in a ranked event, the ranking. The answers arrive later, so their handlers hold a
 * reference to the control and test it before touching the view. The reward rows stay in the
 * control, and the list is built from them when its page is visible.
 */
#include "scenes/events/details/Detail.h"

#include <algorithm>

#include "api/collectword/CollectWordRanking.h"
#include "api/event/EventCalls.h"
#include "assets/sound/SePlayer.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/ScrollView.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventDetail {

using TextTable = ZLKIT::Text::Manager;

void DetailView::ShowPage(TabType type) {
    // The order must match that of TabType and of the pages, since one index serves all three.
    constexpr const char* titles[] = {"event_detail_tab_howto", "event_detail_tab_bonus", "event_detail_tab_reward",
                                      "event_detail_tab_ranking"};
    for (size_t i = 0; i < pages.size(); ++i) pages[i]->SetActive(i == static_cast<size_t>(type));
    txtTitle->SetText(TextTable::GetText(titles[static_cast<size_t>(type)]));
}

void DetailControl::Open(const Event& event) {
    type_ = event.type;
    eventId_ = event.id;
    howtoPage_ = event.howtoPage;
    DetailView& view = *OwnView<DetailView>();
    view.Setup("", "", nullptr, Dialog::Size::Default, Dialog::Buttons());
    view.btnUnderClose->Setup(TextTable::GetText("common_close"), [this] { OnClickClose(); });
    // Zero stands here until the reward answer brings the real progress; if none comes, it stays.
    view.txtTotalPoint->SetText(ProgressText(0));
    for (size_t i = 0; i < view.tabs.size(); ++i) {
        const auto tab = static_cast<TabType>(i);
        // Set silently so that the opening doesn't count as a tap; ShowPage is called directly
        // further down.
        view.tabs[i]->SetOnSilently(tab == event.first);
        view.tabs[i]->onValueChanged.AddListener(this, [this, tab](bool isOn) {
            // A change to off is ignored, so only the tab being switched on plays the sound and
            // changes the page.
            if (!isOn) return;
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            ShowPage(tab);
        });
    }
    view.tabs[static_cast<size_t>(TabType::Bonus)]->gameObject->SetActive(event.hasBonus);
    view.tabs[static_cast<size_t>(TabType::Ranking)]->gameObject->SetActive(event.isRanked);
    ShowPage(event.first);
    GetReward();
    if (event.isRanked) SetupRanking(0);
}

void DetailControl::ShowPage(TabType type) {
    OwnView<DetailView>()->ShowPage(type);
    if (type == TabType::HowTo) SetupHowto();
    if (type == TabType::Reward) SetupReward();
}

void DetailControl::SetupHowto() {
    OwnView<DetailView>()->webView->Setup(repository->GetWebViewURLBase(howtoPage_), [this] { OnClickClose(); });
}

void DetailControl::GetReward() {
    IVKT::Common::Connect::Request(
        Http::Event::EventHomeworkListRequest::Create(eventId_),
        [self = Engine::Ref<DetailControl>(this)](const auto& answer, int32_t, const auto&) {
            if (!answer || !self || !self->view_) return;
            self->OwnView<DetailView>()->txtTotalPoint->SetText(self->ProgressText(answer->progress));
            self->SetReward(answer->homework_list);
        });
}

// What is still to be reached stands before what the player has. The tower has its highest floors on top.
void DetailControl::SetReward(const std::vector<std::shared_ptr<Http::Homework::HomeworkInfo>>& homework_list) {
    auto& rows = rewardCellItemList_;
    rows.clear();
    for (const auto& homework : homework_list) {
        for (const auto& item : homework->items) rows.push_back({homework, item});
    }
    // The reversal must come before the partition, which keeps the order within its two groups.
    // With a progress of 5 and goals of 3, 4, 10 and 20, a tower lists 20, 10, 4, 3, and other
    // events list 10, 20, 3, 4.
    if (type_ == event_detail_type::TOWER) std::ranges::reverse(rows);
    std::ranges::stable_partition(
        rows, [](const RewardCellItem& row) { return row.homework->progress < row.homework->reward_count; });
    OwnView<DetailView>()->txtNoReward->SetActive(rows.empty());
    SetupReward();
}

// A list has no room for rows while its page is hidden.
void DetailControl::SetupReward() {
    ZLKIT::GUI::ReuseScroll& list = *OwnView<DetailView>()->rewardReuseScroll;
    // If the answer comes while another tab is open, the rows wait in the control until ShowPage
    // calls this again for the reward tab.
    if (!list.gameObject->IsActive()) return;
    list.Clear();
    if (rewardCellItemList_.empty()) return;
    list.onStartItem =
        list.onUpdateItem = [this](int index, Engine::SceneObject* object) { OnRewardScrollList(index, object); };
    list.Setup(static_cast<int>(rewardCellItemList_.size()), OwnView<DetailView>()->eventRewardItemView, 0);
}

void DetailControl::OnRewardScrollList(int index, Engine::SceneObject* object) {
    const RewardCellItem& row = rewardCellItemList_[static_cast<size_t>(index)];
    object->GetComponent<EventRewardItemView>()->Setup(type_, *row.homework, *row.item);
}

void DetailControl::SetupRanking(int32_t rank) {
    IVKT::Common::Connect::Request(Http::CollectWord::CollectWordRankingRequest::Create(eventId_, rank),
                                   [self = Engine::Ref<DetailControl>(this)](const auto& answer, int32_t, const auto&) {
                                       if (answer && self && self->view_) self->ShowRanking(answer->usr);
                                   });
}

void DetailControl::ShowRanking(const std::vector<std::shared_ptr<Http::Ranking::User>>& users) {
    const DetailView& view = *OwnView<DetailView>();
    for (Engine::Transform* place : {view.contentRanking.Get(), view.pagesRanking.Get()}) {
        // A new page of the ranking replaces the old one, buttons included; otherwise rows would
        // pile up with each request.
        for (Engine::Transform* row : place->Children()) Engine::SceneObject::Destroy(row->gameObject);
    }
    for (const auto& user : users) EventRankingItemCell::Create(*user, view.contentRanking);
    view.contentRanking->gameObject->GetComponentInParent<Engine::ScrollView>(true)->SetVerticalNormalisedPosition(1);
    // The next page begins after the last rank shown: if that is 50, the index becomes 51. An
    // empty answer leaves it as it was.
    if (!users.empty()) userIndex = users.back()->rank + 1;
    EventRankinBtnCell::Create(userIndex, view.pagesRanking, [self = Engine::Ref<DetailControl>(this)](int32_t rank) {
        if (self) self->SetupRanking(rank);
    });
}

}  // namespace Ivra::Scenes::Map::EventDetail

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::DetailView)
