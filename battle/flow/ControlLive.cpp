// Battles that are played to a piece of music and won when it has ended. Most of their states are the usual ones.

#include <algorithm>

#include "assets/sound/BgmPlayer.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/flow/Control.h"
#include "battle/flow/Reply.h"
#include "battle/flow/Room.h"
#include "battle/hand/LiveSetData.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "engine/frame/Time.h"
#include "framework/net/json/Records.h"

namespace Ivra::Scenes::Battle {

void Control::TurnStartLive_Init() { TurnStart_Init(); }
void Control::TurnStartLive_Proc() { TurnStart_Proc(); }
void Control::TurnStartLive_Term() { TurnStart_Term(); }

void Control::PlayerLive_Init() {
    SaveSnapshot(GetState(State::Player));
    Enemies().EnableChangeTarget = false;
    UiView().ActivePlayerWindow(true);
    CheckDisconnectAction();
    turnPlaces_ = OpenSlots() + ActiveCount;
    BeginState();
}

void Control::PlayerLive_Proc() { Player_Proc(); }

void Control::PlayerLive_Term() {
    ActiveCount = 0;
    if (auto* timer = Game().battleUIManager->TimerController.Get()) timer->StopTimer();
    view_->foreView->CloseDetailWindow();
    SlotRow().ClearGhosts();
    if (IsEndBgmPlayers()) Game().IsWin = true;
    SetMode(IsEndBgmPlayers() ? State::BattleEnd : State::CheckWord);
}

void Control::PlayerAttackLive_Init() { PlayerAttack_Init(); }
void Control::PlayerAttackLive_Proc() { PlayerAttack_Proc(); }
void Control::PlayerAttackLive_Term() { PlayerAttack_Term(); }

void Control::TurnEndLive_Init() { TurnEnd_Init(); }

void Control::TurnEndLive_Proc() {
    if (isDisconnectActionChecking) return;
    CheckDisconnectAction();
    if (phaseStep_ == end)
        EndState();
    else if (phaseStep_ == start)
        StartRoutine(ProcTurnEnd_Live());
}

Engine::Routine Control::ProcTurnEnd_Live() {
    const Phase phase(*this);
    for (const Word* word : Game().Words()) {
        while (word && !word->wordChara->isPlayEnd) co_await Engine::NextFrame{};
    }
    ClearAttackers();
    Room::SyncCheckConnect(GameManager::BattleSyncIndex::TurnEnd);
    CheckEndBgm();  // the others hear of it before all meet, and so decide alike
    co_await StartSyncWaitTurnEnd_Live();
    InitWord();
    co_await Enemies().Salvage({});
    phase.Go(end);
}

void Control::TurnEndLive_Term() {
    if (!Game().isSoloDeck) Game().cardManager->AssistCardEnable(false);
    if (!Party().IsAlive()) {
        SetModeDirect(State::BattleEnd);
        return;
    }
    if (IsEndBgmPlayers()) {
        SetMode(State::WaveEnd);
    } else {
        ReleaseUnusedAssets();
        SetMode(State::TurnStart);
    }
    AdvanceActivePlayer();
}

// Only music that has played can end. Where none comes, the battle ends after the time of a short piece.
bool Control::IsEndBgm() {
    const bool isPlaying =
        BgmPlayer::IsPlaying() && BgmPlayer::CurrentBgmName() == GetBossBgmName(repository->GetBgSetData().get());
    hasBgmPlayed_ |= isPlaying;
    if (hasBgmPlayed_) return !isPlaying;
    if (silentSince_ < 0) silentSince_ = Engine::Time::UnscaledNow();
    return Engine::Time::UnscaledNow() - silentSince_ > SilentSeconds;
}

bool Control::IsEndBgmPlayers() {
    return std::ranges::all_of(Party().Players(),
                               [](const Battle::Player* player) { return player->IsDisconnected || player->IsEndBgm; });
}

bool Control::CheckEndBgm() {
    if (IsEndBgmPlayers()) return true;
    Battle::Player& player = *Party().LocalPlayer();
    if (player.IsEndBgm || !IsEndBgm()) return false;
    player.IsEndBgm = true;
    repository->BattleLogRepository().CheckLengthMergeZero(Game().TotalElapsedTurn);
    Room::SendEndBgm(player.orderIndex);
    return false;
}

// The show that the quest's place asks for; a battle does without one that isn't there.
Engine::Routine Control::ProcLiveAssetLoad() {
    using Engine::TextAsset;
    const auto bgSet = repository->GetBgSetData();
    if (!bgSet || bgSet->master->live_set.empty()) co_return;
    TextAsset text;
    co_await Util::AbResourceHelper::LoadAssetBundle(
        bgSet->master->live_set + ".asset", false,
        [&text](const auto& bundle) { text = Util::Ab::Manager::LoadAsset<TextAsset>(bundle); }, {});
    if (!text) co_return;
    const auto effects = std::make_shared<LiveSetData>();
    ZLKIT::Common::Json::Reader reader(*text);
    ZLKIT::Common::Json::RecordReader(reader, ZLKIT::Common::Json::RecordReader::Null::IsNoValue)
        .ReadValue(effects.get(), Engine::TypeOf<LiveSetData>());
    if (reader.IsError) co_return;

    Reply isDownloaded;
    Util::SceneResourceContainer::DownloadNotExistAsset(effects->UseAssetList(), isDownloaded.Callback());
    co_await isDownloaded.Wait();
    co_await Game().battleResources->LoadSoundResource(effects->CueName());
    Game().liveSetData = effects;
}

}  // namespace Ivra::Scenes::Battle
