/*
 * Draws developers' widgets by scaling design lengths and letters to the screen and passing them
 * on to Gui. Initialize works out the ratios and makes the textures, and later size changes update
 * the ratios, which the next drawing picks up. All of this is static and shared by every panel.
 * The widgets do not keep values themselves: most take the current one and return the new one,
 * which the caller has to store and pass in again.
 */
#include "devtools/gui/FitGUI.h"

#include <algorithm>
#include <cmath>
#include <optional>

#include "engine/frame/Screen.h"
#include "framework/net/device/ScreenResolution.h"

namespace ZLKIT::Common {

namespace {

// The index is a place in key order, not a key: with the keys 10 and 20, index 1 finds 20. The
// pointer leads into the map itself and lasts only as long as that entry.
const std::pair<const int, std::string>* Find(const FitGUI::Texts& dic, int index) {
    if (index < 0 || index >= static_cast<int>(dic.size())) return nullptr;
    return &*std::next(dic.begin(), index);
}

}  // namespace

// The design must be stored before the other Initialize runs, as that divides by its width and
// height; neither may be 0.
void FitGUI::Initialize(int sw, int sh, int fs, int fss, int fsl, int mw, int mh) {
    const auto number = [](int given) { return static_cast<float>(given); };
    orgWidth = number(sw);
    orgHeight = number(sh);
    fontSize = number(fs);
    fontSizeSmall = number(fss);
    fontSizeLarge = number(fsl);
    marginWidth = number(mw);
    marginHeight = number(mh);
    Initialize();
}

void FitGUI::Initialize() {
    CalcScreenFitRatio(Engine::Screen::Width(), Engine::Screen::Height());
    // Remembers which manager already has the handler, so repeated calls do not add it twice,
    // while a new manager still gets it.
    static Engine::Ref<ScreenResolution::Manager> followed;
    if (auto* const manager = ScreenResolution::Manager::Instance(); manager && manager != followed) {
        manager->onScreenResolutionChanged.Add(&CalcScreenFitRatio);
        followed = manager;
    }
    bgTexBlue = CreateColorTexture({112 / 256.f, 146 / 256.f, 190 / 256.f});
    bgTexRed = CreateColorTexture({1, 0, 0});
    bgTexGray = CreateColorTexture({127 / 256.f, 127 / 256.f, 127 / 256.f});
    bgTexPink = CreateColorTexture({255 / 256.f, 174 / 256.f, 201 / 256.f});
    bgTexGreen = CreateColorTexture({39 / 256.f, 177 / 256.f, 79 / 256.f});
}

void FitGUI::CalcScreenFitRatio(int screenWidth, int screenHeight) {
    ratioWidth = static_cast<float>(screenWidth) / orgWidth;
    ratioHeight = static_cast<float>(screenHeight) / orgHeight;
    // The smaller ratio wins, so that what keeps its proportions fits both ways: 1280 × 1704
    // against 640 × 1136 gives 2 and 1.5, hence 1.5. Only this ratio is held at 1 or more; the
    // other two can fall below it.
    ratio = std::max(1.f, std::min(ratioWidth, ratioHeight));
}

Engine::TextureAsset FitGUI::CreateColorTexture(const Engine::Color& color) {
    auto texture = std::make_shared<Engine::Texture>(1, 1);
    const Engine::Color32 pixel(color);
    // Relies on the four channels lying one after another from r, as the single pixel's bytes do.
    std::copy_n(&pixel.r, 4, texture->Edit());
    return texture;
}

Gui::Size FitGUI::TextSize(const std::string& text) {
    const Engine::Vector2 size = Gui::Measure(text, LabelStyle());
    return Size(size.x, size.y);
}

// The style is a copy, so the skin stays as it is. Sizes are rounded to whole numbers: 15 at a
// ratio of 1.5 is 22.5 and becomes 23.
FitGUI::Style FitGUI::MakeStyle(Style style, float size) {
    style.isBold = true;
    style.fontSize = static_cast<int>(std::lround(ratio * size));
    return style;
}

FitGUI::Style FitGUI::BoxStyle(const std::string& colorName) {
    Style style = Gui::Skin::Current().box;
    style.background = colorName == "red"     ? bgTexRed
                       : colorName == "gray"  ? bgTexGray
                       : colorName == "pink"  ? bgTexPink
                       : colorName == "green" ? bgTexGreen
                                              : bgTexBlue;
    // The skin's sheet gives way only to a texture that exists; before Initialize there is none,
    // and the box keeps the skin's look.
    if (style.background) style.sheet = {};
    return style;
}

void FitGUI::LabelFit(const std::string& text, const Style& style) { Gui::Label(text, TextSize(text), style); }

void FitGUI::LabelLarge(const std::string& text, float w) {
    Style style = MakeStyle(Gui::Skin::Current().label, fontSizeLarge);
    // MakeStyle turns bold on, so the skin's own setting is put back afterwards.
    style.isBold = Gui::Skin::Current().label.isBold;
    Gui::Label(text, Width(w), style);
}

bool FitGUI::Toggle(bool value, const std::string& text, float w, float h) {
    return Gui::Toggle(value, text, Size(w, h), ToggleStyle());
}

bool FitGUI::Button(const std::string& text, float w, float h, const Style& style) {
    return Gui::Button(text, Size(w, h), style);
}

bool FitGUI::ButtonSmall(const std::string& text, float w, float h) {
    Style style = MakeStyle(Gui::Skin::Current().button, fontSizeSmall);
    style.isBold = false;
    return Button(text, w, h, style);
}

bool FitGUI::ButtonLeft(const std::string& text, float w, float h) {
    Style style = ButtonStyle();
    style.alignment = Engine::TextStyle::Anchor::MiddleLeft;
    return Button(text, w, h, style);
}

bool FitGUI::ButtonLabel(const std::string& label, const std::string& text, float w, float h) {
    // The row lasts as long as this object, so it needs a name; a temporary would end before the
    // label is drawn.
    const Gui::Row row;
    LabelFit(label);
    return Button(text, w, h);
}

void FitGUI::ButtonLabel(const std::string& label, bool& flag, float w) {
    const Gui::Row row;
    Style style = ButtonStyle();
    if (flag && bgTexRed) {
        style.background = bgTexRed;
        style.sheet = {};
    }
    // The button shows the state from before the press; the flipped one appears at the next
    // drawing.
    if (Button(flag ? "ON" : "OFF", 50, 40, style)) flag = !flag;
    Label(label, w);
}

std::string FitGUI::TextField(const std::string& text, float w, float h) {
    return Gui::TextField(text, Size(w, h), TextAreaStyle());
}

std::string FitGUI::TextFieldLabel(const std::string& label, const std::string& text, float w, float h) {
    const Gui::Row row;
    LabelFit(label);
    return TextField(text, w, h);
}

int FitGUI::SelectionGrid(int selected, const std::vector<std::string>& texts, int xCount) {
    // At least one column, as the loop below would not advance with 0 and the width is divided by
    // it.
    const int count = static_cast<int>(texts.size()), columns = std::max(1, xCount);
    const Style plain = SelectionGridStyle();
    Style chosen = plain;
    chosen.sheet = Gui::Skin::Current().textArea.sheet;
    for (int first = 0; first < count; first += columns) {
        const Gui::Row row;
        for (int i = first; i < std::min(first + columns, count); ++i) {
            // Each button gets the same share, so a short last row does not stretch: 616 in 3
            // columns is about 205 each.
            const float w = width() / static_cast<float>(columns);
            // A press takes effect within the loop: buttons after it already compare with the new
            // choice, those before it were drawn with the old one.
            if (Gui::Button(texts[i], Width(w), i == selected ? chosen : plain)) selected = i;
        }
    }
    return selected;
}

std::vector<bool>& FitGUI::SelecMulitList(const std::string& label, std::vector<bool>& selectList, const Texts& itemDic,
                                          float w, int xCount) {
    // Fits the caller's own list to the texts: new flags start as false and surplus ones are
    // dropped. The same list is returned.
    selectList.resize(itemDic.size());
    const Gui::Column group(Gui::Skin::Current().box);
    // Optional, so that a row can be ended and another begun midway. Declared after the column,
    // the last row also ends before it.
    std::optional<Gui::Row> row(std::in_place);
    LabelFit(label);
    // Handled before the switches are drawn, so they show the change in the same pass.
    if (ButtonSmall("AllON", 50, 30)) selectList.assign(selectList.size(), true);
    if (ButtonSmall("AllOFF", 50, 30)) selectList.assign(selectList.size(), false);
    int i = 0;
    for (const auto& [key, text] : itemDic) {
        // With an xCount of 4 a new row starts at entries 2 and 6, so the first holds two buttons
        // and two entries. Below 1 everything stays in one row, and the modulo is not reached.
        if (xCount >= 1 && (i + 2) % xCount == 0) {  // the two buttons count, too
            row.reset();
            row.emplace();
        }
        selectList[i] = Gui::Toggle(selectList[i], text, w < 0 ? Gui::Size{} : Width(w), ToggleStyle());
        ++i;
    }
    return selectList;
}

void FitGUI::Separator(float height, bool noBar) {
    Gui::Space(GetHeight(height / 2));
    if (!noBar) Gui::Button("", {.height = GetHeight(2)});
    Gui::Space(GetHeight(height / 2));
}

int FitGUI::SelectLR(const std::string& label, int index, const Texts& itemDic, float w) {
    bool isPushed = false;
    return SelectLRPush(label, index, itemDic, isPushed, w);
}

int FitGUI::SelectLRPush(const std::string& label, int index, const Texts& itemDic, bool& push, float w) {
    const Gui::Row row;
    LabelFit(label);
    // Never below 0, so with no entries both arrows lead to 0 and the text is empty.
    const int last = std::max(0, static_cast<int>(itemDic.size()) - 1);
    // Wraps round from the first entry to the last. As this comes before the text is drawn, the
    // new entry shows at once, while a press on the right arrow shows at the next drawing.
    if (Button("＜", 50, 30)) index = index <= 0 ? last : index - 1;
    push = Button(GetDictionaryValue(itemDic, index), w, 40);
    if (Button("＞", 50, 30)) index = index >= last ? 0 : index + 1;
    return index;
}

float FitGUI::HorizontalSlider(float value, float min, float max) {
    return Gui::HorizontalSlider(value, min, max, HorizontalSliderStyle(), HorizontalSliderThumbStyle());
}

int FitGUI::GetDictionaryKey(const Texts& dic, int index) {
    const auto* const item = Find(dic, index);
    // A missing entry gives 0, which cannot be told from a real key of 0.
    return item ? item->first : 0;
}

std::string FitGUI::GetDictionaryValue(const Texts& dic, int index) {
    const auto* const item = Find(dic, index);
    return item ? item->second : "";
}

}  // namespace ZLKIT::Common
