#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/ui/Graphic.h"

// Sees the texts and pictures that a player sees, compares each frame with those before it, and fails the running test
// when something blinks:
//
// - A text or picture that has stood for a while, is gone from one frame to the next, and soon stands there again as
//   suddenly. For a text, any other one in its place will do.
// - The curtain behind dialogs, when it lifts and soon is down again: the screen flashes.
//
// What is meant looks otherwise. It fades, or comes from elsewhere; effects are over before they stand; and lightning
// lays something over the screen for a moment, but takes nothing away.
class Eye {
public:
    Eye();
    ~Eye();
    Eye(const Eye&) = delete;
    Eye& operator=(const Eye&) = delete;

private:
    struct Sight {
        Engine::Ref<Engine::Graphic> graphic;
        std::string kind;  // "text", or the picture's name
        Engine::Vector2 place;
        float opacity;
        double since = -1;  // when its place was taken; of what has gone, when that was left
        std::string blink;  // a failure if it stays
    };
    using Sights = std::vector<Sight>;

    void Look();
    void Visit(const Engine::Transform& transform, float opacity);
    void See(Engine::Graphic& graphic, float opacity);
    void CompareCurtain(float before);
    void CompareSights();
    void LeavePlace(const Sight& was);
    void TakePlace(Sight& sight);

    Sights now_, before_, gone_;
    float darkness_ = 1;  // of the curtain; it may be lifting when the first look falls on it
    std::vector<std::pair<double, float>> darknesses_;  // of the last while, by time
};
