#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/object/Routine.h"
#include "framework/net/http/Request.h"

namespace ZLKIT::InAppPurchase {

// A call that a purchase needs. It is sent again when its answer is lost, and in the end it has always either an answer
// or a code: nothing that goes wrong here leads the player out of his game, since no payment is lost by waiting.
//
//   const QuietCall start(StartIapPurchaseGoogleRequest::Create(product));
//   co_await start.Wait();
//   if (start.Code() != 0) ...
class QuietCall {
public:
    explicit QuietCall(const std::shared_ptr<Http::Request>& request);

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
