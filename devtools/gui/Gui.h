#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/Texture.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"

// Panels for developers, without views or templates. A panel says anew in each frame what it shows, and learns from the
// same calls what a finger has done there since the last one:
//
//   class Counter : public Gui::Panel {
//       void OnGUI() override {
//           const Gui::Column box(Gui::Skin::Current().box);
//           if (Gui::Button("more")) ++count_;
//           Gui::Label(std::to_string(count_));
//       }
//   };
//
// Lengths are the screen's pixels, counted from its upper left corner.
namespace Gui {

// How a widget looks.
struct Style {
    Engine::TextureAsset background;  // laid over the whole widget, in the colour below; nothing is a plain sheet
    Engine::Color sheet;
    Engine::Color text;
    int fontSize = 13;
    bool isBold = false;
    bool wraps = false;
    Engine::TextStyle::Anchor alignment = Engine::TextStyle::Anchor::MiddleCenter;

    bool operator==(const Style&) const = default;
};

// The looks that widgets have when their caller names none. A new skin has the plain ones.
struct Skin {
    Skin();
    Style box, label, button, textArea, toggle, horizontalSlider, horizontalSliderThumb;

    static Skin& Current();
};

// What its caller wants of a widget's size; the rest comes from what is in it and around it.
struct Size {
    std::optional<float> width, height;
};

class Pass;

// Something that shows widgets while it is enabled, in front of the game.
class Panel : public Engine::Component {
public:
    Panel();
    ~Panel() override;

protected:
    virtual void OnGUI() = 0;
    // Panels of a higher depth lie in front.
    virtual int Depth() const { return 0; }

    void OnEnable() override;
    void OnDisable() override;
    void OnFrame() override;

private:
    std::unique_ptr<Pass> pass_;
};

// The room that a text takes in one line, with some air around it.
Engine::Vector2 Measure(const std::string& text, const Style& style);

// Widgets one below the other, or side by side within a Row.
void Label(const std::string& text, Size size = {}, const Style& style = Skin::Current().label);
bool Button(const std::string& text, Size size = {}, const Style& style = Skin::Current().button);
bool Toggle(bool isOn, const std::string& text, Size size = {}, const Style& style = Skin::Current().toggle);
std::string TextField(const std::string& text, Size size = {}, const Style& style = Skin::Current().textArea);
float HorizontalSlider(float value, float least, float most, const Style& slider = Skin::Current().horizontalSlider,
                       const Style& thumb = Skin::Current().horizontalSliderThumb);
void Space(float pixels);

// They last as long as these objects.
class Group {
public:
    Group(const Group&) = delete;
    ~Group();

protected:
    explicit Group(bool isRow, const Style* box = nullptr);
};
class Row : public Group {
public:
    Row() : Group(true) {}
};
class Column : public Group {
public:
    explicit Column(const Style& box) : Group(false, &box) {}
};

// A button at a place of its own.
bool Button(const Engine::Rect& place, const std::string& text, const Style& style = Skin::Current().button);

// A window on something larger, which the finger moves. Widgets inside count their places from its content's corner.
class ScrollView {
public:
    // `position` is how far the content has been moved. Without a size, the content is as high as its widgets take.
    ScrollView(const Engine::Rect& place, Engine::Vector2& position, std::optional<Engine::Vector2> content = {});
    ScrollView(const ScrollView&) = delete;
    ~ScrollView();
};

// Moves and enlarges what follows, until the frame's end. A matrix that turns isn't followed.
void SetMatrix(const Engine::Matrix& matrix);

}  // namespace Gui
