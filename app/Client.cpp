#include "app/Client.h"

#include "app/ApplicationManager.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/frame/Screen.h"
#include "scenes/startup/Start.h"

std::filesystem::path Client::DefaultContent() { return DEFAULT_CONTENT; }

bool Client::Start(const std::filesystem::path& content) {
    Engine::Files::SetContentFolder(content);
    // A client of the same process may have left a smaller one.
    Engine::Screen::SetSize(Engine::Screen::kWidth, Engine::Screen::kHeight);
    const auto start = Engine::Resources::LoadTemplate("start");
    if (!start) return false;
    IVKT::ApplicationManager::Initialize();
    Ivra::Scenes::Start();
    start->Instantiate();
    return true;
}
