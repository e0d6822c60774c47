#include <algorithm>

#include "api/base/Game.h"
#include "api/home/MiniGame.h"
#include "framework/net/http/ResCode.h"
#include "server/calls/home/Part.h"
#include "server/rules/Clock.h"
#include "server/rules/Presents.h"

// The small games. Each day another one is on. The player pays when he reports how it went, and gets one thing for each
// point.

namespace Api = Ivra::Http::Home;

namespace {

struct GameOfTheDay : Api::MinigameInfo {
    std::string icon_name;
    DERIVED_RECORD(GameOfTheDay, Api::MinigameInfo, icon_name)
};

struct GameVisits {
    int64_t last_delivery{};  // the day on which he last got his way in
    int32_t reported_game{}, reported_result{-1};
    RECORD(GameVisits, last_delivery, reported_game, reported_result)
};

const std::vector<GameOfTheDay>& Games(const World& world) { return world.Table<GameOfTheDay>("minigames"); }

const GameOfTheDay& Today(const World& world) {
    const auto& games = Games(world);
    return games[static_cast<size_t>(Clock::Today()) % games.size()];
}

void TellGame(PlayerCall& call, HomeAnswer& answer) {
    constexpr int32_t kAtFirst = 3;
    const GameOfTheDay& game = Today(call.world);
    answer.minigameIcon = std::make_shared<Api::MinigameHomeIcon>(
        Api::MinigameHomeIcon{game.icon_name, Clock::BeginOf(Clock::Today() + 1)});
    int64_t& last = call.Mine<GameVisits>().last_delivery;
    if (last == Clock::Today()) return;
    const Goods::Prize way{Ivra::Server::Define::Game::PRIZE_TYPE_ITEM, game.item_id, last == 0 ? kAtFirst : 1};
    Presents::Send(call, call.player, way, "きょうも あそぼう！");
    last = Clock::Today();
    answer.notice_present_box = Presents::Notice(call, call.player);
}
HOME_PART(TellGame)

Json MiniGameEntrance(PlayerCall& call) {
    Api::MiniGameEntranceResponse answer;
    answer.minigame = std::make_shared<Api::MinigameInfo>(Today(call.world));
    return ToAnswer(answer);
}
ANSWER("MiniGameEntrance.do", MiniGameEntrance)

// A game that was put aside may be reported on a later day.
Json MiniGameResult(PlayerCall& call) {
    const auto& games = Games(call.world);
    const auto game = std::ranges::find(games, call.form.Number("game_id"), &GameOfTheDay::game_id);
    if (game == games.end()) throw Refusal{ResCode::MINIGAME_EXPIRED, ""};
    const int64_t result = call.form.Number("result");
    if (result < 0 || result > game->max_count) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};

    Api::MiniGameResultResponse answer;
    answer.num = static_cast<int32_t>(result);
    answer.item = std::make_shared<Ivra::Http::User::Item>();
    answer.item->item_id = game->item_id;
    GameVisits& visits = call.Mine<GameVisits>();
    // The client may have been closed before it got the answer, and asks anew.
    const bool isKnown = Goods::CountOf(call.player, game->item_id) == 0 && visits.reported_game == game->game_id &&
                         visits.reported_result == answer.num;
    if (isKnown) return ToAnswer(answer);
    answer.item->num = Goods::Pay(call.player, game->item_id, 1);
    if (result > 0) {
        Goods::Receipt receipt;
        Goods::Give(call, call.player, {Ivra::Server::Define::Game::PRIZE_TYPE_ITEM, game->reward_item_id, result}, receipt);
    }
    visits.reported_game = game->game_id;
    visits.reported_result = answer.num;
    return ToAnswer(answer);
}
ANSWER("MiniGameResult.do", MiniGameResult)

}  // namespace
