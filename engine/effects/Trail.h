#pragma once

#include <vector>

#include "engine/animation/Curve.h"
#include "engine/draw/Renderer.h"
#include "engine/effects/ParticleValue.h"

namespace Engine {

// Draws a ribbon along the way that its object has gone.
class Trail : public Renderer {
public:
    float time = 0.5f;  // seconds until a point of the way fades
    float width = 10;
    Curve
        widthOverTrail;   // a factor of the width, from the object (0) to the end (1); none means it narrows to a point
    ParticleColor color;  // along the trail
    float minVertexDistance = 2;  // shorter steps are not kept
    bool isEmitting = true;
    DERIVED_RECORD(Trail, Renderer, time, width, widthOverTrail, color, minVertexDistance, isEmitting)

    // Forgets the way so far: after jumps.
    void Clear() { points_.clear(); }
    void BuildMesh(MeshBuffer& mesh, const View& view) override;

protected:
    void OnEnable() override { Clear(); }
    void OnLateFrame() override;

private:
    struct Point {
        Vector3 position;  // in the world
        double bornAt;
    };
    std::vector<Point> points_;  // the oldest first
};

}  // namespace Engine
