#pragma once

#include "data/store/model/BattlePassAdData.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.BattlePass.Advertisement": what the paid lane of a battle pass has brought others, or will. Only
// the store's battle passes decide when it opens.
namespace Ivra::Scenes::Common::BattlePass::Advertisement {

class Model : public Dialog::Model {
public:
    std::string bannerName;
    std::vector<RewardData> itemList;
    bool isDataAll = false;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> itemParent;
    Engine::Ref<Engine::Image> bannerImage;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn, passBuyBtn;
    Engine::Ref<Engine::SceneObject> maxRankText;  // when it lists all that there is
    DERIVED_RECORD(View, Dialog::View, itemParent, bannerImage, closeBtn, passBuyBtn, maxRankText)

    std::function<void()> onClickBuyEvent;

    using Dialog::View::Setup;
    void Setup(const Model& model);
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

// The same things together, in the order of their first ones.
std::vector<RewardData> Merge(const std::vector<RewardData>& rewards);

}  // namespace Ivra::Scenes::Common::BattlePass::Advertisement
