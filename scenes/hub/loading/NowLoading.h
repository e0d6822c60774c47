#pragma once

#include <cstdint>
#include <memory>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Loading {

// What the player sees of it: something in motion, before a black screen if wanted.
class NowLoadingContents : public Engine::Component {
public:
    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::SceneObject> root;
    Engine::Ref<Engine::Image> mask;
    RECORD(NowLoadingContents, canvas, root, mask)

    void Enable(bool isShown) { root->SetActive(isShown); }
    void SetEnableMask(bool isBlack) { mask->SetEnabled(isBlack); }
};

// The loading display, which keeps touches away from everything while the player waits for a server or a download. The
// network indicator switches it. It belongs to no screen and stays through changes of scene.
class NowLoading {
public:
    enum class DispType : int32_t { None, Black };

    static void Enable(bool set_enable);
    // For the next time that it is shown.
    static void setType(DispType next) { type = next; }
    static bool isEnable() { return loading && enabled; }

private:
    static void maskOn(bool enable);

    static inline Engine::Ref<NowLoadingContents> loading;
    static inline bool enabled = false;
    static inline DispType type = DispType::None;
};

}  // namespace Ivra::Scenes::Loading
