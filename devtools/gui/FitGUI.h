#pragma once

#include <map>
#include <string>
#include <vector>

#include "devtools/gui/Gui.h"

namespace ZLKIT::Common {

// Widgets for developers' panels that are laid out against a screen of one size and look the same on all others:
// lengths and letters grow with the screen, and never become smaller than designed.
class FitGUI {
public:
    using Texts = std::map<int, std::string>;
    using Style = Gui::Style;

    static inline float orgWidth = 640, orgHeight = 1136;
    static inline float marginWidth = 24, marginHeight = 0;
    static inline float fontSize = 15, fontSizeSmall = 10, fontSizeLarge = 20;
    static inline float ratio = 1;  // of lengths that keep their proportions, and of letters
    static inline float ratioWidth = 1, ratioHeight = 1;
    static inline Engine::TextureAsset bgTexBlue, bgTexRed, bgTexGray, bgTexPink, bgTexGreen;

    static float width() { return orgWidth - marginWidth; }
    static float height() { return orgHeight - marginHeight; }

    // Before the first panel; from then on it follows the screen's size.
    static void Initialize();
    // The same for another design.
    static void Initialize(int sw, int sh, int fs, int fss, int fsl, int mw, int mh);
    static void CalcScreenFitRatio(int screenWidth, int screenHeight);
    static Engine::TextureAsset CreateColorTexture(const Engine::Color& color);

    static float GetLength(float l) { return l * ratio; }
    static float GetWidth(float w) { return w * ratioWidth; }
    static float GetHeight(float h) { return h * ratioHeight; }
    static Gui::Size Width(float w) { return {.width = GetWidth(w)}; }
    static Gui::Size Height(float h) { return {.height = GetHeight(h)}; }
    static Gui::Size Size(float w, float h) { return {GetWidth(w), GetHeight(h)}; }
    static Gui::Size TextSize(const std::string& text);

    static Style MakeStyle(Style style, float size);
    static Style ButtonStyle() { return MakeStyle(Gui::Skin::Current().button, fontSizeLarge); }
    static Style LabelStyle() { return MakeStyle(Gui::Skin::Current().label, fontSize); }
    static Style TextAreaStyle() { return MakeStyle(Gui::Skin::Current().textArea, fontSize); }
    static Style SelectionGridStyle() { return MakeStyle(Gui::Skin::Current().button, fontSize); }
    static Style ToggleStyle() { return MakeStyle(Gui::Skin::Current().toggle, fontSize); }
    static Style HorizontalSliderStyle() { return MakeStyle(Gui::Skin::Current().horizontalSlider, fontSize); }
    static Style HorizontalSliderThumbStyle() {
        return MakeStyle(Gui::Skin::Current().horizontalSliderThumb, fontSize);
    }
    // "blue", "red", "gray", "pink" or "green"; any other name is blue.
    static Style BoxStyle(const std::string& colorName = "");

    // As wide as its text.
    static void LabelFit(const std::string& text) { LabelFit(text, LabelStyle()); }
    static void LabelFit(const std::string& text, const Style& style);
    static void LabelLarge(const std::string& text, float w);
    static void Label(const std::string& text) { Gui::Label(text, {}, LabelStyle()); }
    static void Label(const std::string& text, float w) { Label(text, w, LabelStyle()); }
    static void Label(const std::string& text, float w, const Style& style) { Gui::Label(text, Width(w), style); }
    static void Label(const std::string& text, float w, float h) { Label(text, w, h, LabelStyle()); }
    static void Label(const std::string& text, float w, float h, const Style& style) {
        Gui::Label(text, Size(w, h), style);
    }

    static bool Toggle(bool value, const std::string& text, float w, float h);
    static bool Button(const std::string& text, float w, float h) { return Button(text, w, h, ButtonStyle()); }
    static bool Button(const std::string& text, float w, float h, const Style& style);
    static bool ButtonSmall(const std::string& text, float w, float h);
    static bool ButtonLeft(const std::string& text, float w, float h);
    // A button with a name before it.
    static bool ButtonLabel(const std::string& label, const std::string& text, float w, float h);
    // A switch, "ON" or "OFF", with its name behind it.
    static void ButtonLabel(const std::string& label, bool& flag, float w);

    static std::string TextField(const std::string& text, float w, float h);
    static std::string TextFieldLabel(const std::string& label, const std::string& text, float w, float h);
    // One of several, in rows of `xCount`.
    static int SelectionGrid(int selected, const std::vector<std::string>& texts, int xCount);
    // Any of several, with switches for all; a flag for each of the texts. A width below 0 leaves each its own.
    static std::vector<bool>& SelecMulitList(const std::string& label, std::vector<bool>& selectList,
                                             const Texts& itemDic, float w, int xCount);
    static void Separator(float height, bool noBar = false);
    // One of several, with arrows to the one before and after. `push` tells whether the text itself was pressed.
    static int SelectLR(const std::string& label, int index, const Texts& itemDic, float w);
    static int SelectLRPush(const std::string& label, int index, const Texts& itemDic, bool& push, float w);
    static float HorizontalSlider(float value, float min, float max);

    // By their place in the order of the keys; nothing beyond the last.
    static int GetDictionaryKey(const Texts& dic, int index);
    static std::string GetDictionaryValue(const Texts& dic, int index);
};

}  // namespace ZLKIT::Common
