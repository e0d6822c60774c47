/*
 * Puts textures between the letters of a text and narrows them together with it. BuildMesh takes
 * the ratio from a TextFitWidth on the same object before the base class builds the mesh, and
 * Place applies that ratio to a picture's position and width. The anchor found in OnCreate is what
 * Clear goes back to.
 */
#include "framework/ui/text/TextWithRawImage.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/TextFitWidth.h"

namespace ZLKIT::GUI {

using Anchor = Engine::TextStyle::Anchor;

void TextWithRawImage::OnCreate() {
    alignmentOrg = Style().anchor;
    isAwaken = true;
}

void TextWithRawImage::Clear() {
    // Until OnCreate has run, alignmentOrg holds only its default, which would overwrite the
    // style's real anchor.
    if (!isAwaken) return;
    IconText::Clear();
    diffRate = DefRate;
    SetAlignment(alignmentOrg);
    Text::SetText("");
}

void TextWithRawImage::SetUvRect(const Engine::Rect& rect) {
    if (rect != uvRect) PlaceAgain();
    uvRect = rect;
}

void TextWithRawImage::SetMat(Engine::MaterialAsset material) {
    if (material != mat) PlaceAgain();
    mat = std::move(material);
}

void TextWithRawImage::BuildMesh(Engine::MeshBuffer& mesh) {
    if (const auto* fitter = GetComponent<TextFitWidth>()) {
        const float ratio = fitter->CalcRatio();
        if (ratio != 1) diffRate = ratio;
    }
    IconText::BuildMesh(mesh);
}

bool TextWithRawImage::Place(Engine::RawImage& image, const Icon& icon) {
    if (!image.GetTexture()) return false;
    const float width = icon.w * iconScale;
    const Engine::Vector2 shown{image.GetTexture()->Width() * uvRect.width,
                                image.GetTexture()->Height() * uvRect.height};
    image.transform->SetAnchoredPosition({icon.pos.x * diffRate, icon.pos.y});
    // The ratio narrows the width but not the height. A 200 by 100 texture with a uvRect 0.5 wide
    // shows 100 by 100; at a width of 30 and a ratio of 0.8 the picture becomes 24 by 30.
    image.transform->SetSizeDelta({width * diffRate, shown.x != 0 ? shown.y / shown.x * width : 0});
    image.SetUvRect(uvRect);
    if (mat) image.SetMaterial(mat);
    if (diffRate != DefRate) FixAlignment();
    return true;
}

// Text that is laid out about the middle stays there when it is squeezed, and its pictures with it.
void TextWithRawImage::FixAlignment() {
    // Anchors count in rows of three, so 5 lies in row 1 and becomes 4, the middle of that row.
    const int row = static_cast<int>(Style().anchor) / 3;
    SetAlignment(static_cast<Anchor>(row * 3 + 1));
}

void TextWithRawImage::SetAlignment(Anchor alignment) {
    if (alignment == Style().anchor) return;
    Engine::TextStyle style = Style();
    style.anchor = alignment;
    SetStyle(style);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::TextWithRawImage)
