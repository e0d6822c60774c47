#pragma once

#include <vector>

#include "engine/object/Component.h"

namespace Engine {

// Space inside a rectangle's edges.
struct Padding {
    float left = 0, right = 0, top = 0, bottom = 0;
    RECORD(Padding, left, right, top, bottom)
};

// What an object asks of the layout that it lies in. Texts and layouts know their size themselves.
class LayoutElement : public Component {
public:
    bool isIgnored = false;
    float preferredWidth = -1, preferredHeight = -1;  // negative: as its contents ask
    float flexibleWidth = 0, flexibleHeight = 0;      // its part of the space that is left over
    RECORD(LayoutElement, isIgnored, preferredWidth, preferredHeight, flexibleWidth, flexibleHeight)
};

// Places the active children of its object. It does so before drawing, and only when a child has come, gone or changed
// its size, or the object its own: in between others may move the children.
class LayoutGroup : public Component {
public:
    MEMBER_ENUM(Alignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
                LowerCenter, LowerRight)

    Padding padding;
    Alignment alignment = Alignment::UpperLeft;
    RECORD(LayoutGroup, padding, alignment)

    // What it takes with its present children.
    virtual Vector2 PreferredSize() const { return {}; }
    // Places the children now, changed or not.
    void Arrange();

    // Brings every layout and every ContentFitter up to date; Canvas::ForceUpdate, and so each frame, does it.
    static void ArrangeAll();

protected:
    void OnEnable() override;
    void OnDisable() override;
    void OnFieldsSet() override { state_.clear(); }

    virtual void Place(const std::vector<Transform*>& items) {}
    // What a child takes, or is to take, in this layout.
    virtual Vector2 ItemSize(const Transform& item) const { return item.Size(); }
    // The children that count. Valid until the next call.
    const std::vector<Transform*>& Items() const;
    // The lower left corner of a block of this size, by padding and alignment.
    Vector2 Corner(Vector2 size) const;
    Vector2 InnerSize() const;

private:
    bool HasChanged();

    std::vector<float> state_;            // all sizes as of the last time,
    std::vector<Ref<Transform>> placed_;  // and whose they were
    mutable std::vector<Transform*> items_;
};

// Children side by side, or one below the other.
class LinearLayout : public LayoutGroup {
public:
    float spacing = 0;
    // Also sizes the children: along the row as they prefer, with what is left for the flexible ones; across it, to
    // fill.
    bool controlsWidth = false, controlsHeight = false;
    DERIVED_RECORD(LinearLayout, LayoutGroup, spacing, controlsWidth, controlsHeight)

    Vector2 PreferredSize() const override;

protected:
    virtual bool IsVertical() const { return false; }
    void Place(const std::vector<Transform*>& items) override;
    Vector2 ItemSize(const Transform& item) const override;
};

class HorizontalLayout : public LinearLayout {
public:
    DERIVED_RECORD(HorizontalLayout, LinearLayout)
};

class VerticalLayout : public LinearLayout {
public:
    DERIVED_RECORD(VerticalLayout, LinearLayout)

protected:
    bool IsVertical() const override { return true; }
};

// Children in cells of one size, row by row.
class GridLayout : public LayoutGroup {
public:
    Vector2 cellSize{100, 100}, spacing;
    int columns = 0;  // 0: as many as fit
    DERIVED_RECORD(GridLayout, LayoutGroup, cellSize, spacing, columns)

    Vector2 PreferredSize() const override;

protected:
    void Place(const std::vector<Transform*>& items) override;

private:
    size_t Columns(size_t count) const;
    Vector2 BlockSize(size_t count) const;
};

// Gives its object the size that its layout or text asks for.
class ContentFitter : public Component {
public:
    bool fitsWidth = false, fitsHeight = false;
    RECORD(ContentFitter, fitsWidth, fitsHeight)

    void Fit();

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace Engine
