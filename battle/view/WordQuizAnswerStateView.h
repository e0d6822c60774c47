#pragma once

#include <cstdint>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace Ivra::Scenes::Battle {

// In quiz battles: what another player does with a slot.
class WordQuizAnswerStateView : public Engine::Component {
public:
    enum class Type : int32_t { None, Doing, Done };

    Type State = Type::None;
    void Activate(Type type);

protected:
    Engine::Ref<Engine::SceneObject> root;
    Engine::Ref<Engine::SceneObject> doing;
    Engine::Ref<Engine::SceneObject> done;

public:
    RECORD(WordQuizAnswerStateView, root, doing, done)
};

}  // namespace Ivra::Scenes::Battle
