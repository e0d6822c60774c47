#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/reflect/States.h"
#include "framework/core/state/Verbose.h"

namespace ZLKIT::Common {

// The state machine on which controllers and managers run. Its states are an enumeration that the owner declares with
// STATES; what a state does stands in the owner's methods <Member>_Init, <Member>_Proc and <Member>_Term.
//
// `set` asks for a state; the change happens at the next `proc`, or at once with `init`. Handlers may themselves call
// `set`, `init` and `proc`: a state that asks for the next one in its Init is left at once.
class Mode {
public:
    struct Verbose : Common::Verbose<Verbose> {};

    template <class ID, class Owner>
    static std::unique_ptr<Mode> create(Owner* owner) {
        return std::make_unique<Mode>(owner, Owner::StateHandlersOf(owner, ID{}), EnumInfoOf(ID{}));
    }

    // The members of the enumeration must count from 0 without a gap.
    Mode(void* owner, const std::vector<Engine::StateHandlers>& handlers, const Engine::EnumInfo& enumType);

    template <class ID>
    void set(ID state) {
        current_ = static_cast<int32_t>(state);
    }
    template <class ID>
    void init(ID state) {
        set(state);
        Change();
    }
    void proc();
    // Runs the Term of the state that was entered last; the next `proc` enters the current state anew.
    void term();

    int32_t get() const { return current_; }
    // nullptr when no member has the value.
    const char* getName(int32_t value) const { return enumType_.NameOf(value); }
    template <class ID>
    bool isState(ID state) const {
        return current_ == static_cast<int32_t>(state);
    }

    bool enabledChangeStateLog = false;

private:
    void Change();
    void Run(int32_t state, Engine::StateHandlers::Step Engine::StateHandlers::*step);

    void* owner_;
    int32_t previous_ = -1;  // entered and not yet left
    int32_t current_ = 0;
    const std::vector<Engine::StateHandlers>& handlers_;
    const Engine::EnumInfo& enumType_;
};

}  // namespace ZLKIT::Common
