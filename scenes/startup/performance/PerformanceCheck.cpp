/*
 * Averages the frame rate while one effect plays over the staged battle, turns the result into
 * stored graphics options, shows them and moves on. Control passes through Ready (fetch the
 * bundles), Check (count frames), Commit (store), End (result dialog) and Term (change scene). The
 * effect's end, not a timer, closes the measurement. Loading, downloading, the effect and the
 * dialog all answer through callbacks that hold a reference to Control and test it first, since
 * the scene may be gone by then.
 */
#include "scenes/startup/performance/PerformanceCheck.h"

#include <SDL2/SDL_cpuinfo.h>

#include <cmath>

#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Settings.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes::PerformanceCheck {

using Setting::PrefsManager;
using Util::Context;
using Option = PrefsManager::OptionPrefs;

MaskObj* MaskObj::Create() {
    return ZLKIT::GUI::Manager::Create<MaskObj>("Prefabs/Connection/Load_performance_check", nullptr,
                                                "PerformanceCheck", "", ZLKIT::GUI::Layer::System);
}

// Both conditions must hold, so a fast device with little memory is held back. 30 fps with 3000 MB
// gives HIGH, 22 fps with 3000 MB gives NORMAL, 30 fps with 2000 MB gives LOW, and 15 fps gives
// LOWEST whatever the memory. HIGHEST is not returned. The tests run from the strictest down, so
// their order matters.
PerformanceLevel LevelOf(float score, int32_t memory) {
    constexpr float kSmooth = 25, kPlayable = 20;
    if (score >= kSmooth && memory > Control::LIMIT_HIGHEST_MEMORY_IOS) return PerformanceLevel::HIGH;
    if (score >= kPlayable && memory > Control::LIMIT_HIGHEST_MEMORY_IOS) return PerformanceLevel::NORMAL;
    if (score >= kPlayable && memory > Control::LIMIT_MEMORY_IOS) return PerformanceLevel::LOW;
    return PerformanceLevel::LOWEST;
}

// The limits are inclusive here but exclusive in LevelOf: exactly 2560 MB gives resolution 0, yet
// at best the level LOW. The results are the levels that the option dialog offers: 0 normal, -1
// low, -2 lowest.
int32_t ResolutionOf(int32_t memory) {
    if (memory >= Control::LIMIT_HIGHEST_MEMORY_IOS) return 0;
    return memory >= Control::LIMIT_MEMORY_IOS ? -1 : -2;
}

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnStart() {
    // The mask exists as soon as loading begins, while `view_` stays empty until it ends. Testing
    // both keeps a second call from starting another load in between.
    if (view_ || performanceCheckMaskObj) return;
    performanceCheckMaskObj = MaskObj::Create();
    const auto created = [self = Engine::Ref<Control>(this)](Engine::SceneObject* made) {
        if (self) self->OnView(made);
    };
    StartRoutine(ZLKIT::GUI::Manager::CreateAsync(created, "Prefabs/PerformanceCheck/BattleView", nullptr, "Battle"));
}

void Control::OnView(Engine::SceneObject* made) {
    view_ = made ? made->GetComponent<View>() : nullptr;
    // Ready uses the view, so the check begins only once one was found.
    if (view_) mode_->set(State::Ready);
}

void Control::OnOverrideDestroy() {
    if (performanceCheckMaskObj) Engine::SceneObject::Destroy(performanceCheckMaskObj->gameObject);
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
    // Clearing `view_` also stops a download that ends later from staging the battle, because its
    // callback tests the view.
    performanceCheckMaskObj = nullptr;
    view_ = nullptr;
}

// Nothing is drawn or measured until the download has answered, which keeps its duration out of
// the score.
void Control::Ready_Init() {
    Util::SceneResourceContainer::DownloadNotExistAsset(BattleStageView::AssetNames(),
                                                        [self = Engine::Ref<Control>(this)] {
                                                            if (self && self->view_) self->StageBattle();
                                                        });
}

void Control::StageBattle() {
    Context::ApplySafeArea(view_->StretchPanel->transform);
    battleStageView = BattleStageView::Create(view_->stageViewPos->transform, "PerformanceCheck");
    battleStageView->LoadStage(1);
    battleStageView->DisplayEnemies();
    battleStageView->CreateHands(view_->cardPoses);
    // Must come before LoadEffect, which calls its callback at once if there is no effect to wait
    // for. Set afterwards, Check would replace Commit and nothing would end the measurement.
    mode_->set(State::Check);
    objEffSkillCheck = battleStageView->LoadEffect("Effects/eff_skill_check_00", [self = Engine::Ref<Control>(this)] {
        if (self) self->mode_->set(State::Commit);
    });
}

void Control::Check_Init() { total = flame = 0; }

void Control::Check_Proc() {
    // Real time, so a changed game speed does not alter the score.
    const float seconds = Engine::Time::UnscaledDelta();
    // A frame without elapsed time would divide by zero; it is left out of both the sum and the
    // count.
    if (seconds <= 0) return;
    // Builds the mean of the rates, not frames divided by time. Frames of 0.01 s and 0.03 s add
    // 100 and 33.3 and give about 66.7, while two frames in 0.04 s would be 50. The limits in
    // LevelOf are compared with this mean.
    total += 1 / seconds;
    flame += 1;
}

void Control::Commit_Init() {
    // SDL reports the memory in MB, the unit of the limits.
    const int32_t memory = SDL_GetSystemRAM();
    // If the effect ended before a frame was counted, the score is 0 and the level becomes LOWEST.
    const float score = flame > 0 ? total / flame : 0;
    ChangeSIMPerformance(memory);
    ChangeBTLPerformance(score, memory);
    // TutorialStart reads the same flag and then no longer asks its question. It is set after the
    // options and before the flush, so that all of them are written together.
    PrefsManager::SetBool(PrefsManager::Title::FLAG_PERFORMANCE_CHECKED, true);
    Engine::Settings::Flush();
    if (objEffSkillCheck) Engine::SceneObject::Destroy(objEffSkillCheck);
    mode_->set(State::End);
}

void Control::ChangeSIMPerformance(int32_t memory) {
    // The assignment inside the call switches the live value off and passes the same false on to
    // be stored. Map effects are thus off after a check, whatever the device.
    PrefsManager::SetBool(Option::MAP_EFFECTS_OPTION, Context::MapEffects = false);
    PrefsManager::SetInt(Option::RESOLUTION_LEVEL, ResolutionOf(memory));
    Setting::Option::Performance::QualityManager::ResolutionSet();
}

// What is recommended is what the player begins with.
void Control::ChangeBTLPerformance(float score, int32_t memory) {
    // The stored score loses its fraction, but the level is taken from the full value: 24.9 is
    // stored as 24 and, being under 25, cannot reach HIGH.
    PrefsManager::SetInt(Option::PERFOMANCE_SCORE, static_cast<int32_t>(score));
    const PerformanceLevel level = LevelOf(score, memory);
    // Writes one value to four places, the live and the recommended flag and their two keys, so
    // that they cannot differ after a check.
    const auto store = [](bool value, const char* key, const char* recommendedKey, bool& option, bool& recommended) {
        PrefsManager::SetBool(key, option = value);
        PrefsManager::SetBool(recommendedKey, recommended = value);
    };
    // Of the three animations only this one depends on the level; the other two are switched off
    // on every device.
    store(level >= PerformanceLevel::HIGH, Option::ENEMY_ANIM_OPTION, Option::RECOMMEND_ENEMY_ANIM_OPTION,
          Context::EnemyAnimation, Context::RecommendEnemyAnimation);
    store(false, Option::PLAYER_ANIM_OPTION, Option::RECOMMEND_PLAYER_ANIM_OPTION, Context::PlayerAnimation,
          Context::RecommendPlayerAnimation);
    store(false, Option::CUTIN_ANIM_OPTION, Option::RECOMMEND_CUTIN_ANIM_OPTION, Context::CutinAnimation,
          Context::RecommendCutinAnimation);

    Context::StageQuality = Context::RecommendStageQuality = StageQuality::Low;
    Context::EffectQuality = Context::RecommendEffectQuality =
        level >= PerformanceLevel::NORMAL ? EffectQuality::High : EffectQuality::Low;
    const auto number = [](auto quality) { return static_cast<int32_t>(quality); };
    PrefsManager::SetInt(Option::STAGE_QUALITY, number(Context::StageQuality));
    PrefsManager::SetInt(Option::RECOMMEND_STAGE_QUALITY, number(Context::StageQuality));
    PrefsManager::SetInt(Option::EFFECT_QUALITY, number(Context::EffectQuality));
    PrefsManager::SetInt(Option::RECOMMEND_EFFECT_QUALITY, number(Context::EffectQuality));
}

// The next scene waits until the player has closed the result. Which button closed it is ignored.
// An action given by the opener runs before Term, thus before the scene changes.
void Control::End_Init() {
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        if (!self) return;
        if (const auto& next = self->model_->argument->onNextAction) next();
        self->mode_->set(State::Term);
    };
    auto argument = std::make_shared<Common::Dialog::Argument>();
    argument->closed = closed;
    ZLKIT::Scene::Manager::AddScene("PerformanceCheck.PerformanceDialog", argument);
}

void Control::Term_Init() {
    const Argument& argument = *model_->argument;
    // An opener that names no scene gets "Connection".
    IVKT::Scene::SceneBase::ChangeSceneTransition(argument.nextScene.empty() ? "Connection" : argument.nextScene,
                                                  argument.nextSceneArg, nullptr, {}, true);
    // None has no handler of its own, so the control rests while the scenes change.
    mode_->set(State::None);
}

}  // namespace Ivra::Scenes::PerformanceCheck

REGISTER_COMPONENT(Ivra::Scenes::PerformanceCheck::View)
REGISTER_COMPONENT(Ivra::Scenes::PerformanceCheck::MaskObj)
VIEW_TEMPLATE("Prefabs/PerformanceCheck/BattleView", Ivra::Scenes::PerformanceCheck::View)
VIEW_TEMPLATE("Prefabs/Connection/Load_performance_check", Ivra::Scenes::PerformanceCheck::MaskObj)
REGISTER_SCENE(Ivra::Scenes::PerformanceCheck)
