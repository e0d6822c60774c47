#pragma once

#include <vector>

#include "engine/draw/MeshBuffer.h"
#include "engine/ui/Graphic.h"

// Changes the mesh of the graphic on the same object whenever that is built: as a plain list of corners, six a quad
// (see MeshBuffer::GetTriangleStream). The graphic is built anew when the effect is switched or its fields are written
// from outside; code that writes them itself calls Refresh.
class MeshEffect : public Engine::Component, public Engine::MeshModifier {
public:
    void Refresh();
    void ModifyMesh(Engine::MeshBuffer& mesh) override;
    virtual void ModifyVertices(std::vector<Engine::Vertex>& stream) {}

protected:
    void OnEnable() override { Refresh(); }
    void OnDisable() override { Refresh(); }
    void OnFieldsSet() override { Refresh(); }

    // Whether it acts on this mesh.
    virtual bool IsWanted() { return IsActive(); }
};

// Copies of the graphic in one colour, below it.
class ShadowEffect : public MeshEffect {
public:
    Engine::Color effectColor{0, 0, 0, 0.5f};
    Engine::Vector2 effectDistance{1, -1};
    bool usesGraphicAlpha = true;
    RECORD(ShadowEffect, effectColor, effectDistance, usesGraphicAlpha)

protected:
    // Makes a shadow of the corners from `start` to the end of the list and puts them behind it once more, so that the
    // graphic itself stays last.
    void ApplyShadow(std::vector<Engine::Vertex>& verts, Engine::Color32 color, size_t start,
                     Engine::Vector2 offset) const;
};

// One quad of a stream, most often a letter, as effects see it that turn, scale and move it about its middle.
class QuadEffect {
public:
    static constexpr size_t kCorners = 6;

    explicit QuadEffect(Engine::Vertex* corners)
        : centre((corners[0].position + corners[3].position) / 2), corners_(corners) {}
    void Place(float degrees, Engine::Vector2 scale, Engine::Vector2 offset);

    const Engine::Vector2 centre;

private:
    Engine::Vertex* corners_;
};
