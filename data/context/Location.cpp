// How the context finds out where the device is.

#include "data/context/Context.h"
#include "data/context/PlatformServices.h"
#include "data/context/ScreenServices.h"
#include "data/util/OSVersion.h"
#include "data/util/RuntimePermissionHelper.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Util {

namespace {

// Counts pauses, not questions: 60 pauses make about a minute of waiting before the service is
// given up.
constexpr int32_t kPolls = 60;           // a second each
constexpr int32_t kLibraryVersion = 12;  // the library finds the device from this version of the system on

// Compares only the first number: {12, 0} takes the library, {11, 4} the system's service. A
// version that can't be told, an empty list, counts as old.
bool UsesLibrary() {
    const std::vector<int32_t> version = OS::OSVersion::GenerateOSVersionInts();
    return !version.empty() && version[0] >= kLibraryVersion;
}

// Shows that the player has to wait, for as long as it lives: also when the routine is stopped from outside.
struct Waiting {
    // Constructor and destructor have to stay a pair, which is why it can't be copied: a copy
    // would stop the indicator a second time.
    Waiting() {
        ScreenServices::current.hideLoadingBackground();
        ScreenServices::current.startIndicator(true);
    }
    Waiting(const Waiting&) = delete;
    Waiting& operator=(const Waiting&) = delete;
    ~Waiting() { ScreenServices::current.stopIndicator(true); }
};

}  // namespace

// Ends by calling one of the two callbacks, if that one was given; a routine stopped during its
// wait calls neither. The callbacks are taken by value, because a reference could be dead after
// the first pause.
Engine::Routine Context::LocationServiceStart(std::function<void()> callbackSuccess,
                                              std::function<void(LocationFailType)> callbackFailed) {
    using Status = PlatformServices::Location::Status;
    const auto fail = [&](LocationFailType why) {
        if (callbackFailed) callbackFailed(why);
    };
    if (RuntimePermissionHelper::isException_) {
        fail(LocationFailType::DisabledByUser);
        co_return;
    }
    // Drops the former place before the search, so that a failure further down leaves -1 and not
    // an old place.
    ScreenServices::current.storeLocation({}, -1);
    if (!PlatformServices::current.isLocationEnabledByUser()) {
        fail(LocationFailType::DisabledByUser);
        co_return;
    }

    // Made only after the early exits, so a refusal shows no indicator. It lives until the
    // routine's end, so the callbacks below still run while the indicator is on.
    const Waiting waiting;
    const bool isLibrary = UsesLibrary();
    // A copy, so that start, status and stop go to the same service even if the shared table is
    // filled in anew during the wait.
    const PlatformServices::Location service =
        isLibrary ? PlatformServices::current.locationLibrary : PlatformServices::current.locationService;
    service.start();
    // The status is asked before the count is looked at: an answer that comes during the 60th
    // pause still counts, and only a service still initializing at poll 60 has timed out. One that
    // fails at once never enters the loop.
    for (int32_t poll = 0; service.status() == Status::Initializing; ++poll) {
        if (poll == kPolls) {
            service.stop();
            fail(LocationFailType::TimedOut);
            co_return;
        }
        co_await Engine::Seconds{1};
    }
    // Both are read before the service is stopped, so that they don't depend on what it keeps
    // afterwards.
    const Status status = service.status();
    const LocationReading place = service.lastReading();
    service.stop();
    if (status != Status::Running) {
        fail(LocationFailType::StatusFaild);
        co_return;
    }
    ScreenServices::current.storeLocation(place, 0);
    // The library has no other way to say that it found nothing.
    if (isLibrary && place.latitude == 0 && place.longitude == 0) {
        fail(LocationFailType::StatusFaild);
    } else if (callbackSuccess) {
        callbackSuccess();
    }
}

// Only a timeout has a message of its own; the other failures share one. The callback runs at
// closing, whichever button number comes with it, and may be empty.
void Context::OpenNoLocationDialog(LocationFailType type, std::function<void()> callback) {
    using ZLKIT::Text::Manager;
    const char* message =
        type == LocationFailType::TimedOut ? "multi_room_location_timeout" : "multi_room_location_failed";
    ScreenServices::current.openDialog(
        {.title = Manager::GetText("common_confirm"),
         .msg = Manager::GetText(message),
         .buttons = {{Manager::GetText("common_ok"), ScreenServices::Button::Color::Red, {}}},
         .size = ScreenServices::Dialog::MediumSize,
         .hasBaseDeco = false,
         .isCloseBtn = false,
         .closed = [callback = std::move(callback)](int32_t) {
             if (callback) callback();
         }});
}

}  // namespace Ivra::Util
