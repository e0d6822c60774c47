#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Http::Result {
struct EnemyItem;
struct RewardItem;
}  // namespace Ivra::Http::Result

namespace Ivra::Scenes::Battle {

// What is left where an enemy fell: a wisp, and up to five things that it drops.
class EnemyDropItem : public Engine::Component {
public:
    static constexpr size_t kItems = 5;

    static EnemyDropItem* Create(bool isBoss, Engine::Transform* parent);

    bool isEntryEnd = true;
    bool isOutEnd = true;

    Engine::Routine Setup(std::shared_ptr<Http::Result::EnemyItem> item, Engine::Ref<Engine::Transform> parent);
    void PlayEntry(bool hasItem);
    void PlayOut(bool hasItem);

protected:
    void OnCreate() override;
    void OnDisable() override { isEntryEnd = isOutEnd = true; }

    std::vector<Engine::Ref<Engine::Image>> itemImages = std::vector<Engine::Ref<Engine::Image>>(kItems);
    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;

public:
    RECORD(EnemyDropItem, itemImages, animator, eventReceiver)

private:
    static Engine::Routine SetIcon(std::shared_ptr<Http::Result::RewardItem> dropItem,
                                   Engine::Ref<Engine::Image> image);
};

}  // namespace Ivra::Scenes::Battle
