#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>

#include "assets/sound/SePlayer.h"
#include "assets/sound/SoundResource.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/minigame/tapping/Model.h"
#include "scenes/minigame/tapping/ResultControl.h"
#include "scenes/minigame/tapping/View.h"

namespace Ivra::Scenes::MiniGame::Tapping {

// Chooses the sound of each tap that counts, so that a row of them makes a rhythm. At most three sound at once.
class HitSeManager {
public:
    void Play();

private:
    std::string GetSeName() const;

    int32_t count = 0;  // sounds so far
    std::deque<SePlayer::Playback> _playbacks;
    double prevTime = 0;
};

// Runs a play: lights the buttons, counts the taps, and lets the clock run from the first one on.
class Control : public Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void OnBack() override {}
    void OnOverrideDestroy() override;

protected:
    void OnFrame() override;

private:
    Model& Play() const { return Own<Model>(); }
    Engine::Routine Download();
    void ActivateRandomButton();
    void OnTap(const MashingButton& button);
    void OnCount(int32_t count);
    void OnLeftSeconds(float seconds);
    void FinishGame();
    Engine::Routine DelayRestoreBgm();
    static void RestoreBgm();

    ResultControl::Transition transition = ResultControl::Transition::Close;
    std::unique_ptr<ResultControl> result;
    bool effectShowed = false;
    std::shared_ptr<IVKT::Sound::SoundResource> btlSe, ownSe;
    Util::SceneResourceContainer assets;
    HitSeManager hitSeManager;

    static inline std::string s_prevBgm;  // that played before the first play
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::MiniGame::Tapping

namespace Ivra::Scenes::MiniGame::Hundred::Game {
struct Model : Tapping::Model {
    Model() : Tapping::Model(Tapping::kHundred) {}
};
using Tapping::Control, Tapping::Scene;
}  // namespace Ivra::Scenes::MiniGame::Hundred::Game

namespace Ivra::Scenes::MiniGame::Mash::Game {
struct Model : Tapping::Model {
    Model() : Tapping::Model(Tapping::kMash) {}
};
using Tapping::Control, Tapping::Scene;
}  // namespace Ivra::Scenes::MiniGame::Mash::Game
