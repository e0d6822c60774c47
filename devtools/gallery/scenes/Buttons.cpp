#include "devtools/gallery/Stage.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/ContinuousLongPressEvent.h"
#include "framework/ui/widgets/CustomButton.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "framework/ui/widgets/Wall.h"

using namespace IVKT::Scene::UI;

GALLERY_SCENE(ButtonCommon) {
    struct Column {
        ButtonCommon::Size size;
        float x, top, height;
    };
    const Column columns[] = {{ButtonCommon::Size::Medium, -130, 360, 108},
                              {ButtonCommon::Size::Small, 130, 360, 108},
                              {ButtonCommon::Size::Large, 0, 0, 116}};
    const std::pair<ButtonCommon::Color, std::string> colors[] = {{ButtonCommon::Color::Blue, "しらべる"},
                                                                  {ButtonCommon::Color::Red, "はじめる"},
                                                                  {ButtonCommon::Color::Brown, "とじる"}};
    ButtonCommon* last = nullptr;
    for (const Column& column : columns) {
        float y = column.top;
        for (const auto& [color, label] : colors) {
            last = ButtonCommon::Create(
                column.size, color, label, [] {}, stage.Sheet());
            last->transform->SetAnchoredPosition({column.x, y});
            y -= column.height;
        }
    }
    const Engine::Vector2 point = Engine::EventSystem::ScreenPoint(*last->gameObject);
    stage.Step(
        "押す", [point] { Engine::Input::Press(point); }, 0.2f);
    stage.Step("let go", [point] { Engine::Input::Release(point); });
    stage.Step("switch off", [last] { last->EnableButton(false, false, true); });
    stage.Step("switch on", [last] { last->EnableButton(true, false, true); });
}

GALLERY_SCENE(Wall) {
    stage.Caption("This line lies below the curtain.", 60);
    auto* wall = stage.Make<Wall>(R"({ "anchor": "stretch", "components": { "IVKT.Scene.UI.Wall": {} } })");
    stage.Step("darken", [wall] { wall->StartAnime(); });
    stage.Step("brighten", [wall] { wall->StartOut(); });
}

// Says in a line of text what the buttons report.
static std::function<void()> Reporting(Engine::Text* report, const std::string& what) {
    return [report, what] { report->SetText(what); };
}

GALLERY_SCENE(LongPress) {
    stage.Caption("Hold it, or tap it once or twice", 240);
    auto* report = stage.Make<Engine::Text>(R"({ "at": [0, -80], "size": [480, 48],
        "components": { "Text": { "color": "#3E9B5F", "text": "nothing yet" } } })");
    auto* press = stage.Make<ContinuousLongPressEvent>(R"({ "at": [0, 120], "size": [320, 96], "components": {
        "Image": { "sprite": "ui/button_quiet", "type": "Sliced" }, "IVKT.Scene.UI.ContinuousLongPressEvent": {} } })");
    press->onClick.Add(Reporting(report, "one tap"));
    press->onDoubleClick.Add(Reporting(report, "two taps"));
    press->onLongPressStart.Add(Reporting(report, "the hold begins"));
    press->onLongPress.Add(
        [report, press] { report->SetText("held for " + std::to_string(press->continuousCount()) + " periods"); });
    press->onLongPressReleased.Add(Reporting(report, "the hold ends"));
    const Engine::Vector2 point = Engine::EventSystem::ScreenPoint(*press->gameObject);
    stage.Step(
        "長く押す", [point] { Engine::Input::Press(point); }, 1.7f);
    stage.Step("let go", [point] { Engine::Input::Release(point); });
}

GALLERY_SCENE(CustomToggle) {
    const auto make = [&stage](float y) {
        auto* toggle = stage.Make<IVKT::GUI::CustomToggle>(R"({ "size": [320, 88], "components": {
            "Image": { "sprite": "ui/sheet_inset", "type": "Sliced" },
            "IVKT.GUI.CustomToggle": { "graphic": "mark", "disableImage": "lock" } }, "children": [
                { "name": "box", "anchor": "left", "at": [16, 0], "size": [56, 56], "components": { "Image": { "sprite": "ui/check_off" } } },
                { "name": "mark", "anchor": "left", "at": [16, 0], "size": [56, 56], "components": { "Image": { "sprite": "ui/check_on" } } },
                { "name": "text", "anchor": "stretch", "margins": [88, 8, 16, 8], "components": { "Text": { "text": "音を鳴らす", "color": "#2B2A33" } } },
                { "name": "lock", "anchor": "right", "at": [-16, 0], "size": [48, 48], "active": false, "components": { "Image": { "sprite": "ui/lock", "color": "#7A7684" } } }
            ] })");
        toggle->transform->SetAnchoredPosition({0, y});
        return toggle;
    };
    make(120)->SetOn(true);
    auto* second = make(0);
    stage.Step("switch off", [second] { second->Enable(false); });
    stage.Step("switch on", [second] { second->Enable(true); });
}
