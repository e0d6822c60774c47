#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "battle/flow/Control.h"

namespace Ivra::Scenes::Battle {

// A table at which whole battles are played: the game's own content, a player with the starter deck, no server and no
// screen. There is one table a program.
class BattleTable {
public:
    struct Outcome {
        enum class End { Won, Lost, Stuck } end = End::Stuck;
        int32_t turns = 0;
        double seconds = 0;  // of game time
        std::string log;     // every placement, and all hit points after every turn
    };

    BattleTable();
    ~BattleTable();

    // `seed` decides the battle's dice, and where cards are put. By default each card goes to the first free slot; a
    // random player chooses any, plays with the menus and lets the time run out now and then.
    Outcome Play(int32_t questId, uint32_t seed, bool isRandom = false);

    // Step by step: begins a battle, and runs frames until something holds. False when it doesn't come to that in
    // `patience` seconds of game time.
    void Begin(int32_t questId, uint32_t seed);
    bool RunUntil(const std::function<bool()>& holds, double patience = 120);
    bool RunToInput();
    static void Step();
    Control* control() const;  // nullptr when no battle runs

    static std::vector<int32_t> FreeSlots();
    // The hand's place goes to the slot, as the two of a finger would.
    static void Place(int32_t hand, int32_t slot);

private:
    static bool IsOver();
    static void LoadStore();
    static std::string HitPoints();

    std::filesystem::path folder_;
};

}  // namespace Ivra::Scenes::Battle
