#include "framework/net/http/ResCode.h"
#include "server/calls/home/Part.h"
#include "server/rules/BattlePasses.h"

// How players see their battle passes.

namespace {

Json GetBattlePassDetail(PlayerCall& call) {
    for (const auto* const event : BattlePasses::Open(call.world)) {
        if (event->event_id == call.form.Number("event_id")) return ToAnswer(BattlePasses::Describe(call, *event));
    }
    throw Refusal{ResCode::DATA_NOT_EXIST, "こよみは、もう おわりました。"};
}
ANSWER("GetBattlePassDetail.do", GetBattlePassDetail)

void TellPasses(PlayerCall& call, HomeAnswer& answer) {
    answer.battle_pass_home_buttons.emplace();
    for (const auto* const event : BattlePasses::Open(call.world)) {
        const auto button = std::make_shared<Ivra::Http::Home::BattlePassHomeButton>();
        button->event_id = event->event_id;
        button->button_image_name = "battlepass_button_" + std::to_string(event->event_id) + ".png";
        button->total_point = BattlePasses::StateOf(call, call.player, *event).points;
        answer.battle_pass_home_buttons->push_back(button);
    }
}
HOME_PART(TellPasses)

}  // namespace
