#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/detail/Argument.h"

// The overlay "Common.Charadetail.AbilityDetail": what an ability does, with the numbers that the card's luck gives it.
namespace Ivra::Scenes::Common::Charadetail::AbilityDetail {

using Dialog::Control;
using Dialog::Model;

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail::AbilityDetail
