#pragma once

#include <functional>
#include <memory>

#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/CardPortrait.h"
#include "scenes/result/Arguments.h"
#include "widgets/CharaIconView.h"

// After a battle that has brought a card so far that it can evolve, the player is asked whether he wants to see to that
// now. "Result.BringUp" shows one card beside its next form; the main tutorial leads through it. "Result.BringUp.List"
// lets him choose among several.
namespace Ivra::Scenes::Result::BringUp {

namespace Dialog = Common::Dialog;
using CardPtr = std::shared_ptr<Common::CardData>;

class Model : public Dialog::Model {
public:
    std::function<void(bool)> callback;
};

class View : public Dialog::View {
public:
    std::function<void()> onCancelClick, onNextClick;

    Engine::Ref<Scenes::BringUp::CardPortrait> baseCardInfo, evolveCardInfo;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCancel, btnNext;
    DERIVED_RECORD(View, Dialog::View, baseCardInfo, evolveCardInfo, btnCancel, btnNext)

    static View* Create();
};

// What both dialogs have in common: the answer goes to the result's own screen when they are gone.
class Asking : public Dialog::Control {
public:
    void OnOverrideDestroy() override;

protected:
    // The player wants this card to evolve.
    void Choose(const CardPtr& card);
    static void ShowDetail(const CardPtr& card, bool isSample);

private:
    bool select_evolve = false;
};

class Control : public Asking {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnClickClose() override;

private:
    void OnNextClick();

    CardPtr baseCard;
    bool isReady_ = false;  // both characters are there; taps count
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().callback = argument->callback;
    }
};

namespace List {

using BringUp::Model;
using BringUp::Scene;

class BringUpListView : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> objPos;
    Engine::Ref<Engine::Text> txtName;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    RECORD(BringUpListView, objPos, txtName, btnNext)

    void Setup(const CardPtr& card);

    std::function<void(const CardPtr&)> onNextClick, onClickIcon;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> content;
    Engine::TemplateOf<BringUpListView> row;
    DERIVED_RECORD(View, Dialog::View, content, row)

    static View* Create();
};

class Control : public Asking {
public:
    void OnStart() override;
    void StartControl() override;
};

}  // namespace List
}  // namespace Ivra::Scenes::Result::BringUp
