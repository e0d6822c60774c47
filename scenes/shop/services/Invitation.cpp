#include "scenes/shop/services/Invitation.h"

#include <utility>

#include "api/account/Invitation.h"
#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/shop/purchase/QuietCall.h"
#include "scenes/shop/services/OfferWall.h"

namespace IVKT::Common {

namespace {

using ZLKIT::Common::NativePlugin::CustomScheme;

// Nothing will come of this link any more.
bool IsSettled(int32_t code) {
    return code == 0 || code == CommonResCode::QIVA_SERVER_PARAMETER_NG ||
           code == CommonResCode::QIVA_REWARD_INTERNAL_ERROR ||
           (code >= CommonResCode::QIVA_REWARD_PREINST_DOUBLE && code <= CommonResCode::QIVA_REWARD_INVITE_MAX);
}

Engine::Routine SendLinks() {
    using ZLKIT::HttpRequest::Qiva::QivaRewardRequest;
    while (const auto link = CustomScheme::FindURLScheme("ttid.enbx")) {
        const ZLKIT::InAppPurchase::QuietCall call(QivaRewardRequest::Create(*link, Ivra::Util::Context::GetPlatform(),
                                                                             ZLKIT::OxboPass::Oxbo::Manager::OxboID()));
        co_await call.Wait();
        if (!IsSettled(call.Code())) co_return;
        if (call.Code() == 0 && call.Answer<QivaRewardRequest>().reward_id > 0) Reward::isRewardSent = true;
        CustomScheme::EraseURLScheme(*link);
    }
}

}  // namespace

void Reward::Init() { Ivra::Util::RoutineHostObj::GetRoutineHost()->StartRoutine(SendLinks()); }

Engine::Routine EventReward::Run() {
    if (!std::exchange(Reward::isRewardSent, false)) co_return;
    namespace Dialog = Ivra::Scenes::Common::Dialog;
    using TextTable = ZLKIT::Text::Manager;
    Ivra::Scenes::Connection::Reply hasClosed;
    const auto closed = [done = hasClosed.Callback()](int32_t) { done(); };
    const auto argument =
        std::make_shared<Dialog::Argument>(TextTable::GetText("qiva_title"), TextTable::GetText("qiva_msg"), closed,
                                           Dialog::Size::Medium, Dialog::Buttons{Dialog::Button::Close()});
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", argument);
    co_await hasClosed.Wait();
}

}  // namespace IVKT::Common

REGISTER_COMPONENT(IVKT::Common::EventReward)
