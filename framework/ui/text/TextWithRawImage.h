#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/text/IconText.h"

namespace ZLKIT::GUI {

// A text with textures between its letters; see IconText. They follow when a TextFitWidth squeezes the text.
class TextWithRawImage : public IconText<TextWithRawImage, Engine::RawImage> {
public:
    static constexpr float DefRate = 1;

    DERIVED_RECORD(TextWithRawImage, Text, iconScale, SetIconColor, uvRect, mat)

    // Removes the text, too.
    void Clear() override;

    // The part of its texture that each picture shows.
    const Engine::Rect& UvRect() const { return uvRect; }
    void SetUvRect(const Engine::Rect& rect);
    const Engine::MaterialAsset& Mat() const { return mat; }
    void SetMat(Engine::MaterialAsset material);

    float RectWidth() const { return transform->Size().x; }
    float TextWidth() const { return PreferredWidth(); }

protected:
    void OnCreate() override;
    void BuildMesh(Engine::MeshBuffer& mesh) override;
    bool Place(Engine::RawImage& image, const Icon& icon) override;

private:
    void SetAlignment(Engine::TextStyle::Anchor alignment);
    void FixAlignment();

    Engine::Rect uvRect{0, 0, 1, 1};
    Engine::MaterialAsset mat;
    float diffRate = DefRate;  // how much the text is squeezed
    Engine::TextStyle::Anchor alignmentOrg{};
    bool isAwaken = false;
};

}  // namespace ZLKIT::GUI
