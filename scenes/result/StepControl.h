#pragma once

#include "scenes/common/dialog/Control.h"

namespace Ivra::Scenes::Result {

// Runs a screen of the sequence. One button leads on from it, once all has been seen; the back key and the frame's
// close button do what that button does.
class StepControl : public Common::Dialog::Control {
public:
    void StartControl() override {
        Common::Dialog::Control::StartControl();
        if (view_) view_->onClickClose = [this] { OnBack(); };
    }
    void OnBack() override = 0;
};

}  // namespace Ivra::Scenes::Result
