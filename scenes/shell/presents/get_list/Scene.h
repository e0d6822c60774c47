#pragma once

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::PresentBox {
struct PresentReward;
}
namespace Ivra::Scenes::Common {
class CardData;
}

// The scene "Map.PresentBoxDialog.PresentGetList": all that the player has just taken out of the present box.
namespace Ivra::Scenes::Map::PresentBoxDialog::PresentGetList {

namespace Dialog = Common::Dialog;
using Presents = std::vector<std::shared_ptr<Http::PresentBox::PresentReward>>;

struct Argument : Engine::Boxed {
    Argument(Presents receiveList, bool isNotRecv, Dialog::Closed callback)
        : receiveList_(std::move(receiveList)), isNotRecv_(isNotRecv), callback(std::move(callback)) {}

    Presents receiveList_;
    bool isNotRecv_;  // something found no room and is still in the box
    Dialog::Closed callback;
};

class Model : public Dialog::Model {
public:
    Presents receiveList_;
    bool isNotRecv_ = false;
};

// A thing and how many of it; a tap tells what it is. Other lists are made of these, too, and leave its name away.
class ItemView : public Engine::Component {
public:
    static constexpr int32_t MAX = 999999;  // the largest number shown

    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Text> txtNum, txtName;
    Engine::Ref<Engine::Button> btnItem;
    RECORD(ItemView, imgIcon, txtNum, txtName, btnItem)

    static ItemView* Create(Engine::Transform* parent, const std::string& groupName);
    // Characters of a free lottery tell nothing about themselves.
    void SetData(int32_t item_id, int32_t prize_type, int32_t num, bool isGachaFree);
    static std::string NumText(int32_t num);

    bool active() const { return isActive; }
    void SetActiveLook(bool isActive);

private:
    bool isActive = true;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    Engine::Ref<Engine::Text> txtNone, txtNotRecv;
    Engine::Ref<Engine::Transform> panel;
    DERIVED_RECORD(View, Dialog::View, closeBtn, txtNone, txtNotRecv, panel)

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

}  // namespace Ivra::Scenes::Map::PresentBoxDialog::PresentGetList
