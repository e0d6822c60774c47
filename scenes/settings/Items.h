#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::User {
struct Item;
}

// The scene "Setting.ItemList": the items that the player owns.
namespace Ivra::Scenes::Setting::ItemList {

namespace Dialog = Common::Dialog;

using Items = std::vector<std::shared_ptr<Http::User::Item>>;

struct Argument : Engine::Boxed {
    explicit Argument(std::optional<std::vector<int32_t>> itemIds = {}) : selectedItemIds(std::move(itemIds)) {}

    std::optional<std::vector<int32_t>> selectedItemIds;  // none: all items
};

class Model : public Dialog::Model {
public:
    std::optional<std::vector<int32_t>> selectedItemIds;
};

class ItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Text> txtNum;
    Engine::Ref<Engine::Button> btnItem;
    Engine::Ref<Engine::SceneObject> objMan;  // seen when the player can't hold more
    RECORD(ItemView, imgIcon, txtNum, btnItem, objMan)

    void SetData(int32_t itemId, int32_t prizeType, int32_t num);
    void UpdateItemNum(int32_t itemId, int32_t num);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> panel;
    Engine::Ref<Engine::Text> txtNone;
    Engine::TemplateOf<ItemView> item;
    DERIVED_RECORD(View, Dialog::View, panel, txtNone, item)

    using Dialog::View::Setup;
    void Setup();
    void ShowItems(const Items& items);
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

}  // namespace Ivra::Scenes::Setting::ItemList
