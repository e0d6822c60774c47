/*
 * Builds four gallery scenes around scrolling lists and pages. Each makes its widget from a JSON
 * literal, hands it callbacks or a cell template, fills it, and then adds named steps that act on
 * the widget through a captured pointer. Rows and pages come from two shared templates, and the
 * text in them is written by index when the widget asks for it. The steps build on each other, so
 * the state left by one is the start of the next.
 */
#include "devtools/gallery/Stage.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/FixedScrollRect.h"
#include "framework/ui/widgets/PageView.h"
#include "framework/ui/widgets/ScrollRectHelper.h"
#include "framework/ui/widgets/TableViewController.h"

using namespace ZLKIT::GUI;

namespace {

// The TableView scene inserts a component before the first "Image" in this string, so that key has
// to stay in the outermost "components", ahead of the icon's.
const char* kRow = R"({ "anchor": "stretch top", "size": [-16, 88], "components": {
    "Image": { "sprite": "ui/sheet_ground", "type": "Sliced" } }, "children": [
        { "name": "icon", "anchor": "left", "at": [16, 0], "size": [56, 56], "components": { "Image": { "sprite": "ui/crane_0" } } },
        { "name": "text", "anchor": "stretch", "margins": [96, 8, 16, 8], "components": {
            "Text": { "color": "#2B2A33", "style": { "anchor": "MiddleLeft" } } } } ] })";

// Indices count from 0 and the labels from 1, so index 0 reads "1まいめのカード". The Text is used
// unchecked, so a row's template must contain one.
void Name(int index, Engine::SceneObject* row) {
    row->GetComponentInChildren<Engine::Text>()->SetText(std::to_string(index + 1) + "まいめのカード");
}

// A table whose every third row is twice as high.
struct Chapter {
    std::string name;
};
class ChapterCell : public TableViewCell<Chapter> {
public:
    RECORD(ChapterCell)
    void UpdateContent(const Chapter& chapter, int) override {
        gameObject->GetComponentInChildren<Engine::Text>()->SetText(chapter.name);
    }
};
class ChapterTable : public TableViewController<Chapter> {
public:
    DERIVED_RECORD(ChapterTable, TableView)
    void Show(int count) {
        // Emptying the data first makes each call a replacement: Show(5) after Show(40) leaves
        // five chapters, not 45.
        tableData.clear();
        for (int i = 0; i < count; ++i) tableData.push_back({"第" + std::to_string(i + 1) + "話"});
        UpdateContents();
    }

protected:
    // The height belongs to the place and not to the chapter: rows 0, 3 and 6 get 176, the others
    // 88 as in kRow.
    float CellSizeAtIndex(int index) override { return index % 3 == 0 ? 176 : 88; }
};

}  // namespace

// The scene's JSON refers to both classes by these names, so renaming one means changing the
// string as well.
REGISTER_COMPONENT(ChapterCell)
REGISTER_COMPONENT(ChapterTable)

GALLERY_SCENE(ReuseScroll) {
    auto* list = stage.Make<ReuseScroll>(R"({ "size": [480, 720], "components": {
        "Image": { "sprite": "ui/sheet_inset", "type": "Sliced" },
        "ScrollView": {}, "IVKT.GUI.ScrollRectHelper": {},
        "ZLKIT.GUI.ReuseScroll": { "ReuseItemNum": 11, "Size": 96, "padding": { "start": 8, "end": 8 } } }, "children": [
            { "template": "Prefabs/_Common/UI/scroll_bar" } ] })");
    // One function serves both callbacks, as a row's text depends on its index alone. They are set
    // before Setup, so that they are in place for the first rows.
    list->onStartItem = list->onUpdateItem = &Name;
    list->Setup(10000, Engine::Template::Parse(kRow, "row"), 0);
    auto* scroll = list->GetComponent<Engine::ScrollView>();
    stage.Step("flick", [scroll] { scroll->SetVelocity({0, 2400}); });
    stage.Step("to the end", [scroll] { scroll->SetVerticalNormalisedPosition(0); });
    // Follows the jump to the end, so the list shrinks from its far end to 3 × 96 = 288, less than
    // the window's 720.
    stage.Step("only three", [list] { list->Resize(3, 0); });
}

GALLERY_SCENE(TableView) {
    auto* table = stage.Make<ChapterTable>(R"({ "size": [480, 720], "components": {
        "Image": { "sprite": "ui/sheet_inset", "type": "Sliced" }, "ScrollView": {},
        "ChapterTable": { "spacing": 8, "padding": [8, 8, 8, 8] } } })");
    std::string cell = kRow;
    // The trailing comma keeps the JSON valid, giving { "ChapterCell": {}, "Image": ... }. Without
    // an "Image" key, insert would throw.
    cell.insert(cell.find("\"Image\""), "\"ChapterCell\": {}, ");
    table->cellBase = Engine::Template::Parse(cell, "cell");
    table->Show(40);
    stage.Step("to the middle", [table] { table->SetScrollPos(0.5f); });
    // Five rows take 176 + 88 + 88 + 176 + 88 = 616, and 664 with spacing and padding, which fits
    // into 720.
    stage.Step("only five", [table] { table->Show(5); });
}

static const char* kPage =
    R"({ "size": [400, 400], "components": { "Image": { "sprite": "ui/window", "type": "Sliced" } },
    "children": [ { "name": "text", "anchor": "stretch", "components": { "Text": { "color": "#2B2A33", "style": { "size": 43 } } } } ] })";

GALLERY_SCENE(FixedScrollRect) {
    stage.Caption("Comes to rest at whole pages only", 280);
    auto* list = stage.Make<ReuseScroll>(R"({ "size": [400, 400], "components": { "ZLKIT.GUI.FixedScrollRect": {},
        "ZLKIT.GUI.ReuseScroll": { "ReuseItemNum": 5, "Size": 400, "direction": "Horizontal", "loop": true } } })");
    // A looping list can pass indices outside 0 to 3, and % keeps the sign. Adding 4 mends that:
    // -1 becomes 3 and shows "4", while 5 becomes 1 and shows "2".
    list->onStartItem = list->onUpdateItem = [](int index, Engine::SceneObject* page) {
        page->GetComponentInChildren<Engine::Text>()->SetText(std::to_string((index % 4 + 4) % 4 + 1));
    };
    list->Setup(4, Engine::Template::Parse(kPage, "page"), 0);
    auto* scroll = list->GetComponent<FixedScrollRect>();
    stage.Step(
        "少し進める",
        [scroll] {
            // 260 is past the middle of a 400 wide page, so the nearest resting place is the next
            // page.
            scroll->content->SetAnchoredPosition({-260, 0});
        },
        0.1f);
    stage.Step("wait", [] {});
}

GALLERY_SCENE(PageView) {
    auto* pages =
        stage.Make<PageView>(R"({ "size": [480, 400], "components": { "RectMask": {}, "ZLKIT.GUI.PageView": {} } })");
    pages->onChange = [](int page, Engine::SceneObject* object) {
        object->GetComponentInChildren<Engine::Text>(true)->SetText(std::to_string(page + 1) + "ページ");
    };
    pages->Setup(3, Engine::Template::Parse(kPage, "page"));
    stage.Step(
        "次へ", [pages] { pages->Play(true); }, 0.1f);
    stage.Step("wait", [] {});
    stage.Step("back", [pages] { pages->Play(false); });
}
