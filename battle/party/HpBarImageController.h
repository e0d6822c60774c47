#pragma once

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// A small bar that shows at once how much is left, and lets a second bar behind it trail down.
class HpBarImageController : public Engine::Component {
public:
    float MaxHp = 0;
    float Hp() const { return hp; }
    void SetHp(float value);

protected:
    Engine::Ref<Engine::Image> bar1st;
    Engine::OptionalRef<Engine::Image> bar2nd;

public:
    RECORD(HpBarImageController, bar1st, bar2nd)

private:
    Engine::Routine Trail();

    float hp = 0;
};

}  // namespace Ivra::Scenes::Battle
