#include "server/calls/developers/ItemEdit.h"

#include <algorithm>

#include "api/base/Game.h"
#include "framework/net/http/ResCode.h"
#include "server/Call.h"
#include "server/rules/Goods.h"

namespace {

constexpr int64_t kPaidCurrency = 1;  // as this call names it

// Gives some of an item, or takes some away.
Json DbgItemEdit(PlayerCall& call) {
    const int64_t named = call.form.Number("item_id"), num = call.form.Number("num");
    const int64_t id = named == kPaidCurrency ? Goods::kCurrency : named;
    if (!call.world.Item(id)) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
    const auto item = static_cast<int32_t>(id);
    if (num < 0) {
        Goods::Pay(call.player, item, std::min(-num, Goods::CountOf(call.player, item)));
    } else {
        Goods::Receipt receipt;
        Goods::Give(call, call.player, {Ivra::Server::Define::Game::PRIZE_TYPE_ITEM, item, num}, receipt);
    }
    return Json::object();
}

}  // namespace

void Developers::AddCalls() { Calls::Add("dbg/DbgItemEdit.do", &DbgItemEdit); }
