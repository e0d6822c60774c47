#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/ScrollView.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"
#include "scenes/result/reward/Cells.h"
#include "scenes/result/reward/DropCard.h"

// The overlay "Result.Reward": all that a battle has brought, in barrels that open; new characters introduce themselves
// afterwards, one by one.
namespace Ivra::Scenes::Result::Reward {

using Rewards = std::vector<Reward>;

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Argument> argument;

    // Adds up what is the same thing for the same reason. What other players' faces brought stays apart, at the end.
    static Rewards AggregateSameReward(const Rewards& items);
    // The lucky rewards of each player.
    static std::vector<Rewards> GroupByPlayer(const Rewards& bonusRewardItems);
};

class View : public Common::Dialog::View {
public:
    static constexpr size_t MaxPlayers = 4;

    std::function<void()> onClickNext;

    Engine::Ref<Engine::ScrollView> rewardScroll;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    Engine::Ref<Engine::Transform> trans;  // where the rows stand
    Engine::Ref<Engine::SceneObject> txtBtnNext, txtBtnClose;
    Engine::Ref<Engine::Transform> rewardDetailWindowParentRect;
    std::array<Engine::Ref<BonusRewardLayoutView>, MaxPlayers> bonusRewardLayouts;
    float _rewardDetailPositionUp = 120;
    DERIVED_RECORD(View, Common::Dialog::View, rewardScroll, btnNext, trans, txtBtnNext, txtBtnClose,
                   rewardDetailWindowParentRect, bonusRewardLayouts, _rewardDetailPositionUp)

    static View* Create();
    void EnableNextButton(bool enable) { btnNext->EnableButton(enable); }
    void SetButtonStatus(bool isNext);
    void ResetScrollPosition() { rewardScroll->SetVerticalNormalisedPosition(1); }
    RewardDetailView* BuildRewardDetail(Engine::Transform* cell);
    void HideRewardDetail();

    void SetActiveBonusItemLuckCampain(bool isShown);
    void DisableAllBonusRewardLayout();
    void RunBonusItemOpenAnimation();

private:
    std::vector<Engine::Ref<RewardDetailView>> _activeViews;
};

class Control : public StepControl {
public:
    static constexpr size_t RowLength = 5;

    void OnStart() override;
    void Setup() override;
    void OnBack() override;
    void OnOverrideDestroy() override;

private:
    View& RewardsView() const { return *OwnView<View>(); }
    void SetRewardView();
    void ShowRows(const Rewards& rewards);
    void ShowBonusReward(const std::vector<Rewards>& players);
    void AddEmptyNoContinueRewardItem(Rewards& rewards) const;
    void ListenTo(RewardTouch& cell);
    void OnDownRewardItem(const Reward& item, Engine::Transform* cell);
    void SetButtonStatus();
    Engine::Routine RunAnim();
    Engine::Routine CharaAnimation(DropCard dropCard);

    std::vector<Engine::Ref<RewardView>> cells_;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().argument = argument; }
};

}  // namespace Ivra::Scenes::Result::Reward
