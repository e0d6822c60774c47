/*
 * Projects meshes into pixels and appends them to the shared Painter as flat coloured corners.
 * Draw measures the projected mesh, then drops it, queues its triangles as they are or hands it to
 * DrawInPieces. There the triangles are cut to what can be seen, DrawPiece cuts them where the
 * texture repeats, and DrawTriangle halves them until flat drawing is close enough. On both ways
 * corners and indices go in first, and Painter::Add follows with the texture, blend and clip that
 * belong to them.
 */
#include "engine/draw/MeshPainter.h"

#include <array>
#include <cmath>
#include <optional>

#include "engine/frame/Screen.h"

namespace Engine {

namespace {

// Texture coordinates may miss the texture by this much before they count as outside.
constexpr float kUvSlack = 1e-3f;

// Channels of a tint, 256 for 1; a tint may brighten.
struct TintBytes {
    explicit TintBytes(const Color& tint) : r(ToInt(tint.r)), g(ToInt(tint.g)), b(ToInt(tint.b)), a(ToInt(tint.a)) {}
    // With 256 for 1, the shift by 8 bits gives a channel back unchanged under a tint of 1.
    // Negative tints count as 0.
    static int ToInt(float channel) { return static_cast<int>(std::max(channel, 0.f) * 256 + 0.5f); }
    // The limit is for tints above 1: 200 under a tint of 1.5 is 200 * 384 >> 8 = 300, which
    // becomes 255.
    static uint8_t Times(uint8_t channel, int tint) { return static_cast<uint8_t>(std::min(channel * tint >> 8, 255)); }
    Color32 operator*(Color32 c) const { return {Times(c.r, r), Times(c.g, g), Times(c.b, b), Times(c.a, a)}; }

    int r, g, b, a;
};

// Zero and negative values are no whole scale, so flattened and mirrored meshes do not count as
// exact.
bool IsWhole(float x) { return x > 0.5f && std::fabs(x - std::round(x)) < 1e-3f; }

Rect UvsOf(const Material* material) {
    static const std::string kMainTexture = "_MainTex";
    if (!material) return {0, 0, 1, 1};
    const Vector2 offset = material->GetTextureOffset(kMainTexture), scale = material->GetTextureScale(kMainTexture);
    return {offset.x, offset.y, scale.x, scale.y};
}

}  // namespace

// A corner in the viewer's space.
struct MeshPainter::Point {
    Vector3 place;
    Color color;
    Vector2 uv;  // v grows downwards
};

// A flat part of a mesh without dents.
struct MeshPainter::Piece {
    // Cutting a piece without dents adds at most one corner. From 3 corners, the near plane and
    // four screen edges, four mask edges and four tile edges lead to 16 at most.
    std::array<Point, 20> points;
    int count = 0;

    // Keeps where `side` is not negative.
    template <class Side>
    void Cut(const Side& side) {
        // The corners are written over while they are read, so the loop walks round a copy. An
        // empty piece stays empty.
        const Piece whole = *this;
        count = 0;
        for (int i = 0; i < whole.count; ++i) {
            const Point &from = whole.points[i], &to = whole.points[(i + 1) % whole.count];
            const float a = side(from), b = side(to);
            if (a >= 0) points[count++] = from;
            // The edge crosses where `side` is 0: with 3 at one end and -1 at the other, at 3 / (3
            // - -1) = 0.75 of its length. This holds only if `side` changes evenly along an edge.
            // The signs differ here, so the divisor is not 0.
            if ((a >= 0) != (b >= 0)) points[count++] = Between(from, to, a / (a - b));
        }
    }

    // Mixes before the projection, where place, colour and uv all change evenly along an edge; on
    // the screen, with perspective, they do not.
    static Point Between(const Point& a, const Point& b, float k) {
        return {a.place + (b.place - a.place) * k, a.color + (b.color - a.color) * k, a.uv + (b.uv - a.uv) * k};
    }
};

// A picture laid over the world whose alpha cuts what is drawn.
struct MeshPainter::Alpha {
    const Texture& texture;
    Vector2 offset, scale;
    const View& view;

    // Goes from the viewer's space back into the world, because the mask is fixed to world x and y
    // and does not move with the camera. World z has no part in it.
    Vector2 UvAt(const Vector3& place) const {
        const Vector3 world = view.position + view.right * place.x + view.up * place.y + view.forward * place.z;
        return {world.x * scale.x + offset.x, world.y * scale.y + offset.y};
    }
    float At(const Vector3& place) const {
        const Vector2 uv = UvAt(place);
        // Rows count from the top while uv.y grows upwards, hence 1 - uv.y.
        return AtPixel(ToPixel(uv.x, texture.Width()), ToPixel(1 - uv.y, texture.Height())) / 255.f;
    }
    // Whether it cuts nothing of a mesh.
    bool Spares(const MeshBuffer& mesh, const Matrix& toViewer) const {
        // Looks at the mask's pixels in the box around all corners. A clear pixel beside a slanted
        // mesh counts as well, which costs no more than the slow way.
        Vector2 low{1, 1}, high{0, 0};
        for (const Vertex& vertex : mesh.Vertices()) {
            const Vector2 uv = UvAt(toViewer.Point(vertex.position));
            low = {std::min(low.x, uv.x), std::min(low.y, uv.y)};
            high = {std::max(high.x, uv.x), std::max(high.y, uv.y)};
        }
        if (low.x < 0 || low.y < 0 || high.x > 1 || high.y > 1) return false;
        for (int y = ToPixel(1 - high.y, texture.Height()); y <= ToPixel(1 - low.y, texture.Height()); ++y) {
            for (int x = ToPixel(low.x, texture.Width()); x <= ToPixel(high.x, texture.Width()); ++x) {
                if (AtPixel(x, y) < 255) return false;
            }
        }
        return true;
    }

private:
    // A share of 1 would be one pixel too far: of 256 pixels it gives 256, held at 255.
    static int ToPixel(float share, int size) { return std::clamp(static_cast<int>(share * size), 0, size - 1); }
    uint8_t AtPixel(int x, int y) const {
        return texture.Pixels()[(static_cast<size_t>(y) * texture.Width() + x) * 4 + 3];
    }
};

std::optional<MeshPainter::Alpha> MeshPainter::MaskOf(const Material* material) const {
    static const std::string kMask = "_AlphaTex";
    if (!material || !material->Shader().starts_with("Hidden/")) return {};
    const TextureAsset mask = material->GetTexture(kMask);
    if (!mask) return {};
    // Alpha refers to the texture and the view without owning them. The material keeps the texture
    // alive, so it must not be given another while the mask is in use.
    return Alpha{*mask, material->GetTextureOffset(kMask), material->GetTextureScale(kMask), view_};
}

// Dot products with the view's axes undo its rotation, since these have length 1 and stand at
// right angles. Directions are only turned; the origin is moved as well. The z that comes out is
// the depth along the view, not the distance.
Matrix MeshPainter::ToViewer(const Matrix& toWorld) const {
    const auto turn = [this](const Vector3& v) {
        return Vector3{Dot(v, view_.right), Dot(v, view_.up), Dot(v, view_.forward)};
    };
    return {turn(toWorld.xAxis), turn(toWorld.yAxis), turn(toWorld.zAxis), turn(toWorld.origin - view_.position)};
}

// Turns y over, since the centre counts from the bottom and pixels from the top: at height 1280,
// centre 640, scale 1000, a point 1 up at depth 2 lies at 1280 - 640 - 500 = 140. In perspective
// the depth must not be 0, and behind the viewer the result means nothing.
Vector2 MeshPainter::ToPixels(const Vector3& place) const {
    const float size = view_.isPerspective ? view_.scale / place.z : view_.scale;
    return {view_.centre.x + place.x * size, height_ - view_.centre.y - place.y * size};
}

// Rounds to the nearest multiple of detail_: at 0.5, 3.3 is 6.6 steps, so 7, and gives 3.5. Adding
// 16384 first keeps the number positive: at 1, -2.3 becomes 16382.2, is cut to 16382 and gives -2.
float MeshPainter::ToWhole(float pixel) const {
    constexpr float kPositive = 1 << 14;  // rounding by a cast takes no function call, but fails below zero
    return static_cast<float>(static_cast<int>(pixel / detail_ + kPositive + 0.5f) - static_cast<int>(kPositive)) *
           detail_;
}

// Moves the edges of upright rectangles between two pixels: half covered ones would make them soft.
void MeshPainter::EvenEdges(const MeshBuffer& mesh, Painter::Corner* corners) const {
    const std::vector<uint32_t>& indices = mesh.Indices();
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        Painter::Corner &a = corners[indices[i]], &b = corners[indices[i + 1]], &c = corners[indices[i + 2]];
        // One side has to run straight up and the next straight across. The comparison is exact,
        // so turned rectangles keep their soft edges.
        const bool isUpright = (a.x == b.x && b.y == c.y) || (a.y == b.y && b.x == c.x);
        // The other half of a quad shares two of these corners.
        const bool isQuad = i + 5 < indices.size() && indices[i + 3] == indices[i + 2] && indices[i + 5] == indices[i];
        if (isUpright) {
            // Five indices reach all four corners, as the sixth is the first again. The shared
            // third corner is rounded twice, which changes nothing.
            for (size_t k = i; k < i + (isQuad ? 5 : 3); ++k) {
                Painter::Corner& corner = corners[indices[k]];
                corner.x = ToWhole(corner.x);
                corner.y = ToWhole(corner.y);
            }
        }
        // The second half has been dealt with; the step of the loop passes over the first.
        if (isQuad) i += 3;
    }
}

PixelRect MeshPainter::PixelsOf(const Rect& rect, const Matrix& toWorld) const {
    const Matrix toViewer = ToViewer(toWorld);
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f;
    for (const Vector3& corner : {Vector3{rect.x, rect.y}, Vector3{rect.Right(), rect.y}, Vector3{rect.x, rect.Top()},
                                  Vector3{rect.Right(), rect.Top()}}) {
        const Vector3 place = toViewer.Point(corner);
        // A corner behind the near plane has no usable pixel, so the answer is the whole picture
        // rather than too little.
        if (view_.isPerspective && place.z < view_.nearPlane) return Bounds();
        const Vector2 pixel = ToPixels(place);
        left = std::min(left, pixel.x);
        right = std::max(right, pixel.x);
        top = std::min(top, pixel.y);
        bottom = std::max(bottom, pixel.y);
    }
    // Held within a million, so that corners far outside still fit into an int.
    const auto whole = [](float x) { return static_cast<int>(std::lround(std::clamp(x, -1e6f, 1e6f))); };
    // The size comes from the rounded edges, so neighbours that share an edge meet: 10.4 to 20.6
    // begins at 10 and is 21 - 10 = 11 wide.
    return {whole(left), whole(top), whole(right) - whole(left), whole(bottom) - whole(top)};
}

void MeshPainter::Draw(const MeshBuffer& mesh, const Matrix& toWorld, const Look& look) {
    Matrix toViewer = ToViewer(toWorld);
    bool isExact = false;
    // Snapping makes sense only without perspective and rotation, where one shift fits the whole
    // mesh.
    if (look.snapsToPixels && !view_.isPerspective && toViewer.xAxis.y == 0 && toViewer.yAxis.x == 0) {
        const Vector2 pixel = ToPixels(toViewer.origin);
        // Moves the origin alone, so the mesh keeps its shape. The shift goes from pixels back
        // into units, and y has the other sign because pixels count downwards.
        toViewer.origin.x += (ToWhole(pixel.x) - pixel.x) / view_.scale;
        toViewer.origin.y -= (ToWhole(pixel.y) - pixel.y) / view_.scale;
        // Compares pixels for one mesh unit with those for one canvas unit: a ratio of 1 or 2 is
        // exact, 1.5 is not.
        isExact = IsWhole(toViewer.xAxis.x * view_.scale / Screen::PixelsPerUnit()) &&
                  IsWhole(toViewer.yAxis.y * view_.scale / Screen::PixelsPerUnit());
    }
    const Rect uvs = UvsOf(look.material);
    const TintBytes tint(look.tint);
    const auto mask = MaskOf(look.material);
    // A mask that is opaque over the whole mesh is left out, which saves the slow way.
    const bool isMasked = mask && !mask->Spares(mesh, toViewer);

    Painter& painter = Painter::Instance();
    // The mesh's corners go behind those already waiting, so its indices have to be moved by this
    // much.
    const size_t first = painter.corners.size();
    painter.corners.resize(first + mesh.VertexCount());
    Painter::Corner* corner = painter.corners.data() + first;
    // The limits begin the wrong way round, so that the first corner sets them. An empty mesh
    // leaves `farthest` at -1e9 and is dismissed below.
    float left = 1e9f, top = 1e9f, right = -1e9f, bottom = -1e9f, nearest = 1e9f, farthest = -1e9f;
    // Beginning with 0 and 1, these move only for coordinates that leave the texture.
    float uvLow = 0, uvHigh = 1;
    for (const Vertex& vertex : mesh.Vertices()) {
        const Vector3 place = toViewer.Point(vertex.position);
        const Vector2 pixel = ToPixels(place);
        // The material's offset and scale apply first, then v is turned over: 0.25 from the bottom
        // becomes 0.75 from the top.
        const float u = uvs.x + vertex.uv.x * uvs.width, v = 1 - uvs.y - vertex.uv.y * uvs.height;
        *corner++ = {pixel.x, pixel.y, tint * vertex.color, std::clamp(u, 0.f, 1.f), std::clamp(v, 0.f, 1.f)};
        left = std::min(left, pixel.x);
        right = std::max(right, pixel.x);
        top = std::min(top, pixel.y);
        bottom = std::max(bottom, pixel.y);
        nearest = std::min(nearest, place.z);
        farthest = std::max(farthest, place.z);
        uvLow = std::min({uvLow, u, v});
        uvHigh = std::max({uvHigh, u, v});
    }

    const bool repeats = look.texture && (uvLow < -kUvSlack || uvHigh > 1 + kUvSlack);
    // A texture drawn flat would bend where depth varies, so more than 5 percent between nearest
    // and farthest corner is too much: 10 to 10.5 still passes. A mesh without texture needs
    // pieces only if it reaches before the near plane.
    const bool isDeep =
        view_.isPerspective && (nearest < view_.nearPlane || (look.texture && farthest > nearest * 1.05f));
    // Depth is judged for the mesh as a whole; one that lies partly beyond the far plane is not
    // cut there.
    if (farthest < view_.nearPlane || nearest > view_.farPlane) return painter.Dismiss();
    if (repeats || isDeep || isMasked) {
        // The corners put in above are given up, because DrawInPieces appends its own.
        painter.Dismiss();
        return DrawInPieces(mesh, toViewer, look, uvs);
    }

    // The extra pixel makes up for rounding down the start: 10.6 to 20.2 begins at 10 and needs 11
    // pixels, not 10. The limits keep the casts within an int.
    const PixelRect covered{static_cast<int>(std::floor(std::max(left, -1e6f))),
                            static_cast<int>(std::floor(std::max(top, -1e6f))),
                            static_cast<int>(std::ceil(std::min(right - left, 1e6f))) + 1,
                            static_cast<int>(std::ceil(std::min(bottom - top, 1e6f))) + 1};
    if (covered.Common(look.clip).IsEmpty()) return painter.Dismiss();

    Painter::Corner* corners = painter.corners.data() + first;
    if (look.hasEvenEdges && !view_.isPerspective) EvenEdges(mesh, corners);
    const std::vector<uint32_t>& indices = mesh.Indices();
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        const uint32_t a = indices[i], b = indices[i + 1], c = indices[i + 2];
        // A triangle is left out only if all three corners are fully transparent; one visible
        // corner still shades into it.
        if ((corners[a].color.a | corners[b].color.a | corners[c].color.a) == 0) continue;
        const int base = static_cast<int>(first);
        painter.indices.insert(painter.indices.end(),
                               {base + static_cast<int>(a), base + static_cast<int>(b), base + static_cast<int>(c)});
    }
    // Without need for its own clipping it can go out together with its neighbours.
    painter.Add({look.texture, look.material ? look.material->blend : Material::Blend::Normal,
                 look.clip.Contains(covered) ? Bounds() : look.clip, isExact});
}

// The slow way, for meshes that reach behind the viewer or deep into the picture, that repeat their texture, or that a
// picture masks. The painter can do none of these itself.
void MeshPainter::DrawInPieces(const MeshBuffer& mesh, const Matrix& toViewer, const Look& look, const Rect& uvs) {
    const std::optional<Alpha> alpha = MaskOf(look.material);
    const std::vector<uint32_t>& indices = mesh.Indices();
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
        Piece piece;
        for (int k = 0; k < 3; ++k) {
            const Vertex& vertex = mesh.Vertices()[indices[i + k]];
            piece.points[piece.count++] = {toViewer.Point(vertex.position),
                                           look.tint * Color(vertex.color),
                                           {uvs.x + vertex.uv.x * uvs.width, 1 - uvs.y - vertex.uv.y * uvs.height}};
        }
        if (view_.isPerspective) {
            const Vector2 centre = view_.centre, rest{width_ - centre.x, height_ - centre.y};
            // The near plane has to come first, since the other four rely on a positive depth.
            // They are the left, right, lower and upper edge of the picture, multiplied by depth:
            // centre.x + x * scale / z >= 0 becomes x * scale + centre.x * z >= 0. That spares a
            // division and changes evenly along an edge, as Cut requires. Parts out of sight are
            // then never halved.
            piece.Cut([&](const Point& p) { return p.place.z - view_.nearPlane; });
            piece.Cut([&](const Point& p) { return p.place.x * view_.scale + centre.x * p.place.z; });
            piece.Cut([&](const Point& p) { return rest.x * p.place.z - p.place.x * view_.scale; });
            piece.Cut([&](const Point& p) { return p.place.y * view_.scale + centre.y * p.place.z; });
            piece.Cut([&](const Point& p) { return rest.y * p.place.z - p.place.y * view_.scale; });
        }
        if (alpha) {
            // Outside its mask nothing of the mesh is shown, so the mask's four edges cut it.
            piece.Cut([&](const Point& p) { return alpha->UvAt(p.place).x; });
            piece.Cut([&](const Point& p) { return 1 - alpha->UvAt(p.place).x; });
            piece.Cut([&](const Point& p) { return alpha->UvAt(p.place).y; });
            piece.Cut([&](const Point& p) { return 1 - alpha->UvAt(p.place).y; });
        }
        if (piece.count >= 3) DrawPiece(piece, look, alpha ? &*alpha : nullptr);
    }
    // One call for all pieces. Their extent is not measured here, so the clip is passed on as it
    // is.
    Painter::Instance().Add({look.texture, look.material ? look.material->blend : Material::Blend::Normal, look.clip});
}

// Cuts the piece where its texture begins anew.
void MeshPainter::DrawPiece(const Piece& piece, const Look& look, const Alpha* alpha) {
    Vector2 low = piece.points[0].uv, high = low;
    for (int i = 1; i < piece.count; ++i) {
        const Vector2 uv = piece.points[i].uv;
        low = {std::min(low.x, uv.x), std::min(low.y, uv.y)};
        high = {std::max(high.x, uv.x), std::max(high.y, uv.y)};
    }
    constexpr float kMost = 64;  // repetitions; more than that is no picture any more
    // The slack saves slivers: u from 0.9999 to 2 is one tile, from 1 to 2, not two.
    const float beginU = std::floor(low.x + kUvSlack), beginV = std::floor(low.y + kUvSlack);
    // At least one tile, or a piece whose corners share one u on a tile's edge would vanish.
    const float endU = std::min(std::max(std::ceil(high.x - kUvSlack), beginU + 1), beginU + kMost);
    const float endV = std::min(std::max(std::ceil(high.y - kUvSlack), beginV + 1), beginV + kMost);
    for (float u = beginU; u < endU; ++u) {
        for (float v = beginV; v < endV; ++v) {
            Piece tile = piece;
            // With a single tile there is nothing to cut; what sticks out by the slack is clamped
            // in DrawTriangle.
            if (look.texture && endU - beginU > 1) {
                tile.Cut([u](const Point& p) { return p.uv.x - u; });
                tile.Cut([u](const Point& p) { return u + 1 - p.uv.x; });
            }
            if (look.texture && endV - beginV > 1) {
                tile.Cut([v](const Point& p) { return p.uv.y - v; });
                tile.Cut([v](const Point& p) { return v + 1 - p.uv.y; });
            }
            // Back into the range from 0 to 1: in the tile that begins at 2, 2.25 becomes 0.25.
            for (int i = 0; i < tile.count; ++i) tile.points[i].uv = tile.points[i].uv - Vector2{u, v};
            // A fan round the first corner, which covers the piece exactly because it has no
            // dents. Fewer than 3 corners give no triangle.
            for (int i = 2; i < tile.count; ++i) {
                DrawTriangle(tile.points[0], tile.points[i - 1], tile.points[i], 14, look.texture, alpha);
            }
            // Without a texture no tile was cut, so the first one was the whole piece. Going on
            // would lay it over itself.
            if (!look.texture) return;
        }
    }
}

// Halves the triangle until the painter, which knows neither depth nor masks, makes no visible error in it.
void MeshPainter::DrawTriangle(const Point& a, const Point& b, const Point& c, int splits, bool isTextured,
                               const Alpha* alpha) {
    // The error of an edge in pixels. A mask is read at corners only, so up to 12 pixels an edge
    // may go without a reading. For a texture it is how far the projected middle lies from the
    // middle on the screen: at depths 1 and 3 and a length of 100, |0.5 - 1/4| * 100 = 25.
    const auto errorOf = [&](const Point& from, const Point& to) {
        const float length = (ToPixels(to.place) - ToPixels(from.place)).Length();
        float error = alpha ? length / 12 : 0;
        if (view_.isPerspective && isTextured) {
            error = std::max(error, std::fabs(0.5f - from.place.z / (from.place.z + to.place.z)) * length);
        }
        return error;
    };
    const float first = errorOf(a, b), second = errorOf(b, c), third = errorOf(c, a);
    // `splits` ends the halving even where the error stays large: 14 allow at most 16384
    // triangles.
    if (std::max({first, second, third}) > 1 && splits > 0) {
        // Turned until the edge with the largest error comes first.
        if (second > first && second >= third) return DrawTriangle(b, c, a, splits, isTextured, alpha);
        // One turn is enough, because ties leave the order alone and the largest error then stands
        // first. Turning keeps the direction in which the corners run.
        if (third > first) return DrawTriangle(c, a, b, splits, isTextured, alpha);
        // Taken in space and not on the screen, so that its depth and uv are the true ones.
        const Point middle = Piece::Between(a, b, 0.5f);
        DrawTriangle(a, middle, c, splits - 1, isTextured, alpha);
        DrawTriangle(middle, b, c, splits - 1, isTextured, alpha);
        return;
    }
    Painter& painter = Painter::Instance();
    for (const Point* point : {&a, &b, &c}) {
        const Vector2 pixel = ToPixels(point->place);
        // The mask goes into the corner's alpha, and the painter shades between the corners.
        const float visible = alpha ? alpha->At(point->place) : 1;
        // Taken before the corner is added, the size is the corner's index.
        painter.indices.push_back(static_cast<int>(painter.corners.size()));
        painter.corners.push_back({pixel.x, pixel.y, point->color.WithAlpha(point->color.a * visible),
                                   std::clamp(point->uv.x, 0.f, 1.f), std::clamp(point->uv.y, 0.f, 1.f)});
    }
}

}  // namespace Engine
