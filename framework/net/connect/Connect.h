#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "engine/object/Component.h"
#include "framework/net/connect/ConnectServices.h"
#include "framework/net/http/Request.h"

namespace IVKT::Common {

// How a screen asks the game server for something:
//
//   Connect::Request(CardListRequest::Create(), [this](const auto& answer, int32_t code, const std::string& message) {
//       if (answer) Show(*answer);
//   });
//
// The player sees the loading display meanwhile, and a dialog for whatever goes wrong: a lost connection can be tried
// again, after others the game starts anew. The callback gets the answer; after a refusal that the player has read, no
// answer but its code. It isn't called at all when the game leaves the screen for good.
class Connect {
public:
    using RequestPtr = std::shared_ptr<ZLKIT::Http::Request>;
    template <class Answer>
    using Callback =
        std::function<void(const std::shared_ptr<Answer>& answer, int32_t code, const std::string& message)>;
    using AnyCallback = Callback<ZLKIT::Http::Response>;

    // What went wrong last.
    enum class ErrorStatus : int32_t { None, Common, Maintenance, RomVersionUp, AssetVersionUp };

    // `no_cmn_dlg`: the screen itself tells the player about refusals. `onErrorOccurred` is called at every failure,
    // before any dialog. `retry` is there for the callers' sake; what can be tried again always can.
    template <class Call>
    static void Request(const std::shared_ptr<Call>& req,
                        std::type_identity_t<Callback<typename Call::ResponseType>> callback, bool retry = false,
                        bool no_cmn_dlg = false, bool isDispIndicator = true,
                        std::function<void()> onErrorOccurred = {}) {
        RequestAny(req, Typed<typename Call::ResponseType>(std::move(callback)), no_cmn_dlg, isDispIndicator,
                   std::move(onErrorOccurred));
    }
    // For calls that the player need not notice.
    template <class Call>
    static void RequestBackGround(const std::shared_ptr<Call>& req,
                                  std::type_identity_t<Callback<typename Call::ResponseType>> callback = {},
                                  bool retry = false, bool no_cmn_dlg = false) {
        RequestAny(req, Typed<typename Call::ResponseType>(std::move(callback)), no_cmn_dlg, false, {});
    }
    // For callers that don't know which call it is.
    static void RequestAny(const RequestPtr& req, AnyCallback callback, bool no_cmn_dlg = false,
                           bool isDispIndicator = true, std::function<void()> onErrorOccurred = {});

    // The application's page in the store.
    static inline std::string RomAndroidUrl = "https://play.google.com/store/apps/details?id=jp.orikotoba.client";

    static void DelegateOnSuccess(const std::shared_ptr<ZLKIT::Http::Response>& response, const AnyCallback& callback);
    static void DelegateOnError(const RequestPtr& request, int32_t code, const std::string& message,
                                const AnyCallback& callback, bool is_error_dialog);
    static void ErrorMaintenance(int32_t code);
    static void ErrorTutorialVersionUpdate();
    static void ErrorRomVersionUp(int32_t code);
    static void ErrorDataVersionUp(int32_t code, std::function<void()> callback);
    static void ErrorSystemDelegate(int32_t code, const std::string& message, const AnyCallback& callback,
                                    bool is_error_dialog);
    static void ErrorCommonDelegate(const RequestPtr& request, int32_t code, const std::string& message,
                                    const AnyCallback& callback, bool is_error_dialog);
    // True when the others in the room have a newer client: the room is left then.
    static bool NeedRomUpdateForMultiPlay(int32_t code, const std::string& message);
    static void OpenRomUpdateDialogForMultiPlay(const std::string& message);
    // Keeps the request until the player has agreed to try again.
    static void RetryReqest(const RequestPtr& request, int32_t code, const std::string& message);
    // Sends all requests again that wait for it.
    static void RetryRequestStart();

    static ErrorStatus LastErrorStatus() { return error_status; }

private:
    // The loading display as one request sees it: shown at most once at a time.
    class Waiting;
    struct PausedRequest {
        RequestPtr request;
        std::shared_ptr<Waiting> waiting;
    };

    template <class Answer>
    static AnyCallback Typed(Callback<Answer> callback) {
        if (!callback) return {};
        return [callback = std::move(callback)](const std::shared_ptr<ZLKIT::Http::Response>& answer, int32_t code,
                                                const std::string& message) {
            callback(std::static_pointer_cast<Answer>(answer), code, message);
        };
    }
    static PausedRequest* FindPaused(const RequestPtr& request);
    static Engine::Routine OfferRetry(int32_t code, std::string message);
    static Engine::Routine WaitUntilFailureIsOpen();
    // For failures after which nothing works any more: tells the player, and starts the game anew once he has read it.
    // `leave` runs then. Failures that come meanwhile aren't told.
    static void StartAnew(ConnectServices::Failure failure, bool forgetsBattleKey, std::function<void()> leave);
    static Engine::Routine OfferRestart(ConnectServices::Failure failure);
    // Starts the game anew from the next frame on. What still waits to be sent again belongs to screens that go.
    static void ReturnToTitle(bool reloadsProgress = false, bool forgetsBattleKey = false);

    static inline ErrorStatus error_status = ErrorStatus::Maintenance;
    static inline std::vector<PausedRequest> retryRequests;
    static inline Engine::RoutineHandle retryOffer;
    static inline std::vector<std::function<void()>> leavers;  // not empty while a restart is due
    static inline Engine::RoutineHandle restartOffer;
};

}  // namespace IVKT::Common
