#include "scenes/shell/missions/board/PanelMissionView.h"

#include "api/homework/Homework.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Map::Mission::Pannel {

void PanelMissionView::Init() {
    objPanel->SetActive(false);
    eventReceiver->onEvent = [this](int32_t id) { OnAnimEvent(id); };
}

void PanelMissionView::Setup(MissionPtr mission) {
    homework = std::move(mission);
    objPanel->SetActive(true);
    textCaption->SetText(homework->caption);
    textRewardNum->SetText(RewardCount(*homework));
    Util::ImageResourceManager::LoadFromAB(RewardPicture(*homework), imageReward);
}

void PanelMissionView::Play(const char* trigger, std::function<void()> ended) {
    animCallback = std::move(ended);
    animator->SetTrigger(trigger);
}

void PanelMissionView::OnAnimEvent(int32_t id) {
    constexpr int32_t kIsOpen = 1, kIsTarget = 2;
    if (id == kIsOpen) objPanel->SetActive(false);
    if (id != kIsOpen && id != kIsTarget) return;
    if (const auto callback = std::exchange(animCallback, nullptr)) callback();
}

}  // namespace Ivra::Scenes::Map::Mission::Pannel

REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::Pannel::PanelMissionView)
