#pragma once

#include <vector>

#include "engine/base/Math.h"
#include "engine/object/Object.h"

namespace Engine {

// Where a scene object is: its parent and children, its placement relative to the parent, and, for objects of the user
// interface, the rectangle that it fills.
//
// A rectangle hangs on its parent's: `anchorMin` and `anchorMax` are points of the parent's rectangle (0..1 on each
// axis), `sizeDelta` is added to the distance between them, `pivot` is the point of the own rectangle (0..1) that lies
// at `anchoredPosition` from the anchors. An object becomes a rectangle with the first of these that is set.
class Transform final : public Object {
public:
    Transform();
    ~Transform() override;

    SceneObject* gameObject = nullptr;  // set by the engine

    // The tree. Children are drawn in their order.
    Transform* Parent() const { return parent_; }
    const std::vector<Transform*>& Children() const { return children_; }
    size_t ChildCount() const { return children_.size(); }
    Transform* Child(size_t index) const { return children_[index]; }
    // With `keepWorldPlacement` the object stays where it is on screen; otherwise its local placement stays.
    void SetParent(Transform* parent, bool keepWorldPlacement = true);
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t index);
    void SetAsLastSibling();
    bool IsChildOf(const Transform* other) const;
    Transform* Root();
    // A descendant by its names from here, as in "Panel/btnClose"; nullptr when there is none.
    Transform* Find(std::string_view path) const;

    // Placement relative to the parent.
    Vector3 LocalPosition() const;
    void SetLocalPosition(const Vector3& position);
    const Quaternion& LocalRotation() const { return rotation_; }
    void SetLocalRotation(const Quaternion& rotation);
    Vector3 LocalAngles() const { return rotation_.ToDegrees(); }
    void SetLocalAngles(const Vector3& degrees) { SetLocalRotation(Quaternion::FromDegrees(degrees)); }
    const Vector3& LocalScale() const { return scale_; }
    void SetLocalScale(const Vector3& scale);

    // Placement in the world.
    Vector3 Position() const { return ToWorld().origin; }
    void SetPosition(const Vector3& position);
    Quaternion Rotation() const;
    void SetRotation(const Quaternion& rotation);
    Vector3 WorldScale() const;
    const Matrix& ToWorld() const;
    Vector3 ToWorldPoint(const Vector3& local) const { return ToWorld().Point(local); }
    Vector3 ToLocalPoint(const Vector3& world) const { return ToWorld().Inverse().Point(world); }

    // The rectangle.
    bool IsRect() const { return isRect_; }
    Vector2 AnchorMin() const { return anchorMin_; }
    Vector2 AnchorMax() const { return anchorMax_; }
    void SetAnchors(Vector2 min, Vector2 max);
    Vector2 Pivot() const { return pivot_; }
    void SetPivot(Vector2 pivot);
    Vector2 AnchoredPosition() const { return anchoredPosition_; }
    void SetAnchoredPosition(Vector2 position);
    Vector2 SizeDelta() const { return sizeDelta_; }
    void SetSizeDelta(Vector2 delta);
    // Sets `sizeDelta` so that the rectangle has this size under the present parent.
    void SetSize(Vector2 size);
    // Distances of the rectangle's lower left and upper right corner from the anchors.
    Vector2 OffsetMin() const { return anchoredPosition_ - Vector2{sizeDelta_.x * pivot_.x, sizeDelta_.y * pivot_.y}; }
    Vector2 OffsetMax() const { return OffsetMin() + sizeDelta_; }
    void SetOffsets(Vector2 min, Vector2 max);
    // The rectangle around the object's own origin: (-pivot * size, size).
    Rect GetRect() const;
    Vector2 Size() const;

    // Counts up whenever the world placement or the size may have changed; what depends on them compares it.
    uint32_t Version() const;

private:
    friend class SceneObject;

    void Place(const Vector3& position, const Quaternion& rotation, const Vector3& worldScale);
    void Changed();
    void ChangedBelow();
    void BecomeRect();
    Vector2 AnchorReference() const;  // the point that anchoredPosition counts from, in the parent's space
    void Refresh() const;

    Transform* parent_ = nullptr;
    std::vector<Transform*> children_;

    Vector3 position_;  // of an object that is a rectangle only z counts
    Quaternion rotation_;
    Vector3 scale_{1, 1, 1};

    bool isRect_ = false;
    Vector2 anchorMin_{0.5f, 0.5f}, anchorMax_{0.5f, 0.5f}, pivot_{0.5f, 0.5f};
    Vector2 anchoredPosition_, sizeDelta_;

    mutable bool isStale_ = true;
    mutable uint32_t version_ = 0;
    mutable Vector2 size_;
    mutable Matrix toWorld_;
};

}  // namespace Engine
