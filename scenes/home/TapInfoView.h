#pragma once

#include <cstdint>
#include <string>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Home {

// Tells why an entrance is closed, for as long as the finger lies on it and a moment longer.
class HomeTapInfoView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> rootUserRankObj;
    Engine::Ref<Engine::Text> txtReleaseCondition, txtUserRank;
    Engine::OptionalRef<Engine::Image> imgRank;
    RECORD(HomeTapInfoView, rootUserRankObj, txtReleaseCondition, txtUserRank, imgRank)

    // Above the entrance. Without a rank (0), only the text is shown.
    static HomeTapInfoView* Create(Engine::Transform* entrance, const std::string& text, int32_t rank = 0);
    // The finger has left: it goes when it has been read.
    void Leave() { StartRoutine(GoLater()); }

private:
    Engine::Routine GoLater();
};

}  // namespace Ivra::Scenes::Home
