#pragma once

#include <cstdint>
#include <filesystem>
#include <random>
#include <string>

#include <nlohmann/json.hpp>

#include "engine/reflect/Json.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/SealedForm.h"
#include "server/World.h"
#include "server/rules/Guesses.h"

class Relay;

// What the server answers. A family of calls is a file or a few below server/calls; whoever adds one touches nothing
// else:
//
//     // What the family keeps of a player. Any struct with a RECORD line will do.
//     struct Garden {
//         int32_t flowers{};
//         RECORD(Garden, flowers)
//     };
//
//     Json PickFlower(PlayerCall& call) {
//         const int64_t count = call.form.Number("count");  // what the client sent: never trust it
//         if (count < 1 || count > 10) throw Refusal{CommonResCode::ILLEGAL_ARGUMENT, ""};
//         Goods::Pay(call.player, 201001, 30 * count);      // refuses the call when there is too little
//         call.Mine<Garden>().flowers += count;
//         Http::Garden::PickFlowerResponse answer;          // the client's own record
//         answer.user = Users::Describe(call, call.player);
//         return ToAnswer(answer);
//     }
//     ANSWER("PickFlower.do", PickFlower)
//
// All that a call changes, of this player and of others, is stored together with its answer, or not at all. A client
// that asks again gets the same answer. The rules that families share lie in server/rules.

using Json = nlohmann::ordered_json;

// An answer that isn't a success. Whatever the call had changed is dropped.
struct Refusal {
    int32_t code;
    std::string message;
};

// What is around all calls.
struct Surroundings {
    std::string address;  // of this server, without a slash at its end
    std::string secureSalt;
    std::string bundleVersion;
    std::filesystem::path dictionary;  // the folder of the word dictionary
    bool skipsTutorial = false;        // new players have it and all lessons behind them
    Relay* relay = nullptr;            // holds the rooms
    Guesses guesses;                   // of passwords
    std::mt19937_64 chance;
};

// A call that needs no login.
struct Call {
    const Form& form;
    const World& world;
    Records& records;
    Surroundings& server;
};

// A call of a player who has logged in.
struct PlayerCall : Call {
    Player& player;

    // What a family keeps of him.
    template <class T>
    T& Mine() {
        return records.Get<T>(player.user_id);
    }
};

// With what the client has sealed the call's fields: its account, what every client is built with, or nothing.
enum class Seal { Account, BuiltIn, None };

// All calls that the server knows, by their paths.
class Calls {
public:
    struct Entry {
        Seal seal = Seal::Account;
        Json (*start)(Call&) = nullptr;  // one of the two
        Json (*answer)(PlayerCall&) = nullptr;
    };
    // Runs before each call of a player, with changes of its own that are kept even if the call is refused.
    using Note = void (*)(PlayerCall& call, const std::string& path);

    static const Entry* Find(const std::string& path);
    static bool Add(const std::string& path, Json (*answer)(PlayerCall&), Seal seal = Seal::Account);
    static bool Add(const std::string& path, Json (*start)(Call&), Seal seal = Seal::BuiltIn);
    static const std::vector<Note>& Notes();
    static bool AddNote(Note note);
};

#define ANSWER_NAME2(count) isAnswered_##count
#define ANSWER_NAME(count) ANSWER_NAME2(count)
// ANSWER("GuildJoin.do", GuildJoin, Seal::None); the seal may be left out.
#define ANSWER(...) [[maybe_unused]] static const bool ANSWER_NAME(__COUNTER__) = ::Calls::Add(__VA_ARGS__);

// Clients take a null for the text "null" or the number 0, so what is absent is left out.
void DropNulls(Json& json);

template <class Record>
Json ToAnswer(const Record& answer) {
    Json json = Json::parse(Engine::ToJson(answer));
    DropNulls(json);
    return json;
}
