// What the members of a quest's room tell each other, and how they enter the battle together:
//
//   host   start; files are there                          SendAll_BattleEntrySequence        to all
//   guest  files are there                                 SendMaster_GuestPlayerBattleEntryReady
//   host   all are ready: enters at the game server, then  SendOthers_BattleEntry
//   guest  enters at the game server, then                 SendMaster_GuestPlayerBattleEntryComplete
//   host   all have entered                                SendAll_BattleStart                to all
//
// Whoever keeps silent on the way is left behind by the host. Whoever has paid gets to his battle, whatever becomes of
// the room.

#include <algorithm>

#include "api/master/Quest.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/EquipData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/resources/StampCache.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/store/repository/StampRepositories.h"
#include "engine/frame/Time.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/requests/BattleAssets.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/map/entry/ApItemDialogTool.h"
#include "scenes/quest_rooms/Connect.h"
#include "scenes/quest_rooms/confirm/Scene.h"
#include "scenes/quest_rooms/room/Scene.h"

namespace Ivra::Scenes::Map::Quest::Multi::Room {

using IVKT::Scene::UI::Indicator;
using Constants = MultiplayManager::Constants;
using Status = MultiplayManager::PlayerStatus;

namespace {

// Seconds. The host decides about silent members, so guests wait longer than he does.
constexpr float kSilenceOfGuests = 30, kSilenceOfHost = 45, kTellInterval = 10, kLongestLoading = 600;

constexpr const char* kStartQuestion = "Map.Quest.Multi.Room.Confirm";

bool IsReady(const MultiplayManager::Members::value_type& seat) {
    return seat.second->status == static_cast<int32_t>(Status::READY);
}

}  // namespace

// Members' own data.

void Control::SendPlayerData() {
    if (const auto me = Me()) room_->SyncPlayerData(*me, true);
}

// Until everybody pays, a member who tells of himself has files that are still coming. Whoever does so for the first
// time when the others are on their way doesn't come along: they would count him in their battle.
void Control::ReceiveSyncPlayerData(const Battle::PlayerReplicationInfo& info) {
    if (IsPutOut(info)) return PutOut(KickType::HostKick);
    if (IsIn(State::BattleEntry) && !room_->IsMemberSpeaking()) return;
    if (!isBattleEntryRequest && entrySeconds_ < kLongestLoading) BearSilence();
    ShowMember(room_->SetPlayerData(info));
}

// Releasing the ready state.

// From now on he isn't ready, also for a start that comes before he says so himself. While the host is asked whether to
// start without those who aren't, nobody else gets it.
void Control::SendMaster_AcceptReleaseBattleReady() {
    if (!IsHost() || IsIn(State::BattleEntry) || IsAskedAboutStart()) return;
    for (const auto& member : room_->PlayerProperties()) {
        if (member->roomUserNo != room_->Speaker()) continue;
        member->status = static_cast<int32_t>(Status::NONE);
        ShowMember(member);
    }
    Call(Constants::TARGET_ALL, "SendAll_ReleaseBattleReady");
}

bool Control::IsAskedAboutStart() {
    using ZLKIT::Scene::Manager;
    const auto isQuestion = [](const auto& scene) { return scene && scene->sceneId.name == kStartQuestion; };
    return isQuestion(Manager::CurrentScene()) || isQuestion(Manager::NextAddScene());
}

void Control::SendAll_ReleaseBattleReady() {
    if (!IsIn(State::BattleReadyRelease) || !room_->IsHostSpeaking()) return;
    isReleaseAsked_ = false;
    mode_->set(State::BattleReadyYet);
}

// The way into the battle.

void Control::OnClickBattleStart() {
    if (std::ranges::all_of(room_->Players(), &IsReady)) return ConfirmItem();
    ZLKIT::Scene::Manager::AddScene(
        kStartQuestion, std::make_shared<Confirm::Argument>([self = Engine::Ref<Control>(this)](int32_t index) {
            if (self && index == 1) self->ConfirmItem();
        }));
}

// Some quests take an item for the stamina.
void Control::ConfirmItem() {
    const auto* quest = Own<Model>().Quest();
    if (!quest || quest->master->ap_item_id < 1) return StartBattleEntry();
    const auto start = [self = Engine::Ref<Control>(this)] {
        if (self) self->StartBattleEntry();
    };
    ApItemDialogTool::DispApItemDialog(*quest, start, {}, true);
}

void Control::StartBattleEntry() {
    if (!IsIn(State::None) || !CheckBattleEntry()) return;
    // Only those who still aren't ready stay behind, and hear why: some got ready while the host was reading.
    if (!std::ranges::all_of(room_->Players(), &IsReady)) Call(Constants::TARGET_OTHERS, "SendAll_BattleEntrySequence");
    for (const auto& member : room_->PlayerProperties()) {
        if (IsReady({member->index, member})) continue;
        room_->Kick(member->index);
        room_->Players().erase(member->index);
    }
    Shown().UpdateDeckView();
    Shown().SetBattleStartButton();
    if (room_->Players().size() > 1) mode_->set(State::BattleEntry);
}

void Control::BattleEntry_Init() {
    if (!CheckBattleEntry()) return;
    Indicator::Start(true);
    BearSilence();
    tellsNext_ = kTellInterval;
    entrySeconds_ = 0;
    isLoading_ = true;
    SetUIEvent(false);
    Shown().StampWindow->Close();
    Shown().EnableBtnStart(false);
    if (IsHost()) room_->RefuseJoin();
    StampDataRepository::RequestFirstStampData([self = Engine::Ref<Control>(this)] {
        if (!self || !self->IsIn(State::BattleEntry)) return;
        self->CheckAssetBattleStart([self] {
            if (self && self->IsIn(State::BattleEntry)) self->OnLoaded();
        });
    });
}

void Control::OnLoaded() {
    isLoading_ = false;
    BearSilence();
    if (!IsHost()) return Call(Constants::TARGET_MASTER, "SendMaster_GuestPlayerBattleEntryReady");
    Call(Constants::TARGET_ALL, "SendAll_BattleEntrySequence");
    readyMembers_.insert(room_->myInfo().roomUserNo);
    StartWhenAllAre(readyMembers_, [this] { RequestBattleEntry(); });
}

void Control::CheckAssetBattleStart(std::function<void()> done) {
    const auto* quest = Own<Model>().Quest();
    std::vector<std::string> names;
    if (quest) names = Common::BattleAssets(*quest);
    const auto add = [&names](const std::vector<std::string>& files) {
        names.insert(names.end(), files.begin(), files.end());
    };
    std::vector<int32_t> stamps = {1000001, 1000002, 1000013, 1000014};  // those that come by themselves
    for (const auto& member : room_->PlayerProperties()) {
        stamps.insert(stamps.end(), member->stamps.begin(), member->stamps.end());
        if (!member->deck) continue;
        if (const auto equipment = repository->GetEquipItemData(member->deck->equipId)) {
            add(equipment->GetUseAssetPathList());
        }
        for (const auto& card : member->deck->cards) {
            if (card) add(card->GetUseAssetPathList(false));
        }
    }
    add(Util::Stamp::StampCache::GetInstance().ConvertAssetBundleNameList(stamps));
    Util::SceneResourceContainer::DownloadNotExistAsset(names, std::move(done));
}

// Goes on once, when each member of the room is among these.
void Control::StartWhenAllAre(const std::set<int32_t>& members, const std::function<void()>& next) {
    for (const auto& [seat, member] : room_->Players()) {
        if (!members.contains(member->roomUserNo)) return;
    }
    next();
}

void Control::SendAll_BattleEntrySequence() {
    const auto me = Me();
    if (!me || IsIn(State::BattleEntry) || !room_->IsHostSpeaking()) return;
    if (me->status != static_cast<int32_t>(Status::READY)) return PutOut(KickType::BattleEntry);
    mode_->set(State::BattleEntry);
}

void Control::SendMaster_GuestPlayerBattleEntryReady() {
    if (!IsHost()) return;
    readyMembers_.insert(room_->Speaker());
    if (!isBattleEntryRequest && IsIn(State::BattleEntry))
        StartWhenAllAre(readyMembers_, [this] { RequestBattleEntry(); });
}

void Control::RequestBattleEntry() {
    const auto* quest = Own<Model>().Quest();
    const auto deck = repository->selectedUserDeck();
    if (!quest || !deck || isBattleEntryRequest) return;
    isBattleEntryRequest = connectingEntryRequest = true;
    if (IsHost()) room_->KickLatecomers();
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        self->connectingEntryRequest = false;
        // The player knows why, and the others have been left.
        if (!answer) return self->Close();
        self->isBattleEntryComplete = true;
        self->BearSilence();
        self->isRoomLost_ ? self->FightAlone() : self->OnEntered();
    };
    Connect::RequestBattleEntry({.quest_id = quest->master->quest_id,
                                 .deck_no = deck->deckNo,
                                 .is_multi = true,
                                 .room_id = room_->roomInfo().roomId,
                                 .h3_index = room_->h3_index},
                                answered);
}

void Control::OnEntered() {
    Indicator::Start(true);
    if (IsHost()) {
        enteredMembers_.insert(room_->myInfo().roomUserNo);
        Call(Constants::TARGET_OTHERS, "SendOthers_BattleEntry");
        return StartWhenAllAre(enteredMembers_, [this] { Call(Constants::TARGET_ALL, "SendAll_BattleStart"); });
    }
    if (const auto& progress = repository->GetQuestProgress()) progress->SetMultiGuest(true);
    if (const auto& battle = repository->selectedBattleData) {
        battle->extraEncountQuestId = 0;  // an intruder comes to the host alone
        battle->extraEncountBanner.clear();
    }
    Call(Constants::TARGET_MASTER, "SendMaster_GuestPlayerBattleEntryComplete");
}

void Control::SendOthers_BattleEntry() {
    if (!room_->IsHostSpeaking()) return;
    if (!IsIn(State::BattleEntry)) return PutOut(KickType::BattleEntry);
    RequestBattleEntry();
}

void Control::SendMaster_GuestPlayerBattleEntryComplete() {
    if (!IsHost() || !IsIn(State::BattleEntry)) return;
    enteredMembers_.insert(room_->Speaker());
    StartWhenAllAre(enteredMembers_, [this] { Call(Constants::TARGET_ALL, "SendAll_BattleStart"); });
}

void Control::SendAll_BattleStart() {
    if (room_->IsHostSpeaking()) StartBattle();
}

void Control::StartBattle() {
    Indicator::Stop(true);
    if (!IsIn(State::BattleEntry) || !isBattleEntryComplete) return;
    isBattleEntryComplete = false;  // once
    errorbattleEntry = -1;
    using Events = EventTracking::TrackName;
    EventTracking::Wrapper::Track(IsHost() ? Events::MULTI_ROOM_OWNER : Events::MULTI_ROOM_GUEST);
    repository->SetSelectedDeckNo(repository->selectedUserDeck()->deckNo);
    scene_->OnNextScene("Battle", nullptr);
}

void Control::FightAlone() {
    LeaveSession();
    StartBattle();
}

// Nobody waits for those who have left. Nor does anybody pay for a common battle that he would fight alone.
void Control::GoOnWithTheRest() {
    if (isBattleEntryComplete) {
        StartWhenAllAre(enteredMembers_, [this] { Call(Constants::TARGET_ALL, "SendAll_BattleStart"); });
    } else if (!isBattleEntryRequest) {
        if (room_->Players().size() < 2) return PutOut(KickType::LeftAlone);
        StartWhenAllAre(readyMembers_, [this] { RequestBattleEntry(); });
    }
}

// The host puts out whom he waits for in vain. False when there is nobody.
bool Control::LeaveSilentBehind() {
    const std::set<int32_t>& heard = isBattleEntryComplete ? enteredMembers_ : readyMembers_;
    bool hasPutOut = false;
    for (const auto& member : room_->PlayerProperties()) {
        if (heard.contains(member->roomUserNo)) continue;
        // Whoever may have paid already isn't told to go back: he fights alone.
        isBattleEntryComplete ? static_cast<void>(room_->Kick(member->index)) : room_->PutOut(*member);
        room_->Players().erase(member->index);
        hasPutOut = true;
    }
    if (!hasPutOut) return false;
    BearSilence();
    GoOnWithTheRest();
    return true;
}

void Control::BearSilence() { errorbattleEntry = IsHost() ? kSilenceOfGuests : kSilenceOfHost; }

// Nobody waits for a lost member or message for long, but for slow downloads: whoever has one says so.
void Control::BattleEntry_Proc() {
    entrySeconds_ += Engine::Time::Delta();
    if (isLoading_) {
        tellsNext_ -= Engine::Time::Delta();
        const auto me = tellsNext_ < 0 ? Me() : nullptr;
        if (!me) return;
        tellsNext_ = kTellInterval;
        return room_->SyncPlayerData(*me, false);
    }
    if (connectingEntryRequest || errorbattleEntry < 0) return;
    errorbattleEntry -= Engine::Time::Delta();
    if (errorbattleEntry >= 0 || (IsHost() && LeaveSilentBehind())) return;
    isBattleEntryComplete ? FightAlone() : Fail(0, ZLKIT::Text::Manager::GetText("multi_room_silent_msg"));
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room
