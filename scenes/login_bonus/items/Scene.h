#pragma once

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Result {
struct RewardItem;
}

// The scene "LoginBonus.Items": all that one day of a calendar brings.
namespace Ivra::Scenes::LoginBonus::Items {

namespace Dialog = Common::Dialog;
using Rewards = std::vector<std::shared_ptr<Http::Result::RewardItem>>;

struct Argument : Engine::Boxed {
    Argument(Rewards items, int32_t day) : items(std::move(items)), day(day) {}

    Rewards items;
    int32_t day;
};

class Model : public Dialog::Model {
public:
    Rewards items;
    int32_t day = 0;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> gridDropItems;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    DERIVED_RECORD(View, Dialog::View, gridDropItems, btnClose)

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

}  // namespace Ivra::Scenes::LoginBonus::Items
