#pragma once

#include "scenes/common/dialog/Scene.h"

// Before a choice counts, the player sees it once more and confirms it. One dialog does that for both choices of a
// common draw: the scenes "Gacha.Multi.TypeSelect.Confirm" and "Gacha.Multi.CharaSelect.Confirm".
namespace Ivra::Scenes::Gacha::Multi::Question {

struct Choice {
    std::string title, detail;
    std::string picture;  // a file of the bundles
    std::function<void()> decided;
};

struct Argument : Engine::Boxed, Choice {
    explicit Argument(Choice choice) : Choice(std::move(choice)) {}
};

class Model : public Common::Dialog::Model {
public:
    Choice choice;
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickDecision, onClickCancel;

    Engine::Ref<Engine::Text> _txtDetail;
    Engine::Ref<Engine::Image> _imgIcon;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnDecision, _btnCancel;
    DERIVED_RECORD(View, Common::Dialog::View, _txtDetail, _imgIcon, _btnDecision, _btnCancel)

    static View* Create();
    void SetupUI(const Choice& choice);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    bool isDecided_ = false;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().choice = *argument; }
};

}  // namespace Ivra::Scenes::Gacha::Multi::Question
