#include "scenes/result/mission/Scene.h"

#include <algorithm>
#include <utility>

#include "api/base/Game.h"
#include "api/master/Quest.h"
#include "api/result/Result.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/items/RewardShow.h"

namespace Ivra::Scenes::Result::Mission {

using Util::Context;

void MissionRowView::Set(const std::string& mission, State state) {
    txtTheme->SetText(mission);
    imgOff->SetActive(state == State::Open);
    imgOn->SetActive(state != State::Open);
    if (state != State::Open) aniClear->SetTrigger(state == State::New ? "entry" : "stay");
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_getstar",
        [](View& view) {
            view.Setup(ZLKIT::Text::Manager::GetText("battle_result_title"), "", nullptr, Common::Dialog::Size::Default,
                       false, Common::Dialog::Buttons());
            SetupButton(*view.closeBtn, "common_next", view.onClickClose);
            view.closeBtn->EnableButton(false);
        },
        "StartingGetStar");
}

void View::SetDropItems(int64_t packId) {
    const auto rewards = Common::DropItemPart::RewardGrouping(Context::data().SeekQuestRewardDataByPackId(packId));
    for (size_t i = 0; i < rewards.size() && i < posTrans.size(); ++i) {
        Common::DropItemPart::Place("Prefabs/Result/get_star_item", *rewards[i],
                                    rewards.size() == 1 ? onePosTran : posTrans[i]);
    }
}

void View::OnAnimetionEvent(int32_t param) {
    constexpr int32_t kOpened = 2;
    if (param != kOpened) return Common::Dialog::View::OnAnimetionEvent(param);
    if (const auto handOut = std::exchange(onPlayDropScene, nullptr)) handOut();
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    using RowState = MissionRowView::State;
    View& view = *OwnView<View>();
    Common::BattleData& battle = *repository->selectedBattleData;
    const auto& missions = battle.MissionDatas();
    for (size_t i = 0; i < View::MissionNum; ++i) {
        view.rows[i]->gameObject->SetActive(i < missions.size());
        if (i >= missions.size()) continue;
        const int32_t status = i < battle.NewMissionClear.size() ? battle.NewMissionClear[i] : 0;
        view.rows[i]->Set(missions[i]->master->mission, status == 1   ? RowState::New
                                                        : status == 2 ? RowState::Done
                                                                      : RowState::Open);
    }
    view.SetDropItems(battle.questData->master->mission_clear_reward_id);
    toHandOut_.assign(battle.missionItems.begin(), battle.missionItems.end());
    constexpr int32_t kCard = Server::Define::Game::PRIZE_TYPE_CHARACTER;
    std::ranges::stable_partition(toHandOut_, [](const auto& item) { return item->type != kCard; });
    view.onPlayDropScene = [this] { HandOutNext(); };
}

void Control::HandOutNext() {
    if (toHandOut_.empty()) return OwnView<View>()->closeBtn->EnableButton(true);
    const auto reward = toHandOut_.front();
    toHandOut_.pop_front();
    Common::RewardShow::Open(*reward, [self = Engine::Ref<Control>(this)] {
        if (self) self->HandOutNext();
    });
}

// Not before the player has seen all.
void Control::OnBack() {
    if (OwnView<View>()->closeBtn->btn->IsInteractable()) OnClickClose();
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().callback) callback();
    DestroyView();
}

}  // namespace Ivra::Scenes::Result::Mission

REGISTER_COMPONENT(Ivra::Scenes::Result::Mission::MissionRowView)
REGISTER_COMPONENT(Ivra::Scenes::Result::Mission::View)
VIEW_TEMPLATE("Prefabs/Result/battle_result_getstar", Ivra::Scenes::Result::Mission::View)
REGISTER_SCENE(Ivra::Scenes::Result::Mission)
