#pragma once

#include <vector>

#include "engine/ui/Image.h"

namespace ZLKIT::GUI {

// An image in the shape of a polygon, which also bounds where it takes touches. The sprite lies over the whole
// rectangle, of which the polygon shows a part.
class PolygonalImage2D : public Engine::Image {
public:
    std::vector<Engine::Vector2> points;  // from the pivot; without any, the rectangle's corners
    bool dontDraw = false;                // only takes touches
    DERIVED_RECORD(PolygonalImage2D, Image, points, dontDraw)

    void resetPoints() { SetPoints(0); }
    // A little inside the rectangle.
    void resetPointsSmaller() { SetPoints(0.05f); }
    // The place of a point in the rectangle, 0 to 1.
    static Engine::Vector2 calcUV(const Engine::Transform& rectTrans, Engine::Vector2 position);
    // Points outside the rectangle are not its business.
    bool IsRaycastLocationValid(Engine::Vector2 screenPoint, const Engine::Camera* eventCamera) const;

    bool IsHit(Engine::Vector2 screenPoint, const Engine::Camera* camera) const override {
        return IsRaycastLocationValid(screenPoint, camera);
    }

protected:
    void OnCreate() override;
    void BuildMesh(Engine::MeshBuffer& mesh) override;

private:
    // With a margin, as a share of the rectangle's size.
    void SetPoints(float margin);
    bool Contains(Engine::Vector2 point) const;
};

}  // namespace ZLKIT::GUI
