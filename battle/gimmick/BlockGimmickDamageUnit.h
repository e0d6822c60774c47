#pragma once

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

class Word;

// What is seen on a slot for a moment: when a block gimmick beside its card, or in the card's word, strikes, and when a
// mosaic is laid. It is gone when it has played.
class BlockGimmickDamageUnit : public Engine::Component {
public:
    static void Show(const std::string& path, const Word& word);

protected:
    void OnFirstFrame() override;

    Engine::Ref<Engine::Animator> animator;

public:
    RECORD(BlockGimmickDamageUnit, animator)
};

}  // namespace Ivra::Scenes::Battle
