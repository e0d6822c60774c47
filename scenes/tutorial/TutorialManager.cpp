#include "scenes/tutorial/TutorialManager.h"

#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/ui/scene/ProjectScene.h"

namespace Ivra::Scenes::Tutorial {

bool TutorialManager::IsTutorialMainComplete() {
    const auto& user = Util::Context::data().user;
    return user && user->tutorial && user->tutorial->step < 0;
}

bool TutorialManager::CheckStartTutorialMain(Definition definition, Step step) {
    if (definition != TUTORIAL_MAIN_ASSET_DL || step != Step::Step1) return false;
    RestartTutorial();
    return true;
}

void TutorialManager::RestartTutorial() { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", nullptr, nullptr, {}, true); }

}  // namespace Ivra::Scenes::Tutorial
