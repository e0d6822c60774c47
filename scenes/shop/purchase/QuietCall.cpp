#include "scenes/shop/purchase/QuietCall.h"

#include "framework/net/connect/Connect.h"
#include "framework/net/http/Manager.h"
#include "framework/net/http/ResCode.h"

namespace ZLKIT::InAppPurchase {

QuietCall::QuietCall(const std::shared_ptr<Http::Request>& request) {
    const auto end = [state = state_](std::shared_ptr<Http::Response> answer, int32_t code,
                                      const std::string& message) {
        *state = {std::move(answer), code, message, true};
    };
    request->onSuccess.Add([end](const std::shared_ptr<Http::Response>& answer) {
        IVKT::Common::Connect::DelegateOnSuccess(answer, {});
        end(answer, 0, "");
    });
    request->onError.Add([end](int32_t code, const std::string& message) { end(nullptr, code, message); });
    const auto fail = [end](const std::shared_ptr<Http::Request>& failed) {
        constexpr int32_t kAttempts = 3;
        if (failed->Counter() < kAttempts) return failed->Retry();
        Http::Manager::Remove(failed);
        end(nullptr, CommonResCode::CONNECTION_ERROR, "");
    };
    request->onUnavailable.Add(fail);
    request->onClientError.Add(fail);
    request->onTimeout.Add(fail);
    request->onAbort.Add([end, state = state_](const auto&) {
        if (!state->isOver) end(nullptr, CommonResCode::CONNECTION_ERROR, "");
    });
}

Engine::Routine QuietCall::WaitFor(std::shared_ptr<State> state) {
    while (!state->isOver) co_await Engine::NextFrame{};
}

}  // namespace ZLKIT::InAppPurchase
