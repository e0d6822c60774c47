#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Http::Gacha {
struct GachaItem;
}

namespace Ivra::Scenes::Common {

// One capsule of a lottery's result. Its colour tells how rare the card in it is, and both halves bear the card's
// letter; things come in plain ones.
class CapsuleView : public Engine::Component {
public:
    using Prize = std::shared_ptr<Http::Gacha::GachaItem>;

    std::function<void()> animeEvent_CapsuleEntryFinish;
    std::function<void(const Prize&)> animeEvent_CapsuleOpenStart;

    static CapsuleView* Create(const Prize& gacha_item, Engine::Transform* root);
    void Setup(const Prize& prize);
    // "entry" brings it in, "open" opens it.
    void SetTriggerAnime(const char* trigger) { anim->SetTrigger(trigger); }
    const Prize& GetGachaItem() const { return gacha_item; }

protected:
    Engine::Ref<Engine::Animator> anim;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::Image> imageLeft, imageRight;
    Engine::Ref<Engine::Text> txtLeft, txtRight;
    std::vector<Engine::Color> capsuleColors;  // by rarity; the first is that of things

public:
    RECORD(CapsuleView, anim, eventReceiver, imageLeft, imageRight, txtLeft, txtRight, capsuleColors)

private:
    void OnAnimationEvent(int32_t id);

    Prize gacha_item;
};

}  // namespace Ivra::Scenes::Common
