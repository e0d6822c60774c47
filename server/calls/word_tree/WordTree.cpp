#include "server/rules/WordTree.h"

#include "api/base/Game.h"
#include "api/map/Map.h"
#include "api/master/ItemDef.h"
#include "server/rules/Boards.h"
#include "server/rules/Clock.h"
#include "server/rules/Goods.h"
#include "server/rules/Missions.h"
#include "server/rules/Users.h"

// The player picks what has grown on his word tree.

namespace {

Json CollectSilver(PlayerCall& call) {
    Ivra::Http::Map::CollectSilverResponse answer;
    answer.add_silver = WordTree::Of(call, call.player)->silver;
    if (answer.add_silver > 0) {
        call.Mine<WordTree>().picked_ts = Clock::Now();
        Goods::Receipt receipt;
        Goods::Give(call, call.player,
                    {Ivra::Server::Define::Game::PRIZE_TYPE_ITEM, Ivra::ItemDef::SILVER_IVRA, answer.add_silver},
                    receipt);
        Missions::Note(call, call.player, Missions::Deed::Pick);
    }
    answer.total_silver = static_cast<int32_t>(Goods::CountOf(call.player, Ivra::ItemDef::SILVER_IVRA));
    answer.usr = Users::Describe(call, call.player);
    answer.notice_homework_box = Missions::Notice(call, call.player);
    answer.notice_panel_boxes = Boards::Notices(call, call.player);
    return ToAnswer(answer);
}
ANSWER("CollectSilver.do", CollectSilver)

}  // namespace
