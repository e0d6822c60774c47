// The player's leader on the home screen, and what he says.

#include "api/master/Card.h"
#include "api/user/User.h"
#include "assets/sound/SoundPlayback.h"
#include "assets/sound/SoundResource.h"
#include "assets/sound/VoicePlayer.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "scenes/home/Home.h"
#include "scenes/startup/downloads/Downloader.h"
#include "widgets/Bone2DModel.h"

namespace Ivra::Scenes::Home {

using Setting::PrefsManager;
using Util::Context;

std::shared_ptr<Common::CardData> Control::Leader() {
    const auto& user = Context::data().user;
    return user ? Context::data().GetLeaderCardData(user->leader_chara_id) : nullptr;
}

namespace {

constexpr int32_t kNeverAsked = -1;

// What showing him alive, and hearing him, needs.
std::vector<std::string> FilesOf(const Common::CardData& card) {
    std::vector<std::string> files = card.GetUseAssetPathList(true);
    for (std::string& picture : Common::Bone2DModel::FilesOf(card.modelId())) files.push_back(std::move(picture));
    return files;
}

void AskForVoices(std::function<void()> answered) {
    using AssetBundle::Downloader::Argument;
    ZLKIT::Scene::Manager::AddScene(
        "AssetBundle.Downloader", std::make_shared<Argument>(std::nullopt, true, false, nullptr, std::move(answered)));
}

}  // namespace

// Then the arrival's events begin.
Engine::Routine Control::LoadVoiceData(std::shared_ptr<Common::CardData> card) {
    if (card->baseId() != currentCardBaseId) {
        currentCardBaseId = card->baseId();
        VoicePlayer::Stop();
        view_->charactorView->StopLipSync();
        view_->charactorView->SetFukidashi("");
        const auto isThere = std::make_shared<bool>(false);
        Util::SceneResourceContainer::DownloadNotExistAsset(FilesOf(*card), [isThere] { *isThere = true; });
        while (!*isThere) co_await Engine::NextFrame{};
        if (PrefsManager::GetInt(PrefsManager::Title::FLG_VOICE_DOWNLOADED, kNeverAsked) == kNeverAsked) {
            *isThere = false;
            AskForVoices([isThere] { *isThere = true; });
            while (!*isThere) co_await Engine::NextFrame{};
        }
        ClearVoiceData();
        serifQueue = card->CreateVoiceQueue();
        if (VoicePlayer::IsDownloaded()) {
            for (const auto& line : serifQueue) {
                if (auto sheet = IVKT::Sound::SoundResource::Request(line.cueSheetName))
                    voiceResources.push_back(sheet);
            }
        }
        for (size_t i = 0; i < voiceResources.size(); ++i) {
            while (!voiceResources[i]->IsDone()) co_await Engine::NextFrame{};
        }
    }
    view_->charactorView->Awaken();
    mode_->set(State::EventManager);
}

void Control::CheckCharaActive() {
    if (!view_) return;
    const auto& front = ZLKIT::Scene::Manager::CurrentScene();
    const bool isInFront = front && front->sceneId.name == "Home";
    if (isInFront == isActiveChara) return;
    isActiveChara = isInFront;
    view_->charactorView->SetBone2dModelActive(isInFront);
}

// One line a tap. After the last one he is silent once, then begins anew.
void Control::OnClickCharaIlluct() {
    CharactorView& character = *view_->charactorView;
    VoicePlayer::Stop();
    character.StopLipSync();
    if (serifQueue.empty()) {
        if (const auto leader = Leader()) serifQueue = leader->CreateVoiceQueue();
        return character.SetFukidashi("");
    }
    const Common::CardData::VoiceMessage line = serifQueue.front();
    serifQueue.pop_front();
    character.SetFukidashi(line.txt);
    const auto voice = VoicePlayer::Play(line.cueSheetName, line.cueId);
    if (voice && voice->IsValid()) character.StartLipSync();
}

}  // namespace Ivra::Scenes::Home
