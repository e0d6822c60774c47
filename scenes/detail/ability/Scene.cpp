#include "scenes/detail/ability/Scene.h"

#include "data/cards/AbilityData.h"
#include "data/cards/CharaLuck.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Charadetail::AbilityDetail {

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    const auto ability = Util::Context::data().GetAbilityData(argument->abiliyId);
    const auto text = [&](bool isName) {
        return CharaLuck::ChangeLuckBoostText(argument->cardData.get(), ability.get(), isName);
    };
    Model& model = Own<Model>();
    model.title = text(true);
    model.msg = text(false);
    model.size = Dialog::Size::Medium;
    model.closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::Charadetail::AbilityDetail

REGISTER_SCENE(Ivra::Scenes::Common::Charadetail::AbilityDetail)
