#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/result/StepControl.h"
#include "scenes/result/battle_pass/BreakDown.h"
#include "scenes/result/battle_pass/Progress.h"
#include "scenes/result/battle_pass/RankSequence.h"

// The overlay "Result.BattlePass": the points that a battle has earned for the battle pass, what they are made of, and
// the ranks that they reach. The first tap ends the counting, the next one closes, by way of the new rank and its
// rewards if there is one.
namespace Ivra::Scenes::Result::BattlePass {

namespace Dialog = Common::Dialog;

class View : public Dialog::View {
public:
    // How many of today's points the player has.
    struct UpperLimit {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Text> label, todayPointLimit, upperLimitNothingText;
        RECORD(UpperLimit, root, label, todayPointLimit, upperLimitNothingText)
    };

    Engine::Ref<Engine::Text> currentGetPoint;
    UpperLimit upperLimit;
    Engine::Ref<Engine::Image> logoImage;
    Engine::Ref<RankSequenceView> rankSequenceView;
    Engine::Ref<PointBreakDownView> breakDownView;
    Engine::Ref<BattlePassProgressView> battleProgressView;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnNext;
    DERIVED_RECORD(View, Dialog::View, currentGetPoint, upperLimit, logoImage, rankSequenceView, breakDownView,
                   battleProgressView, btnNext)

    using Dialog::View::Setup;
    void Setup(const Model& model);

private:
    void SetupLogoImage(const Model& model);
    void ShowUpperLimit(const BattlePassResultInfo& info);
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

}  // namespace Ivra::Scenes::Result::BattlePass
