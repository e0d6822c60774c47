#pragma once

#include "scenes/events/details/Detail.h"
#include "scenes/events/tower/Argument.h"

// The overlay "Map.EventDetail.EventTowerDialog": how the tower is played, and what its floors earn.
namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog {

class Model : public Dialog::Model {
public:
    int32_t eventID = 0, floor = 0, maxFloor = 0;
    bool isRewrad = false;
};

class View : public DetailView {
public:
    DERIVED_RECORD(View, DetailView)
};

class Control : public DetailControl {
public:
    void OnStart() override;

protected:
    std::string ProgressText(int32_t progress) const override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::EventDetail::EventTowerDialog
