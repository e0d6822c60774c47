#pragma once

#include <string>
#include <vector>

#include "engine/animation/Curve.h"
#include "engine/animation/Easing.h"
#include "engine/draw/Texture.h"

namespace Engine {

// One value that changes while a clip plays.
struct AnimationTween {
    std::string target;  // the object, as a path below the animated one; empty for that one itself
    // What changes: "position" (its x and y on a canvas), "x", "y", "z", "scale", "rotation" (about z; or three
    // angles), "size", "alpha" (of the whole object), "color", "fill" (of an image), "active" (0 or 1, from the tween's
    // start on), "sprite" (goes through `sprites`), or a number, vector or colour of a component: "Image.fillAmount".
    std::string property;
    float start = 0;    // seconds after the clip's start; before that, the tween leaves the value alone
    float length = -1;  // seconds; negative means up to the clip's end
    // One number for each part of the value; a single number serves all parts, a colour may be written "#RRGGBB".
    std::vector<float> from;  // none: from the value that it has when the tween starts
    std::vector<float> to;
    Easing easing = Easing::OutCubic;
    Curve curve;  // in place of `easing`, over 0..1
    std::vector<SpriteAsset> sprites;
    RECORD(AnimationTween, target, property, start, length, from, to, easing, curve, sprites)
};

// Something that a clip reports while it plays: a number, or a call of a method by its name.
struct AnimationEvent {
    float time = 0;  // seconds after the clip's start
    int id = 0;
    std::string method;    // see ANIMATION_CALLS
    std::string argument;  // for the method
    RECORD(AnimationEvent, time, id, method, argument)
};

// One animation of an object and what lies below it.
struct AnimationClip {
    float length = -1;  // seconds; negative means the end of the last tween or event
    bool loops = false;
    std::string next;  // the state that follows by itself
    std::vector<AnimationTween> tweens;
    std::vector<AnimationEvent> events;  // templates may write them short: [[0.3, 2]]
    RECORD(AnimationClip, length, loops, next, tweens, events)

    float Length() const;
};

}  // namespace Engine
