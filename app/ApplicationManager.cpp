/*
 * Starts the parts that live as long as the game and drives assets and sound each frame.
 * Initialize hangs them under one scene object, whose component then receives the frames, and
 * fills in the platform services through which the rest of the client reports its user and asks
 * for a location.
 */
#include "app/ApplicationManager.h"

#include "app/TimeZonePlace.h"
#include "assets/requests/AssetManager.h"
#include "assets/sound/SoundManager.h"
#include "data/context/Context.h"
#include "data/context/PlatformServices.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"
#include "framework/core/util/CrashLogManager.h"

namespace IVKT {

namespace {

void StartCrashLog() {
    CrashLogManager::Initialize();
    // Passes on the user known at this point; the two functions set below carry later changes.
    CrashLogManager::SetUserId(Ivra::Util::Context::UserId());
    auto& services = Ivra::Util::PlatformServices::current;
    services.setCrashReportUserId = &CrashLogManager::SetUserId;
    services.setCrashReportUserName = &CrashLogManager::SetUserName;
}

void OfferLocation() {
    using Ivra::Util::PlatformServices;
    PlatformServices& services = PlatformServices::current;
    services.isLocationEnabledByUser = [] { return true; };
    // Both sources claim to be running and give the same place, so it makes no difference which
    // one a caller asks.
    for (auto* const location : {&services.locationLibrary, &services.locationService}) {
        location->status = [] { return PlatformServices::Location::Status::Running; };
        location->lastReading = &TimeZonePlace;
    }
}

}  // namespace

void ApplicationManager::Initialize() {
    if (_initialized) return;
    SetLogEnabled(false);
    Engine::SceneObject* const object = Engine::SceneObject::Create("ApplicationManager");
    object->AddComponent<ApplicationManager>();
    StartCrashLog();
    OfferLocation();

    Asset::AssetManager::Initialize();
    Asset::AssetManager::RootObject->transform->SetParent(object->transform);
    Sound::SoundManager::Initialize();
    // The root can be null; then there is nothing to attach.
    if (Engine::SceneObject* const root = Sound::SoundManager::RootObject())
        root->transform->SetParent(object->transform);
    // Set last, because OnFrame steps assets and sound as soon as it is true.
    _initialized = true;
}

void ApplicationManager::SetLogEnabled(bool enable) {
    Engine::Log::SetLowestLevel(enable ? Engine::Log::Level::Info : Engine::Log::Level::Exception);
}

void ApplicationManager::OnFrame() {
    if (!_initialized) return;
    Asset::AssetManager::Update();
    Sound::SoundManager::Update();
}

void ApplicationManager::OnPause(bool isPaused) {
    if (isPaused) Engine::Settings::Flush();
}

void ApplicationManager::OnDestroy() {
    Engine::Settings::Flush();
    // Lets a later Initialize in the same process build everything anew.
    _initialized = false;
}

}  // namespace IVKT
