/*
 * Holds the common frame of the dialogs with round tabs. The scene stores the argument in the
 * model, and the derived control creates the view in its OnStart and has SetupRounds fill the
 * tabs. The close button is tied to the control between StartControl and StopControl, so the view
 * has to exist when StartControl runs.
 */
#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/competition/Arguments.h"

// What the dialogs about the competition's rounds share: a tab for each round.
namespace Ivra::Scenes::Competition::InfoPortal {

namespace Dialog = Common::Dialog;

class RoundTabToggle : public Engine::Component {
public:
    Engine::Ref<Engine::Toggle> toggle;
    Engine::Ref<Engine::Text> tabText;
    RECORD(RoundTabToggle, toggle, tabText)
};

class RoundsModel : public Dialog::Model {
public:
    std::shared_ptr<RoundsArgument> argument;
};

class RoundsView : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    // The position counts: toggle i stands for the competition's Rounds[i].
    std::vector<Engine::Ref<RoundTabToggle>> roundTabToggles;
    DERIVED_RECORD(RoundsView, Dialog::View, closeBtn, roundTabToggles)

    // Names the tabs and shows the first round.
    void SetupRounds(const CompetitionData& competition, const char* title, const char* tab,
                     std::function<void(int32_t round)> show);
};

template <class View>
class RoundsControl : public Dialog::Control {
public:
    void StartControl() override {
        Dialog::Control::StartControl();
        OwnView<View>()->closeBtn->onClick = [this] { OnClickClose(); };
    }
    void StopControl() override {
        Dialog::Control::StopControl();
        // The handler holds this control, so it is taken off again; the view may never have been
        // created.
        if (view_) OwnView<View>()->closeBtn->onClick = nullptr;
    }
};

class RoundsScene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(RoundsArgument)
    void ReceiveArgument(const std::string&, std::shared_ptr<RoundsArgument> argument) {
        Own<RoundsModel>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Competition::InfoPortal
