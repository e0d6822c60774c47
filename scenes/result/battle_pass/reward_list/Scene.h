#pragma once

#include <string>
#include <vector>

#include "data/store/model/BattlePassResultInfo.h"
#include "scenes/common/get_item_list/Scene.h"

// The scene "Result.BattlePass.GetRewardItemList": what new ranks of the battle pass have brought. Rewards of the paid
// lane are marked.
namespace Ivra::Scenes::Result::BattlePass::GetRewardItemList {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    std::vector<BattlePassRewardData> rewardData;
    Dialog::Closed closed;
    std::string description, bannerName;
};

class Model : public Dialog::Model {
public:
    std::vector<BattlePassRewardData> rewardDatas;
    std::string BannerName, Description;
};

class View : public Common::GetItemList::View {
public:
    Engine::Ref<Engine::Image> bannerImage;
    Engine::TemplateAsset premiumPassIcon;  // lies on a reward of the paid lane
    DERIVED_RECORD(View, Common::GetItemList::View, bannerImage, premiumPassIcon)

    static View* Create();
    void SetBanner(const std::string& bannerName);
    void SetDropItems(const std::vector<BattlePassRewardData>& rewards);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::BattlePass::GetRewardItemList
