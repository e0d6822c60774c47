#pragma once

#include <functional>

namespace IVKT::Common {

// Buying with real money. This device has no store to buy from, so the products of the server are all there is to it.
class InAppPurchase {
public:
    // `next` runs once the products are known. When they can't be had, the player is told and the game starts anew.
    static void InitializeIAP(std::function<void()> next);
};

}  // namespace IVKT::Common
