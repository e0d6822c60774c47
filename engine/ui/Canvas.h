#pragma once

#include "engine/draw/Camera.h"
#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Engine {

// The top of a tree of graphics. Canvases are drawn by sorting layer, then order; canvases, particles and meshes share
// that one ordering (see Renderer). Disabling a canvas hides everything on it.
//
// A canvas without a canvas above it fills the screen: 640 by 1136 units, whatever the window. What stands on it is
// seen by its own camera only, whatever the layers. The engine places it before that camera, where it just fills the
// picture. Without a camera, or before a flat one at z = -100 whose size is 568, that is around the world's origin.
class Canvas : public Component {
public:
    static constexpr float kWidth = 640, kHeight = 1136;

    Ref<Camera> camera;         // screen canvases without one are drawn last, over all cameras
    bool isWorldSpace = false;  // stands in the scene where its transform puts it
    std::string sortingLayer = "Default";
    int sortingOrder = 0;
    bool overridesSorting = false;  // of a canvas inside another: use the own layer and order
    float planeDistance = 100;
    RECORD(Canvas, isWorldSpace, sortingLayer, sortingOrder, overridesSorting, planeDistance)

    bool IsRoot() const;
    Canvas* RootCanvas();
    // Lays out and rebuilds everything that is marked now, not at the end of the frame.
    static void ForceUpdate();
    // How canvases without a camera are seen.
    static View PlainView();

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    struct Placement {
        Vector3 position;
        Quaternion rotation;
        float scale = 0;
        bool operator==(const Placement&) const = default;
    };
    void FillScreen();
    static void TellSize(const Transform& transform);

    Placement placement_;  // that the engine gave it last; it moves freely until another one is due
};

// The sorting layers from back to front; a canvas's or renderer's layer is one of these names.
class SortingLayers {
public:
    // The place in the order; that of "Default" for an unknown name.
    static int Order(const std::string& name);
    static const std::vector<std::string>& Names();
};

// Fades, or keeps touches from, everything below its object.
class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool isInteractable = true;
    bool blocksTouches = true;
    bool ignoresParentGroups = false;
    RECORD(CanvasGroup, alpha, isInteractable, blocksTouches, ignoresParentGroups)
};

// Clips what lies below its object to its own rectangle, but for scroll bars: these stand beside the list that they
// move.
class RectMask : public Component {
public:
    RECORD(RectMask)
};

}  // namespace Engine
