#include "scenes/hub/Start.h"

#include "battle/flow/BattleServices.h"
#include "data/context/ScreenServices.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/ui/widgets/Indicator.h"
#include "framework/ui/widgets/WidgetServices.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/TweetPost.h"
#include "scenes/common/picture_dialog/Scene.h"
#include "scenes/deck/view/DeckView.h"
#include "scenes/hub/loading/NowLoading.h"
#include "scenes/hub/scenario/NovelWrapper.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection {

void Start() {
    using Loading::NowLoading;
    using Tutorial::TutorialManager;
    IVKT::Scene::UI::WidgetServices::showLoading = &NowLoading::Enable;
    IVKT::Scene::UI::Indicator::Stop(true);  // what a client of the same process has left
    Common::CommonServices::current.isLoadingShown = &NowLoading::isEnable;
    Util::ScreenServices::current.hideLoadingBackground = [] { NowLoading::setType(NowLoading::DispType::None); };
    IVKT::Common::ConnectServices::current.isTutorialComplete = &TutorialManager::IsTutorialMainComplete;

    Battle::BattleServices& battle = Battle::BattleServices::current;
    battle.closeOuterViews = [] {
        Common::CommonServices::current.closeMenus();
        Common::DeckView::CloseDeckList();
    };
    battle.setLoadingDisplay = [](bool isBlack) {
        NowLoading::setType(isBlack ? NowLoading::DispType::Black : NowLoading::DispType::None);
    };
    battle.showPicture = [](const std::string& name, float seconds, std::function<void()> closed) {
        ZLKIT::Scene::Manager::AddScene("Common.PictureDialog", std::make_shared<Common::PictureDialog::Argument>(
                                                                    name, seconds, std::move(closed)));
    };
    battle.share = [](std::string text, Engine::Ref<Engine::Transform> area, bool hasPicture) {
        return Common::TweetPost::PostWithScreenshot(std::move(text), "", area, hasPicture, {});
    };
    battle.isMainTutorialAt = [](int32_t step) {
        return TutorialManager::CheckStartTutorialMain(step, TutorialManager::StepNone);
    };
    battle.isMenuOffered = [] { return !TutorialManager::IsTutorial() || TutorialManager::IsFreePlay(); };
    battle.scenarioExecutor = &NovelExtension::NovelWrapper::BuildExecutor;
    battle.scenarioInitializer = &NovelExtension::NovelWrapper::BuildInitializer;
    battle.destroyScenarioSystem = &NovelExtension::NovelWrapper::DestroyScenarioEngine;
    battle.isTutorialPending = [](int32_t id) { return TutorialManager::CheckStartTutorial(id); };
}

}  // namespace Ivra::Scenes::Connection
