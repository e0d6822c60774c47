#pragma once

#include <memory>
#include <vector>

#include "data/store/model/BattlePassData.h"
#include "data/store/model/BattlePassResultInfo.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"

// The overlay "Result.BattlePass": the points that a battle has earned for the battle pass, what they are made of, and
// the ranks that they reach. The first tap ends the counting, the next one closes, by way of the new rank and its
// rewards if there is one.
namespace Ivra::Scenes::Result::BattlePass {

namespace Dialog = Common::Dialog;
using RankPtr = Common::BattlePass::RankCalculator::Rank;

class Model : public Dialog::Model {
public:
    void Initialize(const Argument& argument);

    RankPtr RankAt(int32_t points) const { return ranks->GetRank(points); }
    RankPtr CurrentRank() const { return RankAt(info->CurrentTotalPoint()); }
    bool IsRankUp() const { return ranks->IsRankUp(info->BeforeTotalPoint(), info->CurrentTotalPoint()); }
    bool IsRankMax() const { return ranks->IsMaxRank(CurrentRank()); }

    std::function<void()> onClosed;
    std::shared_ptr<BattlePassResultInfo> info;
    std::shared_ptr<Common::BattlePass::BattlePassEventData> event;
    std::unique_ptr<Common::BattlePass::RankCalculator> ranks;
};

// A part of the points: what for, and how many.
class BonusCell : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtTask, txtCount, txtPoint;
    Engine::Ref<Engine::SceneObject> incompleteOverlay, upperLimit;
    RECORD(BonusCell, txtTask, txtCount, txtPoint, incompleteOverlay, upperLimit)

    void Show(const Http::BattlePass::BattlePassBonusResult& result);
};

// The gauge towards the next rank, which the points fill.
class BattlePassProgressView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> rankText, rankUpText, textNextRequirePoint;
    Engine::Ref<Engine::Transform> gauge, rewards;
    RECORD(BattlePassProgressView, rankText, rankUpText, textNextRequirePoint, gauge, rewards)

    void Setup(const Model& model);
    bool IsNeedAnimation() const { return isCounting; }
    void SkipProgressAnimation();

private:
    Engine::Routine Count();
    Engine::Routine PlayGaugeSound();
    void ShowPoints(int32_t points);
    void ShowRewards();

    const Model* model = nullptr;
    RankPtr shownRank;
    int32_t shownPoints = 0;
    bool isCounting = false;
};

class View : public Dialog::View {
public:
    std::function<void()> onClick;

    Engine::Ref<Engine::Text> currentGetPoint, todayPointLimit, makeWordCount, questDifficultyRate;
    Engine::Ref<Engine::Image> logoImage;
    Engine::Ref<Engine::Transform> bonuses;
    Engine::TemplateOf<BonusCell> bonusCell;
    Engine::Ref<BattlePassProgressView> battleProgressView;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    DERIVED_RECORD(View, Dialog::View, currentGetPoint, todayPointLimit, makeWordCount, questDifficultyRate, logoImage,
                   bonuses, bonusCell, battleProgressView, btnNext)

    using Dialog::View::Setup;
    void Setup(const Model& model);

private:
    static std::string TodayText(const BattlePassResultInfo& info);
};

class Control : public StepControl {
public:
    void OnStart() override;
    void OnBack() override;
    void OnOverrideDestroy() override;

private:
    Engine::Routine ShowNews();

    bool isLeaving_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

// The scene "Result.BattlePass.RankUp": a rank that the player has reached.
namespace RankUp {

struct Argument : Engine::Boxed {
    RankPtr rank;
    bool isMax = false;  // there is none above it
    std::function<void()> closed;
};

class Model : public Dialog::Model {
public:
    RankPtr rank;
    bool isMax = false;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> rankText, specialName, caption;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    DERIVED_RECORD(View, Dialog::View, rankText, specialName, caption, btnNext)

    using Dialog::View::Setup;
    void Setup(const Rank& rank, bool isMax);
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

}  // namespace RankUp
}  // namespace Ivra::Scenes::Result::BattlePass
