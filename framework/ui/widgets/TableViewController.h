#pragma once

#include <deque>
#include <functional>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/widgets/ListAxis.h"

namespace ZLKIT::GUI {

// A place in a table, on which one item at a time is shown. Its edges count in the space of the table's content.
class TableCell : public Engine::Component {
public:
    int DataIndex = 0;

    float Height() const { return transform->SizeDelta().y; }
    void SetHeight(float value) { transform->SetSizeDelta({Width(), value}); }
    float Width() const { return transform->SizeDelta().x; }
    void SetWidth(float value) { transform->SetSizeDelta({value, Height()}); }

    float Top() const { return transform->AnchoredPosition().y + transform->GetRect().Top(); }
    void SetTop(float value) { Move({0, value - Top()}); }
    float Bottom() const { return transform->AnchoredPosition().y + transform->GetRect().y; }
    void SetBottom(float value) { Move({0, value - Bottom()}); }
    float Left() const { return transform->AnchoredPosition().x + transform->GetRect().x; }
    void SetLeft(float value) { Move({value - Left(), 0}); }
    float Right() const { return transform->AnchoredPosition().x + transform->GetRect().Right(); }
    void SetRight(float value) { Move({value - Right(), 0}); }

private:
    void Move(Engine::Vector2 way) { transform->SetAnchoredPosition(transform->AnchoredPosition() + way); }
};

// What TableViewController does whatever the items are.
class TableView : public Engine::Component {
public:
    MEMBER_ENUM(Direction, Vertical, Horizontal)

    Engine::Padding padding;
    float spacing = 0;
    Engine::TemplateAsset cellBase;  // its top object carries the cell's component
    RECORD(TableView, padding, spacing, cellBase)

    // Destroys the cells; the items stay.
    void Clear();
    // 0 shows the lower or left end, 1 the upper or right one.
    void SetScrollPos(float position);
    Direction ScrollDirection() const { return direction; }
    Engine::ScrollView* CachedScrollRect() const { return GetComponent<Engine::ScrollView>(); }

protected:
    void OnCreate() override;
    void OnFirstFrame() override;

    // An item's length along the table. Items of length 0 take no room and need no cell.
    virtual float CellSizeAtIndex(int index) { return 0; }
    // Shows the items as they are now. Whoever has changed them calls it.
    void UpdateContents();

    virtual int ItemCount() const { return 0; }
    virtual void CellCreated(TableCell& cell, int index) {}
    virtual void ShowItem(TableCell& cell, int index) {}

private:
    struct Span {
        int first, last;
    };

    ListAxis Axis() const { return ListAxis(direction == Direction::Vertical); }
    void UpdateContentSize();
    float StartOf(int index) const;
    Span VisibleItems() const;
    void ReuseCells();
    bool CreateCellForIndex(int index);
    void UpdateCellForIndex(TableCell& cell, int index);

    Direction direction = Direction::Vertical;
    std::vector<float> ends_;                  // of the items, from the beginning of the content
    std::deque<Engine::Ref<TableCell>> cells;  // for items that follow each other
};

// The cell of a table whose items are of type T. A screen derives its own and fills it.
template <class T>
class TableViewCell : public TableCell {
public:
    virtual void UpdateContent(const T& itemData, int index) {}
};

// A table in the scroll view on the same object, whose items may differ in length. There are only as many cells as the
// view has room for. A screen derives its own, says how long the items are, fills `tableData` and calls UpdateContents:
//
//   class TrialList : public ZLKIT::GUI::TableViewController<Trial> {
//       DERIVED_RECORD(TrialList, TableView)
//       float CellSizeAtIndex(int index) override { return tableData[index].isOpen ? 240 : 120; }
//   };
template <class T>
class TableViewController : public TableView {
public:
    std::function<void(TableViewCell<T>& cell, int index)> onCreate;  // before a new cell shows its first item

protected:
    std::vector<T> tableData;

    int ItemCount() const override { return static_cast<int>(tableData.size()); }
    void CellCreated(TableCell& cell, int index) override {
        if (auto* mine = dynamic_cast<TableViewCell<T>*>(&cell); mine && onCreate) onCreate(*mine, index);
    }
    void ShowItem(TableCell& cell, int index) override {
        if (auto* mine = dynamic_cast<TableViewCell<T>*>(&cell)) mine->UpdateContent(tableData[index], index);
    }
};

}  // namespace ZLKIT::GUI
