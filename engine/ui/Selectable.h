#pragma once

#include "engine/object/OptionalRef.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace Engine {

// The base of widgets that a finger presses. It shows at once, by colour or picture, that it is pressed or switched
// off.
class Selectable : public Component,
                   public PointerDownHandler,
                   public PointerUpHandler,
                   public PointerEnterHandler,
                   public PointerExitHandler {
public:
    MEMBER_ENUM(Transition, None, Tint, Sprite)

    // Its own flag, and no CanvasGroup above forbids it. Only the own flag changes the look.
    bool IsInteractable() const;
    void SetInteractable(bool isInteractable);

    // What changes its look: at first the graphic on the own object.
    Graphic* TargetGraphic() const;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerEnter(PointerEvent& event) override;
    void OnPointerExit(PointerEvent& event) override;

protected:
    void OnEnable() override { Show(); }
    void OnDisable() override;
    void OnFieldsSet() override { Show(); }

    bool isInteractable_ = true;
    OptionalRef<Graphic> targetGraphic_;
    Transition transition_ = Transition::Tint;
    Color pressedTint_{0.78f, 0.78f, 0.78f, 1};
    Color disabledTint_{0.78f, 0.78f, 0.78f, 0.5f};
    SpriteAsset pressedSprite_, disabledSprite_;

public:
    RECORD(Selectable, isInteractable_, targetGraphic_, transition_, pressedTint_, disabledTint_, pressedSprite_,
           disabledSprite_)

private:
    enum class Look { Normal, Pressed, Disabled };
    void Show();
    void Show(Look look);

    bool isPressed_ = false;
    bool isInside_ = false;  // the finger that pressed it has not slid off
    Look look_ = Look::Normal;
    SpriteAsset normalSprite_;  // while another one is shown
};

}  // namespace Engine
