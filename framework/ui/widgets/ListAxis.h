#pragma once

#include <string>

#include "engine/object/SceneObject.h"

namespace ZLKIT::GUI {

// The direction in which a list runs: downwards or to the right. Places and lengths along it count from the beginning
// of the list's content.
class ListAxis {
public:
    explicit ListAxis(bool isVertical) : isVertical_(isVertical) {}

    float Length(const Engine::Transform& rectangle) const;

    // Content hangs on the beginning of its view. It stays where it is.
    void SetContentLength(Engine::Transform& content, float length) const;
    // How far the content has been scrolled.
    float Scrolled(const Engine::Transform& content) const;
    void Scroll(Engine::Transform& content, float to) const;

    // Items hang on the beginning of the content. One that a template places otherwise is moved there; without a length
    // of its own it gets `length`.
    void HangItem(Engine::Transform& item, float length) const;

private:
    float Engine::Vector2::*Along() const { return isVertical_ ? &Engine::Vector2::y : &Engine::Vector2::x; }
    float Beginning() const { return isVertical_ ? 1.f : 0.f; }  // as an anchor

    bool isVertical_;
};

// For dressings: the scroll view that a list needs on its own object. `label` is that of the dressing.
void DressList(Engine::SceneObject& list, const std::string& label);

}  // namespace ZLKIT::GUI
