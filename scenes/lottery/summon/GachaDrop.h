#pragma once

#include <functional>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "widgets/CapsuleView.h"

namespace Ivra::Scenes::Gacha::Summon {

// A capsule on its way down. It is gone two seconds later.
class DropCapsule : public Engine::Component {
public:
    Engine::Ref<Common::CapsuleView> capsule;
    Engine::Ref<Engine::Animator> anim;  // "left", "center" and "right"
    float dispCount = 2;                 // seconds that are left to it
    RECORD(DropCapsule, capsule, anim, dispCount)

protected:
    void OnFrame() override;
};

// Lets a capsule fall for every prize of the last draw. How it begins tells how good the draw is.
class GachaDrop : public Engine::Component {
public:
    // `endCallBack` comes after the last capsule, or soon after a tap on the skip button.
    static GachaDrop* Create(std::function<void()> endCallBack);
    void Setup(std::function<void()> callback);
    // Ends it at once, and tells nobody.
    void Skip();
    void OnClickClose();

    Engine::Ref<Engine::Transform> root;  // the capsules fall from there
    Engine::TemplateOf<DropCapsule> capsuleObj;
    Engine::Ref<Engine::Animator> anim;  // "type" and the draw's grade; its event lets the capsules fall
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::Button> skipBtn;
    RECORD(GachaDrop, root, capsuleObj, anim, eventReceiver, skipBtn)

private:
    Engine::Routine dropStart();
    Engine::Routine DropEnd();

    std::function<void()> endCallBack;
    Engine::RoutineHandle dropping_;
    bool isEnding_ = false;
};

}  // namespace Ivra::Scenes::Gacha::Summon

namespace Ivra::Scenes::Gacha::OpenCapsule {

// The one capsule of a draw that has brought a single thing. It falls, and opens; a tap makes that short.
class itemView : public Engine::Component {
public:
    static itemView* Create(const Common::CapsuleView::Prize& prize);
    // `callback` comes once, when it has opened.
    void StartAnim(std::function<void()> callback);
    void Close();

    Engine::Ref<Engine::Transform> place;
    Engine::Ref<Engine::Button> skipBtn;
    RECORD(itemView, place, skipBtn)

private:
    Engine::Routine WaitForEnd(std::function<void()> callback);

    Engine::Ref<Common::CapsuleView> capsule_;
    bool isAnimEnd = false;
};

}  // namespace Ivra::Scenes::Gacha::OpenCapsule
