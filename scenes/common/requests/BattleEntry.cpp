// The way into a battle.

#include "api/battle/BattleEntry.h"

#include "api/user/User.h"
#include "battle/dialogs/QuizUtil.h"
#include "battle/view/BonusThemeCollection.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/BuildTime.h"
#include "data/util/Encrypter.h"
#include "engine/base/Settings.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "multiplay/session/MultiplayManager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/push/Recovery.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/common/requests/EntryRules.h"
#include "scenes/common/requests/Shortage.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common {

using Setting::PrefsManager;
using Tutorial::TutorialManager;
using Util::Context;
using Util::IDataRepository;
using EntryAnswer = std::shared_ptr<Http::Battle::BattleEntryResponse>;
using TextTable = ZLKIT::Text::Manager;

namespace {

// `closed` is called without a test, so it must not be empty; the refusals below pass tellCaller,
// which is always set.
void OpenDialog(const std::string& message, Dialog::Button button, std::function<void()> closed) {
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(
                             "", message, [closed = std::move(closed)](int32_t) { closed(); }, Dialog::Size::Medium,
                             false, false, Dialog::Buttons{std::move(button)}));
}

void ReturnToHub() {
    Context::data().SaveMapStatus = IDataRepository::MAP_STATUS::TOP;
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", nullptr, nullptr, {}, true);
}

// Says why the battle can't be entered, and what can be done about it. `tellCaller` is called once in any case.
void ShowRefusal(int32_t code, const std::string& message, const std::function<void()>& tellCaller) {
    using Dialog::Button;
    // Each branch hands tellCaller on to the dialog it opens instead of calling it here, so the
    // caller hears of the refusal only after the player has dealt with it.
    switch (code) {
        case ResCode::NOT_ENOUGH_CARD_NUM:
            // No quest is needed here, because Tell reads it only for the luck message.
            return EntryRules::Tell(EntryError::LessDeckCard, nullptr, tellCaller);
        case ResCode::QUEST_LUK_NOT_ENOUGH: {
            const auto& battle = Context::data().selectedBattleData;
            // Without a selected battle the quest is null, and Tell then shows 0 as the luck
            // required.
            return EntryRules::Tell(EntryError::LuckMax, battle ? battle->questData.get() : nullptr, tellCaller);
        }
        case ResCode::QUEST_START_ERROR:
            return OpenDialog(TextTable::GetText("quest_timeover_msg"), Button::Close(), tellCaller);
        case ResCode::QUEST_START_CANNOT_TERM:
        case ResCode::BATTLE_START_ERROR: {
            // Same text as for QUEST_START_ERROR, but this button also leads back to the hub.
            Button toHub = Button::Close();
            toHub.onClick = &ReturnToHub;
            return OpenDialog(TextTable::GetText("quest_timeover_msg"), std::move(toHub), tellCaller);
        }
        case ResCode::USER_STAMINA_LESS:
        case ResCode::USER_MAX_STAMINA_LESS:
            return Shortage::OpenStaminaShortage(code, message, tellCaller);
        case ResCode::USER_STAMINA_LESS_HAVE_AP_ITEM:
        case ResCode::USER_STAMINA_LESS_HAVE_CP:
            return Shortage::OpenStaminaRecovery(tellCaller);
        default:
            // The server's own message is preferred; the general text stands in only when that is
            // empty.
            OpenDialog(message.empty() ? TextTable::GetText("common_connect_failed") : message, Button::Close(),
                       tellCaller);
    }
}

// From here an interrupted battle goes on. The text is the server's own, and only the server's key opens it.
void Store(const Http::Battle::BattleEntryResponse& answer, int32_t questId, bool isMulti) {
    using Keys = PrefsManager::BattleResume;
    // Replaced at each entry, since every answer has its own key or none. Without a key the
    // encrypter is null, and an empty text is stored below as the entry data.
    Context::encrypter = answer.enc_key ? std::make_shared<Util::Encrypter>(*answer.enc_key) : nullptr;
    // The old entry goes first and the new one is written last, so that the old data never stand
    // beside the new quest number. Writing to the device with Flush is left to the callers.
    Engine::Settings::Delete(Keys::ENTRY_DATA);
    PrefsManager::SetString(Keys::BATTLE_RESUME_VERSION, BuildTime::BUILD_VERSION);
    PrefsManager::SetInt(Keys::QUEST_ID, questId);
    PrefsManager::SetBool("is_multi", isMulti);
    PrefsManager::SetString(Keys::ENTRY_DATA,
                            Context::encrypter ? Context::encrypter->Encrypt(answer.json_response) : "");
}

void TakeOverStamina(const Http::Battle::BattleEntryResponse& answer) {
    const auto& user = Context::data().user;
    // An answer without stamina leaves the known value as it is.
    if (user && answer.ap_info) user->ap_info = answer.ap_info;
}

// What both ways into a battle bring.
void FillBattle(BattleData& battle, const Http::Battle::BattleEntryResponse& answer) {
    battle.items = answer.items;
    battle.enemyItems = answer.enemy_items;
    battle.SetUseWaves(answer.use_wave);
    battle.FoundWeaksIds = answer.found_weaks_ids;
    battle.startScenario = answer.start_scenario;
}

std::vector<std::string> QuizFiles(const std::string& voice) {
    std::vector<std::string> names = Battle::Quiz::QuizUtil::GetAllQuestionsImageName();
    // The voice file is optional; an empty name would otherwise end up in the download list.
    if (!voice.empty()) names.push_back(voice);
    return names;
}

}  // namespace

// Sends the entry together with the current numbers of active rooms and users. The answer comes
// later, so the lambda keeps copies of the entry and the callback, and passes both to
// CallbackRequestBattleEntry, which does the rest.
void Connect::RequestBattleEntry(const EntryData& entry, EntryCallback callback, bool retry, bool no_cmn_dlg) {
    const auto request = Http::Battle::BattleEntryRequest::Create(
        entry.quest_id, entry.deck_no, entry.is_multi, entry.room_id, entry.resume,
        MultiplayManager::Instance().GetTotalActiveRooms(), MultiplayManager::Instance().GetTotalActiveUsers(),
        entry.disconnect, entry.odds_type, entry.h3_index);
    const auto answered = [entry, callback = std::move(callback)](const EntryAnswer& answer, int32_t code,
                                                                  const std::string& message) {
        CallbackRequestBattleEntry(answer, code, message, entry, callback);
    };
    IVKT::Common::Connect::Request(request, answered, retry, no_cmn_dlg);
}

// Handles the answer in a fixed order: leave the room if the entry failed, then either tell the
// refusal or take the data over, and only then inform the caller. That way the caller finds the
// data store already filled.
void Connect::CallbackRequestBattleEntry(const EntryAnswer& answer, int32_t res_code, const std::string& message,
                                         const EntryData& entry, const EntryCallback& callback) {
    // Captures by value, which copies even the parameters passed by reference. A dialog or a
    // download may call this long after the function has returned.
    const auto tellCaller = [=] {
        if (callback) callback(answer, res_code, message);
    };
    // Depends on the code alone and comes before the test of the answer, so that a refused player
    // doesn't stay in the room.
    if (entry.is_multi && res_code != 0) IVKT::Common::ConnectServices::current.leaveMultiplayRoom();
    if (!answer) return ShowRefusal(res_code, message, tellCaller);

    TakeOver(*answer, entry);
    const auto battle = Context::data().selectedBattleData;
    // Other battles call back at once. A quiz first fetches its pictures and voice, and the
    // callback waits for the download.
    if (!battle || !battle->IsQuiz()) return tellCaller();
    Util::SceneResourceContainer::DownloadNotExistAsset(QuizFiles(answer->quiz_voice_filename), tellCaller);
}

// Called on the normal way in only. RequestBattleEntryFromBattle leaves these fields of the battle
// as they were.
void Connect::FillExtras(BattleData& battle, const Http::Battle::BattleEntryResponse& answer) {
    battle.extraEncountQuestId = answer.intrution_id;
    battle.extraEncountBanner = answer.intrution_banner;
    battle.extraEncountEffect = answer.intrusion_effect;
    battle.extraEncountEndTs = answer.intrusion_term_end_ts;
    battle.BattlePassBonusThemeCollection =
        std::make_shared<Battle::BattlePass::BonusThemeCollection>(answer.battle_pass_bonus_list);
}

void Connect::TakeOver(const Http::Battle::BattleEntryResponse& answer, const EntryData& entry) {
    IDataRepository& store = Context::data();
    // The entry is put into the settings first; the Flush further down then writes it out together
    // with the other changes made here.
    Store(answer, entry.quest_id, entry.is_multi);
    // RequestCard erases its own mark once the cards have arrived, so a mark in this set stands
    // for data still to be fetched, here the map's.
    store.requestInformation.insert(IDataRepository::REQUEST::MAP_REQUEST);
    store.SetLastUsedDeckNo(store.selectedDeckNo());
    if (const auto battle = store.selectedBattleData) {
        FillBattle(*battle, answer);
        FillExtras(*battle, answer);
        battle->InitQuiz(&answer, static_cast<float>(answer.quiz_time_limit));
        // The same battle data may have been taken up again before.
        battle->IsRestartTime = 0;
    }
    // Replaced only when the answer brings a tutorial state; otherwise the user keeps the one he
    // has.
    if (store.user && answer.tutorial) store.user->tutorial = answer.tutorial;
    Engine::Settings::Flush();

    // Until the main tutorial is complete, the stamina in the answer is ignored and no push is
    // planned.
    if (TutorialManager::IsTutorialMainComplete()) {
        TakeOverStamina(answer);
        // PlanStaminaPush takes no argument, so the new stamina has to be in the store before it
        // is called.
        PlanStaminaPush();
    }
    if (const auto progress = store.getEventProgress()) progress->SetIsEventRecord(progress->isEvent());
}

// A shorter way than RequestBattleEntry: it fills the battle with the common data only, and
// neither sets up a quiz, adds extras nor plans a push. It also shows no refusal and doesn't leave
// the room, as the callback gets the code and message to act on.
void Connect::RequestBattleEntryFromBattle(int32_t quest_id, int32_t deck_no, bool is_multi, int64_t room_id,
                                           bool resume, bool disconnect, int32_t odds_type, int64_t h3_index,
                                           EntryCallback callback, bool retry, bool no_cmn_dlg) {
    const auto request = Http::Battle::BattleEntryRequest::Create(
        quest_id, deck_no, is_multi, room_id, resume, MultiplayManager::Instance().GetTotalActiveRooms(),
        MultiplayManager::Instance().GetTotalActiveUsers(), disconnect, odds_type, h3_index);
    const auto answered = [quest_id, is_multi, callback = std::move(callback)](const EntryAnswer& answer, int32_t code,
                                                                               const std::string& message) {
        if (answer) {
            IDataRepository& store = Context::data();
            Store(*answer, quest_id, is_multi);
            // Comes after Store, which has put the new answer's key in Context::encrypter, and
            // before Flush, so that its changes are written out along with the entry.
            store.resumeData().SealAnew();
            Engine::Settings::Flush();
            store.requestInformation.insert(IDataRepository::REQUEST::MAP_REQUEST);
            store.SetLastUsedDeckNo(store.selectedDeckNo());
            // The selected battle may be missing; the entry is then still stored for resuming, and
            // only the battle's fields are skipped.
            if (store.selectedBattleData) FillBattle(*store.selectedBattleData, *answer);
            if (TutorialManager::IsTutorialMainComplete()) TakeOverStamina(*answer);
        }
        // Runs after a refusal too, with a null answer and nothing stored.
        if (callback) callback(answer, code, message);
    };
    IVKT::Common::Connect::Request(request, answered, retry, no_cmn_dlg);
}

}  // namespace Ivra::Scenes::Common
