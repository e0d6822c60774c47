#pragma once

#include "framework/ui/effects/MeshEffect.h"

// Blurs a graphic by faint copies on both sides of it, up to the effect's distance.
class GuiSimpleBlur : public ShadowEffect {
public:
    int32_t _BlurResolution = 3;  // copies each way
    DERIVED_RECORD(GuiSimpleBlur, ShadowEffect, _BlurResolution)

    void ModifyVertices(std::vector<Engine::Vertex>& verts) override;
};

// A soft shadow: rings of copies, the outer ones fainter.
class GuiSoftShadow : public ShadowEffect {
public:
    float _OutlineWidth = 3;         // from ring to ring
    int32_t _OutLineResolution = 6;  // copies in a ring
    int32_t _BlurResolution = 2;     // one more than there are rings
    float BlurContrast = 1;
    DERIVED_RECORD(GuiSoftShadow, ShadowEffect, _OutlineWidth, _OutLineResolution, _BlurResolution, BlurContrast)

    void ModifyVertices(std::vector<Engine::Vertex>& verts) override;
};

namespace Ivra::Art {

// Breaks an image up into blocks of one colour each.
class MosicShaderCntrl : public MeshEffect {
public:
    bool _play = true;
    float _value = 1;                        // from the coarsest mosaic at 0 to the finest at 1
    float mosicMin = 0.1f, mosicMax = 0.6f;  // a block's part of the image
    RECORD(MosicShaderCntrl, _play, _value, mosicMin, mosicMax)

    void ModifyVertices(std::vector<Engine::Vertex>& stream) override;

protected:
    void OnFrame() override;

private:
    float shownValue_ = -1;
};

}  // namespace Ivra::Art

// How far the corners of a graphic are pulled.
class CornerEffect : public MeshEffect {
public:
    bool _reset = false;  // puts all corners back, once
    Engine::Vector2 VertPosLT, VertPosRT, VertPosRB, VertPosLB;
    RECORD(CornerEffect, _reset, VertPosLT, VertPosRT, VertPosRB, VertPosLB)

    void ModifyVertices(std::vector<Engine::Vertex>& stream) override { VertexMove(stream); }
    virtual void VertexMove(std::vector<Engine::Vertex>& _verts) {}

protected:
    void OnFrame() override;
    bool IsText() const;
};

// Pulls the corners of an image, or those of each letter of a text, by where they lie.
class GuiVertexMove : public CornerEffect {
public:
    DERIVED_RECORD(GuiVertexMove, CornerEffect)

    void VertexMove(std::vector<Engine::Vertex>& _verts) override;
};

// Pulls the corners of every quad of an image or text, by their order in the mesh.
class GuiVertexReposition : public CornerEffect {
public:
    DERIVED_RECORD(GuiVertexReposition, CornerEffect)

    void VertexMove(std::vector<Engine::Vertex>& _verts) override;
};
