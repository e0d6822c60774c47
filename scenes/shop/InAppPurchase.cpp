#include "scenes/shop/InAppPurchase.h"

namespace IVKT::Common {

void InAppPurchase::InitializeIAP(std::function<void()> next) {
    if (next) next();
}

}  // namespace IVKT::Common
