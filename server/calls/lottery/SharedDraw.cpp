// Drawing together. The host starts a session, his guests join it, and when he confirms it, all of them pay at once.
// From then on each draws for himself: he chooses a lineup, and one of the characters that he is offered.

#include "server/calls/lottery/SharedDraw.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/multigacha/MultiGachaCalls.h"
#include "framework/net/http/ResCode.h"
#include "server/Relay.h"
#include "server/calls/lottery/Lotteries.h"
#include "server/calls/rooms/Rooms.h"
#include "server/rules/Missions.h"
#include "server/rules/Users.h"

using namespace Ivra;
using namespace Ivra::Http::MultiGacha;
using Kind = Ivra::Server::Define::Game;
using Lotteries::Lottery;
using Lineups = std::vector<std::shared_ptr<MultiGachaLineup>>;

namespace {

constexpr size_t kMostGuests = 3;

[[noreturn]] void RefuseDraw(const char* why) { throw Refusal{ResCode::GACHA_FINISH, why}; }

// Also when it has closed meanwhile: those who have paid may draw.
const Lottery& LotteryOf(const World& world, int32_t gachaId) {
    const Lottery* const lottery = world.Find<Lottery, int32_t>("lotteries", &Lottery::gacha_id, gachaId);
    if (!lottery || lottery->lineups.empty()) throw Refusal{ResCode::GACHA_INVALID_ID, "この福引きは おわりました。"};
    return *lottery;
}

Lineups LineupsOf(const Lottery& lottery) {
    Lineups lineups;
    for (const auto& lineup : lottery.lineups) lineups.push_back(std::make_shared<MultiGachaLineup>(lineup));
    return lineups;
}

bool SitsIn(const Call& call, int64_t room, int64_t user) {
    return call.server.relay && call.server.relay->HasPlayer(std::to_string(room), user);
}

// A player may begin a new draw only when he has none that is paid.
SharedDraw& Begin(PlayerCall& call) {
    SharedDraw& draw = call.Mine<SharedDraw>();
    if (draw.state != SharedDraw::Open)
        RefuseDraw("まえに 引いた福引きが、とちゅうです。\nゲームを はじめなおすと、つづきから 引けます。");
    return draw = {};
}

void CheckPrice(const Player& player, const Lottery& lottery) {
    if (Goods::CountOf(player, lottery.item->item_id) < lottery.item->num) RefuseDraw("福引きを引くには 足りません。");
}

Json StartMultiGachaSession(PlayerCall& call) {
    const Lottery& lottery = Lotteries::OfDraw(call, call.form.Number("gacha_id"));
    const int64_t roomId = call.form.Number("room_id");
    const std::vector<int64_t> guests = call.form.Numbers("other_user_ids");
    if (lottery.lineups.empty()) throw Refusal{ResCode::GACHA_INVALID_TYPE, "この福引きは、みんなでは 引けません。"};
    const ListedRoom* const room = roomId != 0 ? call.records.Find<ListedRoom>(roomId) : nullptr;
    const bool isHost = room && room->owner == call.player.user_id && room->info.quest_id == lottery.gacha_id;
    const auto isGuest = [&](int64_t user) {
        return user != call.player.user_id && SitsIn(call, roomId, user) && std::ranges::count(guests, user) == 1;
    };
    if (guests.size() > kMostGuests || (roomId != 0 && !isHost) || !std::ranges::all_of(guests, isGuest))
        RefuseDraw("部屋の人が かわりました。");
    CheckPrice(call.player, lottery);

    SharedDraw& draw = Begin(call);
    draw.session = static_cast<int32_t>(call.records.NextNumber("shared_draw"));
    draw.gacha_id = lottery.gacha_id;
    draw.host = call.player.user_id;
    draw.room = roomId;
    draw.guests.assign(guests.begin(), guests.end());
    StartMultiGachaSessionResponse answer;
    answer.gacha_session_id = draw.session;
    answer.lineup_list = LineupsOf(lottery);
    return ToAnswer(answer);
}
ANSWER("StartMultiGachaSession.do", StartMultiGachaSession)

// Whoever has lost the others asks with this whether he has paid: then he is in, whatever became of the room.
Json JoinMultiGachaSession(PlayerCall& call) {
    JoinMultiGachaSessionResponse answer;
    const SharedDraw& own = call.Mine<SharedDraw>();
    if (own.state != SharedDraw::Open && own.session == call.form.Number("gacha_session_id")) {
        answer.lineup_list = LineupsOf(LotteryOf(call.world, own.gacha_id));
        return ToAnswer(answer);
    }
    const SharedDraw* const hosts = call.records.Find<SharedDraw>(call.form.Number("host_user_id"));
    const bool isInvited = hosts && hosts->session == call.form.Number("gacha_session_id") &&
                           hosts->state == SharedDraw::Open &&
                           std::ranges::find(hosts->guests, call.player.user_id) != hosts->guests.end() &&
                           SitsIn(call, hosts->room, call.player.user_id);
    if (!isInvited) RefuseDraw("この福引きは、もう はじまっています。");
    const Lottery& lottery = LotteryOf(call.world, hosts->gacha_id);
    CheckPrice(call.player, lottery);

    SharedDraw& draw = Begin(call);
    draw.session = hosts->session;
    draw.gacha_id = hosts->gacha_id;
    draw.host = hosts->host;
    draw.room = hosts->room;
    answer.lineup_list = LineupsOf(lottery);
    return ToAnswer(answer);
}
ANSWER("JoinMultiGachaSession.do", JoinMultiGachaSession)

// Whoever has left the room by now, or has spent what it costs, is left out and pays nothing.
Json ConfirmMultiGacha(PlayerCall& call) {
    SharedDraw& draw = call.Mine<SharedDraw>();
    if (draw.session == 0 || draw.session != call.form.Number("gacha_session_id") || draw.host != call.player.user_id)
        RefuseDraw("この福引きは おわりました。");
    ConfirmMultiGachaResponse answer;
    if (draw.state == SharedDraw::Open) {
        const auto& cost = *LotteryOf(call.world, draw.gacha_id).item;
        Goods::Pay(call.player, cost.item_id, cost.num);
        draw.state = SharedDraw::Paid;
        for (const int32_t user : draw.guests) {
            SharedDraw* const guests = call.records.Find<SharedDraw>(user);
            if (!guests || guests->session != draw.session || !SitsIn(call, draw.room, user)) continue;
            Player& guest = call.records.Get<Player>(user);
            if (Goods::CountOf(guest, cost.item_id) < cost.num) continue;
            Goods::Pay(guest, cost.item_id, cost.num);
            guests->state = SharedDraw::Paid;
        }
    }
    answer.user = Users::Describe(call, call.player);
    return ToAnswer(answer);
}
ANSWER("ConfirmMultiGacha.do", ConfirmMultiGacha)

SharedDraw& PaidDraw(PlayerCall& call) {
    SharedDraw& draw = call.Mine<SharedDraw>();
    if (draw.state == SharedDraw::Open || draw.session != call.form.Number("gacha_session_id"))
        RefuseDraw("この福引きは おわりました。");
    return draw;
}

// The offer is made once: another lineup doesn't bring another one.
Json ExecMultiGacha(PlayerCall& call) {
    SharedDraw& draw = PaidDraw(call);
    if (draw.state == SharedDraw::Paid) {
        const Lottery& lottery = LotteryOf(call.world, draw.gacha_id);
        const auto lineup =
            std::ranges::find(lottery.lineups, call.form.Number("lineup_id"), &MultiGachaLineup::lineup_id);
        if (lineup == lottery.lineups.end())
            throw Refusal{ResCode::GACHA_INVALID_LINEUP, "その組は、いま えらべません。"};
        const auto& ids = lottery.odds.at(static_cast<size_t>(lineup - lottery.lineups.begin())).ids;
        const int32_t count = draw.room != 0 ? Lotteries::kOfferedTogether : Lotteries::kOfferedAlone;
        std::ranges::sample(ids, std::back_inserter(draw.offer), count, call.server.chance);
        draw.state = SharedDraw::Offered;
    }
    ExecMultiGachaResponse answer;
    answer.candidate_card_base_ids = draw.offer;
    return ToAnswer(answer);
}
ANSWER("ExecMultiGacha.do", ExecMultiGacha)

Json ChooseMultiGachaCandidate(PlayerCall& call) {
    SharedDraw& draw = PaidDraw(call);
    const int64_t chosen = call.form.Number("card_base_id");
    if (std::ranges::find(draw.offer, chosen) == draw.offer.end())
        throw Refusal{ResCode::GACHA_SELECT_CARD_IS_INVALID, "そのなかまは えらべません。"};
    Goods::Receipt receipt;
    ChooseMultiGachaCandidateResponse answer;
    answer.prizes = {Lotteries::Give(call, {Kind::PRIZE_TYPE_CHARACTER, static_cast<int32_t>(chosen), 1}, receipt)};
    if (!receipt.cards.empty()) answer.acquired_card = receipt.cards.front();
    Lotteries::Note(call.Mine<Lotteries::LotteryBook>(), LotteryOf(call.world, draw.gacha_id), answer.prizes, 1);
    Missions::Note(call, call.player, Missions::Deed::Draw);
    draw = {};
    answer.user = Users::Describe(call, call.player);
    answer.notice_homework_box = Missions::Notice(call, call.player);
    return ToAnswer(answer);
}
ANSWER("ChooseMultiGachaCandidate.do", ChooseMultiGachaCandidate)

}  // namespace

std::shared_ptr<MultiGachaResumeInfo> SharedDraw::ToResume(Call& call, int64_t user) {
    const SharedDraw* const draw = call.records.Find<SharedDraw>(user);
    if (!draw || draw->state == Open) return nullptr;
    auto info = std::make_shared<MultiGachaResumeInfo>();
    info->gacha_session_id = draw->session;
    info->state = draw->state;
    info->lineup_list = LineupsOf(LotteryOf(call.world, draw->gacha_id));
    info->candidate_card_base_ids = draw->offer;
    return info;
}
