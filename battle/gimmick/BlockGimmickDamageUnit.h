#pragma once

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"

namespace Ivra::Scenes::Battle {

class Word;

// What is seen on a card when a block gimmick beside it, or in its word, strikes. It is gone when it has played.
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
