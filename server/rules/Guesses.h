#pragma once

#include <cstdint>
#include <map>
#include <string>

// Slows down whoever guesses a password: after ten wrong ones he waits for a minute. Whoever tries the same one again
// doesn't guess.
class Guesses {
public:
    // `who` is the guesser, or what he wants to open.
    bool MustWait(const std::string& who);
    void AddWrong(const std::string& who, const std::string& guess);

private:
    struct Row {
        int32_t count = 0;
        std::string last;
        int64_t lastTime = 0;
    };
    std::map<std::string, Row> rows_;  // of the last minute
};
