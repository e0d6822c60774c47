#include "tests/play/BattleStage.h"

#include <unistd.h>

#include <cstdlib>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Tables.h"
#include "api/user/User.h"
#include "app/Client.h"
#include "app/PlayScript.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/Control.h"
#include "battle/flow/GameManager.h"
#include "battle/hand/CardManager.h"
#include "battle/hand/Word.h"
#include "battle/row/DispWordController.h"
#include "battle/view/BattleUIManager.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "data/util/StoredPrefs.h"
#include "devtools/gallery/PackedBundles.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Time.h"
#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/Manager.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/map/entry/Model.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"
#include "words/logic/WordManager.h"

using namespace Ivra;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

void GiveMasterData() {
    for (const Http::MasterTable& table : Http::MasterTables()) {
        const auto rows = Engine::Files::ReadWhole(std::filesystem::path(CONTENT_FOLDER) / "master" /
                                                   (std::string(table.key) + ".json"));
        if (rows) Util::LoadMasterTable(Util::Context::data(), table.key, *rows);
    }
}

void GivePlayer() {
    Util::IDataRepository& data = Util::Context::data();
    auto user = std::make_shared<Http::User::UserInfo>();
    user->tutorial = std::make_shared<Http::User::Tutorial>();
    user->tutorial->step = -1;
    data.user = user;
    data.SetSelectedDeckNo(1);
}

}  // namespace

BattleStage::BattleStage(Without)
    : data_(std::filesystem::temp_directory_path() / ("orikotoba-play-" + std::to_string(getpid()))) {
    Scenes::Battle::BattleServices::current.seed = [next = seed_]() mutable { return next++; };
    std::filesystem::remove_all(data_);
    Engine::Files::SetRoot(data_);
    Engine::Settings::Reload();
    Engine::SecretStore::Reload();
}

BattleStage::BattleStage() : BattleStage(Without::Battle) {
    InstallPackedBundles();
    // There is no server, and nobody is to be told.
    Client::Start(CONTENT_FOLDER);
    IVKT::Common::ConnectServices::current.openFailure = [](const auto&) {};
    IVKT::Common::ConnectServices::current.openNotice = [](const auto&) {};
    ZLKIT::Http::Manager::SetServerRoot("sim", "https://localhost:1/");
    ZLKIT::Common::Time::Manager::AddResponseTime(1'700'000'000'000, 0, 0);
    Until([] { return SceneManager::CurrentScene() != nullptr; });

    if (const auto texts = Engine::Resources::LoadText("ab")) ZLKIT::Text::Manager::SetJson(*texts);
    GiveMasterData();
    GivePlayer();
    TakeParty(
        {2010003, 2010004, 2010005, 2010007, 2010008, 2010009, 2010010, 2010012, 2010020, 2010021, 2010024, 2010039});
    // Nobody stops the battle to explain it, whatever a player of this process has wished for.
    Util::StoredPrefsArray::SetInts("SawPopupTypes", {10001, 10002, 10003});
    Util::Context::BtlMsgReplay = false;
    using namespace Util::WordDictionary;
    std::filesystem::create_directories(WordDictionaryManager::GetFilePath());
    std::filesystem::copy(DICTIONARY_FOLDER, WordDictionaryManager::GetFilePath());
    WordDictionaryServices::current.requestDictionaryList = [](const auto& answer) { answer({.isSuccess = true}); };
}

BattleStage::~BattleStage() {
    Engine::Runtime::Instance().Shutdown();
    std::error_code ignored;
    std::filesystem::remove_all(data_, ignored);
}

void BattleStage::TakeParty(const std::vector<int32_t>& baseIds) {
    Util::IDataRepository& data = Util::Context::data();
    auto deck = std::make_shared<Http::Card::Deck>();
    deck->deck_no = 1;
    for (const int32_t baseId : baseIds) {
        const auto row = data.GetCardBase(baseId);
        auto card = std::make_shared<Http::Card::CardInfo>();
        card->base_id = card->current_base_id = baseId;
        card->card_id = baseId;
        card->lv = 1;
        card->luk = 1;
        card->hp = row->hp;
        card->atk = row->atk;
        deck->cards.push_back(std::move(card));
    }
    data.UpdateUserCardDataList(deck->cards);
    data.UpdateDeckData(deck);
}

void BattleStage::Enter(int32_t questId) {
    Util::IDataRepository& data = Util::Context::data();
    data.selectedBattleData = std::make_shared<Scenes::Common::BattleData>(data.GetQuestData(questId));
    SceneManager::ChangeScene("Battle");
}

void BattleStage::OpenSortie(int32_t questId) {
    Util::IDataRepository& data = Util::Context::data();
    const auto quest = data.GetQuestData(questId);
    data.selectedBattleData = std::make_shared<Scenes::Common::BattleData>(quest);
    SceneManager::AddScene("Map.Quest.Entry", std::make_shared<Scenes::Map::Quest::Entry::Argument>(quest));
}

bool BattleStage::Until(const std::function<bool()>& isSo, double seconds) {
    const double start = Engine::Time::UnscaledNow();
    while (!isSo()) {
        if (Engine::Time::UnscaledNow() - start > seconds) return false;
        PlayScript::StepFrame();
    }
    return true;
}

void BattleStage::Wait(double seconds) {
    Until([] { return false; }, seconds);
}

bool BattleStage::IsOwnMove() {
    const auto* const game = Scenes::Battle::GameManager::Instance();
    return game && game->IsInputTerm() && !Scenes::Battle::Control::isGhost;
}

void BattleStage::CloseLesson() {
    if (SceneManager::CurrentScene()->sceneId.name == "Tutorial.Dialog") Engine::EventSystem::Tap("closeBtn");
}

bool BattleStage::PlayToTheEnd(double seconds) {
    const auto hasEnded = [] { return SceneManager::CurrentScene()->sceneId.name.starts_with("Result"); };
    const double start = Engine::Time::UnscaledNow();
    while (!hasEnded() && Engine::Time::UnscaledNow() - start < seconds) {
        CloseLesson();
        if (IsOwnMove()) {
            auto* const game = Scenes::Battle::GameManager::Instance();
            for (int32_t slot = 0; slot < game->wordManager->wordLength; ++slot) {
                if (!game->Words()[slot]->IsEmpty()) continue;
                game->battleUIManager->Word()->OnClickWord(slot);
                game->OnSetCard(0);
                break;
            }
        }
        // At once: an answer from the server may lead on to another scene.
        if (Until(hasEnded, 0.5)) return true;
    }
    return hasEnded();
}

void BattleStage::Drag(Engine::Vector2 from, Engine::Vector2 to) {
    constexpr int kMoves = 6;
    Engine::Input::Press(from);
    for (int step = 1; step <= kMoves; ++step) {
        PlayScript::StepFrame();
        Engine::Input::Move(from + (to - from) * (static_cast<float>(step) / kMoves));
    }
    PlayScript::StepFrame();
    Engine::Input::Release(to);
}

void BattleStage::Drag(const Engine::SceneObject& from, const Engine::SceneObject& to) {
    Drag(Engine::EventSystem::ScreenPoint(from), Engine::EventSystem::ScreenPoint(to));
}

void BattleStage::TakePicture(const std::string& name) {
    if (const char* folder = std::getenv("PLAY_PICTURES"))
        Engine::Screen::SavePicture(std::filesystem::path(folder) / (name + ".png"));
}

int BattleStage::Wish(const char* name, int usual) {
    const char* const value = std::getenv(name);
    return value ? std::atoi(value) : usual;
}
