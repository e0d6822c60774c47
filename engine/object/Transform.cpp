#include "engine/object/Transform.h"

#include <algorithm>

#include "engine/object/SceneObject.h"

namespace Engine {

namespace {

Vector2 Times(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }

}  // namespace

Transform::Transform() = default;
Transform::~Transform() = default;

void Transform::SetParent(Transform* parent, bool keepWorldPlacement) {
    if (parent == parent_ || parent == this || (parent && parent->IsChildOf(this))) return;
    const Vector3 position = keepWorldPlacement ? Position() : Vector3{};
    const Quaternion rotation = keepWorldPlacement ? Rotation() : Quaternion{};
    const Vector3 worldScale = keepWorldPlacement ? WorldScale() : Vector3{};

    if (parent_) std::erase(parent_->children_, this);
    SceneObject::ParentChanged(*this, parent_, parent);
    parent_ = parent;
    if (parent_) parent_->children_.push_back(this);
    Changed();

    if (keepWorldPlacement) Place(position, rotation, worldScale);
    gameObject->RefreshActive();
}

// Puts the object where it was in the world before its parent changed.
void Transform::Place(const Vector3& position, const Quaternion& rotation, const Vector3& worldScale) {
    const Vector3 outer = parent_ ? parent_->WorldScale() : Vector3{1, 1, 1};
    const auto ratio = [](float inner, float by) { return by != 0 ? inner / by : inner; };
    SetLocalScale({ratio(worldScale.x, outer.x), ratio(worldScale.y, outer.y), ratio(worldScale.z, outer.z)});
    SetRotation(rotation);
    SetPosition(position);
}

size_t Transform::SiblingIndex() const {
    const auto& siblings = parent_ ? parent_->children_ : SceneObject::Roots();
    return std::find(siblings.begin(), siblings.end(), this) - siblings.begin();
}

void Transform::SetSiblingIndex(size_t index) {
    auto& siblings = parent_ ? parent_->children_ : SceneObject::Roots();
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + static_cast<ptrdiff_t>(std::min(index, siblings.size())), this);
}

void Transform::SetAsLastSibling() { SetSiblingIndex(SIZE_MAX); }

bool Transform::IsChildOf(const Transform* other) const {
    for (const Transform* up = this; up; up = up->parent_) {
        if (up == other) return true;
    }
    return false;
}

Transform* Transform::Root() {
    Transform* root = this;
    while (root->parent_) root = root->parent_;
    return root;
}

Transform* Transform::Find(std::string_view path) const {
    const size_t slash = path.find('/');
    for (Transform* child : children_) {
        if (child->gameObject->name != path.substr(0, slash)) continue;
        return slash == std::string_view::npos ? child : child->Find(path.substr(slash + 1));
    }
    return nullptr;
}

Vector3 Transform::LocalPosition() const {
    if (!isRect_) return position_;
    const Vector2 flat = AnchorReference() + anchoredPosition_;
    return {flat.x, flat.y, position_.z};
}

void Transform::SetLocalPosition(const Vector3& position) {
    if (isRect_) anchoredPosition_ = Vector2(position) - AnchorReference();
    position_ = position;
    Changed();
}

void Transform::SetLocalRotation(const Quaternion& rotation) {
    rotation_ = rotation;
    Changed();
}

void Transform::SetLocalScale(const Vector3& scale) {
    if (scale == scale_) return;
    scale_ = scale;
    Changed();
}

void Transform::SetPosition(const Vector3& position) {
    SetLocalPosition(parent_ ? parent_->ToLocalPoint(position) : position);
}

Quaternion Transform::Rotation() const { return parent_ ? parent_->Rotation() * rotation_ : rotation_; }

void Transform::SetRotation(const Quaternion& rotation) {
    SetLocalRotation(parent_ ? parent_->Rotation().Inverse() * rotation : rotation);
}

Vector3 Transform::WorldScale() const { return parent_ ? Scale(parent_->WorldScale(), scale_) : scale_; }

const Matrix& Transform::ToWorld() const {
    Refresh();
    return toWorld_;
}

void Transform::BecomeRect() {
    if (isRect_) return;
    isRect_ = true;
    anchoredPosition_ = Vector2(position_) - AnchorReference();
}

void Transform::SetAnchors(Vector2 min, Vector2 max) {
    BecomeRect();
    anchorMin_ = min;
    anchorMax_ = max;
    Changed();
}

void Transform::SetPivot(Vector2 pivot) {
    BecomeRect();
    pivot_ = pivot;
    Changed();
}

void Transform::SetAnchoredPosition(Vector2 position) {
    BecomeRect();
    if (position == anchoredPosition_) return;
    anchoredPosition_ = position;
    Changed();
}

void Transform::SetSizeDelta(Vector2 delta) {
    BecomeRect();
    if (delta == sizeDelta_) return;
    sizeDelta_ = delta;
    Changed();
}

void Transform::SetSize(Vector2 size) {
    BecomeRect();
    const Vector2 outer = parent_ ? parent_->Size() : Vector2{};
    SetSizeDelta(size - Times(anchorMax_ - anchorMin_, outer));
}

void Transform::SetOffsets(Vector2 min, Vector2 max) {
    BecomeRect();
    sizeDelta_ = max - min;
    anchoredPosition_ = min + Times(sizeDelta_, pivot_);
    Changed();
}

Rect Transform::GetRect() const {
    const Vector2 size = Size();
    return {-pivot_.x * size.x, -pivot_.y * size.y, size.x, size.y};
}

Vector2 Transform::Size() const {
    Refresh();
    return size_;
}

uint32_t Transform::Version() const {
    Refresh();
    return version_;
}

Vector2 Transform::AnchorReference() const {
    if (!parent_) return {};
    const Rect outer = parent_->GetRect();
    // The anchors span a rectangle; the reference is the pivot's point in it.
    const Vector2 anchor = anchorMin_ + Times(anchorMax_ - anchorMin_, pivot_);
    return {outer.x + anchor.x * outer.width, outer.y + anchor.y * outer.height};
}

void Transform::Changed() {
    // A stale parent means that everything below is stale already.
    if (isStale_) return;
    isStale_ = true;
    ChangedBelow();
}

void Transform::ChangedBelow() {
    for (Transform* child : children_) child->Changed();
}

void Transform::Refresh() const {
    if (!isStale_) return;
    if (parent_) parent_->Refresh();
    isStale_ = false;
    ++version_;
    size_ = sizeDelta_;
    if (isRect_ && parent_) size_ = size_ + Times(anchorMax_ - anchorMin_, parent_->size_);
    toWorld_ = Matrix::Place(LocalPosition(), rotation_, scale_);
    if (parent_) toWorld_ = parent_->toWorld_ * toWorld_;
}

}  // namespace Engine
