/*
 * Shows the trials and quests of one stage as a dialog and leads from a tap either to a trial's
 * own list or to the sortie. ReceiveArgument fills the model, OnStart checks the stage and builds
 * the view, and StartControl and StopControl connect and disconnect the taps. A stage with nothing
 * to enter gets no view: a message is shown, and the dialog closes once control returns from it.
 * The status saved in the repository outlives the dialog, so closing the list has to reset it.
 */
#include "scenes/map/select/Scene.h"

#include <utility>

#include "api/base/Game.h"
#include "api/quest/Quest.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/requests/EntryRules.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/map/entry/Model.h"
#include "scenes/map/select/QuestRules.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Map::Quest::Select {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Map/quest_select",
        [](View& view) { view.Setup("quest_open_lock_stage_title", "quest_open_lock_stage_msg"); }, "QuestSelect");
}

void View::Setup(const char* titleKey, const char* messageKey) {
    // A missing messageKey gives an empty message. titleKey has no such fallback and must be
    // given.
    Common::Dialog::View::Setup(TextTable::GetText(titleKey), messageKey ? TextTable::GetText(messageKey) : "", nullptr,
                                Common::Dialog::Size::Default, Common::Dialog::Buttons());
    // Not every template has this button. The listener reads onClickHelp at the time of the tap,
    // so the control can set or clear it later.
    if (!btnHelp) return;
    btnHelp->onClick.AddListener(this, [this] {
        if (const auto callback = onClickHelp) callback();
    });
}

void View::SetTitle(const Common::StageData& stage) { txtMapName->SetText(stage.master->stage_name); }

void View::SetBtnHelpActive(bool active) {
    if (btnHelp) btnHelp->gameObject->SetActive(active);
}

void View::AddButton(std::shared_ptr<Common::QuestSelect> select, Engine::Transform* root) {
    // Without a root of its own, the button goes into the list's content.
    QuestBtnView* const button = QuestBtnView::Create(root ? root : content.Get());
    if (!button) return;
    // Has to be set before Setup, which draws the button from it.
    button->questSelect = std::move(select);
    button->Setup();
    // Goes through the view's own callback instead of keeping a copy, so clearing onClickQuestBtn
    // silences all the buttons at once.
    button->onClick = [this](QuestBtnView& touched) {
        if (const auto callback = onClickQuestBtn) callback(touched);
    };
    questButtons.emplace_back(button);
}

void View::FitScroll() {
    // Four buttons fit without scrolling; from the fifth on the list moves. Call this after the
    // last button has been added.
    constexpr size_t kFits = 4;
    if (scrollRect) scrollRect->vertical = questButtons.size() > kFits;
}

void Control::OnStart() {
    repository->SaveMapStatus = Own<Model>().mapStatus;
    CheckStageData();
    // In the error case there is no view, and StartControl takes over. An existing view is kept,
    // so a second start doesn't fill the list twice.
    if (check_data_state != StateStageData::Success || view_) return;
    view_ = View::Create();
    if (Own<Model>().quest_select->stageID ==
        Util::IDataRepository::GetStageIdByEventType(Server::Define::Game::EVENT_TYPE_AMULET_QUEST))
        EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::AMULET_TOP);
    Setup();
}

void Control::CheckStageData() {
    if (check_data_state != StateStageData::None) return;
    const auto stage = repository->GetStageData(Own<Model>().quest_select->stageID);
    // Only a stage whose data is there and whose two lists are both empty is an error. An unknown
    // stage, or one without individual data, passes as Success, and Setup then simply adds no
    // buttons.
    const bool isEmpty =
        stage && stage->individual && stage->individual->event_list.empty() && stage->individual->quest_list.empty();
    check_data_state = isEmpty ? StateStageData::Error : StateStageData::Success;
}

void Control::Setup() {
    const Model& model = Own<Model>();
    View& view = *OwnView<View>();
    view.SetBtnHelpActive(model.onClickHelp != nullptr);
    const auto stage = repository->GetStageData(model.quest_select->stageID);
    if (!stage) return;
    view.SetTitle(*stage);
    if (!stage->individual) return;

    // The trials of this one stage are left out of the list, unless the stage lies on the Event
    // map.
    const int32_t trialStage = Util::IDataRepository::GetStageIdByEventType(1);
    const bool hidesTrials =
        stage->master->map_id != static_cast<int32_t>(MapElement::Event) && stage->master->stage_id == trialStage;
    const auto add = [&](const std::shared_ptr<Common::QuestData>& quest,
                         const std::shared_ptr<Http::Event::EventInfo>& trial) {
        const auto select = std::make_shared<Common::QuestSelect>();
        select->SetStageData(stage);
        select->SetQuestData(quest);
        select->SetTrialData(trial);
        view.AddButton(select);
    };
    // Trials come before quests. They are added without a quest, which is what makes the button
    // show its trial face.
    for (const auto& trial : stage->individual->event_list) {
        if (!hidesTrials) add(nullptr, trial);
    }
    for (const auto& info : stage->individual->quest_list) {
        // A quest that the repository doesn't know is skipped, since the button would have nothing
        // to show.
        if (const auto quest = repository->GetQuestData(info->quest_id)) add(quest, nullptr);
    }
    view.FitScroll();
}

// Runs again each time control returns to this dialog. In the error case the first pass opens the
// message, and the pass after it finds hasToldError_ set and closes the dialog.
void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    if (check_data_state != StateStageData::Error) return SetupUI(true);
    if (std::exchange(hasToldError_, true)) {
        StartRoutine(CloseAfterError());
        return;
    }
    SceneManager::AddScene("Common.Dialog", std::make_shared<Common::Dialog::Argument>(
                                                TextTable::GetText("quest_cannot_entry_title"),
                                                TextTable::GetText("quest_cannot_entry_msg"), Common::Dialog::Closed(),
                                                Common::Dialog::Size::Default, Common::Dialog::Buttons()));
}

// Once the return from the message to this dialog is over.
Engine::Routine Control::CloseAfterError() {
    co_await Engine::NextFrame{};
    // This way out doesn't pass through OnClickClose, so the status has to be reset here as well.
    ResetMapStatus();
    OnClosed(-1);
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    SetupUI(false);
}

// The handlers are cleared first in either case. While another scene has control, taps on the list
// lead nowhere, and a second start doesn't connect anything twice.
void Control::SetupUI(bool active) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->onClickQuestBtn = nullptr;
    view->onClickHelp = nullptr;
    if (!active) return;
    view->onClickQuestBtn = [this](QuestBtnView& button) { OnClickQuestBtn(button); };
    view->onClickHelp = [this] { OnClickHelp(); };
}

void Control::OnClickQuestBtn(QuestBtnView& button) {
    // A trial has no quest, so both checks let it through. A locked quest ignores the tap without
    // a sound, while too little luck brings its own sound and message.
    const auto& quest = button.questSelect->GetQuestData();
    if (quest && QuestRules::IsLocked(*quest)) return;
    if (quest && Common::EntryRules::HasTooLittleLuck(*quest)) return QuestRules::SayTooLittleLuck(*quest);
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    EntryQuestSelect(button);
}

void Control::EntryQuestSelect(QuestBtnView& button) {
    if (!button.questSelect->HasEvent()) return OpenSortie(button);
    // Stored before the next scene is added, so that the selection is already there when that
    // scene starts.
    repository->selectedBattleData =
        std::make_shared<Common::BattleData>(button.questSelect->GetQuestData(), button.questSelect->GetTrialData());
    // Passes on the saved status unchanged, so opening a trial's list doesn't alter where the
    // player returns to after a battle.
    SceneManager::AddScene("Map.Quest.SelectEvent",
                           std::make_shared<Argument>(repository->SaveMapStatus, button.questSelect));
}

void Control::OpenSortie(QuestBtnView& button) {
    const auto& select = button.questSelect;
    Util::Context::data().selectedBattleData =
        std::make_shared<Common::BattleData>(select->GetQuestData(), select->GetTrialData());
    SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Entry::Argument>(select));
}

void Control::OnClickHelp() {
    const auto help = Own<Model>().onClickHelp;
    if (!help) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    help();
}

// Whoever closes the list doesn't want it back later. The maps stay where they are.
void Control::ResetMapStatus() {
    // A reference, so the assignment below changes the repository itself.
    MAP_STATUS& status = repository->SaveMapStatus;
    if (status == MAP_STATUS::NORMAL || status == MAP_STATUS::ADVENTURE) return;
    status = MAP_STATUS::TOP;
    repository->SaveEventData_OnEventListDialog = nullptr;
}

void Control::OnClickClose() {
    // Before the base class closes the dialog, while the control can still reach the repository.
    ResetMapStatus();
    Common::Dialog::Control::OnClickClose();
}

void Control::OnBack() {
    // Until the main part of the tutorial is complete, the back key does nothing here, so the
    // player can't leave the list that way.
    if (Tutorial::TutorialManager::IsTutorialMainComplete()) Common::Dialog::Control::OnBack();
}

// Has to run before OnStart, which reads the model. The argument must not be nullptr, and the
// model shares its quest_select with the caller instead of copying it.
void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.mapStatus = argument->mapStatus;
    model.quest_select = argument->quest_select;
    model.onClickHelp = argument->onClickHelp;
    model.callback = argument->callback;
}

}  // namespace Ivra::Scenes::Map::Quest::Select

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Select::View)
VIEW_TEMPLATE("Prefabs/Map/quest_select", Ivra::Scenes::Map::Quest::Select::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Select)
