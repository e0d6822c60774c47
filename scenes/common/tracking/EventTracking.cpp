#include "scenes/common/tracking/EventTracking.h"

#include <memory>
#include <vector>

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "engine/base/Format.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "engine/reflect/Json.h"
#include "framework/net/http/Transfer.h"
#include "framework/net/time/Manager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace EventTracking {

using Ivra::Util::Context;
using Prefs = Ivra::Scenes::Setting::PrefsManager;

namespace {

struct Property {
    std::string name, value;
    RECORD(Property, name, value)
};

// A report as the server gets it: a JSON text of its own.
struct Report {
    std::string kind;  // "event", "profile" or "install"
    std::string name;
    std::vector<Property> properties;
    std::string user;  // the number that other players see, too
    int64_t time{};
    RECORD(Report, kind, name, properties, user, time)
};

struct FirstTimeOnly {
    const char* eventName;
    const char* playerPrefsKeyName;  // whether it was sent
};

FirstTimeOnly FirstTimeOf(EventType type) {
    switch (type) {
        case EventType::HomeWorkReceive:
            return {TrackName::HOMEWORK_RECEIVE_2, Prefs::Tracking::HOMEWORK_RECEIVE};
        case EventType::PresentReceive:
            return {TrackName::PRESENT_RECEIVE_2, Prefs::Tracking::PRESENT_RECEIVE};
        default:
            return {TrackName::FIRST_LOGIN_BONUS_2, Prefs::Tracking::FIRST_LOGIN_BONUS};
    }
}

// Nobody waits for an answer, and what gets lost is lost.
void Send(const std::string& kind, const std::string& name, std::vector<Property> properties) {
    using ZLKIT::Http::Transfer;
    static std::vector<std::unique_ptr<Transfer>> onTheirWay;
    std::erase_if(onTheirWay, [](const auto& transfer) { return transfer->IsDone(); });
    if (!Collector::Instance() || Collector::Instance()->server.empty()) return;
    const Report report{kind, name, std::move(properties), Context::UserId(),
                        ZLKIT::Common::Time::Manager::clientTime()};
    onTheirWay.push_back(std::make_unique<Transfer>(Transfer::Order{.url = Collector::Instance()->server,
                                                                    .headers = {"Content-Type: application/json"},
                                                                    .post = Engine::ToJson(report)}));
}

}  // namespace

void Wrapper::Track(const std::string& eventName) { Send("event", eventName, {}); }

void Wrapper::Track(const std::string& eventName, const std::string& propertyName, const std::string& propertyValue) {
    Send("event", eventName, {{propertyName, propertyValue}});
}

void Wrapper::TrackWithoutTutorial(const std::string& eventName) {
    if (Ivra::Scenes::Tutorial::TutorialManager::IsTutorialMainComplete()) Track(eventName);
}

void Wrapper::TrackFirstTimeOnly(EventType eventType) {
    const FirstTimeOnly event = FirstTimeOf(eventType);
    if (Prefs::GetBool(event.playerPrefsKeyName, false, true)) return;
    Track(event.eventName);
    Prefs::SetBool(event.playerPrefsKeyName, true);
    Engine::Settings::Flush();
}

void Wrapper::SetUserProfile(const std::string& key, const std::string& value) {
    Send("profile", key, {{"value", value}});
}

}  // namespace EventTracking

namespace ZLKIT::Attribution {

using EventTracking::Property;

void Manager::RegisterEvent_TutorialComplete() { EventTracking::Send("install", "af_tutorial_completion", {}); }

void Manager::RegisterEvent_Purchase(const std::string& productId, const std::string& currency, double revenue,
                                     int32_t quantity) {
    EventTracking::Send("install", "af_purchase",
                        {{"af_content_id", productId},
                         {"af_currency", currency},
                         {"af_revenue", Engine::Format("{0}", {revenue})},
                         {"af_quantity", std::to_string(quantity)}});
}

}  // namespace ZLKIT::Attribution

REGISTER_COMPONENT(EventTracking::Collector)
