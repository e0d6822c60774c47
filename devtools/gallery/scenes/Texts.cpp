/*
 * Builds four gallery scenes for texts with icons, translated texts, line breaking and fitting to
 * a box. Each starts with a text from the JSON or from a call right after it, and the steps then
 * change the text, its arguments, or the size of the box around it. Where a text has a helper
 * component, new text goes through that helper and not straight into the Text beside it.
 */
#include "devtools/gallery/Stage.h"
#include "framework/ui/text/TextFitHeight.h"
#include "framework/ui/text/TextFitWidth.h"
#include "framework/ui/text/TextHyphenation.h"
#include "framework/ui/text/TextLocalize.h"
#include "framework/ui/text/TextManager.h"

using namespace ZLKIT::GUI;

GALLERY_SCENE(TextWithIcon) {
    stage.Caption("Icons and named colours in a text", 200);
    auto* view = stage.Make<TextWithIcon>(R"({ "at": [0, 60], "size": [496, 160], "components": {
        "ZLKIT.GUI.TextWithIcon": { "color": "#2B2A33", "style": { "size": 28 } }, "ZLKIT.GUI.TextHyphenation": {} } })");
    TextManager::SetText(view, "gallery_reward", {5});
    stage.Step("another text", [view] {
        // Takes the text itself, where SetText takes a key and its arguments.
        TextManager::SetTextRaw(view, "プレイヤーの名前は「{ori}」です。[cus icon=star][cus icon=star][cus icon=star]");
    });
    stage.Step("larger icons", [view] { view->SetIconScale(1.5f); });
    // Sets back both things the earlier steps changed, the scale and the text.
    stage.Step("first text", [view] {
        view->SetIconScale(1);
        TextManager::SetText(view, "gallery_reward", {5});
    });
}

GALLERY_SCENE(TextLocalize) {
    auto* text = stage.Make<TextLocalize>(R"({ "size": [496, 80], "components": { "Text": { "color": "#2B2A33" },
        "ZLKIT.GUI.TextLocalize": { "key": "gallery_hello", "args": ["おり"] } } })");
    stage.Step("another name", [text] { text->SetArgs({"かみ"}); });
}

GALLERY_SCENE(TextHyphenation) {
    stage.Caption("No line begins with 。 」 or っ", 320);
    auto* text = stage.Make<TextHyphenation>(R"({ "at": [0, 40], "size": [400, 480], "components": {
        "Image": { "sprite": "ui/sheet_inset", "type": "Sliced" } }, "children": [
            { "name": "text", "anchor": "stretch", "margins": [16, 16, 16, 16], "components": {
                "Text": { "color": "#2B2A33", "style": { "size": 25, "anchor": "UpperLeft" } }, "ZLKIT.GUI.TextHyphenation": {} } } ] })");
    // The pieces join into one string, even within the closing colour tag. It mixes brackets, a
    // tag, a line feed, a number with a comma and Latin words, all of which matter to line
    // breaking.
    text->SetText(
        "おりがみの国では、ことばが紙になります。「ねこ」と言えば、ねこが折られ、<color=#E2574C>「火」</"
        "color>と言えば、"
        "小さなほのおがゆれるのです。\n"
        "しかし、ある日（Lv100の朝でした）、ことばがきゅうに消えはじめました。1,000まいの紙をもって、Paper Crane号で"
        "出発しよう！");
    // The text stretches within its parent, so the steps resize the parent. Less 16 on each side,
    // the text's width goes from 368 to 268 and then to 488.
    auto* box = text->transform->Parent();
    stage.Step("narrower", [box] { box->SetSizeDelta({300, 640}); });
    stage.Step("wider", [box] { box->SetSizeDelta({520, 400}); });
}

GALLERY_SCENE(TextFitting) {
    stage.Caption("Smaller letters, until the height suffices", 300);
    auto* high = stage.Make<Engine::Text>(R"({ "at": [0, 180], "size": [440, 160], "components": {
        "Text": { "color": "#2B2A33", "style": { "anchor": "UpperLeft" } },
        "ZLKIT.GUI.TextFitHeight": { "minSize": 10, "maxSize": 32 }, "ZLKIT.GUI.TextHyphenation": {} } })");
    high->GetComponent<TextHyphenation>()->SetText("みじかい文です。");
    stage.Caption("Narrower letters, at the left, middle and right", 40);
    for (const char* anchor : {"MiddleLeft", "MiddleCenter", "MiddleRight"}) {
        // The first literal ends just after an opening quote and the last begins with the closing
        // one, so the anchor's name lands between them.
        auto* wide = stage.Make(std::string(R"({ "size": [320, 48], "components": {
            "Image": { "sprite": "ui/sheet_inset", "type": "Sliced" } }, "children": [ { "name": "text", "anchor": "stretch", "margins": [12, 0, 12, 0],
                "components": { "Text": { "color": "#2B2A33", "text": "とてもとても長いカードのなまえ", "style": { "size": 28, "anchor": ")") +
                                anchor + R"(" } }, "ZLKIT.GUI.TextFitWidth": {} } } ] })");
        // The place follows from the number of children on the sheet: 4 gives -20, 5 gives -80 and
        // 6 gives -140, which leaves 12 between boxes 48 high. Anything added to the sheet before
        // the loop shifts them unless the 4 is raised, too.
        wide->transform->SetAnchoredPosition({0, -20 - 60.f * static_cast<float>(stage.Sheet()->ChildCount() - 4)});
    }
    stage.Step("longer text", [high] {
        high->GetComponent<TextHyphenation>()->SetText(
            "長い文です。この文は、四角いはこの高さに入るまで、文字が少しずつ小さくなります。だから、どんなに長くても、"
            "下が切れてしまうことはありません。");
    });
}
