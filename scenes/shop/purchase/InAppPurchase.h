#pragma once

#include "scenes/shop/purchase/Manager.h"

namespace IVKT::Common {

// Buying with real money, as the screens see it: whoever hasn't told his age yet is asked for it first.
class InAppPurchase {
public:
    using Outcome = ZLKIT::InAppPurchase::Outcome;
    using Done = ZLKIT::InAppPurchase::Manager::Done;

    // `next` runs once the products are known. When they can't be had, the player is told and the game starts anew.
    static void InitializeIAP(std::function<void()> next);
    // `done` comes once, with what became of it; what went wrong is for the caller to tell.
    static void SelectProduct(int32_t catalogId, const std::string& productId, Done done);

private:
    static void AskForAge();
};

}  // namespace IVKT::Common
