/*
 * Fades the images of the vertical bar in when the scroll view reports a change, and out once
 * WAIT_TIME has passed without another. Each report restarts the countdown that OnFrame runs down,
 * and touches are switched together with the fades.
 */
#include "framework/ui/widgets/ScrollRectHelper.h"

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

namespace IVKT::GUI {

void ScrollRectHelper::OnCreate() {
    scrollRect = GetComponent<Engine::ScrollView>();
    if (!scrollRect) return;
    scrollRect->onValueChanged.AddListener(this, [this](Engine::Vector2 delta) { OnScrollRectChanged(delta); });
    if (!scrollRect->verticalScrollbar) return;
    // The bar may still be asleep, or hidden while there is nothing to scroll.
    Engine::SceneObject* bar = scrollRect->verticalScrollbar->gameObject;
    for (Engine::Image* image : bar->GetComponentsInChildren<Engine::Image>(true)) vScrollImages.emplace_back(image);
    touches = bar->AddComponent<Engine::CanvasGroup>();
}

void ScrollRectHelper::OnScrollRectChanged(Engine::Vector2) {
    // Only the first change starts a fade; later ones merely prolong the wait.
    if (!scrollBarIsActive) EnableScrollBar(true);
    waitTime = WAIT_TIME;
}

void ScrollRectHelper::OnFrame() {
    // A countdown that has run out stays at or below 0, so the fade-out starts once per scroll.
    if (waitTime <= 0) return;
    waitTime -= Engine::Time::Delta();
    if (waitTime <= 0) EnableScrollBar(false);
}

void ScrollRectHelper::EnableScrollBar(bool enabled) {
    constexpr float kSeconds = 0.25f;
    scrollBarIsActive = enabled;
    if (touches) touches->blocksTouches = enabled;
    for (Engine::Image* image : vScrollImages) {
        if (image) image->CrossFadeAlpha(enabled ? 0.5f : 0, kSeconds);
    }
}

}  // namespace IVKT::GUI

REGISTER_COMPONENT(IVKT::GUI::ScrollRectHelper)
