#include "scenes/growth/limit_bonus/Acquired.h"

#include "assets/sound/SePlayer.h"
#include "data/cards/AbilityData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop::LvUp {

View* View::Create(int32_t abilityId) {
    return CreateReady<View>(
        "Prefabs/BringUp/get_limit_bonus",
        [abilityId](View& view) {
            const auto ability = Util::Context::data().GetAbilityData(abilityId);
            view.Setup(ZLKIT::Text::Manager::GetText("bring_up_limit_bonus_ability"), "", {}, Dialog::Size::Default,
                       false, {});
            view.itemTxt->SetText(ability->name);
            view.objParticle->SetActive(Util::Context::MapEffects);
            view.closeBtn->onClick.AddListener(&view, [&view] {
                if (const auto callback = view.onClickClose) callback();
            });
            Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetAbilityIconPath(ability->IconName(0, true)),
                                                   view.icon);
            SePlayer::Play(Sound::SIM::GET_ITEM);
        },
        "GetLimitBonus");
}

void Control::OnStart() {
    if (!view_) view_ = View::Create(Own<Model>().abilityId);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().abilityId = argument->abilityId;
}

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop::LvUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::LvUp::View)
VIEW_TEMPLATE("Prefabs/BringUp/get_limit_bonus", Ivra::Scenes::BringUp::LimitBonusTop::LvUp::View)
