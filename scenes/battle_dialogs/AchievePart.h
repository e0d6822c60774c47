#pragma once

#include <string>

#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

// One task of a quest, with a star that is lit once it has been fulfilled.
class AchievePart : public Engine::Component {
public:
    void Set(const std::string& describe, bool enable) {
        txtDescribe->SetText(describe);
        imgStarOn->gameObject->SetActive(enable);
        imgStarOff->gameObject->SetActive(!enable);
    }

protected:
    Engine::Ref<Engine::Image> imgStarOn, imgStarOff;
    Engine::Ref<Engine::Text> txtDescribe;

public:
    RECORD(AchievePart, imgStarOn, imgStarOff, txtDescribe)
};

}  // namespace Ivra::Scenes::Common
