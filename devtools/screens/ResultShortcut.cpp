#include "devtools/screens/ResultShortcut.h"

#include "api/master/Quest.h"
#include "battle/flow/ResultArgument.h"
#include "data/cards/BattleData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Debug::Result {

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::nextScene() {
    auto& store = Util::Context::data();
    if (const auto& battle = store.selectedBattleData) {
        battle->missionClear = {1, 1, 1};
        battle->SetCollectWord(std::make_shared<Common::CollectWordMasterData>());
        Common::ResultData result;
        result.result = 1;
        result.questId = battle->questData->master->quest_id;
        result.deckNo = store.selectedDeckNo();
        result.missionResult = battle->missionClear;
        store.resultBattleData = std::make_shared<Common::ResultData>(std::move(result));
    }
    ZLKIT::Scene::Manager::AddScene("Result", std::make_shared<Scenes::Result::Argument>(true));
}

void Control::Term_Init() {
    mode_->set(State::None);
    scene_->OnNextScene(nextScene_);
}

void Scene::OnOverrideDestroyScene() { ZLKIT::GUI::Manager::ClearGroup("Gacha.Summon"); }

void Scene::OnNextScene(const std::string& sceneId) {
    ChangeSceneTransition_FadeLoad(sceneId.empty() ? prevSceneId_ : sceneId);
}

}  // namespace Ivra::Scenes::Debug::Result

REGISTER_SCENE(Ivra::Scenes::Debug::Result)
