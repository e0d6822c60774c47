#pragma once

#include <cstdint>
#include <string>

#include "server/Call.h"

// The way of every call: who asks, what he sent, whether he has had the answer already; then the answer itself, which
// is stored with all that it changed. It knows no call by name; see Call.h.
class Game {
public:
    // The secrets that seal the fields of a call: what every client is built with, and a text that is part of each
    // seal.
    struct Secrets {
        std::string requestKey, sealText;
    };

    Game(const World& world, Store& store, Surroundings server, Secrets secrets);

    // The text of the answer to a call ("BattleEntry.do") with these fields, of the client with this session.
    std::string Answer(const std::string& path, const std::string& fields, const std::string& session);
    static std::string Refuse(int32_t code, const std::string& message = "");

private:
    std::string AnswerPlayer(const std::string& path, const Calls::Entry& entry, const Form& form, int64_t userId);

    const World& world_;
    Store& store_;
    Surroundings server_;
    const Secrets secrets_;
};
