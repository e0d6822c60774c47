#pragma once

#include "engine/object/Transform.h"

namespace ZLKIT::GUI {

// The direction in which a list runs: downwards or to the right. Places and lengths along it count from the beginning
// of the list's content.
class ListAxis {
public:
    explicit ListAxis(bool isVertical) : isVertical_(isVertical) {}

    bool IsVertical() const { return isVertical_; }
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
    float Engine::Vector2::*Part() const { return isVertical_ ? &Engine::Vector2::y : &Engine::Vector2::x; }
    float Beginning() const { return isVertical_ ? 1.f : 0.f; }  // as an anchor

    bool isVertical_;
};

}  // namespace ZLKIT::GUI
