#pragma once

#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Common::Dialog {

// For a dialog that is as high as the server's answer needs: its panel stays out of sight until it is let go, once the
// answer is there, or a refusal. What closes it lets it go, too.
inline void HoldBack(View& view) { view.anim->speed = 0; }

// The panel comes in the next frame, when what has just been put into it has its size.
inline void LetGo(View& view) {
    view.StartRoutine([](Engine::Ref<Engine::Animator> anim) -> Engine::Routine {
        co_await Engine::EndOfFrame{};
        anim->speed = 1;
    }(view.anim));
}

}  // namespace Ivra::Scenes::Common::Dialog
