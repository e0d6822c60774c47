#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

class TextHyphenation;

// What the text views with pictures between their letters have in common.
//
// TextManager puts a transparent "＠" where a picture belongs and makes the pictures, hidden, below the view; the view
// lays them over the placeholders, in their order. No other pictures must lie below it: a new text destroys them.
template <class View, class Picture>
class IconText : public Engine::Text {
public:
    struct Icon {
        Engine::Ref<Picture> img;
        Engine::Vector3 pos;      // the middle of its placeholder, from the middle of the view
        float w = 0;              // the placeholder's width
        bool recalculate = true;  // it still has to be laid there
    };

    std::function<void(View&)> onChange;            // the text has changed
    std::function<void(View&, Picture&)> onUpdate;  // a picture is being laid in its place

    void SetText(const std::string& text) override;
    // Appends; the pictures that are there stay.
    void AddTexts(const std::string& text);
    // Destroys the pictures.
    virtual void Clear();

    // A picture's width, as a multiple of its placeholder's.
    float IconScale() const { return iconScale; }
    void SetIconScale(float scale);
    bool SetIconColor = false;  // pictures take the colour of the text

    // What breaks the lines; nullptr when the object has no such component.
    TextHyphenation* CachedHyphenText() const;
    const std::vector<Icon>& Icons() const { return iconList; }

protected:
    void BuildMesh(Engine::MeshBuffer& mesh) override;
    void OnFrame() override;

    void PlaceAgain() {
        for (Icon& icon : iconList) icon.recalculate = true;
    }
    // Gives the picture its place and size. False while it has nothing to show.
    virtual bool Place(Picture& picture, const Icon& icon) = 0;

    float iconScale = 1;

private:
    std::vector<Icon> iconList;
};

}  // namespace ZLKIT::GUI
