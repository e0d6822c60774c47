#include "tests/battle/flow/BattleTable.h"

#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <memory>
#include <random>

#include "api/battle/BattleEntry.h"
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/Tables.h"
#include "api/user/User.h"
#include "assets/sound/SoundResource.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/flow/Scene.h"
#include "battle/hand/Word.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/store/MasterTables.h"
#include "data/util/Encrypter.h"
#include "data/util/IvraCommon.h"
#include "data/util/Random.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/base/Settings.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Time.h"
#include "framework/core/scene/Manager.h"
#include "framework/core/scene/SceneClass.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"
#include "words/logic/WordLogic.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

namespace {

const std::vector<int32_t> kStarterDeck = {2010003, 2010004, 2010005, 2010007, 2010008, 2010009,
                                           2010010, 2010012, 2010020, 2010021, 2010024, 2010039};

// The application's objects, as far as a battle needs them.
constexpr const char* kApplication = R"({
  "name": "application",
  "children": [
    { "name": "texts", "components": { "ZLKIT.Text.Initializer": { "initialText": "Ja/boot_text", "customTag": ["cus"] } } },
    { "name": "time", "components": { "ZLKIT.Common.Time.Manager": {} } },
    { "name": "touch", "components": { "ZLKIT.Touch.Manager": {} } },
    {
      "name": "camera", "tag": "MainCamera", "position": [0, 0, -100],
      "components": { "Camera": { "isOrthographic": true, "orthographicSize": 568 } }
    },
    { "name": "ui", "components": { "ZLKIT.GUI.Initializer": { "cam": "/camera" } } },
    { "name": "scenes", "components": { "ZLKIT.Scene.Manager": {} } }
  ]
})";

// What follows a battle; here nothing does.
struct LastScene final : ZLKIT::Scene::Base {};

void AddLastScene(const char* id) {
    const std::string name = std::string("Ivra.Scenes.") + id + ".Scene";
    if (!ZLKIT::Scene::SceneClass::Find(name)) {
        ZLKIT::Scene::SceneClass::Add({name, [] { return std::make_shared<LastScene>(); }});
    }
}

std::string SceneName() {
    const auto& scene = ZLKIT::Scene::Manager::CurrentScene();
    return scene && scene->state == ZLKIT::Scene::Base::State::Play ? scene->sceneId.name : "";
}

const std::string kFolder = "battle-";  // and the number of the process

// Battles save themselves at every step, which costs little in memory. Containers may have next to none there.
std::filesystem::path FoldersPlace() {
    constexpr uintmax_t kEnough = 1'000'000'000;
    const std::filesystem::path memory = "/dev/shm";
    const bool isThere = std::filesystem::exists(memory) && std::filesystem::space(memory).capacity > kEnough;
    return isThere ? memory : std::filesystem::temp_directory_path();
}

// Programs that were stopped have left theirs, which would fill the memory.
void RemoveAbandonedFolders() {
    std::error_code isGone;  // another program may be doing the same
    for (const auto& entry : std::filesystem::directory_iterator(FoldersPlace(), isGone)) {
        const std::string name = entry.path().filename();
        const pid_t process = name.starts_with(kFolder) ? std::atoi(name.c_str() + kFolder.size()) : 0;
        if (process > 0 && kill(process, 0) < 0 && errno == ESRCH) std::filesystem::remove_all(entry, isGone);
    }
}

}  // namespace

std::filesystem::path BattleTable::FolderOf(int32_t process) {
    return FoldersPlace() / (kFolder + std::to_string(process));
}

BattleTable::BattleTable() {
    folder_ = FolderOf(getpid());
    RemoveAbandonedFolders();
    std::filesystem::remove_all(folder_);  // of an earlier process of the same number
    Engine::Files::SetRoot(folder_);
    Engine::Files::SetContentFolder(SOURCE_DIR "/content");
    Engine::Settings::Reload();
    for (const char* id : {"Rest", "Result", "Battle.Continue"}) AddLastScene(id);
    Engine::Template::Parse(kApplication, "application")->Instantiate();
    Step();
    ZLKIT::Scene::Manager::Initialize("Ivra.Scenes", nullptr);
    LoadDictionary();
    LoadStore();
    ZLKIT::Scene::Manager::BootScene("Rest");
    RunUntil([] { return SceneName() == "Rest"; });
}

BattleTable::~BattleTable() {
    Engine::Runtime::Instance().Shutdown();
    Util::Context::DeleteRepository();
    Engine::Files::SetRoot({});
    Engine::Files::SetContentFolder({});
    Engine::Settings::Reload();
    std::filesystem::remove_all(folder_);
}

// It lies on the device, and the server has no newer one.
void BattleTable::LoadDictionary() {
    using namespace Util::WordDictionary;
    static WordDictionaryManager manager;
    WordDictionaryServices& services = WordDictionaryServices::current;
    services.manager = []() -> WordDictionaryManager& { return manager; };
    services.routineHost = [] { return WordLogic::Instance(); };
    services.requestDictionaryList = [](const auto& answer) { answer({.isSuccess = true, .dictionary_list = {}}); };
    services.showErrorDialog = [](auto...) {};
    services.forgetSession = [] {};
    std::filesystem::create_directories(WordDictionaryManager::GetFilePath().parent_path());
    std::filesystem::copy(BINARY_DIR "/content/dictionary", WordDictionaryManager::GetFilePath());
}

void BattleTable::LoadStore() {
    Util::IDataRepository& store = Util::Context::data();
    for (const Http::MasterTable& table : Http::MasterTables()) {
        const auto rows = Engine::Files::ReadWhole(std::string(SOURCE_DIR "/content/master/") + table.key + ".json");
        if (rows) Util::LoadMasterTable(store, table.key, *rows);
    }
    auto user = std::make_shared<Http::User::UserInfo>();
    user->user_id = 1;
    store.UpdateUser(user);

    GiveDeck(kStarterDeck);
    store.SetSelectedDeckNo(1);
}

void BattleTable::GiveDeck(const std::vector<int32_t>& baseIds, int32_t level) {
    Util::IDataRepository& store = Util::Context::data();
    auto deck = std::make_shared<Http::Card::Deck>();
    deck->deck_no = 1;
    for (const int32_t id : baseIds) {
        const auto row = store.GetCardBase(id);
        auto card = std::make_shared<Http::Card::CardInfo>();
        card->base_id = card->current_base_id = id;
        card->card_id = static_cast<int32_t>(std::ssize(deck->cards)) + 1;
        card->lv = level;
        card->luk = 1;
        card->hp = Common::CardData::LvUpHp(level, *row);
        card->atk = Common::CardData::LvUpAtk(level, *row);
        deck->cards.push_back(std::move(card));
    }
    store.UpdateUserCardDataList(deck->cards);
    store.UpdateDeckData(deck);
}

void BattleTable::Step() {
    Engine::Resources::FinishLoading();
    Engine::Runtime::Instance().Step(frameSeconds);
    IVKT::Sound::SoundResource::Update();  // the battle waits for its sounds, which stay silent here
}

bool BattleTable::RunUntil(const std::function<bool()>& holds, double patience) {
    const double end = Engine::Time::UnscaledNow() + patience;
    while (!holds()) {
        if (Engine::Time::UnscaledNow() > end) return false;
        Step();
    }
    return true;
}

Control* BattleTable::control() const {
    const auto scene = std::dynamic_pointer_cast<Scene>(ZLKIT::Scene::Manager::CurrentScene());
    return scene ? scene->control_.Get() : nullptr;
}

void BattleTable::Begin(int32_t questId, uint32_t seed) {
    questId_ = questId;
    Util::IvraCommon::DeleteBattlePrefs();
    Util::Context::encrypter = std::make_shared<Util::Encrypter>("battle");
    NewBattle();
    // The battle seeds its dice from the clock before it first throws them.
    Util::Random::InitState(-1, false);
    ZLKIT::Scene::Manager::ChangeScene("Battle");
    RunUntil([] { return Util::Random::MultiSeed() != -1; });
    Util::Random::InitState(static_cast<int32_t>(seed & 0x7FFFFFFF), true);
}

void BattleTable::NewBattle() const {
    Util::IDataRepository& store = Util::Context::data();
    store.selectedBattleData = std::make_shared<Common::BattleData>(store.GetQuestData(questId_));
    if (isQuiz) SetQuestions(*store.selectedBattleData);
}

void BattleTable::SetQuestions(Common::BattleData& battle) {
    Http::Battle::BattleEntryResponse entry;
    for (const auto& wave : battle.waveDatas()) {
        auto info = std::make_shared<Http::Battle::QuizInfo>();
        info->wave_id = wave->master->uniq_id;
        for (const int32_t word : {50500162, 40500246, 20500030}) {
            auto quiz = std::make_shared<Http::Battle::QuizBase>();
            quiz->quiz_id = quiz->answer_word_id = word;
            quiz->question = "雨の日に、頭の上でひらく花はなに？";
            info->quiz_list.push_back(quiz);
        }
        entry.quiz_info_list.push_back(info);
    }
    battle.InitQuiz(&entry, 60);
}

bool BattleTable::IsOver() { return SceneName() == "Result" || SceneName() == "Battle.Continue"; }

bool BattleTable::RunToInput() {
    const auto isInput = [] { return GameManager::Instance() && GameManager::Instance()->IsInputTerm(); };
    return RunUntil([&] { return IsOver() || isInput(); }) && !IsOver();
}

std::vector<int32_t> BattleTable::FreeSlots() {
    std::vector<int32_t> slots;
    for (const Word* word : Game().Words()) {
        if (word->index < Game().wordManager->wordLength && word->IsEmpty()) slots.push_back(word->index);
    }
    return slots;
}

void BattleTable::Place(int32_t hand, int32_t slot) {
    SlotRow().OnClickWord(slot);
    Game().OnSetCard(hand);
}

std::string BattleTable::HitPoints() {
    std::string text = std::to_string(Party().Hp().Hp());
    for (const Enemy* enemy : Enemies().AliveEnemies()) text += "," + std::to_string(enemy->Hp().Hp());
    return text;
}

BattleTable::Outcome BattleTable::Play(int32_t questId, uint32_t seed, bool isRandom) {
    Begin(questId, seed);
    return PlayOn(seed, isRandom);
}

BattleTable::Outcome BattleTable::PlayOn(uint32_t seed, bool isRandom, int32_t lastTurn) {
    std::mt19937 dice(seed);
    const auto pick = [&](size_t count) { return isRandom ? static_cast<int32_t>(dice() % count) : 0; };
    Outcome outcome;
    const double start = Engine::Time::UnscaledNow();
    while (RunToInput()) {
        if (const int32_t turn = Game().TotalElapsedTurn; turn != outcome.turns) {
            if (turn > lastTurn) break;
            outcome.turns = turn;
            outcome.log += "\n" + std::to_string(turn) + ": " + HitPoints();
        }
        const auto slots = FreeSlots();
        if (slots.empty()) break;
        const int32_t slot = slots[pick(slots.size())], hand = pick(CardManager::SingleHands);
        outcome.log += " " + std::to_string(hand) + ">" + std::to_string(slot);
        Place(hand, slot);
        if (isRandom && dice() % 25 == 0) {
            for (uint32_t frames = dice() % 300; frames > 0 && !IsOver(); --frames) Step();
            if (IsOver()) break;
            Kill();
            if (!Engine::Settings::GetString("ResultData").empty()) {
                outcome.end = Outcome::End::Won;
                return outcome;
            }
            outcome.log += " killed";
            Resume();
            continue;
        }
        if (!RunUntil([] { return IsOver() || !GameManager::Instance()->IsInputTerm(); })) break;
    }
    if (IsOver()) {
        const auto result = Util::Context::data().resultBattleData;
        outcome.end = result && result->result == 1 ? Outcome::End::Won : Outcome::End::Lost;
    } else {
        const Control* open = control();
        outcome.state = open ? "state " + std::to_string(static_cast<int32_t>(open->CurrentState())) : SceneName();
    }
    outcome.seconds = Engine::Time::UnscaledNow() - start;
    return outcome;
}

// What had not reached the disk is lost.
void BattleTable::Kill() {
    ZLKIT::Scene::Manager::ChangeSceneNoReturn("Rest");
    RunUntil([] { return SceneName() == "Rest"; });
    Engine::Settings::Reload();
    Util::Context::data().resumeData().Initialize();
}

void BattleTable::Resume() {
    Util::Context::data().resumeData().RestorePrefs();
    NewBattle();
    ZLKIT::Scene::Manager::ChangeScene("Battle");
}

}  // namespace Ivra::Scenes::Battle
