#pragma once

#include "scenes/events/details/Detail.h"

namespace Ivra::Scenes::Common {
struct CollectWordMissionData;
}

// The overlay "Map.EventDetail.EventCollectDialog": the word collection that runs now, and which words earn points in
// it.
namespace Ivra::Scenes::Map::EventDetail::EventCollectDialog {

// The missions that follow are of one kind.
class CollectBonusTitleCell : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtTitle, txtCaption;
    RECORD(CollectBonusTitleCell, txtTitle, txtCaption)

    static void Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent);
};

// What earns points, how many, and how often.
class CollectBonusItemCell : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtItem, txtNums;
    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<Engine::Transform> charaPos;
    RECORD(CollectBonusItemCell, txtItem, txtNums, imgIcon, charaPos)

    static void Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent);
};

class View : public DetailView {
public:
    Engine::Ref<Engine::Transform> contentBonus;
    DERIVED_RECORD(View, DetailView, contentBonus)
};

class Control : public DetailControl {
public:
    void OnStart() override;

protected:
    std::string ProgressText(int32_t progress) const override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Map::EventDetail::EventCollectDialog
