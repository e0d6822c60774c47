#pragma once

#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"

namespace IVKT::GUI {

// Shows the vertical bar of its object's scroll view only while the player scrolls. Nobody can take hold of it, or hit
// it by chance, while it can't be seen.
class ScrollRectHelper : public Engine::Component {
public:
    static constexpr float WAIT_TIME = 0.5f;  // seconds after the last movement
    RECORD(ScrollRectHelper)

    void OnScrollRectChanged(Engine::Vector2 delta);

protected:
    void OnCreate() override;
    void OnFirstFrame() override { EnableScrollBar(false); }
    void OnFrame() override;

private:
    void EnableScrollBar(bool enabled);

    Engine::Ref<Engine::ScrollView> scrollRect;
    std::vector<Engine::Ref<Engine::Image>> vScrollImages;
    Engine::Ref<Engine::CanvasGroup> touches;  // of the bar
    bool scrollBarIsActive = false;
    float waitTime = 0;
};

}  // namespace IVKT::GUI
