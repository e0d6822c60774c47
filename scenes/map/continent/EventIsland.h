#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "framework/core/state/Mode.h"

namespace Ivra::Scenes::Map {
class BtnQuest;
}

namespace Ivra::Scenes::Map::EventIsland {

// An island that belongs to an event's stage.
struct evIsland {
    Engine::OptionalRef<Engine::SceneObject> partsRoot;
    int32_t stageID = 0;
    RECORD(evIsland, partsRoot, stageID)

    Engine::Ref<BtnQuest> btn;  // the stage's button, when it has one

    void isDisp(bool isShown) const;
};

// Shows the layout's event islands together with their stages' buttons.
class EventIsland : public Engine::Component {
public:
    STATES(State, Set, BtnSetUp, Wait)

    std::vector<evIsland> isls;
    RECORD(EventIsland, isls)

protected:
    void OnFirstFrame() override;
    void OnFrame() override { mode_->proc(); }

private:
    std::unique_ptr<ZLKIT::Common::Mode> mode_;
};

}  // namespace Ivra::Scenes::Map::EventIsland
