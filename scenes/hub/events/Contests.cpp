#include "scenes/hub/events/Contests.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/CompetitionData.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/hub/WorldServices.h"
#include "scenes/hub/events/EventManager.h"

namespace Ivra::Scenes::Connection {

using Util::Context;

Engine::Routine EventCompetitionDialog::Run() {
    auto& competitions = Context::data().CompetitionRepository();
    const WorldServices::Competition& screens = WorldServices::current.competition;
    if (!competitions.GetAvailableCompetitionData()) co_return;
    Reply step;
    screens.load(step.Callback());
    co_await step.Wait();
    if (!competitions.IsCheckedIntroduction()) {
        co_await Pause();
        screens.showIntroduction(step.Callback());
        co_await step.Wait();
        competitions.UpdateIntroduction(true);
    }
    if (!competitions.IsCheckedResult()) {
        co_await Pause();
        const auto round = competitions.GetLatestFinishRound();
        screens.showResult(round, step.Callback());
        co_await step.Wait();
        competitions.UpdateCheckedResult(round ? round->Round : -1);
    }
    if (competitions.IsTeamSelected()) co_return;
    if (const auto round = competitions.GetAvailableRoundInfo()) {
        co_await Pause();
        screens.showTeamDraw(round->Round, step.Callback());
        co_await step.Wait();
    }
    screens.openPortal();
    EventManager::RemoveAllEvent();
}

Engine::Routine TrialCycleAutoGuideEvent::Run() {
    using IVKT::Scene::UI::Indicator;
    Indicator::Start(true);
    const auto isOpen = std::make_shared<bool>(false);
    co_await OpenCycleWindow(isOpen);
    Indicator::Stop(true);
    if (!*isOpen) co_return;
    using TextTable = ZLKIT::Text::Manager;
    namespace Dialog = Common::Dialog;
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(
                             TextTable::GetText("trial_cycle_guide_title"), TextTable::GetText("trial_cycle_guide_msg"),
                             Dialog::Closed(), Dialog::Size::Medium, false, Dialog::Buttons{Dialog::Button::Close()}));
}

// A pause before each window, so that the player can follow.
Engine::Routine TrialCycleAutoGuideEvent::OpenCycleWindow(std::shared_ptr<bool> isOpen) {
    constexpr float kLook = 0.5f;
    const WorldServices& screens = WorldServices::current;
    for (const auto& open : {screens.openTrials, screens.openTrialCycles}) {
        Reply hasAnswered;
        open([isOpen, answered = hasAnswered.Callback()](bool hasOpened) {
            *isOpen = hasOpened;
            answered();
        });
        co_await hasAnswered.Wait();
        if (!*isOpen) co_return;
        co_await Engine::Seconds{kLook};
    }
}

}  // namespace Ivra::Scenes::Connection
