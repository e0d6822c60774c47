#include "engine/ui/Selectable.h"

#include "engine/ui/Image.h"

namespace Engine {

bool Selectable::IsInteractable() const {
    if (!isInteractable_) return false;
    for (const Transform* up = transform; up; up = up->Parent()) {
        const auto* group = up->gameObject->GetComponent<CanvasGroup>();
        if (!group || !group->IsEnabled()) continue;
        if (!group->isInteractable) return false;
        if (group->ignoresParentGroups) break;
    }
    return true;
}

void Selectable::SetInteractable(bool isInteractable) {
    isInteractable_ = isInteractable;
    Show();
}

Graphic* Selectable::TargetGraphic() const {
    return targetGraphic_ ? targetGraphic_.Get() : gameObject->GetComponent<Graphic>();
}

void Selectable::OnPointerDown(PointerEvent& event) {
    isPressed_ = true;
    Show();
}

void Selectable::OnPointerUp(PointerEvent& event) {
    isPressed_ = false;
    Show();
}

void Selectable::OnPointerEnter(PointerEvent& event) {
    isInside_ = true;
    Show();
}

void Selectable::OnPointerExit(PointerEvent& event) {
    isInside_ = false;
    Show();
}

void Selectable::OnDisable() {
    isPressed_ = isInside_ = false;
    Show();
}

void Selectable::Show() {
    if (!isInteractable_) {
        Show(Look::Disabled);
    } else {
        Show(isPressed_ && isInside_ && IsInteractable() ? Look::Pressed : Look::Normal);
    }
}

void Selectable::Show(Look look) {
    static constexpr float kReleaseSeconds = 0.15f;  // a press shows at once
    Graphic* graphic = TargetGraphic();
    if (look == look_ || !graphic) return;
    if (transition_ == Transition::Tint) {
        if (look == Look::Normal) {
            graphic->CrossFadeColor({}, kReleaseSeconds);
        } else {
            graphic->CrossFadeColor(look == Look::Pressed ? pressedTint_ : disabledTint_, 0);
        }
    } else if (auto* image = dynamic_cast<Image*>(graphic); image && transition_ == Transition::Sprite) {
        if (look_ == Look::Normal) normalSprite_ = image->GetSprite();
        const SpriteAsset& wanted = look == Look::Pressed ? pressedSprite_ : disabledSprite_;
        image->SetSprite(look != Look::Normal && wanted ? wanted : normalSprite_);
    }
    look_ = look;
}

}  // namespace Engine
