#pragma once

#include <cstdint>
#include <string>
#include <vector>

// A row of quests.txt.
struct Quest {
    int32_t id = 0, level = 0;
    double lastTurns = 0, blows = 0;  // what their enemies are made by
    std::string name;

    bool IsStory() const { return id < 200'000'000 || id / 1'000'000 == 500; }
};
std::vector<Quest> ReadQuests();

// The first deck; later the player has been lucky three times.
std::vector<int32_t> PartyOf(int32_t level);
