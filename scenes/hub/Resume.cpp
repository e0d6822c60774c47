// The hub takes up what an interruption has left. Without the server's key for a battle, the server has closed it.

#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "api/master/Quest.h"
#include "api/multigacha/MultiGacha.h"
#include "battle/flow/Connect.h"
#include "battle/flow/ResultArgument.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/BuildTime.h"
#include "data/util/Encrypter.h"
#include "data/util/IvraCommon.h"
#include "data/util/SceneReserver.h"
#include "engine/base/Log.h"
#include "framework/net/json/Records.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/requests/BattleAssets.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/hub/Hub.h"
#include "scenes/lottery_rooms/summon/Argument.h"
#include "scenes/result/amulet/Argument.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::Connection {

using Keys = Setting::PrefsManager::BattleResume;
using Setting::PrefsManager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
namespace Dialog = Common::Dialog;

namespace {

constexpr auto Exists = &Util::SceneManagerExtension::Exists;

void OpenDialog(const char* titleKey, const char* messageKey, Dialog::Buttons buttons, Dialog::Closed closed) {
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
                                                         TextTable::GetText(titleKey), TextTable::GetText(messageKey),
                                                         std::move(closed), Dialog::Size::Medium, std::move(buttons)));
}

}  // namespace

void Control::Restart_Init() {
    if (repository->MultiGachaRepository().IsResumeMultiGachaData()) {
        Util::IvraCommon::DeleteBattlePrefs();
        if (Exists("Gacha.Multi.Summon")) return RestartMultiGacha();
    }
    const bool hasKey = Context::encrypter != nullptr;
    const std::string version = PrefsManager::GetString(Keys::BATTLE_RESUME_VERSION, "");
    const bool isOfThisVersion = version == BuildTime::BUILD_VERSION;
    battle_entry_json = isOfThisVersion ? PrefsManager::GetString(Keys::ENTRY_DATA, "") : "";
    battle_result_json = isOfThisVersion ? PrefsManager::GetString(Keys::RESULT_DATA, "") : "";
    const bool hasData = !battle_entry_json.empty() || !battle_result_json.empty();

    // Amulets may be all that is left of a battle whose result the server has. Without the key for a battle that is
    // stored, too, the server knows nothing of either.
    const bool hasAmulets = !PrefsManager::GetString(Keys::RESULT_AMULET_DATA, "").empty();
    const bool areAmuletsValid = (isOfThisVersion || version.empty()) && (hasKey || !hasData);
    if (hasAmulets && areAmuletsValid && Exists("Result.Amulet")) return RestartAmulet();

    if (!hasData) return hasKey ? BattleRetire() : mode_->set(State::MapEvent);
    // The key may be of another battle, which he has begun on another device.
    const bool isOpen = hasKey && !Context::encrypter->Decrypt(battle_entry_json).empty();
    if (isOpen) return battle_result_json.empty() ? ConfirmBattleRestart() : RebuildWords();
    battle_entry_json.clear();
    OpenDialog("error_quest_data_update_title", "error_quest_data_update_msg", {Dialog::Button::Close()},
               [self = Engine::Ref<Control>(this), hasKey](int32_t) {
                   if (!self) return;
                   hasKey ? self->BattleRetire() : self->mode_->set(State::MapEvent);
               });
}

void Control::RestartMultiGacha() {
    const auto draw = std::make_shared<Gacha::Multi::Summon::Argument>();
    draw->ReturnPlace = "Connection";
    draw->ResumeInfo = repository->MultiGachaRepository().GetResumeInfoData();
    draw->MultiGachaSessionId = draw->ResumeInfo->gacha_session_id;
    draw->MultiGachaLineups = draw->ResumeInfo->lineup_list;
    LeaveTo("Gacha.Multi.Summon", draw);
}

void Control::RestartAmulet() { LeaveTo("Result.Amulet", Result::Amulet::Argument::OfStored()); }

void Control::ConfirmBattleRestart() {
    // The others of a shared battle have gone on without him.
    const char* const message =
        PrefsManager::GetBool("is_multi", false) ? "title_restart_quest_alone_msg" : "title_restart_quest_msg";
    Dialog::Buttons buttons = Dialog::Button::OkCancel();
    buttons[0].text = TextTable::GetText("title_restart_quest_cancel");
    buttons[1].text = TextTable::GetText("title_restart_quest_ok");
    OpenDialog("title_restart_quest_title", message, buttons, [self = Engine::Ref<Control>(this)](int32_t button) {
        if (!self) return;
        switch (button) {
            case -1:
                // Not if the question went with this screen.
                return static_cast<void>(self->StartRoutine(self->AskAgain()));
            case 0:
                return self->BattleRetire();
            case 1:
                return self->RestartBattle();
        }
    });
}

Engine::Routine Control::AskAgain() {
    co_await Engine::NextFrame{};
    ConfirmBattleRestart();
}

std::shared_ptr<Http::Battle::BattleEntryResponse> Control::RestoreEntry() {
    const auto quest = repository->GetQuestData(PrefsManager::GetInt(Keys::QUEST_ID, 0));
    const std::string json = Context::encrypter->Decrypt(battle_entry_json);
    if (!quest || json.empty()) return nullptr;
    std::shared_ptr<Http::Battle::BattleEntryResponse> entry;
    try {
        entry = Http::ReadAnswer<Http::Battle::BattleEntryResponse>(json);
    } catch (const std::exception& error) {
        Engine::Log::Fault(std::string("The stored battle can't be read: ") + error.what());
        return nullptr;
    }
    if (const auto& progress = repository->GetQuestProgress()) progress->ResumeMapPrefs();
    repository->resumeData().RestorePrefs();
    repository->selectedBattleQuestId = quest->master->quest_id;
    const auto battle = repository->selectedBattleData = std::make_shared<Common::BattleData>(quest);
    battle->items = entry->items;
    battle->enemyItems = entry->enemy_items;
    battle->SetUseWaves(entry->use_wave);
    battle->startScenario = entry->start_scenario;  // for one that begins anew, as nothing of it was kept
    battle->FoundWeaksIds = repository->resumeData().data.foundWeaksIds;
    battle->IsRestartTime = ZLKIT::Common::Time::Manager::clientTime();
    battle->InitQuiz(entry.get(), static_cast<float>(entry->quiz_time_limit));
    return entry;
}

// Servers give the time of a battle's beginning in seconds or in milliseconds.
static int64_t InMilliseconds(int64_t time) {
    constexpr int64_t kLatestInSeconds = 100'000'000'000;  // as milliseconds that would be 1973
    return time < kLatestInSeconds ? time * 1000 : time;
}

void Control::RestartBattle() {
    const auto entry = RestoreEntry();
    if (!entry) {
        battle_entry_json.clear();
        return BattleRetire();
    }
    Common::Connect::FillExtras(*repository->selectedBattleData, *entry);
    if (repository->user && entry->tutorial) repository->user->tutorial = entry->tutorial;
    if (entry->battle_entry_ts > 0) {
        // The words count as they were when the battle began.
        auto& dictionaries = Context::GetWordDictionaryManager();
        dictionaries.SetIsSuspendResume(true);
        dictionaries.SetDictinaryTime(InMilliseconds(entry->battle_entry_ts));
    }
    const auto enter = [self = Engine::Ref<Control>(this)] {
        if (!self) return;
        Common::QuestProgress::deleteProgress();
        self->LeaveTo("Battle", {});
    };
    const auto quest = repository->selectedBattleData->questData;
    const auto download = [quest, enter] {
        Util::SceneResourceContainer::DownloadNotExistAsset(Common::BattleAssets(*quest), enter);
    };
    if (!quest->IsSpecialLive()) return download();
    StampDataRepository::RequestFirstStampData(download);
}

// The result shows the words that were formed.
void Control::RebuildWords() {
    WordLogic* const words = repository->WordLogicInstance();
    words->ClearWordMaster();
    words->StartRoutine(words->CreateWordData([self = Engine::Ref<Control>(this)] {
        if (self) self->RestartResult();
    }));
}

void Control::RestartResult() {
    auto result = std::make_shared<Common::ResultData>();
    try {
        ZLKIT::Common::Json::Reader reader(battle_result_json);
        using ZLKIT::Common::Json::RecordReader;
        RecordReader(reader, RecordReader::Null::IsNoValue)
            .ReadValue(result.get(), Engine::TypeOf<Common::ResultData>());
    } catch (const std::exception& error) {
        Engine::Log::Fault(std::string("The stored result can't be read: ") + error.what());
        return BattleRetire();
    }
    if (!RestoreEntry()) return BattleRetire();
    repository->resultBattleData = result;
    Util::SceneResourceContainer::DownloadNotExistAsset(
        Common::BattleAssets(*repository->selectedBattleData->questData),
        [self = Engine::Ref<Control>(this), isWin = result->result > 0] {
            if (!self) return;
            Common::QuestProgress::deleteProgress();
            self->LeaveTo("Result", std::make_shared<Result::Argument>(isWin));
        });
}

void Control::BattleRetire() {
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code, const std::string&) {
        if (!self || code < 0) return;
        // A battle that can't be given up may still be fought to its end.
        const bool canGoOn = !Battle::Connect::IsRetired(answer != nullptr, code) && !self->battle_entry_json.empty();
        if (canGoOn) {
            self->ConfirmBattleRestart();
        } else {
            self->mode_->set(State::MapEvent);
        }
    };
    Battle::Connect::RequestBattleRetire(PrefsManager::GetInt(Keys::QUEST_ID, 0),
                                         PrefsManager::GetBool("is_multi", false), answered, true,
                                         battle_entry_json.empty());
}

}  // namespace Ivra::Scenes::Connection
