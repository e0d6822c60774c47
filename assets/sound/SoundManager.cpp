#include "assets/sound/SoundManager.h"

#include <algorithm>
#include <map>
#include <nlohmann/json.hpp>
#include <set>

#include "assets/sound/Players.h"
#include "assets/sound/SoundResource.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "engine/frame/Time.h"
#include "framework/core/state/Verbose.h"

namespace ZLKIT::Audio::Sound {

struct Verbose : Common::Verbose<Verbose> {};

}  // namespace ZLKIT::Audio::Sound

namespace IVKT::Sound {

using ZLKIT::Audio::Mixer;
using ZLKIT::Audio::Sound::CueSheet;
using AudioManager = ZLKIT::Audio::Manager;
namespace Players = ZLKIT::Audio::Sound;

namespace {

constexpr const char* kResidentSheets[] = {"common"};

std::map<std::string, SoundManager::CueInfo> cueInfoList;  // by the cue's name

constexpr Category kCategories[] = {Category::BGM, Category::SE, Category::VOICE};

struct CategoryVolume {
    float Current = 1, Target = 1;
    float Transition = 0;  // change per second
};
CategoryVolume volumes[std::size(kCategories)];

CategoryVolume& VolumeOf(Category category) { return volumes[static_cast<size_t>(category)]; }

void Apply(Category category) { Mixer::SetVolume(static_cast<Mixer::Category>(category), VolumeOf(category).Current); }

bool IsResident(const std::string& sheet) {
    return std::find(std::begin(kResidentSheets), std::end(kResidentSheets), sheet) != std::end(kResidentSheets);
}

float StoredVolume(const char* key) {
    if (!Engine::Settings::Has(key)) Engine::Settings::SetFloat(key, 1);
    return Engine::Settings::GetFloat(key, 1);
}

template <class Player>
void SetStoredVolume(const char* key, float volume) {
    Player::SetMasterVolume(volume);
    Engine::Settings::SetFloat(key, volume);
}

// The text resource of the settings names the sound files that were delivered with the client.
std::vector<std::string> ReadBuiltinFiles() {
    const auto text = Engine::Resources::LoadText(SoundManager::SOUND_SETTINGS_PATH);
    if (!text) return {};
    try {
        return nlohmann::json::parse(*text).value("builtin", std::vector<std::string>());
    } catch (const nlohmann::json::exception& error) {
        Engine::Log::Fault(std::string("SoundSettings: ") + error.what());
        return {};
    }
}

void AddResidentSheet(const std::string& name) {
    const std::string bank = name + ".acb", waves = name + ".awb";
    if (!CueSheet::IsBuiltin(bank)) return;
    const std::string wavePath = CueSheet::IsBuiltin(waves) ? CueSheet::BuiltinPath(waves) : "";
    if (AudioManager::AddSheet(name, ZLKIT::Audio::Bank::Open(name, CueSheet::BuiltinPath(bank), wavePath))) {
        SoundManager::AddCueInfo(name);
    }
}

}  // namespace

void SoundManager::Initialize() {
    if (_initialized) return;
    const std::vector<std::string> builtin = ReadBuiltinFiles();
    AudioManager::Initialize({"Ivra.acf", "", "", "ivra_auth_file"});
    ZLKIT::Audio::Sound::Verbose::Enabled = true;
    CueSheet::Initialize(&builtin);

    Players::BGM::Player::Initialize();
    Players::SE::Player::Initialize();
    Players::Voice::Player::Initialize();
    Players::BGM::Player::SetMasterVolume(StoredVolume("VOLUME_BGM"));
    Players::SE::Player::SetMasterVolume(StoredVolume("VOLUME_SE"));
    Players::Voice::Player::SetMasterVolume(StoredVolume("VOLUME_VOICE"));

    for (const char* sheet : kResidentSheets) AddResidentSheet(sheet);
    _initialized = true;
}

Engine::SceneObject* SoundManager::RootObject() { return AudioManager::RootObject.Get(); }

void SoundManager::Update() {
    if (!_initialized) return;
    Mixer::Step(Engine::Time::Delta());
    SoundResource::Update();
    Players::BGM::Player::Update();
    Players::SE::Player::Update();
    Players::Voice::Player::Update();
    UpdateCategory();
}

void SoundManager::Cleanup() {
    if (!_initialized) return;
    std::set<std::string> sheets;
    for (const auto& [cue, info] : cueInfoList) {
        if (!IsResident(info.AcbName)) sheets.insert(info.AcbName);
    }
    for (const std::string& sheet : sheets) {
        RemoveCueInfo(sheet);
        AudioManager::RemoveSheet(sheet);
    }
    SoundResource::Cleanup();
    Players::BGM::Player::Clear();
    Players::SE::Player::Clear();
    Players::Voice::Player::Clear();
    for (const Category category : kCategories) {
        SetCategoryVolume(category, GetCategoryDefaultVolume(category), 0);
    }
}

void SoundManager::AddCueInfo(const std::string& cueSheetName) {
    const auto sheet = AudioManager::GetSheet(cueSheetName);
    if (!sheet) return;
    for (const auto& cue : sheet->bank->Cues()) cueInfoList.insert({cue.name, {cue.name, cueSheetName}});
}

void SoundManager::RemoveCueInfo(const std::string& cueSheetName) {
    std::erase_if(cueInfoList, [&](const auto& entry) { return entry.second.AcbName == cueSheetName; });
}

std::optional<SoundManager::CueInfo> SoundManager::GetCueInfo(const std::string& cueName) {
    const auto found = cueInfoList.find(cueName);
    return found == cueInfoList.end() ? std::nullopt : std::optional(found->second);
}

float SoundManager::GetCategoryDefaultVolume(Category) { return 1; }

float SoundManager::GetCategoryVolume(Category category) { return VolumeOf(category).Current; }

void SoundManager::SetCategoryVolume(Category category, float volume, float fadeTime) {
    CategoryVolume& state = VolumeOf(category);
    state.Target = std::clamp(volume, 0.f, 1.f);
    state.Transition = fadeTime > 0 ? (state.Target - state.Current) / fadeTime : 0;
    if (fadeTime > 0) return;
    state.Current = state.Target;
    Apply(category);
}

void SoundManager::UpdateCategory() {
    const float seconds = Engine::Time::Delta();
    if (seconds <= 0) return;
    for (const Category category : kCategories) {
        CategoryVolume& state = VolumeOf(category);
        if (state.Current == state.Target) continue;
        state.Current += seconds * state.Transition;
        const bool isUpwards = state.Transition > 0;
        if (state.Transition == 0 || (isUpwards ? state.Current > state.Target : state.Current < state.Target)) {
            state.Current = state.Target;
        }
        Apply(category);
    }
}

float SoundManager::Bgm::GetMasterVolume() { return Players::BGM::Player::GetMasterVolume(); }
float SoundManager::Se::GetMasterVolume() { return Players::SE::Player::GetMasterVolume(); }
float SoundManager::Voice::GetMasterVolume() { return Players::Voice::Player::GetMasterVolume(); }
void SoundManager::Bgm::SetMasterVolume(float volume) { SetStoredVolume<Players::BGM::Player>("VOLUME_BGM", volume); }
void SoundManager::Se::SetMasterVolume(float volume) { SetStoredVolume<Players::SE::Player>("VOLUME_SE", volume); }
void SoundManager::Voice::SetMasterVolume(float volume) {
    SetStoredVolume<Players::Voice::Player>("VOLUME_VOICE", volume);
}

}  // namespace IVKT::Sound
