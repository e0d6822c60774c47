#pragma once

#include <string>

#include "battle/view/common/Common.h"
#include "data/cards/BadStateType.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle::Common {

// How many cards suffer from the bad state that hurts the party now.
class BadStatusTotalDamageView : public Engine::Component {
public:
    static BadStatusTotalDamageView* Create(Engine::Transform* parent, const std::string& count, BadStateType type);

protected:
    Engine::Ref<Engine::Text> txtPoisonCount;
    Engine::Ref<Engine::Image> imageBadStatus;
    Engine::SpriteAsset sprPoison, sprBurning, sprDebilitaion;

public:
    RECORD(BadStatusTotalDamageView, txtPoisonCount, imageBadStatus, sprPoison, sprBurning, sprDebilitaion)
};

}  // namespace Ivra::Scenes::Battle::Common
