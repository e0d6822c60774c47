/*
 * Gives a request its listeners and turns each outcome into a callback, a dialog, another try or a
 * return to the title. RequestAny connects the listeners, DelegateOnSuccess and DelegateOnError
 * sort the answers, and the Error methods act on them. Two routines keep dialogs alive over scene
 * changes: OfferRetry as long as retryRequests has entries, and OfferRestart as long as leavers
 * has. All of this state is static and shared by every request, so failures that come together
 * share one dialog. What the game itself must do goes through ConnectServices::current.
 */
#include "framework/net/connect/Connect.h"

#include <algorithm>
#include <utility>

#include "engine/frame/Time.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Browser.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/ResCode.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"

namespace IVKT::Common {

using IVKT::Scene::UI::Indicator;
using ZLKIT::Http::Response;
using SceneManager = ZLKIT::Scene::Manager;
using Failure = ConnectServices::Failure;
using Notice = ConnectServices::Notice;

ConnectServices ConnectServices::current;

namespace {

constexpr int32_t kMediumSize = 380;
// A request whose Counter() has reached this isn't offered for retry any more; the failure then
// leads to the title.
constexpr int32_t kAttempts = 3;
// Used when no wait time is set, that is when waitTime is 0.
constexpr float kRetryWait = 3;    // seconds
constexpr float kOpeningTime = 5;  // seconds that a dialog may take until it is there

std::string TextOf(const char* key) { return ZLKIT::Text::Manager::GetText(key); }

std::string WithCode(const char* key, int32_t code) {
    return TextOf(key) + "(" + ZLKIT::Text::Manager::GetText("error_code", {code}) + ")";
}

ConnectServices& Services() { return ConnectServices::current; }

void OpenStore() { Browser::Open(Connect::RomAndroidUrl); }

// The page lies on the server that is asked first of all: the others may be unknown yet.
std::string MaintenancePage() {
    const auto& roots = ZLKIT::Http::Manager::ServerRoot();
    const auto root = roots.find("root");
    return (root == roots.end() ? "" : Browser::SiteOf(root->second)) + "/webview/game/maintenance/";
}

}  // namespace

// One request's share in the indicator. Start and Stop count only when they change isShown_, so a
// request that reports both an error and its end stops the indicator once and doesn't take it from
// another request. The listeners and the paused entry share one object, which lets a retry show
// the indicator again.
class Connect::Waiting {
public:
    explicit Waiting(bool isVisible) : isVisible_(isVisible) {}
    void Start() {
        if (isVisible_ && !std::exchange(isShown_, true)) Indicator::Start(false);
    }
    void Stop() {
        if (std::exchange(isShown_, false)) Indicator::Stop(false);
    }

private:
    bool isVisible_;
    bool isShown_ = false;
};

void Connect::RequestAny(const RequestPtr& req, AnyCallback callback, bool no_cmn_dlg, bool isDispIndicator,
                         std::function<void()> onErrorOccurred) {
    const auto waiting = std::make_shared<Waiting>(isDispIndicator);
    waiting->Start();
    const std::weak_ptr<ZLKIT::Http::Request> self = req;  // the request holds these listeners

    req->onSuccess.Add([callback](const auto& response) { DelegateOnSuccess(response, callback); });
    // onErrorOccurred is called for each failure, ahead of any dialog. The callback isn't: several
    // branches of DelegateOnError leave for the title or the store without it.
    req->onError.Add([=](int32_t code, const std::string& message) {
        waiting->Stop();
        if (onErrorOccurred) onErrorOccurred();
        DelegateOnError(self.lock(), code, message, callback, !no_cmn_dlg);
    });
    const auto forget = [](const RequestPtr& request) {
        // Drops the request from the retry list, so that the dialog doesn't send one that has
        // already ended.
        std::erase_if(retryRequests, [&](const PausedRequest& paused) { return paused.request == request; });
    };
    req->onAbort.Add(forget);  // also when the client ends, which finishes nothing
    req->onFinished.Add([waiting, forget](const RequestPtr& request) {
        waiting->Stop();
        forget(request);
    });
    // For failures without an answer from the server. They pass true for the dialog, so no_cmn_dlg
    // has no effect on them.
    const auto fails = [&](ZLKIT::Http::Request::Handlers& handlers, int32_t code, const char* textKey) {
        handlers.Add([=](const RequestPtr& request) {
            waiting->Stop();
            if (onErrorOccurred) onErrorOccurred();
            ErrorCommonDelegate(request, code, TextOf(textKey), callback, true);
            // ErrorCommonDelegate may just have put the request on the retry list. Only then is
            // there an entry, and it needs the indicator for RetryRequestStart; the order of these
            // two lines matters.
            if (PausedRequest* paused = FindPaused(request)) paused->waiting = waiting;
        });
    };
    fails(req->onUnavailable, CommonResCode::CONNECTION_ERROR, "common_connect_unavailable");
    fails(req->onClientError, CommonResCode::CONNECTION_ERROR, "error_connect_msg");
    fails(req->onTimeout, CommonResCode::REQUEST_TIMEOUT_ERROR, "common_connect_timeout");
}

void Connect::DelegateOnSuccess(const std::shared_ptr<Response>& response, const AnyCallback& callback) {
    // A success ends the memory of earlier errors, so the next maintenance or version error is
    // told as a first one again.
    error_status = ErrorStatus::None;
    ZLKIT::Http::Request::waitTime = response->client_wait;
    // A time of 0 means that the response carries none, and the clock is left as it is.
    if (response->server_time != 0) ZLKIT::Common::Time::Manager::AddResponseTime(response->server_time, 0);
    Services().setGuildChat(response->chat_enable);
    // Called last, so the caller already works with the new server time and chat state.
    if (callback) callback(response, CommonResCode::SUCCESS, "");
}

// The order decides. Maintenance and version errors come first, because their codes would
// otherwise fall into the general branches below. Then negative codes end the session through
// ErrorSystemDelegate, and what remains is an ordinary failure, unless it is about the version of
// a multiplayer room.
void Connect::DelegateOnError(const RequestPtr& request, int32_t code, const std::string& message,
                              const AnyCallback& callback, bool is_error_dialog) {
    if (code == CommonResCode::MAINTENANCE_NOW) return ErrorMaintenance(code);
    // Once the tutorial is complete, this code gets no special treatment and goes on to the checks
    // below.
    if (code == ResCode::TUTORIAL_VERSION_UPDATED && !Services().isTutorialComplete()) {
        return ErrorTutorialVersionUpdate();
    }
    if (code == CommonResCode::CLIENT_VERSION_UPDATE) return ErrorRomVersionUp(code);
    if (code == CommonResCode::DATA_VERSION_UPDATE) return ErrorDataVersionUp(code, {});
    if (code < 0) return ErrorSystemDelegate(code, message, callback, is_error_dialog);
    if (!NeedRomUpdateForMultiPlay(code, message)) {
        ErrorCommonDelegate(request, code, message, callback, is_error_dialog);
    }
}

void Connect::ErrorMaintenance(int32_t code) {
    // The first time gives a notice that leads to the title. If the next answer is maintenance
    // again, with no success or common error between, the maintenance page opens instead.
    if (error_status == ErrorStatus::Maintenance) {
        return Services().openPage(MaintenancePage(), TextOf("error_maintenance_title"));
    }
    Services().openNotice({.title = TextOf("error_maintenance_start_title"),
                           .msg = WithCode("error_maintenance_start_msg", code),
                           .buttons = {{.text = TextOf("error_maintenance_start"), .onClick = {}}},
                           .closed = [] { ReturnToTitle(); },
                           .isCloseBtn = true,
                           .hasBaseDeco = true});
    error_status = ErrorStatus::Maintenance;
}

void Connect::ErrorRomVersionUp(int32_t) {
    std::function<void()> closed;
    // Has to be looked at before the status is set. The first notice leads to the title when it
    // closes; a repeated one just closes, since the player has been sent there already.
    if (error_status != ErrorStatus::RomVersionUp) closed = [] { ReturnToTitle(); };
    error_status = ErrorStatus::RomVersionUp;
    Services().openNotice({.title = TextOf("error_rom_version_title_android"),
                           .msg = TextOf("error_rom_version_msg_android"),
                           .buttons = {{.text = TextOf("error_rom_version_button_android"), .onClick = &OpenStore}},
                           .closed = closed});
}

void Connect::ErrorDataVersionUp(int32_t code, std::function<void()> callback) {
    error_status = ErrorStatus::AssetVersionUp;
    Services().openNotice({.title = TextOf("error_getdata_title"),
                           .msg = WithCode("error_getdata_msg", code),
                           .buttons = {{.text = TextOf("error_getdata_to_title_btn"), .onClick = {}}},
                           .closed = [callback = std::move(callback)] {
                               // The callback runs before the return to the title, while the
                               // current scene is still there.
                               if (callback) callback();
                               ReturnToTitle(true);
                           }});
}

// Two notices in a row: closing the first deletes the player and opens the second, whose button
// leads to the title. The player is gone before the second notice appears, so leaving the game
// there doesn't undo the reset.
void Connect::ErrorTutorialVersionUpdate() {
    const auto tellOfReset = [] {
        Services().deletePlayer();
        const auto toTitle = [] { SceneManager::ChangeScene("TitleSafety"); };
        Services().openNotice({.title = TextOf("tutorial_error_account_reset_title"),
                               .msg = TextOf("tutorial_error_account_reset_msg"),
                               .buttons = {{.text = TextOf("common_close"), .isBlue = false, .onClick = toTitle}},
                               .closed = {},
                               .size = kMediumSize});
    };
    Services().openNotice({.title = TextOf("tutorial_error_renewal_title"),
                           .msg = TextOf("tutorial_error_renewal_msg"),
                           .buttons = {{.text = TextOf("common_close"), .isBlue = false, .onClick = {}}},
                           .closed = tellOfReset,
                           .size = kMediumSize});
}

void Connect::ErrorSystemDelegate(int32_t code, const std::string& message, const AnyCallback& callback,
                                  bool is_error_dialog) {
    // A double login on a request that wanted no dialog also ends the multiplayer connection, and
    // it is the one case here that keeps the battle key. The restart dialog opens all the same.
    const bool isOwnDoubleLogin = code == CommonResCode::DOUBLE_LOGIN && !is_error_dialog;
    if (isOwnDoubleLogin) Services().disconnectMultiplay();
    if (code == ResCode::QUEST_ERROR) Services().forgetBattle();
    StartAnew({.title = TextOf("error_connect_title"), .msg = message, .code = code}, !isOwnDoubleLogin, [=] {
        if (callback) callback(nullptr, code, message);
    });
}

// Tries three ways in turn: another attempt for a lost connection, a plain dialog for positive
// codes, and a restart for the rest. The caller hears of the failure once, after the dialog has
// closed, or at once if it wanted none.
void Connect::ErrorCommonDelegate(const RequestPtr& request, int32_t code, const std::string& message,
                                  const AnyCallback& callback, bool is_error_dialog) {
    error_status = ErrorStatus::Common;
    // The request may be null, because the listener holds it weakly; then there is nothing to send
    // again. While a retry is possible, the callback stays silent.
    if (code == CommonResCode::CONNECTION_ERROR && request && request->Counter() < kAttempts) {
        return RetryReqest(request, code, message);
    }
    const auto tellCaller = [=] {
        if (callback) callback(nullptr, code, message);
    };
    if (code > 0 && !is_error_dialog) return tellCaller();

    const bool isDifferentPassword = code == CommonResCode::TRANSFER_PASSWORD_DIFFER;
    Failure failure{.title = TextOf(isDifferentPassword ? "common_confirm" : "error_connect_title"),
                    .msg = message,
                    .code = code,
                    .closed = tellCaller};
    if (code > 0) return Services().openFailure(failure);
    StartAnew(std::move(failure), false, [=] {
        if (request) request->Exit();  // nobody sends it again any more
        tellCaller();
    });
}

// Does more than ask: for its one code it leaves the room and opens the dialog. True means that
// the error is dealt with and the callback won't be called.
bool Connect::NeedRomUpdateForMultiPlay(int32_t code, const std::string& message) {
    if (code != ResCode::ACT_ROOM_VERSION_UP) return false;
    Services().leaveMultiplayRoom();
    OpenRomUpdateDialogForMultiPlay(message);
    return true;
}

void Connect::OpenRomUpdateDialogForMultiPlay(const std::string& message) {
    Services().openNotice({.title = TextOf("error_rom_version_not_latest_title"),
                           .msg = message,
                           .buttons = {{.text = TextOf("error_rom_version_button_android"), .onClick = &OpenStore},
                                       {.text = TextOf("common_close"), .isBlue = false, .onClick = {}}},
                           .closed = [] { SceneManager::BackSceneResultNothing(); }});
}

// The pointer leads into retryRequests and holds only until that list changes.
Connect::PausedRequest* Connect::FindPaused(const RequestPtr& request) {
    const auto found = std::ranges::find(retryRequests, request, &PausedRequest::request);
    return found == retryRequests.end() ? nullptr : &*found;
}

void Connect::RetryReqest(const RequestPtr& request, int32_t code, const std::string& message) {
    // A request is listed once, however often it fails. The indicator is filled in afterwards by
    // the listener in RequestAny.
    if (!FindPaused(request)) retryRequests.push_back({request, nullptr});
    // A running offer picks up the new entry by itself. Its dialog keeps the code and message of
    // the failure that started it.
    if (!retryOffer.IsRunning()) retryOffer = ZLKIT::Http::Manager::Instance()->StartRoutine(OfferRetry(code, message));
}

// The message is taken by value, because the routine outlives the caller's string.
Engine::Routine Connect::OfferRetry(int32_t code, std::string message) {
    co_await Engine::NextFrame{};  // others that fail in this frame are offered together
    while (!retryRequests.empty()) {
        // The dialog that is open may lead away from the screens that wait; or a change of scene may have taken the
        // offer itself away.
        if (Services().isFailureOpen()) {
            co_await Engine::NextFrame{};
            continue;
        }
        Services().openFailure({.title = TextOf("error_connect_title"),
                                .msg = message,
                                .code = code,
                                .button = Failure::Button::Retry,
                                .closed = &RetryRequestStart});
        // Opening may take some frames. Without this wait the loop would find no open dialog and
        // ask for another one in each of them.
        co_await WaitUntilFailureIsOpen();
    }
}

Engine::Routine Connect::WaitUntilFailureIsOpen() {
    // The limit keeps the routine from waiting forever for a dialog that doesn't come; the
    // caller's loop then opens it again. Unscaled time runs on while the game is paused.
    for (float waited = 0; waited < kOpeningTime && !Services().isFailureOpen();) {
        co_await Engine::NextFrame{};
        waited += Engine::Time::UnscaledDelta();
    }
}

// Several failures may end the session together. The first one opens the dialog and settles its
// text and the battle key; later ones only add their leave function and are told when that dialog
// closes.
void Connect::StartAnew(Failure failure, bool forgetsBattleKey, std::function<void()> leave) {
    const bool isTold = restartOffer.IsRunning();
    // Whatever an earlier offer left behind must not be called for this failure.
    if (!isTold) leavers.clear();
    leavers.push_back(std::move(leave));
    if (isTold) return;
    failure.button = Failure::Button::ReStart;
    failure.closed = [forgetsBattleKey] {
        // Taken out before ReturnToTitle, which clears leavers; otherwise nobody would be told.
        // The empty list also ends the loop in OfferRestart.
        const auto leaving = std::exchange(leavers, {});
        ReturnToTitle(false, forgetsBattleKey);
        for (const auto& leave : leaving) leave();
    };
    restartOffer = ZLKIT::Http::Manager::Instance()->StartRoutine(OfferRestart(std::move(failure)));
}

// A change of scene may take the dialog away before it was read. The session has ended all the same.
Engine::Routine Connect::OfferRestart(Failure failure) {
    while (!leavers.empty()) {
        Services().openFailure(failure);
        co_await WaitUntilFailureIsOpen();
        while (!leavers.empty() && Services().isFailureOpen()) co_await Engine::NextFrame{};
    }
}

void Connect::RetryRequestStart() {
    if (retryRequests.empty()) return;
    float& waitTime = ZLKIT::Http::Request::waitTime;
    if (waitTime == 0) waitTime = kRetryWait;
    // The list is emptied first, so a request that fails again can join a new list while this one
    // is still being walked.
    for (const PausedRequest& paused : std::exchange(retryRequests, {})) {
        if (paused.waiting) paused.waiting->Start();
        paused.request->Retry();
    }
}

void Connect::ReturnToTitle(bool reloadsProgress, bool forgetsBattleKey) {
    // Paused requests are given up, not sent again. With the list swapped out, listeners that
    // erase from retryRequests don't disturb this loop, and OfferRetry finds nothing left to
    // offer.
    for (const PausedRequest& paused : std::exchange(retryRequests, {})) paused.request->Exit();
    // Ends a waiting restart offer, too. The functions dropped here aren't called; StartAnew takes
    // its own out before it comes here.
    leavers.clear();
    Services().closeMenus();
    Indicator::Stop(true);
    Services().leaveEventMap(reloadsProgress);
    SceneManager::StartAnew("Boot", [forgetsBattleKey](const auto&) {
        if (forgetsBattleKey) Services().forgetBattleKey();
    });
}

}  // namespace IVKT::Common
