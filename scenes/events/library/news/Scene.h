/*
 * Declares an overlay that only displays: its Control creates the view and adds no handlers of its
 * own, and the rows are filled from the store, not from the argument.
 */
#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/events/library/Argument.h"

// The overlay "Map.EventListDialog.TrialLibrary.TrialPointAppear": the trials that are new in the library, to be read.
namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear {

namespace Dialog = Common::Dialog;

class TrialAppearIQuestView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> charaIcon;
    Engine::Ref<Engine::Text> txtQuestName;
    Engine::Ref<Engine::SceneObject> objInfoLimited;
    RECORD(TrialAppearIQuestView, charaIcon, txtQuestName, objInfoLimited)

    void Setup(int32_t eventId);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> rootQuestButtonPos;
    DERIVED_RECORD(View, Dialog::View, rootQuestButtonPos)

    static View* Create();
    using Dialog::View::Setup;
    void Setup();
};

class Control : public Dialog::Control {
public:
    void OnStart() override {
        // Keeps a repeated start from building a second view.
        if (!view_) view_ = View::Create();
    }
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        // The argument brings only this callback. The library page passes one that lowers its
        // update status, so losing it would leave that status raised.
        model_->closed = argument->callback;
    }
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear
