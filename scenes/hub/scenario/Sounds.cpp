/*
 * Passes the sounds of stories on to the game's players. The group's name picks an adapter from a
 * map that the constructor fills, so a further group needs only another adapter there.
 */
#include "scenes/hub/scenario/Sounds.h"

#include <filesystem>

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"

namespace Ivra::NovelExtension {

namespace {

struct BgmPlayAdapter : ISoundPlayable {
    void Play(const std::string& sound, float fadeInTime) override {
        // Folders and the ending are cut off: "bgm/forest.acb" plays as "forest".
        BgmPlayer::Play(std::filesystem::path(sound).stem().string(), fadeInTime);
    }
    void Stop(float fadeTime) override { BgmPlayer::Stop(fadeTime); }
};

// Fade times are dropped here, and the sound's name is passed on as it is, without cutting.
struct SePlayAdapter : ISoundPlayable {
    void Play(const std::string& sound, float) override { SePlayer::Play(sound); }
    void Stop(float) override { SePlayer::Stop(); }
};

}  // namespace

CustomSoundManagerSystem::CustomSoundManagerSystem() {
    _soundPlayables["Bgm"] = std::make_unique<BgmPlayAdapter>();
    _soundPlayables["Se"] = std::make_unique<SePlayAdapter>();
}

void CustomSoundManagerSystem::Play(const std::string& groupName, const std::string& sound, float fadeInTime) {
    if (const auto group = _soundPlayables.find(groupName); group != _soundPlayables.end())
        group->second->Play(sound, fadeInTime);
}

void CustomSoundManagerSystem::Stop(const std::string& groupName, float fadeTime) {
    if (const auto group = _soundPlayables.find(groupName); group != _soundPlayables.end())
        group->second->Stop(fadeTime);
}

}  // namespace Ivra::NovelExtension
