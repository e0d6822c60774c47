#pragma once

#include <optional>

#include "engine/draw/MeshBuffer.h"
#include "engine/draw/Painter.h"
#include "engine/draw/View.h"

namespace Engine {

// Brings the meshes of one picture to the painter: from the space of their objects, through the view, onto the pixels.
class MeshPainter {
public:
    // How a mesh is to look, beyond its own colours.
    struct Look {
        const Texture* texture = nullptr;
        const Material* material = nullptr;
        Color tint;
        PixelRect clip;
        bool hasEvenEdges = false;   // upright edges fall between pixels, never across them
        bool snapsToPixels = false;  // the object's origin does, too
    };

    // `detail` pixels of the surface, in width and in height, make one of the picture.
    MeshPainter(const View& view, int width, int height, int detail)
        : view_(view.Enlarged(static_cast<float>(detail))),
          width_(width * detail),
          height_(height * detail),
          detail_(static_cast<float>(detail)) {}

    const View& GetView() const { return view_; }
    PixelRect Bounds() const { return {0, 0, width_, height_}; }
    // The pixels that a rectangle of an object covers, or that surround it when it lies askew.
    PixelRect PixelsOf(const Rect& rect, const Matrix& toWorld) const;

    void Draw(const MeshBuffer& mesh, const Matrix& toWorld, const Look& look);

private:
    struct Point;
    struct Piece;
    struct Alpha;

    // From the object's space to the viewer's: x to the right, y up, z the distance.
    Matrix ToViewer(const Matrix& toWorld) const;
    Vector2 ToPixels(const Vector3& place) const;
    float ToWhole(float pixel) const;
    void EvenEdges(const MeshBuffer& mesh, Painter::Corner* corners) const;
    std::optional<Alpha> MaskOf(const Material* material) const;
    void DrawInPieces(const MeshBuffer& mesh, const Matrix& toViewer, const Look& look, const Rect& uvs);
    void DrawPiece(const Piece& piece, const Look& look, const Alpha* alpha);
    void DrawTriangle(const Point& a, const Point& b, const Point& c, int splits, bool isTextured, const Alpha* alpha);

    View view_;
    int width_, height_;
    float detail_;
};

}  // namespace Engine
