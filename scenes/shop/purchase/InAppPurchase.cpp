#include "scenes/shop/purchase/InAppPurchase.h"

#include "data/context/Context.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/redist_age/Scene.h"
#include "scenes/shop/ShopTool.h"

namespace IVKT::Common {

using Ivra::Util::Context;
using ZLKIT::InAppPurchase::Manager;
namespace Dialog = Ivra::Scenes::Common::Dialog;

namespace {

constexpr int32_t kNoAge = 202;

// Tells the server when the player was born.
void SetAgeRestriction(int32_t year, int32_t month, int32_t day,
                       Ivra::Scenes::Common::CommonServices::AgeAnswer answered) {
    using ZLKIT::HttpRequest::InAppPurchase::UserAgeChangeExecRequest;
    Connect::Request(UserAgeChangeExecRequest::Create(year, month, day),
                     [answered = std::move(answered)](const auto& answer, int32_t code, const std::string&) {
                         answered(answer != nullptr, code, answer ? answer->limit : 0);
                     });
}

}  // namespace

void InAppPurchase::InitializeIAP(std::function<void()> next) {
    using ZLKIT::HttpRequest::InAppPurchase::CpProductListRequest;
    constexpr int32_t kStore = 2;
    Ivra::Scenes::Common::CommonServices::current.setAgeRestriction = &SetAgeRestriction;
    Manager::onTakenUp = &Ivra::Scenes::Shop::ShopTool::TellLate;
    Connect::Request(CpProductListRequest::Create(Context::LanguageServerCode(), Context::GetPlatform(), kStore),
                     [next = std::move(next)](const auto& answer, int32_t, const std::string&) {
                         if (!answer) return ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
                         Manager::StartInitialize(answer->product_list);
                         next();
                     });
}

void InAppPurchase::AskForAge() {
    const auto closed = [](int32_t button) {
        if (button != 1) return;
        using Ivra::Scenes::Common::RedistAge::Argument;
        ZLKIT::Scene::Manager::AddScene("Common.RedistAge", std::make_shared<Argument>(nullptr));
    };
    const auto text = [](const char* key) { return ZLKIT::Text::Manager::GetText(key); };
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(text("shop_redist_age_title"), text("shop_redist_age_context"), closed,
                                           Dialog::Size::MediumLarge, Dialog::Button::OkCancel()));
}

void InAppPurchase::SelectProduct(int32_t catalogId, const std::string& productId, Done done) {
    Outcome none;
    none.kind = Outcome::Kind::Aborted;
    if (!Context::IsRedistAge()) {
        AskForAge();
        return done(none);
    }
    const auto ended = [done, none](const Outcome& outcome) {
        if (outcome.code != kNoAge) return done(outcome);
        Context::SetIsRedistAge(false);
        AskForAge();
        done(none);
    };
    if (Manager::SelectProduct(catalogId, productId, ended)) return;
    // The screens don't offer a second purchase; so the store hasn't answered yet.
    Manager::Hurry();
    Outcome refused;
    refused.code = CommonResCode::ERROR;
    done(refused);
}

}  // namespace IVKT::Common
