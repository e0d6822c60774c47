#include "devtools/Tools.h"

#include <algorithm>
#include <cstdio>

#include "devtools/Keys.h"
#include "devtools/Places.h"
#include "devtools/display/DebugDisplay.h"
#include "devtools/log/DevGuiCtrl.h"
#include "devtools/report/Mirkel.h"
#include "devtools/taps/MonkeyTest.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"

namespace DevTools {

namespace {

using IVKT::DebugDisplay;

void ShowDisplay() {
    if (DebugDisplay::Instance()) return;
    const auto made = Engine::Resources::LoadTemplate(DebugDisplay::DEBUG_DISPLAY_PATH)->Instantiate<DebugDisplay>();
    if (made->DipSwitch) made->DipSwitch->onClick.Add(&Tools::ToggleMenu);
}

}  // namespace

void Tools::Start() {
    [[maybe_unused]] static const int templates = Engine::Resources::AddSource(
        [](const std::string& file) { return Engine::Files::ReadWhole(std::filesystem::path(TOOLS_FOLDER) / file); });
    Keys::Listen();
    if (!instance) Engine::SceneObject::Create("DevTools")->AddComponent<Tools>();
}

void Tools::OnCreate() {
    instance = this;
    Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
        constexpr const char* names[] = {"info", "warning", "error", "exception"};
        std::fprintf(stderr, "%s: %.*s\n", names[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
        if (AppLog::IsTelling()) return;
        const std::lock_guard lock(lock_);
        lines_.emplace_back(static_cast<AppLog::TYPE>(std::min(level, Engine::Log::Level::Error)), text);
    });
    Engine::SceneObject::Create("log", transform)->AddComponent<DevGuiCtrl>();
    Engine::SceneObject::Create("taps", transform)->AddComponent<ZLKIT::GUI::MonkeyTest>();
    ZLKIT::Mirkel::Manager::Describe();
    Engine::SceneObject::Create("report", transform)->AddComponent<ZLKIT::Mirkel::Manager>();
    Engine::SceneObject* const menu = Engine::SceneObject::Create("menu", transform);
    menu->SetActive(false);
    menu_ = menu->AddComponent<Menu>();
    if (Engine::Settings::GetInt(DebugDisplay::PLAYER_PREFS_KEY_SHOWFPS) ||
        Engine::Settings::GetInt(DebugDisplay::PLAYER_PREFS_KEY_SHOWMEMORY)) {
        ShowDisplay();
    }
}

void Tools::OnDestroy() { Engine::Log::SetListener({}); }

void Tools::OnFrame() {
    TakeLog();
    if (Keys::IsPressed('m')) ToggleMenu();
    auto* const reporter = ZLKIT::Mirkel::Manager::Instance();
    if (reporter && reporter->IsCaptureTriggerOn()) Report();
}

void Tools::TakeLog() {
    std::vector<std::pair<AppLog::TYPE, std::string>> lines;
    {
        const std::lock_guard lock(lock_);
        lines.swap(lines_);
    }
    for (auto& [type, text] : lines) AppLog::GetInstance().Set(Engine::Value(std::move(text)), false, type);
}

void Tools::ToggleMenu() {
    if (!instance) return;
    ShowDisplay();
    Engine::SceneObject& menu = *instance->menu_->gameObject;
    menu.SetActive(!menu.IsActiveSelf());
}

void Tools::Report() {
    using ZLKIT::Mirkel::Manager;
    using ZLKIT::Mirkel::Request;
    if (!Manager::Instance()) return Engine::Log::Fault("No collection of reports is named in developer.json.");
    Manager::Describe();
    const auto told = [](bool isSuccess, const std::string& message, const std::string&) {
        if (!isSuccess) Engine::Log::Fault(message);
    };
    const auto upload = Request::Create("", "", "", told);
    const std::string tokens = Places::Read().captureToken;
    Manager::requireToken = !tokens.empty();
    if (tokens.empty()) {
        Manager::Instance()->StartCaptureAndUpload(upload);
    } else {
        Manager::Instance()->StartCaptureAndUploadWithToken(Request::Create(tokens, "", "", told), upload);
    }
}

}  // namespace DevTools
