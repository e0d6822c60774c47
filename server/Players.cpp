#include "server/Players.h"

#include <sqlite3.h>

#include <initializer_list>
#include <stdexcept>
#include <variant>

#include "engine/reflect/Json.h"
#include "framework/net/json/Records.h"

namespace {

using Value = std::variant<int64_t, std::string_view>;

// One prepared statement with its values.
class Statement {
public:
    Statement(sqlite3* file, const char* query, std::initializer_list<Value> values = {}) : file_(file) {
        if (sqlite3_prepare_v2(file, query, -1, &statement_, nullptr) != SQLITE_OK) Fail();
        int place = 0;
        for (const Value& value : values) {
            ++place;
            if (const auto* number = std::get_if<int64_t>(&value)) {
                sqlite3_bind_int64(statement_, place, *number);
            } else {
                const std::string_view text = std::get<std::string_view>(value);
                sqlite3_bind_text64(statement_, place, text.data(), text.size(), SQLITE_TRANSIENT, SQLITE_UTF8);
            }
        }
    }
    ~Statement() { sqlite3_finalize(statement_); }
    Statement(const Statement&) = delete;

    // False after the last row.
    bool Step() {
        const int result = sqlite3_step(statement_);
        if (result != SQLITE_ROW && result != SQLITE_DONE) Fail();
        return result == SQLITE_ROW;
    }
    std::string Text() const {
        const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement_, 0));
        return text ? std::string(text, sqlite3_column_bytes(statement_, 0)) : "";
    }
    int64_t Number() const { return sqlite3_column_int64(statement_, 0); }

private:
    [[noreturn]] void Fail() const {
        throw std::runtime_error(std::string("The players' file: ") + sqlite3_errmsg(file_));
    }

    sqlite3* file_;
    sqlite3_stmt* statement_ = nullptr;
};

// Several changes that are stored together or not at all.
class Transaction {
public:
    explicit Transaction(sqlite3* file) : file_(file) { Statement(file_, "BEGIN IMMEDIATE").Step(); }
    ~Transaction() {
        if (!isDone_) sqlite3_exec(file_, "ROLLBACK", nullptr, nullptr, nullptr);
    }
    void Commit() {
        Statement(file_, "COMMIT").Step();
        isDone_ = true;
    }

private:
    sqlite3* file_;
    bool isDone_ = false;
};

}  // namespace

Players::Players(const std::filesystem::path& file) : file_(nullptr, &sqlite3_close) {
    sqlite3* opened = nullptr;
    const int result = sqlite3_open(file.c_str(), &opened);
    file_.reset(opened);
    if (result != SQLITE_OK) throw std::runtime_error(file.string() + " can't be opened");
    // It holds the accounts' secrets.
    std::filesystem::permissions(file, std::filesystem::perms::owner_read | std::filesystem::perms::owner_write);
    for (const char* query : {
             "PRAGMA journal_mode = WAL",
             "PRAGMA synchronous = NORMAL",
             "CREATE TABLE IF NOT EXISTS players (user_id INTEGER PRIMARY KEY, account TEXT UNIQUE, sid TEXT, state "
             "TEXT)",
             "CREATE INDEX IF NOT EXISTS sessions ON players (sid)",
             "CREATE TABLE IF NOT EXISTS answers (user_id INTEGER, path TEXT, number TEXT, answer TEXT, "
             "PRIMARY KEY (user_id, path, number))",
         }) {
        Statement(opened, query).Step();
    }
}

Players::~Players() = default;

void Players::Add(Player& player) {
    Transaction transaction(file_.get());
    {
        Statement next(file_.get(), "SELECT COALESCE(MAX(user_id), 100000) + 1 FROM players");
        next.Step();
        player.user_id = static_cast<int32_t>(next.Number());
    }
    Save(player);
    transaction.Commit();
}

std::optional<Player> Players::FindByAccount(const std::string& account) const {
    return Find("SELECT state FROM players WHERE account = ?", account);
}

std::optional<Player> Players::FindBySession(const std::string& sid) const {
    return sid.empty() ? std::nullopt : Find("SELECT state FROM players WHERE sid = ?", sid);
}

std::optional<Player> Players::FindByTransferId(const std::string& id) const {
    return id.empty() ? std::nullopt : Find("SELECT state FROM players WHERE json_extract(state, '$.transfer_id') = ?", id);
}

std::optional<Player> Players::Find(const char* query, const std::string& value) const {
    Statement found(file_.get(), query, {value});
    if (!found.Step()) return std::nullopt;
    return ZLKIT::Common::Json::ReadRows<Player>('[' + found.Text() + ']').at(0);
}

std::optional<std::string> Players::FindAnswer(const Player& player, const Call& call) const {
    Statement found(file_.get(), "SELECT answer FROM answers WHERE user_id = ? AND path = ? AND number = ?",
                    {int64_t{player.user_id}, call.path, call.number});
    return found.Step() ? std::optional(found.Text()) : std::nullopt;
}

void Players::Save(const Player& player, const Call& call, const std::string& answer) {
    Transaction transaction(file_.get());
    Save(player);
    Statement(file_.get(), "INSERT OR REPLACE INTO answers VALUES (?, ?, ?, ?)",
              {int64_t{player.user_id}, call.path, call.number, answer})
        .Step();
    transaction.Commit();
}

void Players::SaveLogin(const Player& player) {
    Transaction transaction(file_.get());
    Save(player);
    Statement(file_.get(), "DELETE FROM answers WHERE user_id = ?", {int64_t{player.user_id}}).Step();
    transaction.Commit();
}

void Players::Save(const Player& player) {
    const std::string state = Engine::ToJson(player);
    Statement(file_.get(), "INSERT OR REPLACE INTO players VALUES (?, ?, ?, ?)",
              {int64_t{player.user_id}, player.account, player.sid, state})
        .Step();
}
