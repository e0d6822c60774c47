#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "engine/animation/Animator.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Common::Stamp {

// The stamps that those who wait in a quest's room send each other. They are the same for everybody, without a sound;
// what travels is their place in this window.
class StampWindowView : public Engine::Component {
public:
    static constexpr size_t StampNum = 8;

    Engine::Ref<Engine::Animator> stampWindowAnimator;  // of the panel: "entry" and "out"
    Engine::Ref<Engine::SceneObject> windowRoot;
    Engine::Ref<Engine::Button> outsideWindowArea;  // a tap beside the panel closes it
    std::array<Engine::Ref<Engine::Button>, StampNum> stampBtnView;
    std::array<Engine::Ref<Engine::Image>, StampNum> stampRoomImage;
    RECORD(StampWindowView, stampWindowAnimator, windowRoot, outsideWindowArea, stampBtnView, stampRoomImage)

    std::function<void(int32_t stamp)> onClickStamp;  // the panel closes by itself

    // The picture on the button that opens the panel tells whether it is open.
    void Setup(Engine::Ref<Engine::Image> button);
    void OnClickStampWindowBtn() { SetOpen(!isOpen_); }
    void Close() { SetOpen(false); }
    // Empty for a number that no stamp has.
    static std::string PictureOf(int32_t stamp);

protected:
    void OnCreate() override;

private:
    void SetOpen(bool isOpen);
    void Show();

    Engine::Ref<Engine::Image> imgStampBtn_;
    bool isOpen_ = false;
};

}  // namespace Ivra::Scenes::Common::Stamp
