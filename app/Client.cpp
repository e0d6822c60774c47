/*
 * Brings up the game: content folder and screen first, then the lasting managers, then the first
 * objects.
 */
#include "app/Client.h"

#include "app/ApplicationManager.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/frame/Screen.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/http/Manager.h"
#include "scenes/startup/Start.h"

std::filesystem::path Client::DefaultContent() { return DEFAULT_CONTENT; }

void Client::SetServer(std::string address) {
    if (address.ends_with('/')) address.pop_back();
    // A bare site gets "/game" and so ends in "/game/", while one followed by "/abc/" loses its
    // last slash here and gets it back below.
    if (address == IVKT::Common::Browser::SiteOf(address)) address += "/game";
    ZLKIT::Http::Manager::SetServerRoot("root", address + '/');
}

bool Client::Start(const std::filesystem::path& content) {
    Engine::Files::SetContentFolder(content);
    // A client of the same process may have left a smaller one.
    Engine::Screen::SetSize(Engine::Screen::kWidth, Engine::Screen::kHeight);
    // Loaded before anything is started, so that missing content returns false with no manager
    // running.
    const auto start = Engine::Resources::LoadTemplate("start");
    if (!start) return false;
    IVKT::ApplicationManager::Initialize();
    Ivra::Scenes::Start();
    start->Instantiate();
    return true;
}
