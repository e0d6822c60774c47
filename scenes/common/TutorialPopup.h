#pragma once

#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "framework/ui/widgets/Wall.h"

namespace Ivra::Scenes::Common {

// Explains something inside a screen's own view. A tap closes it, but only after it has been there for a second.
class TutorialPopup : public Engine::Component {
public:
    enum class PopupSize : int32_t { Small, Large };

    Engine::Ref<Engine::Animator> animator;  // "entry" ends with event 2, "out" with event 0
    Engine::Ref<IVKT::Animation::EventReceiver> receiver;
    Engine::Ref<IVKT::Scene::UI::Wall> wall;
    Engine::Ref<Engine::Button> closeBtn;
    Engine::Ref<Engine::Text> titleText;
    Engine::OptionalRef<Engine::Text> headerText;
    Engine::Ref<Engine::Text> bottomText;
    Engine::OptionalRef<Engine::Image> image;
    Engine::Ref<Engine::SceneObject> tapObj;  // the hint that it can be closed now
    RECORD(TutorialPopup, animator, receiver, wall, closeBtn, titleText, headerText, bottomText, image, tapObj)

    static TutorialPopup* Create(Engine::Transform* parent, const std::string& title, const std::string& bottomMsg,
                                 Engine::SpriteAsset sprite, std::function<void()> callback,
                                 const std::string& headerMsg = "", PopupSize size = PopupSize::Large);
    static TutorialPopup* Instance() { return instance; }

    void Close();

private:
    void Setup();
    void OnAnimetionEvent(int32_t param);
    Engine::Routine AllowClosing();

    static inline Engine::Ref<TutorialPopup> instance;
    std::function<void()> closeEvent;
};

}  // namespace Ivra::Scenes::Common
