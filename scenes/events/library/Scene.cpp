/*
 * Shows the two pages of the library overlay and handles the taps on them. A tab change goes
 * through Control::SetupScroll, which switches the page and asks the server for its list unless
 * that was already answered. ShowList then has the View build rows from the store in Context, so a
 * filter change redraws without a new request. Reservations live in Control::pushScheduleDatas,
 * and the timetable's rows look at that same object through a pointer. Control::Setup has to fill
 * the View's handlers before a list is shown, because rows copy them when they are made.
 */
#include "scenes/events/library/Scene.h"

#include <algorithm>
#include <map>
#include <optional>

#include "api/account/Loading.h"
#include "api/base/Game.h"
#include "api/event/EventCalls.h"
#include "api/master/Card.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/detail/Argument.h"
#include "scenes/events/Trials.h"
#include "scenes/events/library/Connect.h"
#include "scenes/events/list/Scene.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

// Both row builders start a new row at this number: nine trials make rows of four, four and one.
constexpr size_t kCardsInRow = 4;

// Difficulties outside 2 to 6 share the default text, but LibraryRows still gives each its own
// heading, because it groups by number and not by text.
std::string CategoryOf(int32_t difficulty) {
    switch (difficulty) {
        case 2:
            return TextTable::GetText("quest_manyou_category_rarity4");
        case 3:
            return TextTable::GetText("quest_manyou_category_rarity5");
        case 4:
            return TextTable::GetText("quest_manyou_category_rarity5_veryhard");
        case 5:
            return TextTable::GetText("quest_manyou_category_rarity5_advanced");
        case 6:
            return TextTable::GetText("quest_manyou_category_rarity5_ultimate");
        default:
            return TextTable::GetText("quest_manyou_category_default");
    }
}

}  // namespace

View* View::Create() {
    return CreateReady<View>("Prefabs/Map/EventList/library_list_window", [](View& view) { view.Setup(); });
}

// Runs before Control::Setup has filled the handlers and activePushList. That works because the
// two onCreate callbacks read them only when a row is made.
void View::Setup() {
    Setup(TextTable::GetText("trial_library_title"), "", nullptr, Dialog::Size::Default, Dialog::Buttons());
    elementToggles.ShowElements(Context::data().IsDispMei(), Context::data().IsDispHeaven());
    CheckBtn->SetOnSilently(false);
    // The row gets a copy of the handler, so a handler replaced later would not reach rows that
    // already exist.
    reuseScrollLibrary->onCreate = [this](ZLKIT::GUI::TableCell& cell, int) {
        static_cast<LibraryCellView&>(cell).onClickCard = onClickLibraryCell;
    };
    reuseScrollSchedule->onCreate = [this](ZLKIT::GUI::TableCell& cell, int) {
        auto& row = static_cast<Schedule::ScheduleCellView&>(cell);
        row.onClickCard = onClickScheduleCell;
        row.onLongClickCard = onLongClickScheduleCell;
        // A pointer and not a copy: Control assigns restored reservations into the same object, so
        // a refreshed row sees the new state.
        row.reserved = activePushList;
    };
    UpdateTrialPointText();
}

void View::SetupScroll(TabStatus category) {
    const bool isLibrary = category == TabStatus::LIBRARY;
    objTrialPointTabInfo->SetActive(Context::data().TrialLibraryRepository().IsShowTrialLibraryBadge());
    reuseScrollLibrary->gameObject->SetActive(isLibrary);
    libraryTools->SetActive(isLibrary);
    reuseScrollSchedule->gameObject->SetActive(!isLibrary);
    scheduleTools->SetActive(!isLibrary);
}

void View::UpdateTrialPointText() {
    // Without a user or his point info the text stays blank. With 3 points of at most 10 it reads
    // "3/10".
    const auto points = Context::data().user ? Context::data().user->library_point_info : nullptr;
    txtTrialPoint->SetText(
        points ? std::to_string(points->library_point) + "/" + std::to_string(points->library_point_max) : "");
}

// Of the event's character.
bool View::CheckElementFilterByEventId(int32_t eventId) const {
    // An unknown event, or a card without master data, is passed on as element -1, so the toggles
    // decide whether it is listed.
    const auto event = Context::data().GetEventData(eventId);
    const auto card = event ? Context::data().GetCardDataByBaseId(event->master->card_id) : nullptr;
    return elementToggles.Passes(card && card->master() ? card->master()->element : -1);
}

// Groups the trials by the difficulty of the last quest in each event's list. The map sorts
// downwards, so the hardest group comes first: trials of 4, 6 and 4 give a heading for 6 with one
// trial, then one for 4 with two. Inside a group the repository's order stays. The closing remark
// is added even if the filter leaves no trial.
std::vector<LibraryData> View::LibraryRows() const {
    const Util::IDataRepository& store = Context::data();
    std::map<int32_t, std::vector<std::shared_ptr<TrialLibraryData>>, std::greater<>> byDifficulty;
    for (const auto& trial : Context::data().TrialLibraryRepository().GetAllTrialLibraryDataList()) {
        const Http::Event::EventBase& event = *trial->eventData->master;
        const auto& quests = store.GetQuestDataListByEventId(event.event_id);
        const bool isMaterial = event.event_type == Server::Define::Game::EVENT_TYPE_MATERIAL_QUEST;
        // An event without quests has to be skipped here, because back() below needs at least one.
        if (isMaterial || quests.empty() || !CheckElementFilterByEventId(event.event_id)) continue;
        byDifficulty[quests.back()->master->difficulty].push_back(trial);
    }
    std::vector<LibraryData> rows;
    for (const auto& [difficulty, trials] : byDifficulty) AddScrollTrialLibraryItem(difficulty, trials, rows);
    rows.push_back({{}, "", TextTable::GetText("trial_library_release_msg_1")});
    return rows;
}

void View::AddScrollTrialLibraryItem(int32_t difficulty, const std::vector<std::shared_ptr<TrialLibraryData>>& trials,
                                     std::vector<LibraryData>& rows) {
    // front() is valid because a group comes into being only with its first trial. That trial's
    // cost stands in the heading for the whole group.
    rows.push_back({{}, CategoryOf(difficulty), "", trials.front()->eventData->master->library_point});
    for (size_t i = 0; i < trials.size(); ++i) {
        // Also true for the first trial, which keeps cards out of the heading's row. Six trials
        // open rows at 0 and 4, holding four and two.
        if (i % kCardsInRow == 0) rows.emplace_back();
        rows.back().trialLibraryDatas.push_back(trials[i]);
    }
}

void View::CreateLibraryScroll() {
    auto& library = Context::data().TrialLibraryRepository();
    // The badge is read before the status is reset, so the reset cannot hide the mark within this
    // same call.
    objTrialPointInfo->SetActive(library.IsShowTrialLibraryBadge());
    library.TrialPointUpdateBadgeStatus = false;
    reuseScrollLibrary->Show(LibraryRows());
}

// Keeps the order of the stored starts. The rows, a tap for all starts and the release button all
// use this list, so none of them touches a start that the filter hides.
std::vector<std::shared_ptr<Http::LoadingEvent>> View::ListedStarts() const {
    std::vector<std::shared_ptr<Http::LoadingEvent>> starts;
    for (const auto& start : Context::data().loadingEventDatas) {
        const auto event = Context::data().GetEventData(start->event_id);
        if (event && IsTrial(*event->master) && CheckElementFilterByEventId(start->event_id)) starts.push_back(start);
    }
    return starts;
}

// Compares each start only with the day before it in the list, so the starts must come in order of
// time. A day that came back after another would get a second heading. Five starts on one day give
// a heading, a row of four and a row of one.
std::vector<Schedule::ScheduleData> View::ScheduleRows() const {
    std::vector<Schedule::ScheduleData> rows;
    std::string shownDay;
    for (const auto& start : ListedStarts()) {
        const auto time = Util::DateTimeExtension::FromUnixTime(start->start_ts);
        if (const std::string day = time.ToString("yyyyMMdd"); day != shownDay) {
            shownDay = day;
            rows.push_back(
                {{}, TextTable::GetText("common_date", {time.Month(), time.Day(), time.ToString("ddd")}), ""});
            // The cards need a row of their own: put into the heading's row they would make
            // HasCards true, and the row would get the height of cards.
            rows.emplace_back();
        } else if (rows.back().loadingEvents.size() == kCardsInRow) {
            rows.emplace_back();
        }
        // The last row is always one for cards with room left, since a new day and a full row have
        // both just added one.
        rows.back().loadingEvents.push_back(start);
    }
    rows.push_back({{}, "", TextTable::GetText("trial_library_shedule_msg")});
    return rows;
}

// Show also resets the scroll position. After a tap the handlers call Refresh instead, which
// leaves it alone.
void View::UpdateScheduleList() { reuseScrollSchedule->Show(ScheduleRows()); }

// A second start must not build another view or add the listeners twice.
void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    pushScheduleDatas = PushScheduleDatas::RestorePushSchedule();
    view.activePushList = &pushScheduleDatas;
    const auto bind = [this](Engine::Toggle& tab, TabStatus page) {
        // Set before the listener is added, so choosing the first tab does not load a page. The
        // last line of Setup does that once.
        tab.SetOnSilently(page == Own<Model>().type_);
        tab.onValueChanged.AddListener(this, [this, page](bool isOn) {
            // The tab being left reports a change too, and only the one turned on may load its
            // page.
            if (isOn) SetupScroll(page);
        });
    };
    bind(*view.tabScheduleList, TabStatus::SCHEDULE_LIST);
    bind(*view.tabTrialLibrary, TabStatus::LIBRARY);
    view.elementToggles.Init(this, [this] { ShowList(); });
    view.btnHelp->onClick.AddListener(this, [] { Common::WebViewDialog::OpenHelp("help_trial_library"); });
    view.btnRelease->onClick.AddListener(this, [this] { OnClickRelease(); });
    view.onClickLibraryCell = [this](const auto& trial) { OnClickLibraryCardIcon(trial); };
    view.onClickScheduleCell = [this](const auto& start) { OnClickScheduleCardIcon(start); };
    view.onLongClickScheduleCell = [](const Http::LoadingEvent& start) { OnLongClickScheduleCardIcon(start.card_id); };
    // Comes last because a finished list would be shown at once, and its rows need the handlers
    // set above.
    SetupScroll(Own<Model>().type_);
}

void Control::SetupScroll(TabStatus category) {
    viewingTab = category;
    OwnView<View>()->SetupScroll(category);
    // The answer may come after the player has changed tabs. It then only marks its list as
    // finished, and the list is shown without a request when he returns.
    RequestGetTrialData(category, [this, category] {
        if (viewingTab == category) ShowList();
    });
}

// Calls back at once if the list is there, otherwise after a good answer. A failed request closes
// the overlay and leaves the flag false. The flag is picked as a pointer to member, so one answer
// handler serves both lists.
void Control::RequestGetTrialData(TabStatus type, std::function<void()> callback) {
    const auto isFinished = type == TabStatus::LIBRARY ? &Control::IsFinishedRequestGetTrialLibrary
                                                       : &Control::IsFinishedRequestGetTrialSchedule;
    if (this->*isFinished) return callback();
    const auto answered = [self = Engine::Ref<Control>(this), isFinished, callback](const auto& answer) {
        // Tested before the callback runs, because the callback holds a plain pointer to this
        // Control.
        if (!self || !self->view_) return;
        if (!answer) return self->OnClickClose();
        (*self).*isFinished = true;
        callback();
    };
    if (type == TabStatus::LIBRARY) {
        Connect::RequestGetTrialLibraryList(answered);
    } else {
        Connect::RequestGetTrialSchedule(answered);
    }
}

// The filter can call this before an answer has come. Nothing is drawn then, and the answer later
// draws the list with the filter as it stands.
void Control::ShowList() {
    View& view = *OwnView<View>();
    if (viewingTab == TabStatus::SCHEDULE_LIST) {
        if (IsFinishedRequestGetTrialSchedule) view.UpdateScheduleList();
        return;
    }
    if (!IsFinishedRequestGetTrialLibrary) return;
    view.CreateLibraryScroll();
    OnCreateScrollComplete();
}

// What is new in the library is told once.
void Control::OnCreateScrollComplete() {
    // Reached after each rebuild of the library list, filter changes included, so this test keeps
    // the overlay from opening every time. The status falls when the overlay closes, not when it
    // opens.
    if (!repository->TrialEventRepository().IsShowTrialLibraryNotificationBadge()) return;
    const auto closed = [](int32_t) { Context::data().TrialLibraryRepository().TrialLibraryUpdateBadgeStatus = false; };
    SceneManager::AddScene("Map.EventListDialog.TrialLibrary.TrialPointAppear",
                           std::make_shared<TrialPointAppear::Argument>(closed));
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    if (view_) OwnView<View>()->UpdateTrialPointText();
}

// A trial that can be played now goes straight to the trial, taking the repository's data before
// the entry's own. Only without either does the overlay for paying open.
void Control::OnClickLibraryCardIcon(const std::shared_ptr<TrialLibraryData>& trial) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    auto playable = repository->GetTrialData(trial->eventData->master->event_id, 0);
    if (!playable) playable = trial->trialData;
    if (playable) return EventListDialog::Control::OnClickTrial(playable);
    SceneManager::AddScene("Map.EventListDialog.TrialLibrary.TrialLibraryOpen",
                           std::make_shared<TrialLibraryOpen::Argument>(trial));
}

void Control::OnClickScheduleCardIcon(const Http::LoadingEvent& start) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    View& view = *OwnView<View>();
    pushScheduleDatas = PushScheduleDatas::RestorePushSchedule();  // some may have begun
    // Decided once, from the tapped start, and then applied to all. If one of three starts is
    // reserved and the player taps another, all three become reserved; the next tap frees all
    // three.
    const bool isWanted = !pushScheduleDatas.Contains(start);
    if (view.CheckBtn->IsOn()) {
        for (const auto& other : view.ListedStarts()) {
            if (other->event_id == start.event_id) pushScheduleDatas.SetScheduleReserve(*other, isWanted);
        }
    } else {
        pushScheduleDatas.SetScheduleReserve(start, isWanted);
    }
    view.reuseScrollSchedule->Refresh();
}

void Control::OnLongClickScheduleCardIcon(int32_t cardId) {
    SceneManager::AddScene(
        "Common.Charadetail",
        std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
            .card = Context::data().GetCardDataByBaseId(cardId), .isSampleChara = true, .enableInfoButton = true}));
}

// Frees only the starts that pass the element filter; reservations of hidden ones stay.
void Control::OnClickRelease() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    View& view = *OwnView<View>();
    pushScheduleDatas = PushScheduleDatas::RestorePushSchedule();
    for (const auto& start : view.ListedStarts()) pushScheduleDatas.SetScheduleReserve(*start, false);
    if (IsFinishedRequestGetTrialSchedule) view.reuseScrollSchedule->Refresh();
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary

// The template path is the one View::Create asks for, so both must change together.
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::View)
VIEW_TEMPLATE("Prefabs/Map/EventList/library_list_window", Ivra::Scenes::Map::EventListDialog::TrialLibrary::View)
REGISTER_SCENE(Ivra::Scenes::Map::EventListDialog::TrialLibrary)
