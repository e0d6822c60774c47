#include "scenes/home/TapInfoView.h"

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Home {

HomeTapInfoView* HomeTapInfoView::Create(Engine::Transform* entrance, const std::string& text, int32_t rank) {
    auto* const view =
        Engine::Resources::LoadTemplate("Prefabs/Home/home_tapinfo")->Instantiate<HomeTapInfoView>(entrance);
    view->txtReleaseCondition->SetText(text);
    view->rootUserRankObj->SetActive(rank > 0);
    view->txtUserRank->SetText(std::to_string(rank));
    if (view->imgRank && rank > 0)
        Util::Context::data().UserLevelTierRepository().SetMinRankEmblemSprite(view->imgRank);
    return view;
}

Engine::Routine HomeTapInfoView::GoLater() {
    co_await Engine::Seconds{2};
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Home

REGISTER_COMPONENT(Ivra::Scenes::Home::HomeTapInfoView)
VIEW_TEMPLATE("Prefabs/Home/home_tapinfo", Ivra::Scenes::Home::HomeTapInfoView)
