#include "scenes/lottery/opening/GachaDropExecutor.h"

#include <utility>

#include "api/gacha/Gacha.h"
#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "data/store/IDataRepository.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use_force/Scene.h"
#include "scenes/lottery/summon/Argument.h"

namespace Ivra::Scenes::Common {

using SceneState = ZLKIT::Scene::Base::State;
using ZLKIT::Scene::Manager;

void GachaDropExecutor::Execute(const std::string& backScene) {
    backSceneName = backScene;
    IsExecuting = !gachaResponses.empty();
    if (IsExecuting) _Execute();
}

void GachaDropExecutor::ApplyRepository(const Result& result) {
    Util::IDataRepository& store = Util::Context::data();
    store.GachaRepository().InitGachaData({});
    store.GachaRepository().UpdateGachaResultData(result, true);
    if (!result->cards.empty()) store.UpdateUserCardDataList(result->cards);
}

void GachaDropExecutor::Play() {
    ApplyRepository(gachaResponses.front());
    gachaResponses.pop_front();
    const auto opened = [self = shared_from_this()](const auto& scene) {
        if (!scene) return self->End();
        scene->onChangeState.push_back([self](SceneState state) {
            if (state == SceneState::Destroy) self->OnLeft();
        });
    };
    IVKT::Scene::SceneBase::ChangeSceneTransition(
        "Gacha.Summon", std::make_shared<Gacha::Summon::Argument>(backSceneName), nullptr, opened, true);
}

void GachaDropExecutor::OnLeft() {
    const auto& next = Manager::NextScene();
    if (gachaResponses.empty() || !next || next->sceneId.name != backSceneName) return End();
    const auto goOn = [](std::shared_ptr<GachaDropExecutor> self) -> Engine::Routine {
        const auto isBack = [] {
            return Manager::CurrentScene() && Manager::CurrentScene()->state == SceneState::Play;
        };
        do co_await Engine::NextFrame{};
        while (!isBack());
        self->_Execute();
    };
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(goOn(shared_from_this()));
}

void GachaDropExecutor::End() {
    gachaResponses.clear();
    IsExecuting = false;
}

ZavuveriOpenExecutor::ZavuveriOpenExecutor(const std::vector<Data>& datas)
    : GachaDropExecutor([&datas] {
          std::vector<Result> results;
          for (const Data& data : datas) results.push_back(data.gachaExecResponse);
          return results;
      }()) {
    for (const Data& data : datas) itemIds.push_back(data.itemId);
}

void ZavuveriOpenExecutor::_Execute() {
    const int32_t item = itemIds.front();
    itemIds.pop_front();
    const auto open = [self = std::static_pointer_cast<ZavuveriOpenExecutor>(shared_from_this())] { self->Play(); };
    using TextTable = ZLKIT::Text::Manager;
    Manager::AddScene("Common.PopupItemUseForce",
                      std::make_shared<PopupItemUseForce::Argument>(
                          PopupItemUseForce::Notice{.itemId = item,
                                                    .msg = TextTable::GetText("shop_open_zavuveri_msg"),
                                                    .btnMsg = TextTable::GetText("gacha_dialog.ok"),
                                                    .closed = open}),
                      {}, true);
}

}  // namespace Ivra::Scenes::Common
