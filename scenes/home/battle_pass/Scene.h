#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/home/battle_pass/Track.h"

namespace Ivra::Util {
class IDataRepository;
}

// The scene "Home.BattlePass": how far the player has come in the battle pass that runs now, and what its ranks bring.
// The map menu's button leads here, and one button on to the shop, which sells the second lane of rewards.
namespace Ivra::Scenes::Home::BattlePass {

class Scene;
using EventPtr = std::shared_ptr<Common::BattlePass::BattlePassEventData>;
using DetailPtr = std::shared_ptr<Common::BattlePass::BattlePassDetailData>;

struct Argument : Engine::Boxed {
    Argument(EventPtr eventData, DetailPtr eventDetail)
        : eventData(std::move(eventData)), eventDetail(std::move(eventDetail)) {}

    EventPtr eventData;
    DetailPtr eventDetail;
};

class Model : public IVKT::Scene::ModelBase {
public:
    void Initialize(const Argument& argument);
    // The player has all that there is.
    bool IsCompleted() const { return userRank >= maxRank && eventDetail->IsPaid; }
    RankPtr FindRank(int32_t rank) const;

    EventPtr eventData;
    DetailPtr eventDetail;
    int32_t userRank = 0, maxRank = 0;
    int32_t remainPoint = 0;  // to the next rank
    float rankPointRate = 0;
    std::string userRankName;
};

class View : public IVKT::Scene::ViewBase {
public:
    using Button = Engine::Ref<IVKT::Scene::UI::ButtonCommon>;

    std::function<void()> onClickBackToTop, onClickBuyPass, onClickMission, onClickHelp, onClickBattlePassAd;
    std::function<void(const std::vector<Common::RewardData>&)> onClickMultiReward;

    Engine::Ref<Engine::Text> RankText, EventLimit, PointLimitNumber, NextRankPt;
    Engine::Ref<Engine::Transform> ExpGauge, RewardList;
    Engine::Ref<RewardGaugeView> RewardGauge;
    Engine::Ref<Engine::Image> BgImage, LogoImage, charaIllust;
    Engine::Ref<RewardSnapScrollView> rewardTrack;
    Engine::Ref<Engine::SceneObject> imgMissionClear, CompleteImage;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> buttonBackToTop;
    Button buttonBuyPass, buttonMisson, buttonReset, buttonLastReward;
    Engine::Ref<Engine::Button> buttonHelp;
    RECORD(View, RankText, EventLimit, PointLimitNumber, NextRankPt, ExpGauge, RewardList, RewardGauge, BgImage,
           LogoImage, charaIllust, rewardTrack, imgMissionClear, CompleteImage, buttonBackToTop, buttonBuyPass,
           buttonMisson, buttonReset, buttonLastReward, buttonHelp)

    static View* Create();
    void SetupModel(std::shared_ptr<Model> model);

protected:
    void OnFrame() override;

private:
    void Setup();
    void ShowPoints();
    void SetupRewardScroll();
    void OnClickReward(int32_t rank, bool isPaidLane);

    std::shared_ptr<Model> model_;
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Scene> scene_;
    std::shared_ptr<Model> model_;

    void OnStart();
    void StartControl();
    void OnOverrideDestroy();

private:
    void Setup();
    static void GoShop();

    Engine::Ref<View> view_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { control_->StartControl(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { model_->Initialize(*argument); }
};

// What a tap on a single reward tells.
void ShowReward(const Common::RewardData& reward);

}  // namespace Ivra::Scenes::Home::BattlePass
