#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "engine/object/Routine.h"
#include "framework/net/http/Request.h"

namespace ZLKIT::InAppPurchase {

// Sends a call and tells what became of it: an answer, or a code. Whoever is given one decides what the player hears of
// failures; with `disableLog`, a refusal is none of his business.
using HttpRequestDelegate = std::function<void(
    const std::shared_ptr<Http::Request>& req,
    std::function<void(std::shared_ptr<Http::Response>, int32_t code, const std::string&)> finished, bool disableLog)>;

// A call that a routine waits for. It is sent again when its answer is lost, and in the end it has always either an
// answer or a code. By default the player hears nothing of it. When the game starts anew, its calls are dropped, and
// whatever waits for them doesn't go on.
//
//   const AwaitedCall start(StartIapPurchaseGoogleRequest::Create(product));
//   co_await start.Wait();
//   if (start.Code() != 0) ...
class AwaitedCall {
public:
    explicit AwaitedCall(const std::shared_ptr<Http::Request>& request, const HttpRequestDelegate& send = &Send,
                         bool disableLog = true);

    static void Send(const std::shared_ptr<Http::Request>& req,
                     std::function<void(std::shared_ptr<Http::Response>, int32_t code, const std::string&)> finished,
                     bool disableLog = true);

    Engine::Routine Wait() const { return WaitFor(state_); }
    int32_t Code() const { return state_->code; }
    const std::string& Message() const { return state_->message; }
    // Only with the code 0.
    template <class Call>
    const typename Call::ResponseType& Answer() const {
        return static_cast<const typename Call::ResponseType&>(*state_->answer);
    }

private:
    struct State {
        std::shared_ptr<Http::Response> answer;
        int32_t code = 0;
        std::string message;
        bool isOver = false;
    };
    static Engine::Routine WaitFor(std::shared_ptr<State> state);

    std::shared_ptr<State> state_ = std::make_shared<State>();
};

}  // namespace ZLKIT::InAppPurchase
