#include "framework/ui/widgets/ReuseScroll.h"

#include <algorithm>
#include <cmath>

#include "engine/assets/Dressing.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/widgets/AlphaMask.h"

namespace ZLKIT::GUI {

using Engine::SceneObject;
using Engine::ScrollView;
using Engine::Transform;

namespace {

// Two places in the list closer than that are the same.
double Rounded(double place) { return std::round(place * 100) / 100; }

}  // namespace

void ReuseScroll::OnCreate() {
    scrollRect = GetComponent<ScrollView>();
    scrollRect->vertical = direction == Direction::Vertical;
    scrollRect->horizontal = direction == Direction::Horizontal;
    scrollRect->movement = loop ? ScrollView::Movement::Unrestricted : ScrollView::Movement::Elastic;
    trsRoot = scrollRect->content;
}

template <class Source>
void ReuseScroll::SetupCopies(int count, const Source& source, int focusIndex) {
    std::vector<SceneObject*> made;
    for (int i = 0; i < ReuseItemNum; ++i) {
        if (SceneObject* item = Manager::Create(source, trsRoot)) made.push_back(item);
    }
    Setup(count, made, focusIndex);
}

void ReuseScroll::Setup(int count, const Engine::TemplateAsset& source, int focusIndex) {
    SetupCopies(count, source, focusIndex);
}

void ReuseScroll::Setup(int count, const SceneObject* source, int focusIndex) {
    SetupCopies(count, source, focusIndex);
}

void ReuseScroll::Setup(int count, const std::vector<SceneObject*>& gos, int focusIndex) {
    if (gos.empty() || !trsRoot) return;
    itemList.clear();
    itemNum = count;
    ReuseItemNum = static_cast<int32_t>(gos.size());
    if (Size <= 0) Size = Axis().Length(*gos[0]->transform);
    Axis().SetContentLength(*trsRoot, Size * itemNum + padding.total());
    Focus(focusIndex);
    currentItem = FirstIndex();

    itemList.resize(gos.size());
    for (int i = 0; i < ReuseItemNum; ++i) {
        const int index = currentItem + i;
        const int slot = (index % ReuseItemNum + ReuseItemNum) % ReuseItemNum;
        SceneObject* item = gos[slot];
        item->name = std::to_string(slot);
        item->transform->SetParent(trsRoot, false);
        Axis().HangItem(*item->transform, Size);
        itemList[i] = item->transform;
        Place(i);
        const bool isShown = loop || (index >= 0 && index < itemNum);
        if (!loop) item->SetActive(isShown);
        if (isShown && onStartItem) onStartItem(loop ? slot : index, item);
    }
}

void ReuseScroll::Resize(int count, int focusIndex) {
    if (!trsRoot) return;
    itemNum = count;
    Axis().SetContentLength(*trsRoot, Size * itemNum + padding.total());
    Focus(focusIndex);
    Refresh();
}

void ReuseScroll::Refresh() {
    Recycle();
    if (!onUpdateItem) return;
    for (size_t i = 0; i < itemList.size(); ++i) {
        if (itemList[i]) UpdateItem(currentItem + static_cast<int>(i), itemList[i]->gameObject);
    }
}

void ReuseScroll::Clear() {
    for (const Transform* item : itemList) {
        if (item) SceneObject::Destroy(item->gameObject);
    }
    itemList.clear();
    if (trsRoot) {
        trsRoot->SetSizeDelta({});
        trsRoot->SetAnchoredPosition({});
    }
    diffPreFramePosition = 0;
    currentItem = 0;
}

void ReuseScroll::Focus(int index) {
    const bool canScroll = loop || Axis().Length(*trsRoot) > Axis().Length(*scrollRect->View());
    scrollRect->StopMovement();
    Axis().Scroll(*trsRoot, canScroll ? static_cast<float>(index) * Size : 0);
}

// An item object is free once the list has gone on by two sizes; it comes back as soon as its place is reached.
int ReuseScroll::FirstIndex() {
    int first = currentItem;
    if (Size <= 0) return first;
    const double place = -Axis().Scrolled(*trsRoot);
    const auto ahead = [&] { return Rounded(place - diffPreFramePosition); };
    for (; ahead() < Rounded(-2.0 * Size); ++first) diffPreFramePosition -= Size;
    for (; ahead() > 0; --first) diffPreFramePosition += Size;
    return first;
}

// Moves the item objects that have become free to the other end. After a long way each moves only once, to where it is
// needed in the end.
void ReuseScroll::Recycle() {
    if (itemList.empty()) return;
    const int count = static_cast<int>(itemList.size()), way = FirstIndex() - currentItem;
    if (way == 0) return;
    currentItem += way;
    const int shift = (way % count + count) % count;
    std::rotate(itemList.begin(), itemList.begin() + shift, itemList.end());
    const int moved = std::min(std::abs(way), count);
    for (int i = 0; i < moved; ++i) {
        const int item = way > 0 ? count - moved + i : moved - 1 - i;
        if (!itemList[item]) continue;
        Place(item);
        UpdateItem(currentItem + item, itemList[item]->gameObject);
    }
}

void ReuseScroll::Place(size_t item) {
    const float place = padding.start + static_cast<float>(currentItem + static_cast<int>(item)) * Size;
    const bool isVertical = direction == Direction::Vertical;
    itemList[item]->SetAnchoredPosition(isVertical ? Engine::Vector2{0, -place} : Engine::Vector2{place, 0});
}

void ReuseScroll::UpdateItem(int idx, SceneObject* go) {
    if (!loop) {
        const bool isShown = idx >= 0 && idx < itemNum;
        go->SetActive(isShown);
        if (!isShown) return;
    }
    if (auto* masked = go->GetComponent<AlphaMaskItem>()) masked->Apply();
    if (onUpdateItem) onUpdateItem(idx, go);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::ReuseScroll)

REGISTER_DRESSING(ZLKIT::GUI::ReuseScroll, [](Engine::Component& widget, const std::string& label) {
    ZLKIT::GUI::DressList(*widget.gameObject, label);
    auto& list = static_cast<ZLKIT::GUI::ReuseScroll&>(widget);
    if (!label.empty() && list.ReuseItemNum == 0) list.ReuseItemNum = 10;
})
