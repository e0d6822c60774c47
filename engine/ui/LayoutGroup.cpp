#include "engine/ui/LayoutGroup.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"

REGISTER_COMPONENT(Engine::LayoutElement)
REGISTER_COMPONENT(Engine::HorizontalLayout)
REGISTER_COMPONENT(Engine::VerticalLayout)
REGISTER_COMPONENT(Engine::GridLayout)
REGISTER_COMPONENT(Engine::ContentFitter)

namespace Engine {

namespace {

// The active ones, in the order in which they became so.
std::vector<LayoutGroup*> groups;
std::vector<ContentFitter*> fitters;

// What an object's contents ask for; without any, the size that it has.
Vector2 ContentSize(const SceneObject& object) {
    if (const auto* group = object.GetComponent<LayoutGroup>()) return group->PreferredSize();
    if (const auto* text = object.GetComponent<Text>()) return {text->PreferredWidth(), text->PreferredHeight()};
    return object.transform->Size();
}

Vector2 PreferredSizeOf(const Transform& item) {
    const auto* element = item.gameObject->GetComponent<LayoutElement>();
    if (element && element->preferredWidth >= 0 && element->preferredHeight >= 0) {
        return {element->preferredWidth, element->preferredHeight};
    }
    Vector2 size = ContentSize(*item.gameObject);
    if (element && element->preferredWidth >= 0) size.x = element->preferredWidth;
    if (element && element->preferredHeight >= 0) size.y = element->preferredHeight;
    return size;
}

// Puts an item's rectangle, whatever its anchors, at a place of the parent's space.
void PutAt(Transform& item, Vector2 lowerLeft) {
    const Vector2 size = item.Size(), pivot = item.Pivot();
    item.SetLocalPosition({lowerLeft.x + size.x * pivot.x, lowerLeft.y + size.y * pivot.y, item.LocalPosition().z});
}

}  // namespace

void LayoutGroup::OnEnable() {
    groups.push_back(this);
    state_.clear();
}

void LayoutGroup::OnDisable() { std::erase(groups, this); }

void LayoutGroup::ArrangeAll() {
    // Sizes go from the inner layouts to the outer ones and back.
    static constexpr int kMostRounds = 8;
    for (int round = 0; round < kMostRounds; ++round) {
        bool isSettled = true;
        for (ContentFitter* fitter : fitters) fitter->Fit();
        for (LayoutGroup* group : groups) {
            if (!group->HasChanged()) continue;
            group->Arrange();
            isSettled = false;
        }
        if (isSettled) return;
    }
}

void LayoutGroup::Arrange() { Place(Items()); }

bool LayoutGroup::HasChanged() {
    static std::vector<float> now;
    now.clear();
    const auto add = [](Vector2 size) { now.insert(now.end(), {size.x, size.y}); };
    add(transform->Size());
    const std::vector<Transform*>& items = Items();
    for (const Transform* item : items) {
        add(item->Size());
        add(ItemSize(*item));
    }
    const auto isSame = [](const Transform* item, const Ref<Transform>& placed) { return placed.Get() == item; };
    if (now == state_ && std::ranges::equal(items, placed_, isSame)) return false;
    state_ = now;
    placed_.assign(items.begin(), items.end());
    return true;
}

const std::vector<Transform*>& LayoutGroup::Items() const {
    items_.clear();
    for (Transform* child : transform->Children()) {
        if (!child->gameObject->IsActiveSelf()) continue;
        const auto* element = child->gameObject->GetComponent<LayoutElement>();
        if (!element || !element->isIgnored) items_.push_back(child);
    }
    return items_;
}

Vector2 LayoutGroup::InnerSize() const {
    return transform->Size() - Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

Vector2 LayoutGroup::Corner(Vector2 size) const {
    const Rect rect = transform->GetRect();
    const Vector2 spare = InnerSize() - size;
    // Alignments count through the columns, then the rows from above.
    const float column = static_cast<float>(static_cast<int>(alignment) % 3) / 2;
    const float row = static_cast<float>(static_cast<int>(alignment) / 3) / 2;
    return {rect.x + padding.left + spare.x * column, rect.y + padding.bottom + spare.y * (1 - row)};
}

Vector2 LinearLayout::ItemSize(const Transform& item) const {
    const Vector2 size = item.Size();
    if (!controlsWidth && !controlsHeight) return size;
    const Vector2 preferred = PreferredSizeOf(item);
    return {controlsWidth ? preferred.x : size.x, controlsHeight ? preferred.y : size.y};
}

Vector2 LinearLayout::PreferredSize() const {
    const std::vector<Transform*>& items = Items();
    const auto along = IsVertical() ? &Vector2::y : &Vector2::x, across = IsVertical() ? &Vector2::x : &Vector2::y;
    Vector2 sum;
    if (!items.empty()) sum.*along = spacing * static_cast<float>(items.size() - 1);
    for (const Transform* item : items) {
        const Vector2 size = ItemSize(*item);
        sum.*along += size.*along;
        sum.*across = std::max(sum.*across, size.*across);
    }
    return sum + Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

void LinearLayout::Place(const std::vector<Transform*>& items) {
    const bool isVertical = IsVertical();
    const auto along = isVertical ? &Vector2::y : &Vector2::x, across = isVertical ? &Vector2::x : &Vector2::y;
    const bool controlsAlong = isVertical ? controlsHeight : controlsWidth;
    const bool controlsAcross = isVertical ? controlsWidth : controlsHeight;

    float length = items.empty() ? 0 : spacing * static_cast<float>(items.size() - 1), flexible = 0;
    const auto flexibilityOf = [&](const Transform* item) {
        const auto* element = item->gameObject->GetComponent<LayoutElement>();
        if (!element || !controlsAlong) return 0.f;
        return isVertical ? element->flexibleHeight : element->flexibleWidth;
    };
    for (const Transform* item : items) {
        length += ItemSize(*item).*along;
        flexible += flexibilityOf(item);
    }
    const float spare = flexible > 0 ? std::max(0.f, InnerSize().*along - length) : 0;

    Vector2 block;
    block.*along = length + spare;
    float next = isVertical ? Corner(block).y + block.y : Corner(block).x;  // rows go down, columns to the right
    for (Transform* item : items) {
        Vector2 size = ItemSize(*item);
        if (flexible > 0) size.*along += spare * flexibilityOf(item) / flexible;
        if (controlsAcross) size.*across = InnerSize().*across;
        if (controlsAlong || controlsAcross) item->SetSize(size);
        Vector2 corner = Corner(size);
        if (isVertical) next -= size.y;
        corner.*along = next;
        PutAt(*item, corner);
        next += isVertical ? -spacing : size.x + spacing;
    }
}

size_t GridLayout::Columns(size_t count) const {
    if (columns > 0) return columns;
    const float fitting = std::floor((InnerSize().x + spacing.x + 0.001f) / std::max(cellSize.x + spacing.x, 1.f));
    return std::clamp<size_t>(fitting > 1 ? static_cast<size_t>(fitting) : 1, 1, std::max<size_t>(count, 1));
}

Vector2 GridLayout::BlockSize(size_t count) const {
    if (count == 0) return {};
    const size_t across = std::min(Columns(count), count), rows = (count + Columns(count) - 1) / Columns(count);
    return {static_cast<float>(across) * (cellSize.x + spacing.x) - spacing.x,
            static_cast<float>(rows) * (cellSize.y + spacing.y) - spacing.y};
}

Vector2 GridLayout::PreferredSize() const {
    return BlockSize(Items().size()) + Vector2{padding.left + padding.right, padding.top + padding.bottom};
}

void GridLayout::Place(const std::vector<Transform*>& items) {
    const Vector2 block = BlockSize(items.size()), corner = Corner(block);
    for (size_t i = 0; i < items.size(); ++i) {
        const auto column = static_cast<float>(i % Columns(items.size()));
        const auto row = static_cast<float>(i / Columns(items.size()));
        items[i]->SetSize(cellSize);
        PutAt(*items[i], {corner.x + column * (cellSize.x + spacing.x),
                          corner.y + block.y - cellSize.y - row * (cellSize.y + spacing.y)});
    }
}

void ContentFitter::OnEnable() { fitters.push_back(this); }
void ContentFitter::OnDisable() { std::erase(fitters, this); }

void ContentFitter::Fit() {
    const Vector2 size = transform->Size(), wanted = ContentSize(*gameObject);
    const Vector2 fitted{fitsWidth ? wanted.x : size.x, fitsHeight ? wanted.y : size.y};
    if (fitted != size) transform->SetSize(fitted);
}

}  // namespace Engine
