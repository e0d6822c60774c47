#pragma once

#include <memory>

#include "api/multigacha/MultiGacha.h"
#include "server/Call.h"

// A lottery that is drawn together, as one of the players has it: from its start until he has chosen his character.
// Once he has paid, it stays until then, whatever becomes of his client or of the others.
struct SharedDraw {
    enum State : int32_t { Open, Paid, Offered };  // Offered: he has chosen a lineup, and has to choose from `offer`

    int32_t session{};
    int32_t gacha_id{};
    int32_t host{};
    int64_t room{};  // 0: he draws alone
    int32_t state{};
    std::vector<int32_t> guests;  // whom the host has invited
    std::vector<int32_t> offer;
    RECORD(SharedDraw, session, gacha_id, host, room, state, guests, offer)

    // What a player who logs in has still to finish; nullptr when there is nothing.
    static std::shared_ptr<Ivra::Http::MultiGacha::MultiGachaResumeInfo> ToResume(Call& call, int64_t user);
};
