#include "scenes/shop/purchase/AwaitedCall.h"

#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/ResCode.h"

namespace ZLKIT::InAppPurchase {

AwaitedCall::AwaitedCall(const std::shared_ptr<Http::Request>& request, const HttpRequestDelegate& send,
                         bool disableLog) {
    const auto end = [state = state_](std::shared_ptr<Http::Response> answer, int32_t code,
                                      const std::string& message) {
        *state = {std::move(answer), code, message, true};
    };
    send(request, end, disableLog);
}

void AwaitedCall::Send(const std::shared_ptr<Http::Request>& req,
                       std::function<void(std::shared_ptr<Http::Response>, int32_t, const std::string&)> finished,
                       bool) {
    req->onSuccess.Add([finished](const std::shared_ptr<Http::Response>& answer) {
        IVKT::Common::Connect::DelegateOnSuccess(answer, {});
        finished(answer, CommonResCode::SUCCESS, "");
    });
    req->onError.Add([finished](int32_t code, const std::string& message) { finished(nullptr, code, message); });
    const auto fail = [&](Http::Request::Handlers& handlers, int32_t code) {
        handlers.Add([finished, code](const std::shared_ptr<Http::Request>& failed) {
            constexpr int32_t kAttempts = 3;
            if (failed->Counter() < kAttempts) return failed->Retry();
            Http::Manager::Remove(failed);
            finished(nullptr, code, "");
        });
    };
    fail(req->onUnavailable, CommonResCode::CONNECTION_ERROR);
    fail(req->onClientError, CommonResCode::CONNECTION_ERROR);
    fail(req->onTimeout, CommonResCode::REQUEST_TIMEOUT_ERROR);
}

Engine::Routine AwaitedCall::WaitFor(std::shared_ptr<State> state) {
    while (!state->isOver) co_await Engine::NextFrame{};
}

}  // namespace ZLKIT::InAppPurchase
