#pragma once

#include <gtest/gtest.h>

#include <cstdint>
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

#include "engine/base/Math.h"

namespace Engine {
class SceneObject;
}

// A client that goes straight into a battle: with the delivered master data, a player who owns the first deck, and no
// server. The cards are placed by themselves, as a player would. SEED gives battles other dice than the usual ones.
class BattleStage : public testing::Test {
protected:
    // For tests that start the client themselves.
    enum class Without { Battle };

    BattleStage();
    explicit BattleStage(Without);
    ~BattleStage() override;

    // He has the cards of these base ids, and fights with them.
    static void TakeParty(const std::vector<int32_t>& baseIds);
    // To have a certain word spelled, load other `dungeon_words_patterns` before, as tests/battle/flow/BattleTest does,
    // and give the player the letters that are missing.
    void Enter(int32_t questId);
    // The last screen before a battle, as any list of quests opens it.
    static void OpenSortie(int32_t questId);
    // Runs frames until it is so; false after `seconds` of game time.
    static bool Until(const std::function<bool()>& isSo, double seconds = 60);
    // Runs frames for so much game time.
    static void Wait(double seconds);
    // The battle waits for a card of the player.
    static bool IsOwnMove();
    // Closes the page of a lesson that lies over the battle, if there is one.
    static void CloseLesson();
    // Places the hand's cards in the free slots, turn after turn, until the battle has ended.
    static bool PlayToTheEnd(double seconds);
    // A finger's way over the screen, in pixels or from one thing to another.
    static void Drag(Engine::Vector2 from, Engine::Vector2 to);
    static void Drag(const Engine::SceneObject& from, const Engine::SceneObject& to);
    // Into the folder that PLAY_PICTURES names, if there is one.
    static void TakePicture(const std::string& name);
    // The number that the environment has under this name: longer and other runs than the usual one.
    static int Wish(const char* name, int usual);
    // Where this test's client keeps its data; gone with the test.
    const std::filesystem::path& Folder() const { return data_; }

private:
    const int seed_ = Wish("SEED", 1);
    const testing::ScopedTrace trace_{__FILE__, __LINE__, "SEED=" + std::to_string(seed_)};  // of whatever fails
    std::filesystem::path data_;
};
