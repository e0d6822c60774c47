/*
 * Passes a graphic's mesh through a borrowed list of corners that an effect may change, then
 * writes the list back. The shadow and quad helpers change corners in such a list.
 */
#include "framework/ui/effects/MeshEffect.h"

#include <cmath>

#include "framework/ui/effects/GUIUniqListPool.h"

using Engine::Color32;
using Engine::Vector2;
using Engine::Vertex;

void MeshEffect::Refresh() {
    if (auto* graphic = GetComponent<Engine::Graphic>()) graphic->MarkMesh();
}

void MeshEffect::ModifyMesh(Engine::MeshBuffer& mesh) {
    if (!IsWanted()) return;
    std::vector<Vertex>& stream = GUIUniqListPool<Vertex>::Get();
    mesh.GetTriangleStream(stream);
    ModifyVertices(stream);
    mesh.SetTriangleStream(stream);
    GUIUniqListPool<Vertex>::Release(stream);
}

void ShadowEffect::ApplyShadow(std::vector<Vertex>& verts, Color32 color, size_t start, Vector2 offset) const {
    // Fixed before the list grows, or the loop would chase its own copies.
    const size_t end = verts.size();
    for (size_t i = start; i < end; ++i) {
        // Taken by value, since push_back may move the list.
        const Vertex vertex = verts[i];
        verts.push_back(vertex);
        verts[i].position += offset;
        verts[i].color = color;
        if (usesGraphicAlpha) verts[i].color.a = static_cast<uint8_t>(color.a * vertex.color.a / 255);
    }
}

void QuadEffect::Place(float degrees, Vector2 scale, Vector2 offset) {
    const float angle = degrees * Engine::kDegreesToRadians, cos = std::cos(angle), sin = std::sin(angle);
    for (size_t i = 0; i < kCorners; ++i) {
        const Vector2 d = Vector2(corners_[i].position) - centre;
        // Turned first, then scaled along the upright axes: with 90 degrees and scale (2, 1), a
        // corner at (1, 0) from the centre ends at (0, 1), not (0, 2).
        const Vector2 turned{d.x * cos - d.y * sin, d.x * sin + d.y * cos};
        corners_[i].position = Vector2{turned.x * scale.x, turned.y * scale.y} + centre + offset;
    }
}
