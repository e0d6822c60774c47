#pragma once

#include <map>
#include <memory>
#include <string>

// The sounds of story scenes, played by the game's own players.
namespace Ivra::NovelExtension {

class ISoundPlayable {
public:
    virtual ~ISoundPlayable() = default;
    virtual void Play(const std::string& sound, float fadeInTime) = 0;
    virtual void Stop(float fadeTime) = 0;
};

// By groups: "Bgm" and "Se". Whatever is asked of another one is passed over.
class CustomSoundManagerSystem {
public:
    CustomSoundManagerSystem();
    void Play(const std::string& groupName, const std::string& sound, float fadeInTime);
    void Stop(const std::string& groupName, float fadeTime);

private:
    std::map<std::string, std::unique_ptr<ISoundPlayable>> _soundPlayables;
};

}  // namespace Ivra::NovelExtension
