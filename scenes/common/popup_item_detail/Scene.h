#pragma once

#include "scenes/common/dialog/Scene.h"

// The scene "Common.PopupItemDetail": what an item, an amulet or a stamp is.
namespace Ivra::Scenes::Common::PopupItemDetail {

struct Argument : Engine::Boxed {
    // `prizeType` is a reward's type. What is no stamp may be an item or an amulet.
    Argument(int32_t prizeItemId, int32_t prizeType) : itemId(prizeItemId), prizeType(prizeType) {}

    int32_t itemId, prizeType;
};

class Model : public Dialog::Model {
public:
    int32_t itemId = 0, prizeType = 0;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> txtName, txtDesc;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    DERIVED_RECORD(View, Dialog::View, txtName, txtDesc, imgIcon, btnClose)

    static View* Create(int32_t itemId, int32_t prizeType);
    using Dialog::View::Setup;
    void Setup(int32_t itemId, int32_t prizeType);

private:
    void Show(const std::string& name, const std::string& description, const std::string& icon);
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

}  // namespace Ivra::Scenes::Common::PopupItemDetail
