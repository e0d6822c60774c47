#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <string>
#include <vector>

struct sqlite3;

// All that the server keeps, in one SQLite file: records, each a JSON text with a kind and a number, and the answers
// that told the clients of their changes. Both are stored together, so that a client that lost an answer and asks again
// gets the same one, and nothing happens twice.
class Store {
public:
    struct Record {
        std::string kind;
        int64_t id = 0;
        std::string state;  // empty: the record is gone
    };
    // One call of a player: its path, and the number that is the same each time the client sends it.
    struct Answer {
        int64_t user = 0;
        std::string path, number, text;
    };

    // Throws when the file can't be used.
    explicit Store(const std::filesystem::path& file);
    ~Store();

    // Empty when there is none.
    std::string Read(const std::string& kind, int64_t id) const;
    // Those of all records of this kind, in their order.
    std::vector<int64_t> Numbers(const std::string& kind) const;

    // The ways to a player; 0 when there is none.
    enum class Key { Account, Session, FormerSession, TransferId };
    int64_t FindPlayer(Key key, const std::string& value) const;

    std::optional<std::string> FindAnswer(const Answer& call) const;
    // Stores all of it or nothing.
    void Save(const std::vector<Record>& changes, const Answer* answer);
    void ForgetAnswers(int64_t user);

private:
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> file_;
};
