#pragma once

#include "engine/animation/Animator.h"
#include "engine/ui/EventTrigger.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "scenes/shell/missions/MissionCellView.h"

namespace Ivra::Scenes::Map::Mission::Pannel {

// A cell of the mission board. It covers its part of the picture until its mission is fulfilled.
class PanelMissionView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> objPanel;  // hidden while the cell has no mission
    Engine::Ref<Engine::Animator> animator;     // "open" ends with event 1, "target" with event 2
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<Engine::EventTrigger> eventTrigger;
    Engine::Ref<Engine::Image> imageReward;
    Engine::Ref<Engine::Text> textRewardNum, textCaption;
    RECORD(PanelMissionView, objPanel, animator, eventReceiver, eventTrigger, imageReward, textRewardNum, textCaption)

    void Init();
    void Setup(MissionPtr mission);
    void PlayOpenAnim(std::function<void()> ended) { Play("open", std::move(ended)); }
    void PlayTargetAnim(std::function<void()> ended) { Play("target", std::move(ended)); }

    const MissionPtr& Homework() const { return homework; }

private:
    void Play(const char* trigger, std::function<void()> ended);
    void OnAnimEvent(int32_t id);

    MissionPtr homework;
    std::function<void()> animCallback;
};

}  // namespace Ivra::Scenes::Map::Mission::Pannel
