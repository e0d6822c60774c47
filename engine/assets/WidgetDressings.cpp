#include "engine/assets/Dressing.h"
#include "engine/draw/Camera.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

// What the engine's own widgets need to work, and how they look while nobody has drawn them.

namespace Engine {

namespace {

constexpr const char* kSheet = "#FFFDF8";
constexpr const char* kLine = "#DDD5C5";
constexpr const char* kMark = "#3E9B5F";
constexpr const char* kUnseen = "#FFFFFF00";
constexpr float kWidth = 240, kTappable = 88;

SceneObject& AddColoredPart(SceneObject& to, const std::string& name, const char* color) {
    SceneObject& part = Dressing::AddPart(to, name);
    Dressing::AddSheet(part, color);
    return part;
}

void DressGraphic(Component& widget, const std::string& label) {
    if (label.empty()) return;
    Color color;
    Color::Parse(kLine, color);
    static_cast<Graphic&>(widget).SetColor(color);
    Dressing::GiveSize(*widget.gameObject, 64, 64);
}

void DressText(Component& widget, const std::string& label) {
    if (label.empty()) return;
    Color ink;
    Color::Parse("#2B2A33", ink);
    auto& text = static_cast<Text&>(widget);
    text.SetColor(ink);
    text.SetText(label);
    text.isTouchTarget = false;
    Dressing::GiveSize(*widget.gameObject, kWidth, 32);
}

void DressButton(Component& widget, const std::string& label) {
    SceneObject& object = *widget.gameObject;
    // Touches go to what is drawn, so there must be something.
    if (!object.GetComponentInChildren<Graphic>(true)) Dressing::AddSheet(object, label.empty() ? kUnseen : kSheet);
    if (label.empty()) return;
    if (!object.GetComponentInChildren<Text>(true)) Dressing::AddLabel(object, label);
    Dressing::GiveSize(object, kWidth, kTappable);
}

void DressToggle(Component& widget, const std::string& label) {
    DressButton(widget, label);
    if (!label.empty() && !Dressing::IsLinked(widget, "graphic")) {
        SceneObject& mark = AddColoredPart(*widget.gameObject, "mark", kMark);
        mark.transform->SetAnchors({0, 0}, {0, 1});
        mark.transform->SetPivot({0, 0.5f});
        mark.transform->SetSizeDelta({16, 0});
        Dressing::Link(widget, "graphic", mark);
    }
}

void DressSlider(Component& widget, const std::string& label) {
    SceneObject& object = *widget.gameObject;
    if (!label.empty()) {
        Dressing::AddSheet(object, kLine);
        Dressing::GiveSize(object, kWidth, 32);
    }
    if (Dressing::IsLinked(widget, "fillRect") || Dressing::IsLinked(widget, "handleRect")) return;
    Dressing::Link(widget, "fillRect", AddColoredPart(object, "fill", kMark));
    SceneObject& handle = AddColoredPart(object, "handle", kSheet);
    handle.transform->SetSizeDelta({24, 0});
    Dressing::Link(widget, "handleRect", handle);
}

void DressScrollbar(Component& widget, const std::string& label) {
    SceneObject& object = *widget.gameObject;
    if (!label.empty()) {
        Dressing::AddSheet(object, kLine);
        Dressing::GiveSize(object, kWidth, 16);
    }
    if (!Dressing::IsLinked(widget, "handleRect")) {
        Dressing::Link(widget, "handleRect", AddColoredPart(object, "handle", kSheet));
    }
}

void DressScrollView(Component& widget, const std::string& label) {
    auto& scroll = static_cast<ScrollView&>(widget);
    SceneObject& object = *widget.gameObject;
    if (!label.empty()) Dressing::GiveSize(object, kWidth, 320);
    Dressing::AddSheet(object, label.empty() ? kUnseen : kSheet);  // what the finger drags
    if (scroll.content) return;
    if (!scroll.viewport) scroll.viewport = Dressing::AddPart(object, "viewport").transform;
    if (!scroll.viewport->gameObject->GetComponent<RectMask>()) scroll.viewport->gameObject->AddComponent<RectMask>();
    Transform& content = *SceneObject::Create("content", scroll.viewport)->transform;
    content.SetAnchors({0, 1}, {1, 1});
    content.SetPivot({0.5f, 1});
    scroll.content = &content;
}

void DressInputField(Component& widget, const std::string& label) {
    SceneObject& object = *widget.gameObject;
    Dressing::AddSheet(object, label.empty() ? kUnseen : kSheet);
    if (!label.empty()) Dressing::GiveSize(object, kWidth, kTappable);
    if (!Dressing::IsLinked(widget, "textComponent")) {
        Dressing::Link(widget, "textComponent", Dressing::AddLabel(object, "", "text"));
    }
    if (!label.empty() && !Dressing::IsLinked(widget, "placeholder")) {
        SceneObject& placeholder = Dressing::AddLabel(object, label, "placeholder");
        placeholder.GetComponent<Text>()->SetAlpha(0.5f);
        Dressing::Link(widget, "placeholder", placeholder);
    }
}

// One that a view only declares must not draw the scene a second time.
void DressCamera(Component& widget, const std::string& label) {
    if (!label.empty()) widget.SetEnabled(false);
}

}  // namespace

}  // namespace Engine

REGISTER_DRESSING(Engine::Graphic, &Engine::DressGraphic)
REGISTER_DRESSING(Engine::Text, &Engine::DressText)
REGISTER_DRESSING(Engine::Button, &Engine::DressButton)
REGISTER_DRESSING(Engine::Toggle, &Engine::DressToggle)
REGISTER_DRESSING(Engine::Slider, &Engine::DressSlider)
REGISTER_DRESSING(Engine::Scrollbar, &Engine::DressScrollbar)
REGISTER_DRESSING(Engine::ScrollView, &Engine::DressScrollView)
REGISTER_DRESSING(Engine::InputField, &Engine::DressInputField)
REGISTER_DRESSING(Engine::Camera, &Engine::DressCamera)
