#pragma once

#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "api/result/Result.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Result::Exp {

// The levels on the way from one total of experience to another.
class LevelSteps {
public:
    LevelSteps() = default;
    explicit LevelSteps(const std::vector<int32_t>& exp_next);

    using Step = std::pair<int32_t, int32_t>;  // the totals at which the level begins and ends
    const std::vector<Step>& List() const { return steps_; }
    // How full the gauge of a level is with this total, from 0 to 1.
    static float Share(const Step& step, int32_t exp);
    float FirstShare(int32_t exp) const { return steps_.empty() ? 0 : Share(steps_.front(), exp); }

private:
    std::vector<Step> steps_;
};

// A card of the deck on the experience screen: its gauge fills level by level.
class LvUpCardView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> txtNextExp, txtAto;  // what is missing to the next level, and "still"
    Engine::Ref<Engine::SceneObject> IconLvUp;
    Engine::Ref<Engine::Image> expGauge;
    Engine::Ref<Engine::SceneObject> leaderFrameObj;
    Engine::Ref<Engine::Animator> aniLvUp;
    Engine::Ref<Engine::SceneObject> objCardRoot;
    RECORD(LvUpCardView, txtNextExp, txtAto, IconLvUp, expGauge, leaderFrameObj, aniLvUp, objCardRoot)

    static LvUpCardView* Create(Engine::Transform* parent);
    void SetActiveLeaderBadge(bool isActive) { leaderFrameObj->SetActive(isActive); }
    void SetupExp(std::shared_ptr<Common::CardData> card, std::shared_ptr<Http::Result::LevelUp> record);
    // Calls back once, when the gauge stands still.
    void StartAnimExp(std::function<void()> callback);

private:
    Engine::Routine AnimExp(std::function<void()> callback);
    Engine::Routine AnimGauge(float target);
    void ShowLevel(int32_t level);
    bool IsGrown(int32_t level) const;

    Engine::Ref<Common::CharaIconView> charaIconView;
    std::shared_ptr<Common::CardData> card_;
    std::shared_ptr<Http::Result::LevelUp> level_up;
    LevelSteps exp_data_list;
    float gauge_speed = 0.1f;  // a frame
};

}  // namespace Ivra::Scenes::Result::Exp
