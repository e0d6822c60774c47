#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/detail/Argument.h"

// The overlay "Common.Charadetail.AbilityDetail": what an ability does, with the numbers that the card's luck gives it,
// and what more luck would do.
namespace Ivra::Scenes::Common::Charadetail::AbilityDetail {

class Model : public Dialog::Model {
public:
    int32_t abiliyId = 0;
    std::shared_ptr<CardData> cardData;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail::AbilityDetail
