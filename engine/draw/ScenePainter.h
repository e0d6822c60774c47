#pragma once

namespace Engine {

class Camera;

// Draws the scene: finds what is visible, puts it into order and hands its triangles to the painter. Whoever calls it
// has brought the user interface up to date (Canvas::ForceUpdate).
class ScenePainter {
public:
    // Everything that the player sees, onto what the painter has begun: a picture with `scale` pixels for each of the
    // screen's, each made of `detail` pixels in width and in height. Cameras draw in the order of their depth, and
    // canvases without a camera last.
    static void DrawScreen(float scale, int detail);
    // What has to be drawn before the screen: the pictures of cameras with a target, and of those whose picture an
    // effect changes.
    static void DrawTargets(float scale);
    static void DrawTarget(Camera& camera);
};

}  // namespace Engine
