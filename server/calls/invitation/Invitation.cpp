#include "api/account/Invitation.h"
#include "api/account/Account.h"
#include "api/base/Game.h"
#include "engine/base/Parse.h"
#include "framework/net/http/ResCode.h"
#include "server/rules/Presents.h"

// Players bring their friends. Each new player thanks one other, once, when the tutorial is behind him.

using namespace Ivra;

namespace {

// Who has invited a player.
struct InvitedBy {
    int32_t user_id{};
    RECORD(InvitedBy, user_id)
};

Json QivaInvite(PlayerCall& call) {
    Http::QivaInviteResponse answer;
    answer.invite_url = call.server.address + "/web/invite?from=" + std::to_string(call.player.user_id);
    return ToAnswer(answer);
}
ANSWER("qiva/QivaInvite.do", QivaInvite)

Json QivaReward(PlayerCall& call) {
    const std::string link = call.form.Text("url_scheme");
    using ZLKIT::HttpRequest::Qiva::kInvitation;
    const auto host =
        link.starts_with(kInvitation) ? Engine::ParseNumber<int32_t>(link.substr(kInvitation.size())) : std::nullopt;
    if (!host) throw Refusal{CommonResCode::QIVA_SERVER_PARAMETER_NG, ""};
    if (*host == call.player.user_id) throw Refusal{CommonResCode::QIVA_REWARD_INVITE_MYSELF, ""};
    const Player* const friendOfHis = call.records.Find<Player>(*host);
    if (!friendOfHis) throw Refusal{CommonResCode::QIVA_REWARD_INVITE_INVITER_NOT_EXIST, ""};
    auto& invitedBy = call.Mine<InvitedBy>();
    if (invitedBy.user_id != 0) throw Refusal{CommonResCode::QIVA_REWARD_INVITE_ALREADY_INVITED, ""};
    if (call.records.Get<InvitedBy>(*host).user_id == call.player.user_id)
        throw Refusal{CommonResCode::QIVA_REWARD_INVITE_EACH_OTHER, ""};
    // An account costs nothing, but the tutorial takes its time. The client asks again later.
    if (call.player.tutorial_step >= 0) throw Refusal{CommonResCode::QIVA_REWARD_GIFTBOX_FULL, ""};
    invitedBy.user_id = *host;
    const Goods::Prize thanks{Server::Define::Game::PRIZE_TYPE_ITEM, Goods::kCurrency, 10};
    Presents::Send(call, call.player, thanks, "ともだちに さそわれました");
    Presents::Send(call, *friendOfHis, thanks, "ともだちを さそいました");
    ZLKIT::HttpRequest::Qiva::QivaRewardResponse answer;
    answer.reward_id = 1;
    return ToAnswer(answer);
}
ANSWER("qiva/QivaReward.do", QivaReward)

// By which number the offer wall knows a player.
struct OfferWallId {
    std::string oxbo_id;
    RECORD(OfferWallId, oxbo_id)
};

Json RegistOxboId(PlayerCall& call) {
    constexpr size_t kLongest = 64;
    const std::string id = call.form.Text("oxbo_id");
    if (id.empty() || id.size() > kLongest) throw Refusal{CommonResCode::ERROR, ""};
    call.Mine<OfferWallId>().oxbo_id = id;
    return ToAnswer(ZLKIT::HttpRequest::Oxbo::RegistOxboIdResponse());
}
ANSWER("RegistOxboId.do", RegistOxboId)

}  // namespace
