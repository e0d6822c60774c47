/*
 * Runs a tapping game from loading to its result. OnStart shows the view at once, but the buttons
 * get their listeners only in Setup, when Download is through. From then on taps and frames change
 * the model, and its values call back OnCount and OnLeftSeconds, which update the view. A full
 * counter or a clock at zero leads to FinishGame, and the choice made at the result decides in
 * OnOverrideDestroy whether a new play is opened or the old music returns.
 */
#include "scenes/minigame/tapping/Control.h"

#include <algorithm>

#include "assets/sound/BgmPlayer.h"
#include "data/context/TapEffect.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/minigame/Chance.h"

namespace Ivra::Scenes::MiniGame::Tapping {

using IVKT::Sound::SoundResource;
using Transition = ResultControl::Transition;

namespace {

void ShowTaps(TapEffectManager::Type type) {
    if (auto* const taps = TapEffectManager::Instance()) taps->ChangeTapEffect(type);
}

}  // namespace

// The first four sounds are fixed: counts 0 to 3 give "02" to "05". After that even counts draw
// from "06" and "07", odd ones from "08" and "09", so count 4 may give "07" and count 5 "08".
std::string HitSeManager::GetSeName() const {
    constexpr std::array kBeginning{"02", "03", "04", "05"};
    constexpr std::array kEven{"06", "07"}, kOdd{"08", "09"};
    const auto hit = static_cast<size_t>(count);
    if (hit < kBeginning.size()) return std::string("se_hundred_hit_") + kBeginning[hit];
    return std::string("se_hundred_hit_") + (hit % 2 == 0 ? kEven : kOdd)[static_cast<size_t>(DrawBelow(2))];
}

void HitSeManager::Play() {
    constexpr size_t kMost = 3;
    constexpr double kFirstLasts = 0.4;  // seconds that the first sound has for itself
    const double now = Engine::Time::Now();
    // Only the second sound can be held back. A tap 0.3 seconds after the first is silent and
    // leaves `count` at 1, while one after 0.5 seconds plays "03". Later the oldest of three
    // sounds is stopped to make room.
    if (count == 1) {
        if (_playbacks.front() && _playbacks.front()->IsValid() && now - prevTime < kFirstLasts) return;
    } else if (_playbacks.size() >= kMost) {
        if (_playbacks.front()) _playbacks.front()->Stop();
        _playbacks.pop_front();
    }
    prevTime = now;
    _playbacks.push_back(SePlayer::Play(GetSeName()));
    ++count;
}

void Control::OnStart() {
    if (view_) return;
    View* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/MiniGame/Hundred/mash_game_hundred");
    view_ = view;
    view->Setup();
    view->SetCounter(Play().Counter.Value(), Play().MaxCount());
    view->SetLeftSeconds(Play().LeftSeconds.Value());
    StartRoutine(Download());
    ShowTaps(TapEffectManager::Type::Sparkle);
}

// What can't be had is done without.
Engine::Routine Control::Download() {
    const Rules& rules = Play().rules;
    const std::string music = rules.music, sounds = rules.soundSheet;
    std::vector<std::string> files{music + ".acb", music + ".awb", rules.climaxEffect};
    if (!sounds.empty()) files.push_back(sounds + ".acb");
    const auto isDownloaded = std::make_shared<bool>(false);
    Util::SceneResourceContainer::DownloadNotExistAsset(files, [isDownloaded] { *isDownloaded = true; });
    btlSe = SoundResource::Request(SePlayer::SHEET_NAMES[SePlayer::BTL]);
    while (!*isDownloaded || !btlSe->IsDone()) co_await Engine::NextFrame{};
    // Requested only now, because its sheet is among the files just downloaded. It may be null,
    // unlike `btlSe`, so the wait below tests it.
    ownSe = SoundResource::Request(sounds);
    co_await assets.LoadAbObject(rules.climaxEffect, {});
    while (ownSe && !ownSe->IsDone()) co_await Engine::NextFrame{};
    Setup();
}

void Control::Setup() {
    // Must be read before the game's own music starts. A name that is still there comes from an
    // earlier play and is kept, or a replay would take the game's music for the one to restore.
    if (s_prevBgm.empty()) s_prevBgm = BgmPlayer::CurrentBgmName();
    BgmPlayer::Play(Play().rules.music);
    View& view = *OwnView<View>();
    view.InstantiateAssets(assets, Play().rules.climaxEffect);
    Play().Counter.Subscribe([this](int32_t count) { OnCount(count); });
    Play().LeftSeconds.Subscribe([this](float seconds) { OnLeftSeconds(seconds); });
    Play().IsDoubleMode.Subscribe([&view](bool) { view.SetDoubleMode(); });
    view.startView->SetActive(true);
    for (const auto& button : view.mashingButtons) {
        button->onTap.AddListener(this, [this](const MashingButton& tapped) { OnTap(tapped); });
        // Each defeated button lights the next, so the chain needs the one call below to begin.
        button->onDefeat.AddListener(this, [this] { ActivateRandomButton(); });
    }
    ActivateRandomButton();
}

void Control::ActivateRandomButton() {
    const auto& buttons = OwnView<View>()->mashingButtons;
    // The draw covers all buttons, so the same one may light up twice in a row. There must be at
    // least one.
    buttons[static_cast<size_t>(DrawBelow(buttons.size()))]->Activate(Play().DrawNewCounter());
}

void Control::OnTap(const MashingButton& button) {
    Model& play = Play();
    if (play.IsEnd.Value()) return;
    // The order of the tests counts: after the end a tap does nothing, and under suspicion even a
    // lit button brings the penalty instead of a point.
    if (play.IsCheatingSuspicion) {
        play.Penalty();
        OwnView<View>()->PlayMinusEffect();
        return;
    }
    if (!button.IsLit()) return play.TapWrongButton();
    if (play.rules.endsWhenFull) {
        constexpr float kQuiet = 0.5f;  // beside the game's own sounds
        SePlayer::Play(SePlayer::SHEET_NAMES[SePlayer::SIM], static_cast<int>(Sound::SIM::SE_MASHGAME_HIT_02), kQuiet);
        hitSeManager.Play();
    } else {
        SePlayer::Play(play.IsDoubleMode.Value() ? Sound::SIM::SE_MASHGAME_HIT_02 : Sound::SIM::SE_MASHGAME_HIT_01);
    }
    play.Countup();
    if (play.rules.endsWhenFull && play.Counter.Value() >= play.MaxCount()) FinishGame();
}

void Control::OnCount(int32_t count) {
    // The first call starts the clock and takes the start view away; later ones only show the
    // count.
    if (!std::exchange(Play().IsStart, true)) {
        Play().EnableTimeUpdate = true;
        OwnView<View>()->startView->SetActive(false);
    }
    OwnView<View>()->SetCounter(count, Play().MaxCount());
}

void Control::OnLeftSeconds(float seconds) {
    const Rules& rules = Play().rules;
    OwnView<View>()->SetLeftSeconds(seconds);
    // OnLeftSeconds comes again and again below the limit, so the flag lets the effect start just
    // once.
    if (seconds < rules.climaxSeconds && !std::exchange(effectShowed, true)) {
        StartRoutine(OwnView<View>()->PlayDoubleModeEffect());
    }
    if (seconds < rules.doubleSeconds) Play().IsDoubleMode.SetValue(true);
}

void Control::OnFrame() {
    Dialog::Control::OnFrame();
    if (!Play().EnableTimeUpdate) return;
    // Never below zero: with 0.01 seconds left and a frame of 0.016 the clock shows 0, and the
    // game ends in this same frame.
    Play().LeftSeconds.SetValue(std::max(Play().LeftSeconds.Value() - Engine::Time::Delta(), 0.f));
    if (Play().LeftSeconds.Value() <= 0) FinishGame();
}

void Control::FinishGame() {
    // Stops the clock first, so that OnFrame can't finish a game a second time when the last tap
    // has already ended it.
    Play().EnableTimeUpdate = false;
    if (Play().rules.endsWhenFull) {
        SePlayer::Play("se_hundred_end");
    } else {
        SePlayer::Play(Sound::SIM::SE_MASHGAME_END);
        BgmPlayer::Stop();
        StartRoutine(DelayRestoreBgm());
    }
    Play().IsEnd.SetValue(true);
    Play().CalcResult();
    ShowTaps(TapEffectManager::Type::Basic);
    OwnView<View>()->Finish();
    result = std::make_unique<ResultControl>(*this, Play(), [this](Transition how) {
        transition = how;
        // Closing and playing again both close the view; `transition` tells OnOverrideDestroy
        // which it was. Only Gacha leaves by a change of scene.
        if (how != Transition::Gacha) return view_->Close(0);
        IVKT::Scene::SceneBase::ChangeSceneTransition("GachaList", {}, nullptr, {}, true);
    });
    result->ShowResult(OwnView<View>()->resultRoot);
}

Engine::Routine Control::DelayRestoreBgm() {
    co_await Engine::Seconds{1.5f};
    RestoreBgm();
}

void Control::RestoreBgm() {
    // The name is emptied as it is used, so when the delayed call has restored the music, the one
    // at closing does nothing.
    if (!s_prevBgm.empty()) BgmPlayer::Play(std::exchange(s_prevBgm, ""));
}

void Control::OnOverrideDestroy() {
    Play().Destroy();
    Dialog::Control::OnOverrideDestroy();
    BgmPlayer::ResetVolume();  // the climax may have been cut short
    // Leaves before RestoreBgm, so that a name still kept passes on to the next play.
    if (transition == Transition::Reload) {
        const Rules& rules = Play().rules;
        return ZLKIT::Scene::Manager::AddScene(rules.scene, std::make_shared<Argument>(Play().Info, rules.playTime));
    }
    ShowTaps(TapEffectManager::Type::Basic);
    RestoreBgm();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().Initialize(*argument);
}

}  // namespace Ivra::Scenes::MiniGame::Tapping

// Both scenes share this Control and Scene; their models differ in the rules they are built with.
REGISTER_SCENE(Ivra::Scenes::MiniGame::Hundred::Game)
REGISTER_SCENE(Ivra::Scenes::MiniGame::Mash::Game)
