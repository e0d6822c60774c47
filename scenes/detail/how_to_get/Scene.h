#pragma once

#include <functional>
#include <memory>
#include <string>

#include "data/util/IvraCommon.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Card {
struct GetCardObtainRouteResponse;
}
namespace Ivra::Scenes::Common {
class CardData;
}

// The overlay "Common.Charadetail.HowToGet": the ways to a card that the player doesn't have yet. The server has told
// which of them lead to it now.
namespace Ivra::Scenes::Common::Charadetail::HowToGet {

struct Argument : Engine::Boxed {
    using Answer = std::shared_ptr<Http::Card::GetCardObtainRouteResponse>;

    Argument(std::shared_ptr<CardData> card, Answer res) : card(std::move(card)), res(std::move(res)) {}

    std::shared_ptr<CardData> card;
    Answer res;
};

class Model : public Dialog::Model {
public:
    std::shared_ptr<CardData> card;
    Argument::Answer res;
    OpenStatus EventOpenStaus{};  // of the trial
};

class View : public Dialog::View {
public:
    std::function<void()> onClickTrial, onClickGacha, onClickExchange, onClickShop;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnTrial, btnGacha, btnExchange, btnShop;
    Engine::Ref<Engine::SceneObject> trialStartRoot;
    Engine::Ref<Engine::Text> txtTrialStartTm;
    DERIVED_RECORD(View, Dialog::View, btnTrial, btnGacha, btnExchange, btnShop, trialStartRoot, txtTrialStartTm)

    static View* Create();
    using Dialog::View::Setup;
    virtual void Setup();
    void EnableRoutes(const Http::Card::GetCardObtainRouteResponse& routes);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void Setup() override;

private:
    void SetBtnEnable(bool isEnabled);
    void OnClickTrial();
    void ChangeSceneSelectEvent();
    void OpenLibrary();
    // Another screen in place of all that is open.
    void Leave(const char* scene);
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail::HowToGet
