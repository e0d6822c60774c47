#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>

#include "server/Player.h"

struct sqlite3;

// Everyone who has an account, in one SQLite file. A change and the answer that told the client of it are stored
// together: a client that lost the answer and asks again gets the same one, and nothing happens twice.
class Players {
public:
    // One call of a player: its path, and the number that is the same each time the client sends it.
    struct Call {
        std::string path, number;
    };

    // Throws when the file can't be used.
    explicit Players(const std::filesystem::path& file);
    ~Players();

    // Gives a new player an id and a place.
    void Add(Player& player);
    std::optional<Player> FindByAccount(const std::string& account) const;
    std::optional<Player> FindBySession(const std::string& sid) const;
    std::optional<Player> FindByTransferId(const std::string& id) const;

    std::optional<std::string> FindAnswer(const Player& player, const Call& call) const;
    void Save(const Player& player);
    void Save(const Player& player, const Call& call, const std::string& answer);
    // Begins a session. The answers of the one before are forgotten.
    void SaveLogin(const Player& player);

private:
    std::optional<Player> Find(const char* query, const std::string& value) const;

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> file_;
};
