#pragma once

#include "engine/ui/Graphic.h"

namespace ZLKIT::GUI {

// Takes touches in its rectangle and draws nothing.
class GraphicCast : public Engine::Graphic {
public:
    DERIVED_RECORD(GraphicCast, Graphic)

protected:
    void BuildMesh(Engine::MeshBuffer&) override {}
};

}  // namespace ZLKIT::GUI
