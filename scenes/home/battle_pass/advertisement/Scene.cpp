#include "scenes/home/battle_pass/advertisement/Scene.h"

#include <algorithm>

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/hub/events/EventManager.h"

namespace Ivra::Scenes::Common::BattlePass::Advertisement {

using TextTable = ZLKIT::Text::Manager;

std::vector<RewardData> Merge(const std::vector<RewardData>& rewards) {
    std::vector<RewardData> merged;
    for (const RewardData& reward : rewards) {
        const auto same = std::ranges::find_if(merged, [&](const RewardData& known) { return known.IsEqual(reward); });
        same == merged.end() ? merged.push_back(reward) : same->AddNum(reward.num);
    }
    return merged;
}

void View::Setup(const Model& model) {
    Setup(TextTable::GetText("battlepass_ad_title"), "", {}, Dialog::Size::Default, false, {});
    SetupButton(*closeBtn, "common_close", onClickClose);
    SetupButton(*passBuyBtn, "battlepass_ad_btn_buy", onClickBuyEvent);
    maxRankText->SetActive(model.isDataAll);
    bannerImage->gameObject->SetActive(!model.bannerName.empty());
    if (!model.bannerName.empty()) Util::ImageResourceManager::LoadFromAB(model.bannerName, bannerImage);
    DropItemPart::Fill(itemParent, Merge(model.itemList), &DropItemTool::OnClickItem);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/_Common/UI/battlepass_ad_dialog", [this](View& view) { view.Setup(Own<Model>()); },
        "BattlePass.Advertisement");
    OwnView<View>()->onClickBuyEvent = [] {
        // What else waits at home would open in the shop.
        Connection::EventManager::RemoveAllEvent();
        IVKT::Scene::SceneBase::ChangeSceneTransition("Shop", {}, nullptr, {}, true);
    };
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.bannerName = argument->bannerName;
    model.itemList = argument->itemList;
    model.isDataAll = argument->isDataAll;
    model.closed = argument->callback;
}

}  // namespace Ivra::Scenes::Common::BattlePass::Advertisement

REGISTER_COMPONENT(Ivra::Scenes::Common::BattlePass::Advertisement::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/battlepass_ad_dialog", Ivra::Scenes::Common::BattlePass::Advertisement::View)
REGISTER_SCENE(Ivra::Scenes::Common::BattlePass::Advertisement)
