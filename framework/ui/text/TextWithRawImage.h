#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

class TextHyphenation;

// The same as TextWithIcon with textures in place of sprites. Its pictures follow when a width fitter squeezes the
// text.
class TextWithRawImage : public Engine::Text {
public:
    static constexpr float DefRate = 1;

    struct Icon {
        Engine::Ref<Engine::RawImage> rimg;
        Engine::Vector3 pos;  // from the middle of the view
        float w = 0;          // of the placeholder
        bool recalculate = true;
        std::string name;
    };

    std::function<void(TextWithRawImage&)> onChange;                     // the text has changed
    std::function<void(TextWithRawImage&, Engine::RawImage&)> onUpdate;  // see TextManager::onUpdateRawImage
    DERIVED_RECORD(TextWithRawImage, Text, iconScale, setIconColor, uvRect, mat)

    void SetText(const std::string& text) override;
    // Appends without destroying the pictures that are there.
    void AddTexts(const std::string& text);
    void Clear();

    // A picture's width, as a multiple of its placeholder's.
    float IconScale() const { return iconScale; }
    void SetIconScale(float scale);
    // Whether pictures take the colour of the text; for those placed from now on.
    bool SetIconColor() const { return setIconColor; }
    void SetSetIconColor(bool takesColor) { setIconColor = takesColor; }
    // The part of its texture that each picture shows.
    const Engine::Rect& UvRect() const { return uvRect; }
    void SetUvRect(const Engine::Rect& rect);
    const Engine::MaterialAsset& Mat() const { return mat; }
    void SetMat(Engine::MaterialAsset material);

    float RectWidth() const { return transform->Size().x; }
    float TextWidth() const { return PreferredWidth(); }

    // What breaks the lines, when the object has it.
    TextHyphenation* CachedHyphenText() const;
    const std::vector<Icon>& Icons() const { return iconList; }

protected:
    void OnCreate() override;
    void BuildMesh(Engine::MeshBuffer& mesh) override;
    void OnFrame() override;

private:
    void PlaceAgain();
    void Place(Icon& icon);
    void FixAlignment();

    std::vector<Icon> iconList;
    float iconScale = 1;
    bool setIconColor = false;
    Engine::Rect uvRect{0, 0, 1, 1};
    Engine::MaterialAsset mat;
    float diffRate = DefRate;  // how much the text is squeezed
    Engine::TextStyle::Anchor alignmentOrg{};
    bool isAwaken = false;
};

}  // namespace ZLKIT::GUI
