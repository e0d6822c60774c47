// One frame of a list that scrolls: whether it has 50 rows or 10,000 must make no difference.

#include <benchmark/benchmark.h>

#include "engine/frame/Runtime.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "framework/ui/widgets/TableViewController.h"

using Engine::SceneObject;
using namespace ZLKIT::GUI;

namespace {

// Scrolls two kinds of list, ReuseScroll and a table view, under the same conditions and reports
// the frame time and the number of living objects. MakeList builds a canvas and the list from
// JSON, the benchmark gives it its rows, and Scroll moves the content and steps the runtime.
// Scroll also shuts the runtime down at the end, so each run must build its scene anew. The row
// height appears here and again in the JSON texts, and these must agree.
constexpr float kRow = 80;

// Both lists fill their rows through this, so they do equal work per row. The row needs a Text on
// itself or below it.
void Show(int index, SceneObject* row) {
    row->GetComponentInChildren<Engine::Text>()->SetText("Row " + std::to_string(index));
}

class RowCell : public TableViewCell<int> {
public:
    RECORD(RowCell)
    void UpdateContent(const int&, int index) override { Show(index, gameObject); }
};

class RowTable : public TableViewController<int> {
public:
    DERIVED_RECORD(RowTable, TableView)
    void SetCount(int count) {
        // The values don't matter, as RowCell ignores them and shows the index; only the count
        // does.
        tableData.resize(count);
        UpdateContents();
    }

protected:
    float CellSizeAtIndex(int) override { return kRow; }
};

Engine::TemplateAsset Row() {
    return Engine::Template::Parse(
        R"({ "anchor": "stretch top", "size": [0, 80], "components": { "Image": {}, "RowCell": {} },
        "children": [ { "name": "text", "anchor": "stretch", "components": { "Text": {} } } ] })",
        "row");
}

// `component` is pasted into the JSON as a name with its settings, and it has to name the
// component that `List` stands for.
template <class List>
List* MakeList(const std::string& component) {
    auto* canvas = SceneObject::Create("canvas");
    canvas->AddComponent<Engine::Canvas>();
    // The manager may still hold the canvas of an earlier run, so it is ended before it gets the
    // new one.
    Manager::Terminate();
    Manager::Initialize(canvas->transform, nullptr);
    const std::string json = R"({ "size": [560, 800], "components": { "ScrollView": {}, )" + component + " } }";
    return Engine::Template::Parse(json, "list")->Instantiate<List>(canvas->transform);
}

// Up and down by a little less than a row a frame.
void Scroll(benchmark::State& state, Engine::ScrollView& list) {
    float place = 0, way = 70;
    for (auto _ : state) {
        place += way;
        // The place goes from 0 up to 2870 and back in steps of 70. Fifty rows are 4000 high and
        // the view shows 800 of them, so the turn comes before the end at 3200 and the short list
        // moves just as the long one does.
        if (place < 70 || place > 35 * kRow) way = -way;
        list.content->SetAnchoredPosition({0, place});
        Engine::Runtime::Instance().Step(1 / 30.f);
    }
    // Must be read before Shutdown, while the list's objects still exist.
    state.counters["objects"] = static_cast<double>(Engine::Runtime::Instance().ObjectCount());
    Engine::Runtime::Instance().Shutdown();
}

void ReuseScrollFrame(benchmark::State& state) {
    // Ten rows of 80 fill the height of 800; 13 leave three to spare for rows that come into view.
    auto* list = MakeList<ReuseScroll>(R"("ZLKIT.GUI.ReuseScroll": { "ReuseItemNum": 13, "Size": 80 })");
    list->onStartItem = list->onUpdateItem = &Show;
    list->Setup(static_cast<int>(state.range(0)), Row(), 0);
    Scroll(state, *list->GetComponent<Engine::ScrollView>());
}
BENCHMARK(ReuseScrollFrame)->Arg(50)->Arg(10000);

void TableViewFrame(benchmark::State& state) {
    auto* table = MakeList<RowTable>(R"("RowTable": {})");
    table->cellBase = Row();
    table->SetCount(static_cast<int>(state.range(0)));
    Scroll(state, *table->CachedScrollRect());
}
BENCHMARK(TableViewFrame)->Arg(50)->Arg(10000);

}  // namespace

// The templates above name these components in JSON, so they must be registered under these names.
REGISTER_COMPONENT(RowCell)
REGISTER_COMPONENT(RowTable)
