#include "scenes/shop/services/Invitation.h"

#include <utility>

#include "api/account/Invitation.h"
#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/device/NativePlugin.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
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

// One after the other. What can't be told now stays for the next login.
void SendLinks() {
    using ZLKIT::HttpRequest::Qiva::QivaRewardRequest;
    const auto link = CustomScheme::FindURLScheme("ttid.enbx");
    if (!link) return;
    const auto answered = [link = *link](const auto& answer, int32_t code, const std::string&) {
        if (!IsSettled(code)) return;
        if (answer && answer->reward_id > 0) Reward::isRewardSent = true;
        CustomScheme::EraseURLScheme(link);
        SendLinks();
    };
    Connect::Request(QivaRewardRequest::Create(*link, Ivra::Util::Context::GetPlatform(),
                                               ZLKIT::OxboPass::Oxbo::Manager::OxboID()),
                     answered, false, true);
}

}  // namespace

void Reward::Init() { SendLinks(); }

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
