#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "scenes/common/dialog/Scene.h"

// The overlay "Map.Quest.Entry.Stamina": the server refuses a battle because the player lacks what it costs. It shows
// the server's own words and, where buying would help, the way to the shop.
namespace Ivra::Scenes::Map::Quest::Entry::Stamina {

struct Argument : Engine::Boxed {
    Argument(int32_t resCode, std::string errMsg, std::function<void()> callbackCloseDialog)
        : resCode(resCode), errMsg(std::move(errMsg)), callbackCloseDialog(std::move(callbackCloseDialog)) {}

    int32_t resCode;  // USER_STAMINA_LESS or USER_MAX_STAMINA_LESS
    std::string errMsg;
    std::function<void()> callbackCloseDialog;  // not when the player goes to the shop
};

class Model : public Common::Dialog::Model {
public:
    int32_t resCode = 0;
    std::string errMsg;
    std::function<void()> callbackCloseDialog;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickBlueBtn;

    Engine::Ref<Engine::Text> txtOnly;
    Engine::OptionalRef<Engine::SceneObject> objResource;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    std::array<Engine::Ref<IVKT::Scene::UI::ButtonCommon>, 2> btns;  // brown, blue
    DERIVED_RECORD(View, Common::Dialog::View, txtOnly, objResource, btnClose, btns)

    static View* Create();
    using Common::Dialog::View::Setup;
    void Setup();
    void SetPopUp(int32_t resCode, const std::string& errMsg);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override;

private:
    void OnClickBlueBtn();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Entry::Stamina
