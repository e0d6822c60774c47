#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "api/master/Event.h"

namespace Ivra {

// What the missions of a word collection count.
enum class CollectWordType : int32_t {
    normalQuest = 1,
    challenge4,
    challenge5,
    word,
    element,
    species,
    letter,
    capitalLetter,
    length,
    theme,
    character,
    bonusQuest,
    themeAndLength,
};

namespace Http::CollectWord {
struct CollectWordInfo;
}

namespace Scenes::Common {

// A word collection, an event that rewards the words used in battle.
struct CollectWordData {
    explicit CollectWordData(std::shared_ptr<const Http::CollectWord::CollectWordBase> row) : master(std::move(row)) {}

    const std::shared_ptr<const Http::CollectWord::CollectWordBase> master;
};

// The player's state in one of them.
struct CollectWordEventData {
    explicit CollectWordEventData(std::shared_ptr<Http::CollectWord::CollectWordInfo> info) : master(std::move(info)) {}

    const std::shared_ptr<Http::CollectWord::CollectWordInfo> master;
};

// One of its missions, and how often it was fulfilled.
struct CollectWordMissionData {
    explicit CollectWordMissionData(std::shared_ptr<const Http::CollectWord::CollectWordMissionBase> row)
        : master(std::move(row)) {}

    const std::shared_ptr<const Http::CollectWord::CollectWordMissionBase> master;
    int32_t count = 0;
};

// The word collection of one battle: the event that is open when the battle begins, with the missions that run then.
// They stay for the whole battle, also when their term ends meanwhile.
class CollectWordMasterData {
public:
    CollectWordMasterData();

    std::shared_ptr<CollectWordData> collect;  // nullptr when nothing is open
    std::vector<std::shared_ptr<CollectWordMissionData>> missions;
    int32_t getBonus = 0;    // the points earned since whoever shows them set this to 0
    int32_t totalBonus = 0;  // the battle's points, as the server counts them
    float totalBonusRate = 0;
    int32_t eventPoint = 0;  // the points that the player had before

    // Each counts the first mission that asks for this.
    void CollectWords(std::string_view word);
    void CollectElement(int32_t element);
    void CollectSpecies(int32_t species);
    void CollectLetter(char16_t letter);
    void CollectCapitalLetter(char16_t letter);
    void CollectLength(int32_t length);
    void CollectCharacter(int32_t baseId, int32_t evolveBaseId);
    void CollectBonusStage(int32_t questId);  // earns no points
    // Counts every mission that asks for the theme, and answers how many there were.
    int32_t CollectTheme(int32_t theme, int32_t wordLength);

    // The count at which an interrupted battle left a mission, or -1.
    static int32_t LoadResumeData_CollectWordMissionCount(const CollectWordMissionData& mission);

private:
    template <class Asks>
    void CountFirst(CollectWordType type, const Asks& asks, bool earnsPoints = true);
    void Count(CollectWordMissionData& mission, bool earnsPoints = true);
};

}  // namespace Scenes::Common
}  // namespace Ivra
