#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {
class BgSetData;
}

namespace Ivra::Scenes::Battle {

// The number of the wave that begins, beside how many there are. It plays once and is gone.
class StageProgressView : public Engine::Component {
public:
    void Setup(int32_t wave, int32_t waveMax, bool isLastWave);

protected:
    Engine::Ref<Engine::Text> leftBeforeNumberTxt;
    Engine::Ref<Engine::Text> leftAfterNumberTxt;
    Engine::Ref<Engine::Text> rightNumberTxt;
    Engine::Ref<Engine::Animator> stageProgressAnimator;

public:
    RECORD(StageProgressView, leftBeforeNumberTxt, leftAfterNumberTxt, rightNumberTxt, stageProgressAnimator)
};

// Between the waves: a figure runs along a strip with up to three marks, the wave that begins and its neighbours, while
// the stage moves on to the next area.
class BattleWaveView : public Engine::Component {
public:
    Engine::Routine SetupAsync() { co_await Engine::NextFrame{}; }
    // The wave counts from 0. A resumed battle skips the way there.
    Engine::Routine PlayWaveProgress(int32_t waveIndex, bool isSkip);
    Engine::Routine AppearanceStage(std::shared_ptr<Common::BgSetData> bsd);

protected:
    struct BattleWaveIcon {
        Engine::Ref<Engine::SceneObject> bossAnimRoot, bossIcon, rareBossIcon;
        RECORD(BattleWaveIcon, bossAnimRoot, bossIcon, rareBossIcon)
    };
    static constexpr int32_t MarkNum = 3;

    Engine::Ref<Engine::Transform> stageProgressGo;
    Engine::Ref<Engine::SceneObject> waveGo;
    Engine::Ref<Engine::SceneObject> runIconGo;
    std::array<BattleWaveIcon, MarkNum> waveIcons;
    Engine::Ref<Engine::Animator> animRun;
    Engine::Ref<IVKT::Animation::EventReceiver> runAnimEvent;
    std::array<Engine::Ref<Engine::SceneObject>, MarkNum> WaveRoot;  // the strip of one, two and more waves
    Engine::TemplateOf<StageProgressView> progressPrefab;
    Engine::Ref<Engine::SceneObject> startIconGo, startGradeGo;  // the strip begins here, or earlier
    Engine::Ref<Engine::SceneObject> endIconGo, endGradeGo;

public:
    RECORD(BattleWaveView, stageProgressGo, waveGo, runIconGo, waveIcons, animRun, runAnimEvent, WaveRoot,
           progressPrefab, startIconGo, startGradeGo, endIconGo, endGradeGo)

private:
    void ShowRunner(bool isShown);
    // Answers the mark that stands for the wave.
    int32_t ShowMarks(int32_t waveIndex, int32_t waveNum);

    bool isRunAnimEnd = false;
};

}  // namespace Ivra::Scenes::Battle
