#include "scenes/result/battle_pass/reward_list/Scene.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Result::BattlePass::GetRewardItemList {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/BattlePass/get_reward_item_list_dialog", [](View& view) { view.Setup(); },
        "get_reward_item_list_dialog");
}

void View::SetBanner(const std::string& bannerName) {
    bannerImage->gameObject->SetActive(!bannerName.empty());
    if (!bannerName.empty()) Util::ImageResourceManager::LoadFromAB(bannerName, bannerImage);
}

void View::SetDropItems(const std::vector<BattlePassRewardData>& rewards) {
    Common::GetItemList::View::SetDropItems({rewards.begin(), rewards.end()});
    const auto& icons = gridDropItems->Children();
    for (size_t i = 0; i < icons.size(); ++i) {
        if (rewards[i].isPaidReward) premiumPassIcon->Instantiate(icons[i]);
    }
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    const Model& model = Own<Model>();
    view->SetBanner(model.BannerName);
    view->SetDropItems(model.rewardDatas);
    view->ShowDescription(model.Description);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.rewardDatas = argument->rewardData;
    model.closed = argument->closed;
    model.BannerName = argument->bannerName;
    model.Description = argument->description;
}

}  // namespace Ivra::Scenes::Result::BattlePass::GetRewardItemList

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::GetRewardItemList::View)
VIEW_TEMPLATE("Prefabs/Result/BattlePass/get_reward_item_list_dialog",
              Ivra::Scenes::Result::BattlePass::GetRewardItemList::View)
REGISTER_SCENE(Ivra::Scenes::Result::BattlePass::GetRewardItemList)
