/*
 * Builds five gallery scenes for widgets that slant, bend, cut or outline what is drawn, or widen
 * the area that takes touches. The JSON gives each widget its starting state. Where a step changes
 * a shape, it sets the fields first and then calls Refresh or Apply, so the picture before the
 * step can be compared with the one after. The last scene sends input of its own and reports the
 * click in a text.
 */
#include "devtools/gallery/Stage.h"
#include "engine/input/Input.h"
#include "engine/ui/Button.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "framework/ui/mesh/Lattice.h"
#include "framework/ui/widgets/AlphaMask.h"
#include "framework/ui/widgets/ColliderEx.h"
#include "framework/ui/widgets/Italic.h"
#include "framework/ui/widgets/PolygonalImage2D.h"

using namespace ZLKIT::GUI;

GALLERY_SCENE(Italic) {
    auto* text = stage.Make<Italic>(R"({ "at": [0, 100], "size": [440, 80], "components": {
        "Text": { "text": "おりことば", "color": "#2B2A33", "style": { "size": 64, "isBold": true } }, "ZLKIT.GUI.Italic": {} } })");
    // Keeps its own angle throughout, as the step below changes the text alone.
    stage.Make(R"({ "at": [0, -60], "size": [240, 96], "components": {
        "Image": { "sprite": "ui/button_call", "type": "Sliced" }, "ZLKIT.GUI.Italic": { "targetAngle": 70 } } })");
    stage.Step("to the left", [text] {
        // Both fields are set before the single Refresh, which thus works from the finished pair.
        text->italicRight = false;
        text->adjust = Italic::Adjust::Type2;
        text->Refresh();
    });
}

GALLERY_SCENE(Lattice) {
    auto* image = stage.Make<Lattice>(R"({ "at": [0, 120], "size": [320, 320], "components": {
        "Image": { "sprite": "ui/crane_0" }, "ZLKIT.GUI.Lattice": {} } })");
    auto* text = stage.Make<Lattice>(R"({ "at": [0, -180], "size": [400, 80], "components": {
        "Text": { "text": "まがることば", "color": "#2B2A33", "style": { "size": 64 } }, "ZLKIT.GUI.Lattice": { "subdivideLength": 16 } } })");
    stage.Step("bend", [image, text] {
        // Taken as shifts of the corners, 80 inwards on both sides narrows the upper edge from 320
        // to 160. The text's right edge moves out by 40 and grows from 80 to 200.
        image->upperLeft = {80, 0};
        image->upperRight = {-80, 0};
        text->lowerRight = {40, -60};
        text->upperRight = {40, 60};
        image->Refresh();
        text->Refresh();
    });
}

GALLERY_SCENE(AlphaMask) {
    stage.Caption("Paper in the shape of a picture", 260);
    auto* mask = stage.Make<AlphaMask>(
        R"({ "size": [360, 360], "components": { "ZLKIT.GUI.AlphaMask": { "texture": "ui/star" } },
        "children": [ { "name": "paper", "anchor": "stretch", "components": { "Image": { "sprite": "ui/washi", "color": "#E2574C" } },
            "children": [ { "name": "text", "anchor": "stretch", "components": {
                "Text": { "text": "ことばことばことばことばことばことばことばことば", "color": "#FFFDF8", "style": { "size": 48 } } } } ] } ] })");
    // The mask is given its own object, the parent of the paper and its text.
    stage.Step("cut", [mask] { mask->Apply(*mask->gameObject); });
}

GALLERY_SCENE(PolygonalImage2D) {
    // The points go round the outline in order, as distances from the centre. They reach 200 each
    // way, half the size of 400, so the shape touches all four sides.
    stage.Make(R"({ "size": [400, 400], "components": { "ZLKIT.GUI.PolygonalImage2D": {
        "sprite": "ui/washi", "color": "#3E9B5F", "points": [[0, 200], [200, 60], [120, -200], [-120, -200], [-200, 60]] } } })");
}

GALLERY_SCENE(ColliderEx) {
    stage.Caption("Takes touches around the small picture, too", 200);
    auto* button = stage.Make<Engine::Button>(
        R"({ "size": [48, 48], "components": { "Image": { "sprite": "ui/cross" }, "Button": {},
        "ZLKIT.GUI.ColliderEx": { "Scale": [3, 3] } } })");
    auto* report = stage.Make<Engine::Text>(
        R"({ "at": [0, -160], "size": [480, 48], "components": { "Text": { "color": "#3E9B5F" } } })");
    button->onClick.Add([report] { report->SetText("pressed"); });
    stage.Step("press the edge", [button] {
        // The picture reaches 24 from its centre, and three times that is 72. A point 60 away on
        // both axes therefore misses the picture but hits the enlarged area, if a screen unit
        // equals a layout unit.
        const Engine::Vector2 edge = Engine::EventSystem::ScreenPoint(*button->gameObject) + Engine::Vector2{60, 60};
        Engine::Input::Press(edge);
        Engine::Input::Release(edge);
    });
}
