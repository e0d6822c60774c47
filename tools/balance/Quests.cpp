#include "tools/balance/Quests.h"

#include <fstream>
#include <sstream>

std::vector<Quest> ReadQuests() {
    std::vector<Quest> quests;
    std::ifstream file(SOURCE_DIR "/tools/balance/quests.txt");
    for (std::string line; std::getline(file, line);) {
        Quest quest;
        if (std::istringstream(line) >> quest.id >> quest.level >> quest.lastTurns >> quest.blows >> quest.name)
            quests.push_back(quest);
    }
    return quests;
}

std::vector<int32_t> PartyOf(int32_t level) {
    constexpr int32_t kFirstLuck = 18;
    std::vector<int32_t> cards{2010004, 2010003, 2010005, 2010007, 2010008, 2010009,
                               2010010, 2010012, 2010020, 2010021, 2010024, 2010039};
    if (level >= kFirstLuck) {
        cards[0] = 2011321;
        cards[3] = 2011331;
        cards[4] = 2011326;
    }
    return cards;
}
