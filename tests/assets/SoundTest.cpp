/*
 * Drives the effect, music and button players, the sheet loader and the mixer with the
 * repository's real sounds, mostly in simulated time. The fixture advances the engine's runtime
 * and then the sound manager, so fades, loads and endings depend on the steps a test takes.
 * Players, volumes and the time scale are static and outlive a test, which is why the tests and
 * the fixture's destructor put them back. The last two tests go below the players: one mixes
 * streams by hand, the other runs an SDL device in real time.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "assets/sound/AnimSoundPlayer.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/ButtonSE.h"
#include "assets/sound/Players.h"
#include "assets/sound/SePlayer.h"
#include "assets/sound/SoundManager.h"
#include "assets/sound/SoundResource.h"
#include "assets/sound/SoundSinglePlayer.h"
#include "assets/sound/SoundStream.h"
#include "assets/sound/VoicePlayer.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "engine/ui/Button.h"

using namespace Ivra;
using IVKT::Sound::Category;
using IVKT::Sound::SoundManager;
using IVKT::Sound::SoundResource;

namespace {

// Plays the game's own sounds, without a device: they take as long in game time.
class SoundTest : public testing::Test {
protected:
    SoundTest() {
        Engine::Files::SetRoot(folder_);
        Engine::Files::SetContentFolder(SOURCE_DIR "/content");
        SoundManager::Initialize();
        SePlayer::Initialize();
    }
    // Music is stopped with no fade before the clean-up, and one more step follows so that the
    // shared runtime gets a frame before the folder is removed.
    ~SoundTest() override {
        BgmPlayer::Stop(0);
        SoundManager::Cleanup();
        Step(0.1f);
        std::filesystem::remove_all(folder_);
    }

    // One call is one frame, however long. Where work advances by frames, as sheet loading does,
    // two short steps are not the same as one long step.
    static void Step(float seconds) {
        Engine::Runtime::Instance().Step(seconds);
        SoundManager::Update();
    }

private:
    // The process id keeps test runs that go on at the same time out of each other's folder.
    const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("orikotoba-sound-test-" + std::to_string(getpid()));
};

}  // namespace

TEST_F(SoundTest, EffectsEndInGameTimeAndAreSilentAtVolumeZero) {
    const auto sound = SePlayer::Play(Sound::COMMON::SE_DECISION);  // takes 0.55 s
    EXPECT_EQ(sound->Name, "common_3");
    Step(0.5f);
    EXPECT_TRUE(sound->IsValid());
    // Now 0.6 s have passed, more than the effect's 0.55 s, while the 0.5 s before were too few.
    Step(0.1f);
    EXPECT_FALSE(sound->IsValid());

    SePlayer::SetVolume(0);
    // Play still returns a handle when nothing sounds, so callers can ask IsValid without a null
    // check. The same holds for unknown names, a cue id of -1 and a sheet that isn't loaded.
    EXPECT_FALSE(SePlayer::Play(Sound::SIM::GET_ITEM)->IsValid());
    SePlayer::ResetVolume();
    EXPECT_TRUE(SePlayer::Play(Sound::SIM::GET_ITEM)->IsValid());
    EXPECT_TRUE(SePlayer::Play("SE_STAMP")->IsValid());
    EXPECT_FALSE(SePlayer::Play("SE_NOT_THERE")->IsValid());
    EXPECT_FALSE(SePlayer::Play("sim", -1)->IsValid());
    EXPECT_FALSE(SePlayer::Play(Sound::BATTLE::SE_ATTACK)->IsValid()) << "the battle's sheet isn't loaded";
}

// Every cue that the code knows by name must have a sound under the same id.
TEST_F(SoundTest, SheetsHaveTheCuesOfTheEnumerations) {
    const auto expectAll = [](int sheetNumber, const Engine::EnumInfo& cues) {
        const std::string& name = SePlayer::SHEET_NAMES.at(sheetNumber);
        const auto sheet = ZLKIT::Audio::Sound::CueSheet::Load(name, false);
        for (const auto& cue : cues.Members()) {
            if (cue.name == "CUENUM" || cue.name.starts_with("BATTLE_SE")) continue;
            // The lookup goes by number and the name is compared afterwards, so a cue that was
            // renumbered in either place fails here. A failed ASSERT leaves just this lambda, and
            // the next sheets are still checked.
            const auto* found = sheet->GetAcb()->Find(cue.value);
            ASSERT_TRUE(found) << name << " " << cue.name;
            EXPECT_EQ(found->name, cue.name);
        }
        sheet->Release();
    };
    expectAll(SePlayer::CMN, EnumInfoOf(Sound::COMMON{}));
    expectAll(SePlayer::SIM, EnumInfoOf(Sound::SIM{}));
    expectAll(SePlayer::BTL, EnumInfoOf(Sound::BATTLE{}));
    expectAll(SePlayer::VO_SET, EnumInfoOf(Sound::VOICE_SET{}));
    expectAll(SePlayer::VO_CMB, EnumInfoOf(Sound::VOICE_COMBO{}));
    expectAll(SePlayer::SKIL_UNI, EnumInfoOf(Sound::BATTLE_SKILL_UNIQUE{}));
}

TEST_F(SoundTest, SinglePlayerLetsOneEffectSound) {
    SoundSinglePlayer player;
    player.Play("common", 3);
    Step(0.4f);
    // Had this call restarted the effect at 0.4 s, it would sound until 0.95 s and the check at
    // 0.6 s would fail.
    player.Play("common", 3);  // dropped: the first one ends in time
    Step(0.2f);
    EXPECT_FALSE(player.IsPlaying());

    const auto other = SePlayer::Play("common", 3);
    player.Play("common", 3);
    player.OverPlay("common", 3);
    Step(0.1f);
    // The effect started directly through SePlayer is cut off after 0.1 s of its 0.55 s: OverPlay
    // reaches beyond what this player started itself.
    EXPECT_FALSE(other->IsValid());
    EXPECT_TRUE(player.IsPlaying());
}

// Eleven cards that reach a level in one frame made a bang of eleven equal waves.
TEST_F(SoundTest, SoundsThatBeginTogetherAreOneAndLoudSumsAreNotTorn) {
    struct Counter : ZLKIT::Audio::Mixer::Listener {
        int starts = 0;
        void OnStart(const ZLKIT::Audio::PlayingSound&) override { ++starts; }
        void OnSamples(ZLKIT::Audio::Mixer::Category, const std::vector<float>&) override {}
    } counter;
    // The mixer is given a pointer to a local object, so the listener has to be taken away again
    // before the test returns.
    ZLKIT::Audio::Mixer::SetListener(&counter);
    const auto first = SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT),
               second = SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
    EXPECT_TRUE(first->IsValid() && second->IsValid());
    // Both callers get a valid handle, yet the mixer starts one sound. The merging holds for the
    // same moment: 0.1 s later the same cue counts as a new start.
    EXPECT_EQ(counter.starts, 1);
    Step(0.1f);
    SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
    EXPECT_EQ(counter.starts, 2);
    SePlayer::Stop();
    SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
    EXPECT_EQ(counter.starts, 3) << "what was stopped begins anew at once";

    SePlayer::Play("sim", static_cast<int>(Sound::SIM::SE_EVOLVE), 20);
    // Samples are interleaved for two channels at 44100 Hz, so 44100 of them are 22050 frames, or
    // half a second.
    std::vector<float> samples(44100);
    ZLKIT::Audio::Mixer::Mix(samples.data(), static_cast<int>(samples.size() / 2));
    const auto [lowest, highest] = std::minmax_element(samples.begin(), samples.end());
    // The peak must come close to full scale and still stay within -1 to 1, so loud sums are
    // limited rather than merely turned down.
    EXPECT_GT(*highest, 0.9f);
    EXPECT_LE(*highest, 1);
    EXPECT_GE(*lowest, -1);
    ZLKIT::Audio::Mixer::SetListener(nullptr);
}

TEST_F(SoundTest, MusicGoesOnUntilAnotherPieceOrStop) {
    BgmPlayer::Play("bgm_title");
    EXPECT_TRUE(BgmPlayer::IsPlaying());
    EXPECT_EQ(BgmPlayer::CurrentBgmName(), "bgm_title");
    for (int i = 0; i < 100; ++i) Step(1);
    EXPECT_TRUE(BgmPlayer::IsPlaying()) << "music begins again";

    BgmPlayer::Play("bgm_map", 0.5f);
    // The old piece's sheet has to stay loaded while it is still heard. The fade takes 0.5 s, and
    // after eight steps of 0.1 s the sheet is gone.
    EXPECT_TRUE(ZLKIT::Audio::Manager::GetSheet("bgm_title")) << "it fades out";
    for (int i = 0; i < 8; ++i) Step(0.1f);
    EXPECT_FALSE(ZLKIT::Audio::Manager::GetSheet("bgm_title"));
    EXPECT_TRUE(BgmPlayer::IsPlaying());

    // A piece that can't be found leaves the current one playing and its name unchanged.
    BgmPlayer::Play("bgm_not_there");
    EXPECT_EQ(BgmPlayer::CurrentBgmName(), "bgm_map");
    BgmPlayer::Stop(0.2f);
    // The name is cleared at once, although the sound itself takes another 0.2 s to fade out.
    EXPECT_EQ(BgmPlayer::CurrentBgmName(), "");
    for (int i = 0; i < 3; ++i) Step(0.1f);
    EXPECT_FALSE(BgmPlayer::IsPlaying());
}

// The clean-up ends the music behind the player's back.
TEST_F(SoundTest, MusicThatDoesNotPlayIsStartedAgain) {
    BgmPlayer::Play("bgm_title");
    SoundManager::Cleanup();
    EXPECT_FALSE(BgmPlayer::IsPlaying());
    // The same name is asked for again on purpose: a player that compared names alone would take
    // the piece for running and stay silent.
    BgmPlayer::Play("bgm_title");
    EXPECT_TRUE(BgmPlayer::IsPlaying());
}

TEST_F(SoundTest, CategoriesFadeInGameTime) {
    // Volumes above 1 are cut to 1.
    SoundManager::SetCategoryVolume(Category::BGM, 1.5f, 0);
    EXPECT_EQ(BgmPlayer::GetVolume(), 1);
    SoundManager::SetCategoryVolume(Category::BGM, 0, 2);
    Step(1);
    EXPECT_FLOAT_EQ(BgmPlayer::GetVolume(), 0.5f);
    // At scale 0 a step adds no game time, so the fade from 1 to 0 over 2 s stays at the 0.5 it
    // had after one second. The scale is global and must go back to 1.
    Engine::Time::SetScale(0);
    Step(1);
    EXPECT_FLOAT_EQ(BgmPlayer::GetVolume(), 0.5f);
    Engine::Time::SetScale(1);
    Step(1);
    Step(1);
    EXPECT_EQ(BgmPlayer::GetVolume(), 0);
}

TEST_F(SoundTest, MasterVolumesAreStored) {
    SoundManager::Se::SetMasterVolume(0.25f);
    EXPECT_EQ(Engine::Settings::GetFloat("VOLUME_SE"), 0.25f);
    EXPECT_EQ(SoundManager::Se::GetMasterVolume(), 0.25f);
    SoundManager::Se::SetMasterVolume(1);
}

TEST_F(SoundTest, SheetsAreSharedAndLoadedFourAtATime) {
    std::vector<std::shared_ptr<SoundResource>> sheets;
    for (const char* name : {"battle", "voice_set", "voice_combo", "se_pelican", "se_morrow", "se_minigame_hundred"}) {
        sheets.push_back(SoundResource::Request(name));
    }
    // This is a second hold on a sheet that was already requested, not a second load.
    const auto second = SoundResource::Request("battle");
    const auto missing = SoundResource::Request("not_there");
    EXPECT_EQ(SoundResource::Request(""), nullptr);
    const auto countDone = [&] {
        return std::count_if(sheets.begin(), sheets.end(), std::mem_fn(&SoundResource::IsDone));
    };
    Step(0.01f);
    // Requests need a frame before the first four are done, and the other two follow one frame
    // later. A sheet that doesn't exist also ends as done, so whoever waits for it isn't stuck.
    EXPECT_EQ(countDone(), 0);
    Step(0.01f);
    EXPECT_EQ(countDone(), 4);
    Step(0.01f);
    EXPECT_EQ(countDone(), 6);
    EXPECT_TRUE(missing->IsDone());
    EXPECT_TRUE(SePlayer::Play(Sound::BATTLE::SE_ATTACK)->IsValid());

    sheets.front()->Dispose();
    // Disposing twice through one handle must give up one hold. If it counted twice, the sheet
    // would go while the second handle still needs it.
    sheets.front()->Dispose();
    EXPECT_TRUE(SePlayer::Play(Sound::BATTLE::SE_ATTACK)->IsValid()) << "someone else holds it";
    second->Dispose();
    EXPECT_FALSE(SePlayer::Play(Sound::BATTLE::SE_ATTACK)->IsValid());
}

TEST_F(SoundTest, HandlesFromBeforeACleanupEndWithoutHarm) {
    const auto old = SoundResource::Request("battle");
    const auto waiting = SoundResource::Request("voice_set");
    Step(0.01f);
    Step(0.01f);
    // This request gets a single step, one too few to finish, so the clean-up meets it in the
    // middle of loading. It must report done afterwards, or a waiting caller would wait forever.
    const auto loading = SoundResource::Request("voice_combo");
    Step(0.01f);
    SoundManager::Cleanup();
    EXPECT_TRUE(loading->IsDone());
    EXPECT_TRUE(SoundManager::GetCueInfo("SE_DECISION")) << "the common sheet stays";
    EXPECT_FALSE(SoundManager::GetCueInfo("SE_ATTACK"));

    const auto fresh = SoundResource::Request("battle");
    Step(0.01f);
    Step(0.01f);
    // The old handle's hold ended with the clean-up. Disposing it now must not take away the sheet
    // that was loaded anew under the same name.
    old->Dispose();
    EXPECT_TRUE(SePlayer::Play(Sound::BATTLE::SE_ATTACK)->IsValid());
    EXPECT_TRUE(SoundManager::GetCueInfo("SE_ATTACK"));
}

TEST_F(SoundTest, DuckingComesBack) {
    auto ducking = BgmPlayer::TurnDownVolume(0.3f, 1.78f, 0.12f);
    // The coroutine is resumed by hand, so its wait of 1.78 + 0.12 = 1.9 s is read from the yield
    // and not lived through. The second resume starts the way back and ends it.
    ducking.Step();
    EXPECT_NEAR(ducking.LastYield().seconds, 1.9f, 1e-5f);
    // Thirteen steps make 0.13 s, just past the 0.12 s fade, so the volume can be compared
    // exactly.
    for (int i = 0; i < 13; ++i) Step(0.01f);
    EXPECT_EQ(BgmPlayer::GetVolume(), 0.3f);
    EXPECT_FALSE(ducking.Step());
    for (int i = 0; i < 13; ++i) Step(0.01f);
    EXPECT_EQ(BgmPlayer::GetVolume(), 1);
}

TEST_F(SoundTest, ButtonsSoundByTheirSettings) {
    auto* object = Engine::SceneObject::Create("button");
    auto* button = object->AddComponent<Engine::Button>();
    auto* sound = object->AddComponent<IVKT::Sound::Util::ButtonSE>();
    const auto isHeard = [&] {
        // What sounded before is stopped first, so that the answer depends on this click alone.
        ZLKIT::Audio::Sound::SE::Player::GetPlayer()->Stop(false);
        button->onClick.Invoke();
        return ZLKIT::Audio::Sound::SE::Player::GetPlayer()->IsPlaying();
    };
    EXPECT_TRUE(isHeard());
    sound->targetSESound = IVKT::Sound::Util::TargetSESoundType::BATTLE;
    EXPECT_FALSE(isHeard());
    // A sound set explicitly is heard although the target is still BATTLE.
    sound->SetOnClickSound(Sound::SIM::SE_STAMP);
    EXPECT_TRUE(isHeard());
    Engine::SceneObject::Destroy(object);
}

// What goes to the device.
TEST_F(SoundTest, StreamsDecodeFadeAndEnd) {
    const auto bank = ZLKIT::Audio::Bank::Open("common", ZLKIT::Audio::Sound::CueSheet::BuiltinPath("common.acb"), "");
    ASSERT_TRUE(bank);
    const auto make = [&](float speed) {
        auto sound = std::make_shared<ZLKIT::Audio::PlayingSound>();
        sound->cue = *bank->Find(3);
        sound->speed = speed;
        return sound;
    };
    // Mixes so many seconds and tells how loud they are; less than 0 when the sound has ended.
    const auto mix = [](ZLKIT::Audio::SoundStream& stream, float seconds, float volume) {
        // For 0.1 s this is 4410 frames, or 8820 samples. The buffer starts at zero, so the sum
        // holds nothing but this stream.
        std::vector<float> samples(static_cast<size_t>(seconds * 44100) * 2);
        if (!stream.Mix(samples.data(), static_cast<int>(samples.size() / 2), volume)) return -1.f;
        float sum = 0;
        for (const float sample : samples) sum += std::abs(sample);
        return sum / static_cast<float>(samples.size());
    };
    ZLKIT::Audio::SoundStream whole(make(1)), half(make(1)), octave(make(2));
    const float loud = mix(whole, 0.1f, 1);
    EXPECT_GT(loud, 0.001f);
    // Both streams have played the same first 0.1 s, so half the volume must give half the
    // loudness, within one percent.
    EXPECT_NEAR(mix(half, 0.1f, 0.5f), loud / 2, loud / 100);
    EXPECT_GT(mix(octave, 0.2f, 1), 0);
    // At double speed 0.55 s shrink to 0.275 s: the first 0.2 s fit, and the next 0.1 s run past
    // the end. The call that reaches the end already reports it.
    EXPECT_LT(mix(octave, 0.1f, 1), 0) << "an octave higher takes half the time";
    EXPECT_GE(mix(whole, 0.4f, 1), 0);
    EXPECT_LT(mix(whole, 0.1f, 1), 0);

    const auto fading = make(1);
    ZLKIT::Audio::SoundStream faded(fading);
    mix(faded, 0.1f, 1);
    // The fade is set on the shared sound object while its stream is running, and the stream picks
    // it up. Of 0.05 s, 0.04 s pass, and the next 0.02 s go beyond it.
    fading->fadeOut = 0.05f;
    EXPECT_GE(mix(faded, 0.04f, 1), 0);
    EXPECT_LT(mix(faded, 0.02f, 1), 0);
}

// SDL's dummy device takes samples in real time and drops them.
TEST_F(SoundTest, DevicePlaysOnItsOwnThread) {
    // SDL reads the driver's name when audio is opened, so it has to be set before that.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    ASSERT_TRUE(ZLKIT::Audio::Mixer::OpenDevice());
    const auto sound = SePlayer::Play(Sound::COMMON::SE_DECISION);
    BgmPlayer::Play("bgm_title");
    Step(10);
    EXPECT_TRUE(sound->IsValid()) << "game time doesn't matter";
    // The device needs real time, so the loop sleeps between steps. It gives up after 500 rounds,
    // about 5 s, far more than the effect's 0.55 s.
    for (int i = 0; i < 500 && sound->IsValid(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Step(0.01f);
    }
    EXPECT_FALSE(sound->IsValid());
    EXPECT_TRUE(BgmPlayer::IsPlaying());
    ZLKIT::Audio::Mixer::CloseDevice();
    EXPECT_FALSE(BgmPlayer::IsPlaying());
}
