#include "engine/ui/Text.h"

#include <cmath>

#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/TextLayout.h"

namespace Engine {

namespace {

// All texts are set here, one after the other.
TextLayout& Layout() {
    static TextLayout layout;
    return layout;
}

constexpr float kSlant = 0.2f;  // how far italic letters lean for each unit of height

// The air above and below all lines may leave the rectangle: what must fit are letters.
bool FitsHeight(float height, float room, Font& font, int size) {
    const float air = font.LineHeight(size) - 1.15f * static_cast<float>(size);
    return height - air <= room + 0.01f;
}

}  // namespace

void Text::SetText(const std::string& text) {
    if (text == text_) return;
    text_ = text;
    MarkMesh();
}

void Text::SetStyle(const TextStyle& style) {
    style_ = style;
    MarkMesh();
}

Vector2 Text::Measure(const std::string& text, const TextStyle& style, float width) {
    Layout().Set(text, style, style.size, width);
    return {Layout().Width(), Layout().Height()};
}

float Text::PreferredWidth(const std::string& text) const { return Measure(text, style_, 0).x; }

float Text::PreferredHeight(const std::string& text, float width) const {
    return Measure(text, style_, style_.wraps ? width : 0).y;
}

int Text::FittedSize(const std::string& text) const {
    if (!style_.fitsBest) return style_.size;
    const Vector2 room = transform->Size();
    const auto fits = [&](int size) {
        Layout().Set(text, style_, size, style_.wraps ? room.x : 0);
        return Layout().Width() <= room.x + 0.01f && FitsHeight(Layout().Height(), room.y, GetFont(), size);
    };
    int fitting = std::min(style_.smallest, style_.size), tooLarge = style_.size + 1;
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (fits(middle) ? fitting : tooLarge) = middle;
    }
    // A line that is a little too long shrinks, rather than leave its last letter to a second one.
    const int least = std::max(style_.smallest, static_cast<int>(std::ceil(0.85f * static_cast<float>(fitting))));
    for (int size = fitting; size >= least; --size) {
        if (fits(size) && !Layout().IsBroken()) return size;
    }
    // Where not even the smallest size fits, letters may become smaller still, rather than be cut off.
    constexpr int kSmallestOfAll = 11;
    for (int size = fitting; size >= kSmallestOfAll; --size) {
        if (fits(size)) return size;
    }
    return fitting;
}

int Text::RoomForLines(int size) const {
    const float first = GetFont().LineHeight(size), next = first * style_.lineSpacing, room = transform->Size().y;
    int count = 1;
    for (float height = first + next; FitsHeight(height, room, GetFont(), size); height += next) ++count;
    return count;
}

TextureAsset Text::MainTexture() const { return GetFont().Atlas(); }

void Text::BuildMesh(MeshBuffer& mesh) {
    arrangement_ = Font::Arrangement();
    const Rect room = transform->GetRect();
    TextLayout& layout = Layout();
    const int size = FittedSize();
    layout.Set(text_, style_, size, style_.wraps ? room.width : 0);

    size_t lineCount = layout.Lines().size();
    float height = layout.Height();
    while (style_.isCut && lineCount > 1 && !FitsHeight(height, room.height, GetFont(), size))
        height -= layout.Lines()[--lineCount].height;

    float top = room.Top() - (room.height - height) * style_.Row();

    const float pixelsPerUnit = Screen::PixelsPerUnit();
    const auto toPixel = [pixelsPerUnit](float units) { return std::round(units * pixelsPerUnit) / pixelsPerUnit; };
    Font& font = GetFont();
    const Color32 color(color_);
    for (size_t l = 0; l < layout.Lines().size(); ++l) {
        const TextLayout::Line& line = layout.Lines()[l];
        const float left = room.x + (room.width - line.width) * style_.Column();
        const float baseLine = toPixel(top - line.ascent);
        for (size_t i = line.begin; i < line.end; ++i) {
            const TextLayout::Letter& letter = layout.Letters()[i];
            const Vector2 pen{toPixel(left + letter.x), baseLine};
            Rect box, uv;
            if (letter.IsShown() && l < lineCount) {
                const Font::Glyph& glyph = font.GetGlyph(letter.code, letter.size, letter.isBold);
                box = glyph.box;
                uv = glyph.uv;
            }
            Color32 ink = color;
            if (letter.hasColor) ink = Color(letter.color) * Color{1, 1, 1, color_.a};
            const float slant = letter.isItalic ? kSlant : 0;
            const auto corner = [&](float x, float y, float u, float v) {
                return Vertex{{pen.x + x + y * slant, pen.y + y}, ink, {u, v}, {}};
            };
            mesh.AddQuad({corner(box.x, box.Top(), uv.x, uv.Top()),
                          corner(box.Right(), box.Top(), uv.Right(), uv.Top()),
                          corner(box.Right(), box.y, uv.Right(), uv.y), corner(box.x, box.y, uv.x, uv.y)});
            if (letter.units == 2)
                mesh.AddQuad({corner(0, 0, 0, 0), corner(0, 0, 0, 0), corner(0, 0, 0, 0), corner(0, 0, 0, 0)});
        }
        top -= line.height;
    }
}

}  // namespace Engine

REGISTER_COMPONENT(Engine::Text)
