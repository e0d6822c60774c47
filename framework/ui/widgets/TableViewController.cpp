/*
 * Lays items of differing lengths along one axis and shows those in view on a short row of cells.
 * UpdateContents turns the lengths into the running ends in ends_, from which places and the
 * visible span follow; after that, scrolling only needs ReuseCells. The cells keep the order of
 * the items without gaps: cell i shows item cells[0]->DataIndex + i.
 */
#include "framework/ui/widgets/TableViewController.h"

#include <algorithm>

#include "engine/assets/Dressing.h"
#include "framework/ui/factory/Manager.h"

namespace ZLKIT::GUI {

void TableView::OnCreate() {
    Engine::ScrollView* scroll = CachedScrollRect();
    direction = scroll->vertical ? Direction::Vertical : Direction::Horizontal;
    // If the scroll view allows both directions, vertical wins and the horizontal one is switched
    // off.
    scroll->horizontal = direction == Direction::Horizontal;
}

void TableView::OnFirstFrame() {
    CachedScrollRect()->onValueChanged.AddListener(this, [this](Engine::Vector2) { ReuseCells(); });
}

void TableView::SetScrollPos(float position) {
    if (direction == Direction::Vertical) {
        CachedScrollRect()->SetVerticalNormalisedPosition(position);
    } else {
        CachedScrollRect()->SetHorizontalNormalisedPosition(position);
    }
    ReuseCells();  // a list that opens at this place isn't told of its first move
}

void TableView::Clear() {
    for (Engine::Transform* child : CachedScrollRect()->content->Children()) {
        Engine::SceneObject::Destroy(child->gameObject);
    }
    cells.clear();
}

void TableView::UpdateContents() {
    UpdateContentSize();
    std::erase(cells, nullptr);
    // Indexes are counted anew from the first cell, as erased cells may have left a gap. Cells
    // beyond the last item are hidden but kept for reuse.
    for (size_t i = 0; i < cells.size(); ++i) UpdateCellForIndex(*cells[i], cells[0]->DataIndex + static_cast<int>(i));
    ReuseCells();
}

void TableView::UpdateContentSize() {
    const bool isVertical = direction == Direction::Vertical;
    float end = isVertical ? padding.top : padding.left;
    ends_.clear();
    // With padding 10, spacing 5 and lengths 100 and 50, the ends are 110 and 165, and StartOf(1)
    // is 115.
    for (int i = 0; i < ItemCount(); ++i) {
        if (i > 0) end += spacing;
        end += std::max(CellSizeAtIndex(i), 0.f);
        ends_.push_back(end);
    }
    Axis().SetContentLength(*CachedScrollRect()->content, end + (isVertical ? padding.bottom : padding.right));
}

float TableView::StartOf(int index) const {
    if (index == 0) return direction == Direction::Vertical ? padding.top : padding.left;
    return ends_[index - 1] + spacing;
}

// The items of which any part lies in the view. None is {0, -1}.
TableView::Span TableView::VisibleItems() const {
    const float begin = Axis().Scrolled(*CachedScrollRect()->content), end = begin + Axis().Length(*transform);
    const auto hasNoLength = [this](int index) { return ends_[index] <= StartOf(index); };
    const int count = static_cast<int>(ends_.size());
    int first = static_cast<int>(std::lower_bound(ends_.begin(), ends_.end(), begin) - ends_.begin());
    while (first < count && hasNoLength(first)) ++first;
    int last = first - 1;
    for (int next = first; next < count && StartOf(next) <= end; ++next) {
        if (!hasNoLength(next)) last = next;
    }
    return last < first ? Span{0, -1} : Span{first, last};
}

// Gives the cells that have left the view to the items that have come into it, and makes more where they don't suffice.
void TableView::ReuseCells() {
    const Span visible = VisibleItems();
    if (visible.last < visible.first) return;
    const int count = static_cast<int>(cells.size()), present = count > 0 ? cells[0]->DataIndex : visible.first;
    // The first item that the row must begin with to reach visible.last. With 4 cells from item 0
    // and items 3 to 5 visible, it is 2, so way is 2.
    const int reached = std::max(present, visible.last - count + 1);
    const int way = std::min(reached, visible.first) - present;

    const int moved = std::min(std::abs(way), count);
    // Brings a negative way into range: -1 with 4 cells rotates by 3, which puts the last cell in
    // front.
    if (count > 0) std::rotate(cells.begin(), cells.begin() + (way % count + count) % count, cells.end());
    // Only the cells that changed ends are bound again; a jump of count items or more rebinds the
    // whole row.
    for (int i = 0; i < moved; ++i) {
        const int cell = way > 0 ? count - moved + i : moved - 1 - i;
        UpdateCellForIndex(*cells[cell], present + way + cell);
    }
    for (int next = present + way + count; next <= visible.last; ++next) {
        // Going on after a failure would leave a gap in the row.
        if (!CreateCellForIndex(next)) break;
    }
}

bool TableView::CreateCellForIndex(int index) {
    auto* cell = Manager::Create<TableCell>(cellBase, CachedScrollRect()->content);
    if (!cell) return false;
    CellCreated(*cell, index);
    UpdateCellForIndex(*cell, index);
    cells.emplace_back(cell);
    return true;
}

void TableView::UpdateCellForIndex(TableCell& cell, int index) {
    cell.DataIndex = index;
    const bool isItem = index >= 0 && index < ItemCount();
    cell.gameObject->SetActive(isItem);
    if (!isItem) return;
    ShowItem(cell, index);
    const float start = StartOf(index), length = ends_[index] - start;
    Axis().HangItem(*cell.transform, length);
    if (direction == Direction::Vertical) {
        // The length is set before the edge, because SetTop measures from the present rectangle.
        // Tops count downwards as negative values.
        cell.SetHeight(length);
        cell.SetTop(-start);
    } else {
        cell.SetWidth(length);
        cell.SetLeft(start);
    }
}

}  // namespace ZLKIT::GUI

REGISTER_DRESSING(ZLKIT::GUI::TableView, [](Engine::Component& widget, const std::string& label) {
    ZLKIT::GUI::DressList(*widget.gameObject, label);
})
