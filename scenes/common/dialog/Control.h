#pragma once

#include <memory>
#include <string>
#include <vector>

#include "framework/core/state/Mode.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common::Dialog {

class Scene;

// Runs a dialog: opens its view, closes it, and switches its buttons off while another overlay lies on top.
//
// A derived Control with states of its own declares its own STATES and makes its `mode_` in OnCreate.
class Control : public IVKT::Scene::ControlBase {
public:
    STATES(State, None, Init, Wait, Term)

    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;
    std::shared_ptr<Result> result_;
    Engine::Ref<View> view_;
    int32_t buttonClickedIndex =
        -1;  // what the caller gets when the dialog is gone; whoever hasn't answered hasn't agreed

    virtual void OnInit();
    // Makes the view, unless a derived Control has made one.
    virtual void OnStart();
    virtual void StartControl() { SetupButtons(true); }
    virtual void StopControl() { SetupButtons(false); }
    virtual void OnEnd() {}
    // The back key loses no more than the close button does.
    virtual void OnBack() { OnClickClose(); }
    virtual void OnOverrideDestroy();
    // The close button, or a tap beside the panel.
    virtual void OnClickClose();
    // The view has gone out: back to the scene below.
    virtual void OnClosed(int32_t index);
    // Where derived Controls fill their views.
    virtual void Setup() {}

    // For a dialog that leads to another screen: destroys the scenes below it, down to one of `sceneName` ("Map" when
    // none is named) or to one of the main screens, so that closing the dialog lands there.
    static void CloseAllPopUp(std::vector<std::string> sceneName = {});

protected:
    void OnCreate() override;
    void OnFrame() override;

    void SetupButtons(bool on);
    void DestroyView();
    template <class T>
    T& Own() const {
        return static_cast<T&>(*model_);
    }
    template <class T>
    T* OwnView() const {
        return static_cast<T*>(view_.Get());
    }

    std::unique_ptr<ZLKIT::Common::Mode> mode_;
    Util::IDataRepository* repository = nullptr;

    // Only then may it go back, and once: anything else would close another scene.
    bool isOnTop_ = false;
};

}  // namespace Ivra::Scenes::Common::Dialog
