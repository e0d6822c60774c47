#pragma once

#include <vector>

#include "engine/reflect/Enum.h"
#include "engine/reflect/Names.h"

namespace Engine {

// The steps that an owner has for one state; a step that it does not have is nullptr.
struct StateHandlers {
    using Step = void (*)(void* owner);
    Step init;
    Step proc;
    Step term;
};

}  // namespace Engine

#define STATES_STEP(method)                                                    \
    [] {                                                                       \
        if constexpr (requires(Owner & owner) { owner.method(); })             \
            return +[](void* owner) { static_cast<Owner*>(owner)->method(); }; \
        else                                                                   \
            return static_cast<::Engine::StateHandlers::Step>(nullptr);        \
    }()

#define STATES_HANDLERS(member) {STATES_STEP(member##_Init), STATES_STEP(member##_Proc), STATES_STEP(member##_Term)},

// Declares, inside a class, the enumeration of its states (values 0, 1, 2 ...) and finds the handlers <Member>_Init,
// <Member>_Proc and <Member>_Term among its methods, private ones included. A missing handler is no error.
// Where a derived class holds handlers of its base's states, they are public or the base is its friend.
#define STATES(Type, ...)                                                                                           \
    MEMBER_ENUM(Type, __VA_ARGS__)                                                                                  \
    template <class Owner>                                                                                          \
    static const std::vector<::Engine::StateHandlers>& StateHandlersOf(const Owner*, Type) {                        \
        static const std::vector<::Engine::StateHandlers> handlers = {APPLY_TO_EACH(STATES_HANDLERS, __VA_ARGS__)}; \
        return handlers;                                                                                            \
    }
