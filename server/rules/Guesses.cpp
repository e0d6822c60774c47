#include "server/rules/Guesses.h"

#include "server/rules/Clock.h"

bool Guesses::MustWait(const std::string& who) {
    constexpr int32_t kMost = 10;
    std::erase_if(rows_, [now = Clock::Now()](const auto& row) { return now - row.second.lastTime >= Clock::kMinute; });
    const auto row = rows_.find(who);
    return row != rows_.end() && row->second.count >= kMost;
}

void Guesses::AddWrong(const std::string& who, const std::string& guess) {
    Row& row = rows_[who];
    if (row.count > 0 && row.last == guess) return;
    ++row.count;
    row.last = guess;
    row.lastTime = Clock::Now();
}
