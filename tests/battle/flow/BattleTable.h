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
        enum class End { Won, Lost, Open } end = End::Open;
        int32_t turns = 0;
        double seconds = 0;  // of game time
        std::string log;     // all hit points at every turn's beginning, and every placement
        std::string state;   // of an open battle
    };

    // Battles ask three questions in each wave, whose answers are of different lengths.
    bool isQuiz = false;
    static void SetQuestions(Common::BattleData& battle);

    static inline float frameSeconds = 1 / 30.f;  // how much game time a frame takes

    BattleTable();
    ~BattleTable();
    // Where a process keeps what a device stores.
    static std::filesystem::path FolderOf(int32_t process);

    // The player owns these cards and fights with them. Levels beyond a card's last one stand for its later forms.
    static void GiveDeck(const std::vector<int32_t>& baseIds, int32_t level = 1);

    // `seed` decides the battle's dice. The first card of the hand always goes to the first free slot; a random player
    // takes any card and slot. The battle stays open when it gets nowhere, or after the last turn that is to be played.
    Outcome Play(int32_t questId, uint32_t seed, bool isRandom = false);
    Outcome PlayOn(uint32_t seed, bool isRandom = false, int32_t lastTurn = 500);
    // The application ends at once; later the battle is taken up again.
    void Kill();
    void Resume();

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
    void NewBattle() const;
    static bool IsOver();
    static void LoadDictionary();
    static void LoadStore();
    static std::string HitPoints();

    std::filesystem::path folder_;
    int32_t questId_ = 0;
};

}  // namespace Ivra::Scenes::Battle
