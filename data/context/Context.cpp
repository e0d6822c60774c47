/*
 * Runs the start of the application and keeps objects that other code shares. OnSingletonAwake
 * creates the state mode and plugs the context's functions into the dictionary code; OnFrame then
 * drives the mode from Init, which sets up the connection and the scene manager, to Term, which
 * boots the first scene. The data store and the dictionary manager are made on demand and released
 * in OnSingletonDestroy. The remaining functions serve the running game, with sprite lookup, the
 * quit dialog, loading of texts and delayed callbacks.
 */
#include "data/context/Context.h"

#include <SDL2/SDL_events.h>

#include <algorithm>

#include "api/dictionary/Dictionary.h"
#include "assets/requests/AssetManager.h"
#include "data/context/ScreenServices.h"
#include "data/resources/RoutineHostObj.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/Encrypter.h"
#include "data/util/Extensions.h"
#include "engine/assets/Resources.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Window.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/core/state/ProjectVerbose.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/Connection.h"
#include "framework/net/http/Manager.h"
#include "framework/net/json/Data.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/transition/Fade.h"
#include "words/dictionary/WordDictionaryManager.h"
#include "words/dictionary/WordDictionaryServices.h"

namespace Ivra::Util {

using WordDictionary::WordDictionaryManager;
using WordDictionary::WordDictionaryServices;
using ZLKIT::Text::Manager;

namespace {

constexpr const char* kUserAgent = "Jorv Web Client for QRX 2015";

// Both live from their first use to the end of the context.
std::unique_ptr<IDataRepository> repository;
std::unique_ptr<WordDictionaryManager> dictionaries;

void RequestDictionaryList(std::function<void(WordDictionaryServices::ListAnswer)> finished) {
    using namespace Http::Dictionary;
    const auto read = [finished = std::move(finished)](const std::shared_ptr<GetDictionaryListResponse>& answer,
                                                       int32_t, const std::string&) {
        WordDictionaryServices::ListAnswer list;
        list.isSuccess = answer != nullptr;
        // A success without a list leaves dictionary_list unset, which differs from a list that is
        // there but has no entries.
        if (answer && answer->dictionary_list) {
            list.dictionary_list.emplace();
            for (const auto& info : *answer->dictionary_list) {
                if (!info) continue;
                WordDictionary::WordDictionaryHashData& file = list.dictionary_list->emplace_back();
                file.id = info->id;
                file.name = info->name;
                file.hash = info->hash;
                file.version = info->version;
                file.url = info->url;
                file.start_ts = info->start_ts;
                file.end_ts = info->end_ts;
            }
        }
        finished(std::move(list));
    };
    // ShowRestartDialog tells of a refusal.
    IVKT::Common::Connect::Request(GetDictionaryListRequest::Create(), read, false, true);
}

void ShowRestartDialog(const std::string& title, const std::string& message, int32_t resultCode,
                       std::function<void()> closed) {
    using IVKT::Common::ConnectServices;
    ConnectServices::current.openFailure(
        {title, message, resultCode, ConnectServices::Failure::Button::ReStart, std::move(closed)});
}

}  // namespace

IDataRepository& Context::data() {
    if (!repository) repository = std::make_unique<IDataRepository>();
    return *repository;
}

void Context::DeleteRepository() { repository = nullptr; }

WordDictionaryManager& Context::GetWordDictionaryManager() {
    if (!dictionaries) dictionaries = std::make_unique<WordDictionaryManager>();
    return *dictionaries;
}

void Context::DisposeWordDictionaryManager() {
    // Dispose runs while the object still exists; dropping the pointer then makes the next
    // GetWordDictionaryManager create a new one.
    if (dictionaries) dictionaries->Dispose();
    dictionaries = nullptr;
}

void Context::DisposeWordDictionaryManagerAndDeleteFile() {
    WordDictionaryManager::DeleteFileAll();
    DisposeWordDictionaryManager();
}

void Context::OnSingletonAwake() {
    IVKT::Verbose::Enabled = true;
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Init);

    WordDictionaryServices& words = WordDictionaryServices::current;
    // The getter is handed over, not the object, so a manager that was disposed of is replaced at
    // the next call.
    words.manager = &GetWordDictionaryManager;
    words.routineHost = &RoutineHostObj::GetRoutineHost;
    words.requestDictionaryList = &RequestDictionaryList;
    words.showErrorDialog = &ShowRestartDialog;
    words.forgetSession = [] {
        ScreenServices::current.stopIndicator(true);
        // Only the context's share goes; code that still holds the encrypter keeps it alive.
        encrypter = nullptr;
    };

    Engine::Window::AddListener([](const SDL_Event& event) {
        if (event.type == SDL_APP_LOWMEMORY) OnLowMemory();
    });
}

void Context::OnSingletonDestroy() {
    // Both sit in pointers at file level, which would otherwise be destroyed only when the program
    // exits.
    DisposeWordDictionaryManager();
    DeleteRepository();
}

void Context::OnFirstFrame() {
    // The braces pick the minmax that returns values. With two plain arguments it would return
    // references to temporaries that are gone by the next line. A screen of 1920 by 1080 becomes
    // 1080, 1920.
    const auto [shorter, longer] = std::minmax({Engine::Screen::Width(), Engine::Screen::Height()});
    screen = {static_cast<float>(shorter), static_cast<float>(longer)};
}

void Context::OnFrame() { mode_->proc(); }

void Context::Init_Init() {
    using ZLKIT::Http::Manager;
    for (const char* server : {"sim", "chat"}) Manager::SetUserAgent(server, kUserAgent);
    Manager::DefaultEncryptKey = requestKey;
    ZLKIT::Http::Connection::SealText = sealText;
    if (!Manager::ServerRoot().contains("root")) Manager::SetServerRoot("root", rootServer);

    // Without the template default_transition stays as it was, and the scene manager is
    // initialized with that.
    if (const auto fade = Engine::Resources::LoadTemplate("Prefabs/_Common/Transition/fade")) {
        default_transition = fade->Instantiate<IVKT::Transition::Fade>();
        default_transition->SetStable(true);
    }
    ZLKIT::Scene::Manager::Initialize("Ivra.Scenes", default_transition);
    // Init goes straight to Term, so Load is passed over. The change comes last because Term_Init
    // boots a scene and needs the scene manager initialized.
    mode_->set(State::Term);
}

void Context::Load_Init() { mode_->set(State::Term); }

void Context::Term_Init() { ZLKIT::Scene::Manager::BootScene("Boot"); }

void Context::OnLowMemory() { Instance()->StartRoutine(IVKT::ResourceManager::Unload()); }

std::string Context::ServerUrl() {
    const auto& roots = ZLKIT::Http::Manager::ServerRoot();
    const auto game = roots.find("sim");
    return game == roots.end() ? "" : game->second;
}

Engine::SpriteAsset Context::getPackSprite(std::string path) const {
    ReplaceAll(path, ".png", "");
    // Sprites are compared without the extension, so "card_12.png" finds the one named "card_12".
    // Empty entries are skipped before their name is read.
    const auto found =
        std::ranges::find_if(spriteAtlasList, [&](const auto& sprite) { return sprite && sprite->name == path; });
    return found == spriteAtlasList.end() ? nullptr : *found;
}

void Context::updateReadCardList(const std::vector<int32_t>& cardList) {
    if (!cardList.empty()) load_card_base_ids = cardList;
}

void Context::ApplicationQuit(std::function<void(int32_t)> callBack) {
    // With quitting switched off no dialog opens and callBack isn't called.
    if (!enableQuit) return;
    using Button = ScreenServices::Button;
    ScreenServices::current.openDialog(
        {.title = Manager::GetText("common_close_application_title"),
         .msg = Manager::GetText("common_close_application_msg"),
         .buttons = {{Manager::GetText("common_cancel"), Button::Color::Brown, {}},
                     {Manager::GetText("common_ok"), Button::Color::Blue, [] { Engine::Runtime::Instance().Quit(); }}},
         .size = ScreenServices::Dialog::MediumSize,
         .closed = std::move(callBack)});
}

void Context::TextInitialize(std::function<void()> onSuccess, std::function<void()> onFailure) {
    // The callbacks are captured by copy because the bundle can arrive after this function has
    // returned.
    const auto replace = [onSuccess, onFailure](const std::shared_ptr<Ab::Data>& data) {
        const auto texts = Ab::Manager::LoadAsset<Engine::TextAsset>(data);
        // The text is parsed once before SetJson gets it, so a missing or broken table leaves the
        // present texts alone and leads to onFailure.
        const bool isReadable = texts && ZLKIT::Common::Json::Data::CreateFromJsonText(*texts);
        if (isReadable) Manager::SetJson(*texts);
        // Either callback may be empty, and calling an empty std::function would throw.
        if (const auto& next = isReadable ? onSuccess : onFailure) next();
    };
    // onFailure serves twice: here for a load that fails, and inside replace for a bundle that
    // came without a readable table.
    StartRoutine(AbResourceHelper::LoadAssetBundle("ab.txt", false, replace, onFailure));
}

Engine::Routine Context::DelayFrame(int32_t flameCount, std::function<void()> callback) {
    // The parameters are taken by value, so they live in the coroutine's own frame across the
    // waits. A count of 3 waits three times; 0 or less calls back without waiting.
    for (; flameCount > 0; --flameCount) co_await Engine::NextFrame{};
    if (callback) callback();
}

Engine::Routine Context::DelayTime(float delay, std::function<void()> callback) {
    co_await Engine::Seconds{delay};
    if (callback) callback();
}

}  // namespace Ivra::Util

REGISTER_COMPONENT(Ivra::Util::Context)
