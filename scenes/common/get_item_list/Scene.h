#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/cards/ItemData.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.GetItemList": what the player has got, side by side, under a few words.
namespace Ivra::Scenes::Common::GetItemList {

struct Argument : Engine::Boxed {
    Argument(std::string description, std::vector<RewardData> rewardData, Dialog::Closed closed)
        : rewardData(std::move(rewardData)), closed(std::move(closed)), description(std::move(description)) {}

    std::vector<RewardData> rewardData;
    Dialog::Closed closed;
    std::string description;
};

class Model : public Dialog::Model {
public:
    void Initialize(std::string description, std::vector<RewardData> rewards, Dialog::Closed newClosed);

    std::vector<RewardData> rewardDatas;
    std::string Description;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> gridDropItems;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<Engine::Text> txtMessage;
    DERIVED_RECORD(View, Dialog::View, gridDropItems, btnClose, txtMessage)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
    void SetDropItems(const std::vector<RewardData>& rewards);
    void ShowDescription(const std::string& text) { txtMessage->SetText(text); }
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

}  // namespace Ivra::Scenes::Common::GetItemList
