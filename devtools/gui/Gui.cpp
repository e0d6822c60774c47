/*
 * Lets code state a panel's widgets anew in each frame while the scene objects behind them live
 * on. Panel::OnFrame opens its Pass, runs OnGUI and closes the Pass; in between, the free
 * functions reach it through Pass::Current. Unless they are given a place, they take one from the
 * innermost block, then ask Next for the Item that holds the same position in the sequence as in
 * the last frame. Engine callbacks mark an Item as touched, and the next call for that widget
 * reports it. Groups and scroll views push onto stacks and pop in their destructors, so they must
 * end in reverse order.
 */
#include "devtools/gui/Gui.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/assets/Template.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"

namespace Gui {

using Engine::Rect;
using Engine::Vector2;

namespace {

constexpr float kGap = 4;  // between widgets, and around what is in a box

// The values index the table in TemplateOf, so both must keep the same order.
enum class Kind { Box, Label, Button, TextField, Slider, ScrollView };

const Engine::TemplateAsset& TemplateOf(Kind kind) {
    const auto parse = [](const std::string& components, bool hasText) {
        // The text is no touch target, so that a finger on the letters of a button still reaches
        // the button.
        constexpr const char* kText = R"([{ "name": "text", "anchor": "stretch", "margins": [4, 0, 4, 0],
                                            "components": { "Text": { "isTouchTarget": false } } }])";
        return Engine::Template::Parse(
            "{ \"components\": " + components + ", \"children\": " + (hasText ? kText : "[]") + " }", "devtools/gui");
    };
    // Parsed once, at the first call; the references handed out stay good because the table is
    // static.
    static const Engine::TemplateAsset all[] = {
        parse(R"({ "RawImage": {} })", false),
        parse(R"({ "RawImage": { "isTouchTarget": false } })", true),
        parse(R"({ "RawImage": {}, "Button": {} })", true),
        parse(R"({ "RawImage": {}, "InputField": { "textComponent": "text" } })", true),
        parse(R"({ "RawImage": {}, "Slider": {} })", false),
        parse(R"({ "ScrollView": { "horizontal": false } })", false)};
    return all[static_cast<int>(kind)];
}

// Canvas units per screen pixel. Callers count in pixels, and places and letters are multiplied by
// this on their way to the engine.
float UnitsPerPixel() { return Engine::Canvas::kHeight / static_cast<float>(Engine::Screen::Height()); }

Engine::TextStyle LettersOf(const Style& style, float scale) {
    Engine::TextStyle letters;
    // Rounded to whole sizes and kept at 1 or more: 13 at a scale of 0.5 is 6.5 and becomes 7,
    // while 13 at 0.01 would become 0 without the limit.
    letters.size = std::max(1, static_cast<int>(std::lround(static_cast<float>(style.fontSize) * scale)));
    letters.isBold = style.isBold;
    letters.wraps = style.wraps;
    letters.anchor = style.alignment;
    letters.isRich = false;
    return letters;
}

// A widget as the last frame left it.
class Item : public Engine::Component {
public:
    Kind kind{};
    // Empty until Dress has run, so a new widget never counts as dressed already.
    std::optional<Style> style;
    // Cleared by BeginScroll, which hands the caller's position to a scroll view just once.
    bool isNew = true;
    bool isTouched = false;  // pressed, or changed by the finger, since the last frame

    // Whether it is, for the first one who asks.
    bool TakeTouch() { return std::exchange(isTouched, false); }
};

}  // namespace

// One panel's widgets. Each frame goes through them in the same order; from the first one on that is of another kind
// than before, they are made anew.
class Pass {
public:
    Pass(Engine::Transform* parent, int depth) {
        canvas_ = Engine::SceneObject::Create("panel", parent);
        auto* canvas = canvas_->AddComponent<Engine::Canvas>();
        canvas->sortingLayer = Engine::SortingLayers::Names().back();
        canvas->sortingOrder = 30000 + depth;
    }

    // Works only between Begin and End, since outside them current_ is null and is dereferenced
    // here.
    static Pass& Current() { return *current_; }

    void Show(bool isShown) { canvas_->SetActive(isShown); }
    // Resets what the last frame left: the matrix, the position in the sequence and the stacks.
    // The scale is read again too, so that a changed screen height is followed.
    void Begin() {
        current_ = this;
        next_ = 0;
        matrix_ = {};
        unitsPerPixel_ = UnitsPerPixel();
        parents_ = {canvas_->transform};
        blocks_ = {{.isRow = false, .width = static_cast<float>(Engine::Screen::Width())}};
    }
    void End() {
        // Widgets that this frame didn't ask for lie behind next_ and go away here.
        DropFrom(next_);
        current_ = nullptr;
    }
    void SetMatrix(const Engine::Matrix& matrix) { matrix_ = matrix; }

    // Finds or makes the widget for this call. Identity is the position in the sequence, not the
    // name or the text, so a label whose text changes keeps its object.
    Item& Next(Kind kind, const std::string& name, const Rect& place, const Style& style) {
        if (next_ < items_.size() &&
            (!items_[next_] || items_[next_]->kind != kind || items_[next_]->transform->Parent() != parents_.back())) {
            // One mismatch costs the whole rest: after Label, Button, Label, a frame that starts
            // with Button finds another kind at index 0, destroys the three and makes its own.
            DropFrom(next_);
        }
        if (next_ == items_.size()) items_.push_back(Make(kind));
        Item& item = *items_[next_++];
        item.gameObject->name = name;
        Put(item, place);
        Dress(item, style);
        return item;
    }

    // The place of a widget that would be so large by itself.
    Rect Place(Vector2 natural, Size wish) {
        Block& block = blocks_.back();
        // A wish wins. Otherwise a row takes the natural width and a column its full width; the
        // height is the natural one in both.
        const Vector2 size{wish.width.value_or(block.isRow ? natural.x : block.width), wish.height.value_or(natural.y)};
        const Rect place{block.next.x, block.next.y, size.x, size.y};
        Advance(size);
        return place;
    }
    void Skip(float pixels) {
        Block& block = blocks_.back();
        (block.isRow ? block.next.x : block.next.y) += pixels;
    }

    // Starts a block where the outer one would put its next widget. The outer block moves on only
    // in EndBlock, when the size is known.
    void BeginBlock(bool isRow, const Style* box) {
        const Block& outer = blocks_.back();
        Block inner{.isRow = isRow, .start = outer.next, .width = outer.width};
        // Within a row, what earlier widgets took is no longer free: in a row 400 wide with 150
        // used, the inner block gets 250.
        if (outer.isRow) inner.width -= outer.next.x - outer.start.x;
        if (box) {
            // The box is asked for before its content, with no height yet; EndBlock gives it the
            // real one. The pointer holds through the frame because DropFrom starts behind items
            // that were already asked for.
            inner.box = &Next(Kind::Box, "box", {inner.start.x, inner.start.y, inner.width, 0}, *box);
            inner.start += Vector2{kGap, kGap};
            inner.width -= 2 * kGap;
        }
        inner.next = inner.start;
        blocks_.push_back(inner);
    }
    void EndBlock() {
        const Block block = blocks_.back();
        blocks_.pop_back();
        // Advance adds a gap after each widget, and the one after the last is taken off here. Two
        // labels 19 high move `next` by 46, so 42 are taken. An empty block has -4, which the gap
        // in the outer Advance evens out to 0.
        const Vector2 taken = block.next - block.start - (block.isRow ? Vector2{kGap, 0} : Vector2{0, kGap});
        Vector2 size = block.isRow ? Vector2{taken.x, block.across} : Vector2{block.across, taken.y};
        if (block.box) {
            // A box keeps the full width it was given, however narrow its content, and adds a gap
            // on both sides: the 42 from above become 50.
            size = {block.width + 2 * kGap, size.y + 2 * kGap};
            Put(*block.box, {block.start.x - kGap, block.start.y - kGap, size.x, size.y});
        }
        Advance(size);
    }

    // Opens a view whose content becomes the parent of the widgets that follow, with a block of
    // its own that begins at 0, 0. It doesn't move the outer block on, since its place is given by
    // the caller.
    void BeginScroll(const Rect& place, Vector2& position, std::optional<Vector2> content) {
        Item& item = Next(Kind::ScrollView, "scroll", place, Skin::Current().label);
        auto& view = *item.GetComponent<Engine::ScrollView>();
        Engine::Transform& inner = *view.content;
        // A new view takes over the caller's position, which restores it after the widgets were
        // made anew. From then on the view leads, and the caller's variable is overwritten in each
        // frame.
        if (std::exchange(item.isNew, false)) inner.SetAnchoredPosition(position * unitsPerPixel_);
        position = inner.AnchoredPosition() / unitsPerPixel_;
        if (content) inner.SetSizeDelta({0, content->y * unitsPerPixel_});
        parents_.push_back(&inner);
        blocks_.push_back({.isRow = false, .width = place.width});
        isFitted_.push_back(!content);
    }
    void EndScroll() {
        // Must run before the pops, as it needs the scroll view's own block and parent. The height
        // includes the gap after the last widget.
        if (isFitted_.back()) parents_.back()->SetSizeDelta({0, blocks_.back().next.y * unitsPerPixel_});
        isFitted_.pop_back();
        blocks_.pop_back();
        parents_.pop_back();
    }

private:
    // Moves on along the block's direction and remembers the largest extent across it, from which
    // EndBlock gets the other side of the block.
    void Advance(Vector2 size) {
        Block& block = blocks_.back();
        Skip((block.isRow ? size.x : size.y) + kGap);
        block.across = std::max(block.across, block.isRow ? size.y : size.x);
    }

    // Widgets that follow each other.
    struct Block {
        bool isRow;
        Vector2 start;
        float width;       // that its widgets may take
        Vector2 next{};    // where the next widget begins
        float across = 0;  // the largest of them, across its direction
        Item* box = nullptr;
    };

    Engine::Ref<Item> Make(Kind kind) {
        Engine::SceneObject* object = TemplateOf(kind)->Instantiate(parents_.back());
        // Anchor and pivot in the upper left corner make positions count from there, which Put
        // relies on.
        object->transform->SetAnchors({0, 1}, {0, 1});
        object->transform->SetPivot({0, 1});
        Engine::Ref<Item> item = object->AddComponent<Item>();
        item->kind = kind;
        // The callbacks only leave a mark, because they may come at a time when no Pass is open.
        // TakeTouch picks it up at the widget's next call.
        const auto touch = [item](auto&&...) { item->isTouched = true; };
        if (auto* button = object->GetComponent<Engine::Button>()) button->onClick.Add(touch);
        if (auto* field = object->GetComponent<Engine::InputField>()) field->onValueChanged.Add(touch);
        if (auto* slider = object->GetComponent<Engine::Slider>()) slider->onValueChanged.Add(touch);
        return item;
    }
    void DropFrom(size_t first) {
        for (size_t i = first; i < items_.size(); ++i) {
            if (!items_[i]) continue;
            // Switched off first, so that it is gone from the screen whether or not Destroy acts
            // at once.
            items_[i]->gameObject->SetActive(false);
            Engine::SceneObject::Destroy(items_[i]->gameObject);
        }
        items_.resize(std::min(first, items_.size()));
    }

    // Turns pixels into canvas units. With a matrix scale of 2, an origin of 30 and 0.5 units per
    // pixel, an x of 10 becomes 10 * 1 + 30 * 0.5 = 25. Only xAxis.x is read as the scale, so it
    // holds for both directions.
    void Put(const Item& item, const Rect& place) const {
        const float scale = matrix_.xAxis.x * unitsPerPixel_;
        const Vector2 corner = Vector2{place.x, place.y} * scale + Vector2(matrix_.origin) * unitsPerPixel_;
        const Vector2 size = place.Size() * scale;
        // Down is positive for callers but negative for the transform, hence the minus. Setters
        // are called only on a change, so a panel at rest leaves its transforms alone.
        if (item.transform->AnchoredPosition() != Vector2{corner.x, -corner.y}) {
            item.transform->SetAnchoredPosition({corner.x, -corner.y});
        }
        if (item.transform->SizeDelta() != size) item.transform->SetSizeDelta(size);
    }

    // Applies a style once and then skips it for as long as the caller passes an equal one.
    void Dress(Item& item, const Style& style) const {
        if (item.style == style) return;
        item.style = style;
        if (auto* sheet = item.GetComponent<Engine::RawImage>()) {
            sheet->SetTexture(style.background);
            sheet->SetColor(style.sheet);
        }
        // A scroll view has its widgets as descendants, so the search below could find the text of
        // one of them and restyle it.
        if (item.kind == Kind::Slider || item.kind == Kind::ScrollView) return;
        if (auto* text = item.gameObject->GetComponentInChildren<Engine::Text>(true)) {
            text->SetStyle(LettersOf(style, matrix_.xAxis.x * unitsPerPixel_));
            text->SetColor(style.text);
        }
    }

    // Set from Begin to End; it spares the free functions a parameter for the panel.
    static inline Pass* current_ = nullptr;

    Engine::Ref<Engine::SceneObject> canvas_;
    // In the order of the calls. Entries before next_ belong to this frame, those from it on are
    // left from the last one.
    std::vector<Engine::Ref<Item>> items_;
    size_t next_ = 0;
    Engine::Matrix matrix_;
    float unitsPerPixel_ = 1;
    std::vector<Engine::Transform*> parents_;
    std::vector<Block> blocks_;
    std::vector<bool> isFitted_;  // for each open scroll view: its content takes the size of its widgets
};

namespace {

bool PutButton(const Rect& place, const std::string& text, const Style& style) {
    Item& item = Pass::Current().Next(Kind::Button, text, place, style);
    item.gameObject->GetComponentInChildren<Engine::Text>(true)->SetText(text);
    return item.TakeTouch();
}

}  // namespace

Skin::Skin() {
    const Engine::Color ink{0.17f, 0.16f, 0.2f, 0.88f}, sheet{0.3f, 0.29f, 0.36f, 0.94f}, none{0, 0, 0, 0};
    using Anchor = Engine::TextStyle::Anchor;
    box = {.sheet = ink};
    label = {.sheet = none, .alignment = Anchor::MiddleLeft};
    button = {.sheet = sheet};
    textArea = {.sheet = {0.1f, 0.1f, 0.12f, 0.94f}, .alignment = Anchor::MiddleLeft};
    toggle = {.sheet = none, .alignment = Anchor::MiddleLeft};
    horizontalSlider = {.sheet = {0.1f, 0.1f, 0.12f, 0.94f}};
    horizontalSliderThumb = {.sheet = {1, 1, 1, 1}};
}

// One skin shared by the panels; whoever changes it changes the default looks from the next call
// on.
Skin& Skin::Current() {
    static Skin skin;
    return skin;
}

// Defined here and not in the header because the unique_ptr needs the complete Pass to destroy it.
Panel::Panel() = default;
Panel::~Panel() = default;

void Panel::OnEnable() {
    // Made once and kept while the panel is disabled, so the widgets are still there afterwards.
    // Depth is asked only at this moment. A subclass that overrides OnEnable must call this one,
    // or pass_ stays null.
    if (!pass_) pass_ = std::make_unique<Pass>(transform, Depth());
    pass_->Show(true);
}

void Panel::OnDisable() { pass_->Show(false); }

void Panel::OnFrame() {
    pass_->Begin();
    OnGUI();
    pass_->End();
}

// Measures with the letters as they are drawn without a matrix and converts back to pixels; Put
// enlarges the whole place later. A text of 50.3 by 14.2 gets 51 + 16 = 67 by 15 + 4 = 19.
Vector2 Measure(const std::string& text, const Style& style) {
    const Vector2 size = Engine::Text::Measure(text, LettersOf(style, UnitsPerPixel()), 0) / UnitsPerPixel();
    return {std::ceil(size.x) + 4 * kGap, std::ceil(size.y) + kGap};
}

void Label(const std::string& text, Size size, const Style& style) {
    Pass& pass = Pass::Current();
    Item& item = pass.Next(Kind::Label, text, pass.Place(Measure(text, style), size), style);
    item.gameObject->GetComponentInChildren<Engine::Text>(true)->SetText(text);
}

bool Button(const std::string& text, Size size, const Style& style) {
    Pass& pass = Pass::Current();
    return PutButton(pass.Place(Measure(text, style), size), text, style);
}

bool Button(const Rect& place, const std::string& text, const Style& style) { return PutButton(place, text, style); }

bool Toggle(bool isOn, const std::string& text, Size size, const Style& style) {
    // A press flips the state: on and pressed gives off, on and not pressed stays on. The mark in
    // front shows the state passed in, so it changes once the caller passes the new one.
    return isOn != Button((isOn ? "■ " : "□ ") + text, size, style);
}

std::string TextField(const std::string& text, Size size, const Style& style) {
    Pass& pass = Pass::Current();
    const Rect place = pass.Place(Measure(text, style), size);
    Item& item = pass.Next(Kind::TextField, "field", place, style);
    auto& field = *item.GetComponent<Engine::InputField>();
    // If the finger changed the field, its text wins over the caller's for this call. Otherwise
    // the caller's text is put in when it differs, and the mark that SetText may leave through
    // onValueChanged is wiped so that it doesn't pass for typing.
    if (!item.TakeTouch() && field.GetText() != text) {
        field.SetText(text);
        item.isTouched = false;
    }
    return field.GetText();
}

float HorizontalSlider(float value, float least, float most, const Style& style, const Style& thumb) {
    Pass& pass = Pass::Current();
    // The larger font size sets the height, which is all that the thumb's style is used for. At
    // the default size of 13 the slider is 13 high, and 104 wide in a row; a column gives it the
    // full width.
    const auto height = static_cast<float>(std::max(style.fontSize, thumb.fontSize));
    Item& item = pass.Next(Kind::Slider, "slider", pass.Place({8 * height, height}, {}), style);
    auto& slider = *item.GetComponent<Engine::Slider>();
    // Read before the limits are set, as new limits may change the value and mark the slider
    // without a finger. The mark is cleared again below for the same reason.
    const bool isMoved = item.TakeTouch();
    if (slider.MinValue() != least || slider.MaxValue() != most) slider.SetLimits(least, most);
    if (!isMoved) slider.SetValueSilently(value);
    item.isTouched = false;
    return slider.Value();
}

void Space(float pixels) { Pass::Current().Skip(pixels); }

// The constructor and destructor frame the block, so a Group must be a named local; a temporary
// would end before its widgets come.
Group::Group(bool isRow, const Style* box) { Pass::Current().BeginBlock(isRow, box); }
Group::~Group() { Pass::Current().EndBlock(); }

ScrollView::ScrollView(const Rect& place, Vector2& position, std::optional<Vector2> content) {
    Pass::Current().BeginScroll(place, position, content);
}
ScrollView::~ScrollView() { Pass::Current().EndScroll(); }

void SetMatrix(const Engine::Matrix& matrix) { Pass::Current().SetMatrix(matrix); }

}  // namespace Gui
