#include "scenes/shop/InAppPurchase.h"

#include "api/iap/ProductCalls.h"
#include "data/context/Context.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"

namespace IVKT::Common {

void InAppPurchase::InitializeIAP(std::function<void()> next) {
    using Ivra::Util::Context;
    using ZLKIT::HttpRequest::InAppPurchase::CpProductListRequest;
    constexpr int32_t kStore = 2;
    Connect::Request(CpProductListRequest::Create(Context::LanguageServerCode(), Context::GetPlatform(), kStore),
                     [next = std::move(next)](const auto& answer, int32_t, const std::string&) {
                         if (answer) {
                             next();
                         } else {
                             ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
                         }
                     });
}

}  // namespace IVKT::Common
