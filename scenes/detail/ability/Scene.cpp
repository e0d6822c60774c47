#include "scenes/detail/ability/Scene.h"

#include "data/cards/AbilityData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/detail/ability/View.h"

namespace Ivra::Scenes::Common::Charadetail::AbilityDetail {

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    const Model& model = Own<Model>();
    const auto ability = repository->GetAbilityData(model.abiliyId);
    view->AbilityDesc(*model.cardData, *ability);
    view->AbilityBoostCell(*ability, *model.cardData);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.abiliyId = argument->abiliyId;
    model.cardData = argument->cardData;
    model.closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::Charadetail::AbilityDetail

REGISTER_SCENE(Ivra::Scenes::Common::Charadetail::AbilityDetail)
