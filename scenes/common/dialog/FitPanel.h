#pragma once

#include <algorithm>

#include "engine/object/Transform.h"

namespace Ivra::Scenes::Common::Dialog {

// A page of a dialog: the part of it that stretches with the panel, and how high that is to be.
struct Page {
    const Engine::Transform& window;
    float height;
};

// The panel ends where the shown page does. Its top, and so whatever leads to the other page, stays in place; both are
// in the middle of the screen when they are equally high. The panel's pivot has to be at its top.
inline void FitPanel(Engine::Transform& panel, const Page& shown, const Page& other) {
    const auto heightWith = [&panel](const Page& page) { return panel.Size().y - page.window.Size().y + page.height; };
    const float height = heightWith(shown);
    panel.SetAnchoredPosition({panel.AnchoredPosition().x, std::max(height, heightWith(other)) / 2});
    panel.SetSize({panel.Size().x, height});
}
inline void FitPanel(Engine::Transform& panel, const Page& page) { FitPanel(panel, page, page); }

}  // namespace Ivra::Scenes::Common::Dialog
