/*
 * Shows courses of trials and lets the player leaf through them. Scene::Open fetches the timetable
 * and then the courses, and adds the scene only if there is at least one course and none is empty;
 * the model relies on that when it indexes. The model holds the chosen course and trial, and the
 * control passes each change of trial through SelectTrial, which keeps page marks, arrows and
 * confirm button in step. Choosing another course rebuilds the view through ShowCycle. Both
 * indices are saved on closing and brought back into range on the next opening.
 */
#include "scenes/events/cycle/Scene.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/RewardShow.h"
#include "scenes/common/select_dialog/Scene.h"
#include "scenes/detail/Scene.h"
#include "scenes/events/library/Argument.h"
#include "scenes/events/list/Scene.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialCycle {

using Common::CardData;
using Common::CharaIconView;
using SceneManager = ZLKIT::Scene::Manager;
using Server::Define::Game;
using Setting::PrefsManager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Stored = PrefsManager::EventCycle;

namespace {

// The count must be at least 1, or the upper bound would fall below the lower. A saved index of 7
// with 3 entries left becomes 2.
int32_t Clamp(int32_t index, size_t count) { return std::clamp(index, 0, static_cast<int32_t>(count) - 1); }

}  // namespace

void Model::Initialize(const Argument& argument) {
    if (argument.ScheduleResponse) {
        for (const Start& start : argument.ScheduleResponse->trial_schedule)
            TrialSchedules[start->card_id].push_back(start);
    }
    // GetFirstSchedule takes the first later start it meets, so each card's starts must be in
    // ascending order.
    for (auto& [card, starts] : TrialSchedules)
        std::ranges::stable_sort(starts, {}, [](const Start& start) { return start->start_ts; });
    Cycles = argument.resp->trial_cycles;
    std::vector<int32_t> ids;
    for (const Cycle& cycle : Cycles) {
        ids.push_back(cycle->cycle_id);
        if (cycle->reward && cycle->reward_obtain_status == Game::TRIAL_CYCLE_REWARD_STATUS_ACQUIRE_NOW)
            AcquiredRewardItem.push(cycle->reward);
    }
    // The course comes first, since SelectingCycle in the next line reads IndexCycle. The saved
    // values may point beyond the courses delivered now, hence the clamping.
    IndexCycle = Clamp(PrefsManager::GetInt(Stored::CYCLE_IDX, 0, true), Cycles.size());
    IndexTrial = Clamp(PrefsManager::GetInt(Stored::TRIAL_IDX, 0, true), SelectingCycle().cycle_elements.size());
    PrefsManager::SetList(Stored::EXISTING_CYCLE_ID, ids);
}

void Model::SetSelectCycle(int32_t cycle_id) {
    // An unknown id leaves the selection alone. A known one also resets the trial, because the old
    // index could lie beyond the end of a shorter course.
    const auto cycle = std::ranges::find(Cycles, cycle_id, [](const Cycle& one) { return one->cycle_id; });
    if (cycle == Cycles.end()) return;
    IndexCycle = static_cast<int32_t>(cycle - Cycles.begin());
    IndexTrial = 0;
}

Start Model::GetFirstSchedule(int32_t card_id) const {
    const auto starts = TrialSchedules.find(card_id);
    if (starts == TrialSchedules.end()) return nullptr;
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    // A start at this very moment no longer counts. With starts at 100, 200 and 300 and the clock
    // at 200, the result is the one at 300.
    const auto next = std::ranges::find_if(starts->second, [now](const Start& start) { return start->start_ts > now; });
    return next == starts->second.end() ? nullptr : *next;
}

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/UI/event_cycle_window", [](View& view) {
        view.Setup(TextTable::GetText("trial_cycle_title"), "", nullptr, Dialog::Size::Default, Dialog::Buttons());
    });
}

void View::ResetView(const Http::Event::TrialCycle& cycle) {
    for (Engine::Transform* icon : _scrollRoot->Children()) Engine::SceneObject::Destroy(icon->gameObject);
    _txtCycleName->SetText(cycle.cycle_name);
    reward->SetActive(cycle.reward != nullptr);
    // A course without a reward counts as unacquired, so the mark of an earlier course doesn't
    // linger.
    SetRewardStatus(cycle.reward ? cycle.reward_obtain_status : Game::TRIAL_CYCLE_REWARD_STATUS_UNACQUIRED);
    if (cycle.reward) {
        _cycleReward->Set(Util::ItemUtil::Convert(*cycle.reward));
        _cycleReward->onClickEvent = &Common::DropItemTool::OnClickItem;
    }
    const size_t count = cycle.cycle_elements.size();
    for (size_t i = 0; i < count; ++i) {
        CharaIconView* const icon = CreateCell(cycle.cycle_elements[i]->card_base_id);
        if (!icon) continue;
        // The icon's place in the course is captured by value and goes to the control as the trial
        // index. The callback is copied before the call, so replacing the member meanwhile can't
        // destroy the running function.
        icon->onClick = [this, i](CharaIconView&) {
            if (const auto callback = onClickTrialIcon) callback(static_cast<int32_t>(i));
        };
        CreateLuckMaxIcon(*icon);
        CreateStartGoalLabel(*icon, i, count - 1);
        if (i + 1 < count) _prefabArrow->Instantiate(_scrollRoot);
    }
    slideCircle->SetUp(static_cast<int32_t>(count));
}

CharaIconView* View::CreateCell(int32_t cardBaseId) {
    auto* const icon = CharaIconView::Create(_scrollRoot);
    if (!icon) return nullptr;
    icon->SetDisplayType(CharaIconView::DisplayType::DISPLAY_TYPE_A);
    icon->SetParamType(CharaIconView::ParamType::ALL_OFF);
    icon->SetCardData(Context::data().GetCardDataByBaseId(cardBaseId));
    return icon;
}

// The player's luck with the character can't grow any more.
void View::CreateLuckMaxIcon(CharaIconView& icon) {
    const auto card = icon.cardData();
    if (!card || !card->master()) return;
    const int32_t family = card->Family();
    const auto owned = Context::data().GetCardDataByEvolveId(family);
    const auto best = CardData::GetMaxCard(family);
    // The player's luck is measured against the limit of the card from GetMaxCard, not that of the
    // owned card. If either card or the individual data is missing, no mark appears.
    if (owned && owned->individual && best && owned->individual->luk >= best->BaseMaster->max_luk)
        _goLuckMax->Instantiate(icon.transform);
}

void View::CreateStartGoalLabel(CharaIconView& icon, size_t index, size_t last) {
    // In a course of one trial both places are 0 and the start label wins; the goal label then
    // doesn't appear.
    if (index == 0) {
        _goLabelStart->Instantiate(icon.transform);
    } else if (index == last) {
        _goLabelEnd->Instantiate(icon.transform);
    }
}

void View::SetRewardStatus(int32_t status) { _goDone->SetActive(status != Game::TRIAL_CYCLE_REWARD_STATUS_UNACQUIRED); }

void View::UpdateSlideCircle(int32_t index) {
    slideCircle->AllOff();
    slideCircle->SetOn(index);
}

void View::SetArrows(bool hasLeft, bool hasRight) {
    arrowLeft->gameObject->SetActive(hasLeft);
    arrowRight->gameObject->SetActive(hasRight);
}

// The time has three sources: a trial in progress but not yet playable gives its own start, one
// whose status isn't defined gives the next start in the timetable, and the rest give 0, which
// leaves the text empty. A trial without a defined status and without a later start ends at 0 as
// well.
void View::SetConfirmButtonState(const Model& model) {
    const OpenStatus status = model.EventOpenStaus();
    const Element& element = model.SelectingCyclePage();
    const Start next = status == OpenStatus::NotDefined ? model.GetFirstSchedule(element->card_base_id) : nullptr;
    const int64_t time = status == OpenStatus::InProgressUnplayable ? element->trial->trial_start_ts
                         : next                                     ? next->start_ts
                                                                    : 0;
    _txtScheduleTime->SetText(time > 0 ? Util::IvraCommon::GetStartTimeText(time) : "");
    // The button starts an open trial and otherwise carries the library label, but it is enabled
    // only if the trial is open or has a library entry. OnConfirm handles the same two states, so
    // a further state needs changes in both places.
    const bool isOpen = status == OpenStatus::InProgress;
    _btnConfirm->txt->SetText(TextTable::GetText(isOpen ? "trial_cycle_go" : "trial_cycle_library"));
    _btnConfirm->EnableButton(isOpen || status == OpenStatus::HasLibrary);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    view.onClickTrialIcon = [this](int32_t index) { SelectTrial(index, true); };
    // The player has already scrolled here, so SelectTrial must not move the page again. Icons and
    // arrows pass true because there the page has yet to follow.
    view.fixedScrollRect->onPageIndexDecided = [this](int32_t index) { SelectTrial(index, false); };
    view.arrowLeft->onClick.AddListener(this, [this] { SelectTrial(Own<Model>().IndexTrial - 1, true); });
    view.arrowRight->onClick.AddListener(this, [this] { SelectTrial(Own<Model>().IndexTrial + 1, true); });
    view._btnCycleSwitcing->gameObject->SetActive(Own<Model>().Cycles.size() > 1);
    view._btnCycleSwitcing->onClick.AddListener(this, [this] { OnClickSwitchCycle(); });
    view._btnConfirm->onClick = [this] { OnConfirm(); };
    ShowCycle();
    ShowAcquiredReward();
}

void Control::ShowCycle() {
    View& view = *OwnView<View>();
    const Model& model = Own<Model>();
    const auto& elements = model.SelectingCycle().cycle_elements;
    view.ResetView(model.SelectingCycle());
    view.detailReuseScroll->Clear();
    // The handler keeps its own copy of the element list, so its indices fit the pages even after
    // the model has moved to another course. Start and update share it, since a reused page needs
    // the same filling as a new one.
    view.detailReuseScroll->onStartItem =
        view.detailReuseScroll->onUpdateItem = [elements](int index, Engine::SceneObject* object) {
            RefreshDetailView(*object->GetComponent<Common::CharacterParamView>(),
                              *elements[static_cast<size_t>(index)]);
        };
    view.detailReuseScroll->Setup(static_cast<int>(elements.size()), view.page, model.IndexTrial);
    view.fixedScrollRect->SetPage(model.IndexTrial);
    SelectTrial(model.IndexTrial, false);
}

void Control::RefreshDetailView(Common::CharacterParamView& page, const Http::Event::TrialCycleElement& element) {
    page.UpdateCharaModel(element.card_base_id);
    page.SetTrialDetail(element.card_base_id, element.advice_message);
    SetButtonOpenCharaDetail(page, [id = element.card_base_id] { Common::Charadetail::Scene::OpenCharaDetail(id); });
}

// By a tap on the figure.
void Control::SetButtonOpenCharaDetail(Common::CharacterParamView& page, std::function<void()> action) {
    auto* const figure = page.gameObject->GetComponentInChildren<Engine::Button>();
    if (!figure) return;
    // Pages are reused, so a handler from an earlier element would still be there, and one tap
    // would open two characters.
    figure->onClick.Clear();
    figure->onClick.Add(std::move(action));
}

void Control::SelectTrial(int32_t index, bool scrolls) {
    Model& model = Own<Model>();
    // The arrows ask for the neighbouring index without checking it, so a step past either end
    // stops here and changes nothing.
    if (index < 0 || index >= static_cast<int32_t>(model.SelectingCycle().cycle_elements.size())) return;
    // The model changes first, because the confirm button below reads the selected trial from it.
    model.IndexTrial = index;
    View& view = *OwnView<View>();
    if (scrolls) view.fixedScrollRect->FocusPage(index, false);
    SetSlideCircleWithArrows(index);
    view.SetConfirmButtonState(model);
}

void Control::SetSlideCircleWithArrows(int32_t index) {
    const auto last = static_cast<int32_t>(Own<Model>().SelectingCycle().cycle_elements.size()) - 1;
    OwnView<View>()->UpdateSlideCircle(index);
    // With 3 trials, index 0 has just the right arrow, 1 has both and 2 just the left; a single
    // trial has none.
    OwnView<View>()->SetArrows(index > 0, index < last);
}

void Control::OnClickSwitchCycle() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    const Model& model = Own<Model>();
    std::vector<std::string> names;
    for (const Cycle& cycle : model.Cycles) names.push_back(cycle->cycle_name);
    const auto chosen = [self = Engine::Ref<Control>(this)](const Common::SelectDialog::Item& name) {
        // The choice arrives later, when this window may be gone already, and an empty item
        // carries no name to look up.
        if (!self || !self->view_ || !name) return;
        Model& model = self->Own<Model>();
        const auto cycle = std::ranges::find(model.Cycles, *name, [](const Cycle& one) { return one->cycle_name; });
        if (cycle == model.Cycles.end()) return;
        model.SetSelectCycle((*cycle)->cycle_id);
        self->ShowCycle();
    };
    SceneManager::AddScene("Common.SelectDialog",
                           std::make_shared<Common::SelectDialog::Argument>(
                               TextTable::GetText("trial_cycle_choose"), names, model.SelectingCycle().cycle_name,
                               Common::SelectDialog::SelectType::Text, chosen));
}

void Control::OnConfirm() {
    const Model& model = Own<Model>();
    const auto& trial = model.SelectingCyclePage()->trial;
    if (model.EventOpenStaus() == OpenStatus::InProgress) return EventListDialog::Control::OnClickTrial(trial);
    if (model.EventOpenStaus() != OpenStatus::HasLibrary) return;
    using namespace TrialLibrary;
    const auto event = repository->GetEventData(trial->event_id);
    if (!event) return;
    SceneManager::AddScene("Map.EventListDialog.TrialLibrary.TrialLibraryOpen",
                           std::make_shared<TrialLibraryOpen::Argument>(
                               std::make_shared<TrialLibraryData>(TrialLibraryData{event, nullptr})));
}

// One after the other.
void Control::ShowAcquiredReward() {
    auto& rewards = Own<Model>().AcquiredRewardItem;
    if (rewards.empty()) return;
    const auto reward = Util::ItemUtil::Convert(*rewards.front());
    // The reward leaves the queue before its window opens, and the callback then shows the next.
    // Two rewards lead to three calls, the last of which finds the queue empty.
    rewards.pop();
    Common::RewardShow::Open(*reward, [self = Engine::Ref<Control>(this)] {
        if (self) self->ShowAcquiredReward();
    });
}

void Control::OnOverrideDestroy() {
    PrefsManager::SetInt(Stored::CYCLE_IDX, Own<Model>().IndexCycle);
    PrefsManager::SetInt(Stored::TRIAL_IDX, Own<Model>().IndexTrial);
    Engine::Settings::Flush();
    Dialog::Control::OnOverrideDestroy();
}

void Scene::Open(std::function<void(bool isOpen)> onConnectionDone) {
    const auto done = [onConnectionDone = std::move(onConnectionDone)](bool isOpen) {
        if (onConnectionDone) onConnectionDone(isOpen);
    };
    // The courses can do without the timetable.
    IVKT::Common::Connect::Request(Http::Event::GetTrialScheduleRequest::Create(), [done](const auto& schedule, int32_t,
                                                                                          const auto&) {
        IVKT::Common::Connect::Request(
            Http::Event::GetTrialCycleRequest::Create(),
            [done, schedule](const auto& answer, int32_t, const auto&) {
                // This check is what allows Clamp and the model's accessors to index without tests
                // of their own: there is at least one course, and each has at least one trial. A
                // single empty course keeps the whole dialog closed.
                const bool isThere = answer && !answer->trial_cycles.empty() &&
                                     std::ranges::none_of(answer->trial_cycles, [](const Cycle& cycle) {
                                         return cycle->cycle_elements.empty();
                                     });
                if (!isThere) return done(false);
                SceneManager::AddScene("Map.EventListDialog.TrialCycle", std::make_shared<Argument>(answer, schedule),
                                       [done](const auto&) { done(true); });
            },
            true);
    });
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialCycle

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialCycle::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/event_cycle_window", Ivra::Scenes::Map::EventListDialog::TrialCycle::View)
REGISTER_SCENE(Ivra::Scenes::Map::EventListDialog::TrialCycle)
