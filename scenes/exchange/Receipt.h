#pragma once

#include <functional>
#include <memory>

namespace Ivra::Http::Exchange {
struct ExchangeExecResponse;
}

namespace Ivra::Scenes::Map::Exchange {

// The catalogue waits for it while the player chooses. It comes only when the exchange was made.
using Exchanged = std::function<void(const std::shared_ptr<Http::Exchange::ExchangeExecResponse>& answer)>;

// Tells the data store and the main menu what an exchange has changed.
void TakeOver(const Http::Exchange::ExchangeExecResponse& answer);

}  // namespace Ivra::Scenes::Map::Exchange
