#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Common {

// A character that lives: it breathes, blinks, and moves its mouth while a voice can be heard. It stands on a canvas
// like any other picture; Bone2DSnapshot makes a texture of it.
//
//   Bone2DModel::ShowIn(*this, charaPos, card->modelId());
class Bone2DModel : public Engine::Component {
public:
    MEMBER_ENUM(BlinkSpeed, NONE, NORMAL)

    // A new model, or nullptr when nobody has drawn the card. The callback comes once in any case.
    using Loaded = std::function<void(Bone2DModel*)>;
    static Engine::Routine LoadFromAssetBundle(int32_t cardId, Loaded callback);
    // The pictures that it is made of: what has to be on the device.
    static std::vector<std::string> FilesOf(int32_t cardId);
    // Fills a place of a view with the character. It lives only if the player wants moving pictures; `shown` comes in
    // any case, unless the view goes before.
    static void ShowIn(Engine::Component& view, Engine::Ref<Engine::Transform> place, int32_t cardId,
                       std::function<void(Bone2DModel*)> shown = {});
    // Puts it into a view, as large as `size` units.
    void Place(Engine::Transform* root, float size);
    void Delete();

    int32_t ModelId() const { return modelId; }
    void Pause(bool isPause);  // stands still, or goes on
    void PlayTalk(bool isTalk);
    // From now on the mouth moves with the voices.
    void StartLipSync() { hasLipSync_ = true; }
    void StopLipSync();
    void SetBlinkType(BlinkSpeed speed);
    void SetColor(const Engine::Color& color);

    // Where the portrait of a card lies in the figure's picture, as shares of it from the lower left corner.
    static Engine::Rect FaceOf(int32_t cardId);

protected:
    void OnFrame() override;

    Engine::Ref<Engine::Animator> animator;          // "Play" and "Pose"
    Engine::Ref<Engine::Image> figure, eyes, mouth;  // the latter two lie over the figure: shut, and open

public:
    RECORD(Bone2DModel, animator, figure, eyes, mouth)

private:
    static constexpr std::array<float, 11> blinkTimes = {1, 3, 2, 1, 2, 3, 3, 2, 2, 2, 1};  // seconds in between

    void Blink();
    void Talk();

    int32_t modelId = 0;
    bool enableBlink = true;
    size_t blinkTimeIdx = 0;
    float blinkTime = 0;  // until the next one
    bool isTalking = false, hasLipSync_ = false;
    float talkTime_ = 0;
};

}  // namespace Ivra::Scenes::Common
