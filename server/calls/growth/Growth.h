#pragma once

#include <memory>
#include <string>

#include "framework/net/http/ResCode.h"
#include "server/rules/Boards.h"
#include "server/rules/Cards.h"
#include "server/rules/Missions.h"
#include "server/rules/Users.h"

// What the calls of growth have in common.
namespace Growth {

using Cards::CardInfo;

[[noreturn]] inline void Refuse(const std::string& why = "いまは できません。") {
    throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, why};
}

// Of a character that the game still has.
inline CardInfo& OwnCard(PlayerCall& call, int64_t cardId) {
    CardInfo* const card = Cards::Find(call.player, cardId);
    if (!card || !call.world.Card(card->base_id)) Refuse();
    return *card;
}

// The card and the player as they are now.
template <class Answer>
Json Tell(PlayerCall& call, const CardInfo& card) {
    Answer answer;
    answer.card = std::make_shared<CardInfo>(card);
    answer.user = Users::Describe(call, call.player);
    if constexpr (requires { answer.notice_homework_box; })
        answer.notice_homework_box = Missions::Notice(call, call.player);
    if constexpr (requires { answer.notice_panel_boxes; })
        answer.notice_panel_boxes = Boards::Notices(call, call.player);
    return ToAnswer(answer);
}

}  // namespace Growth
