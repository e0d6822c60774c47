#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <string>

#include "server/Call.h"
#include "tests/server/Waiting.h"

// Single calls of one player, answered without a network: quick enough for a table of cases.
class CallTest : public testing::Test {
protected:
    CallTest() {
        BeginOnATuesday();
        player.user_id = 1;
    }
    ~CallTest() override { std::filesystem::remove_all(folder); }

    // Of a call that isn't refused.
    Json AnswerOf(const std::string& path, const std::string& fields = "") {
        const Form form(fields);
        PlayerCall asked{{form, world, records, surroundings}, player};
        return Calls::Find(path)->answer(asked);
    }
    // The code of a refusal, which changes nothing; 0 when the call was carried out, and `answer` is what it was told.
    int32_t Ask(const std::string& path, const std::string& fields) {
        const Player before = player;
        try {
            answer = AnswerOf(path, fields);
            return 0;
        } catch (const Refusal& refusal) {
            player = before;
            message = refusal.message;
            return refusal.code;
        }
    }

    const std::filesystem::path folder = std::filesystem::temp_directory_path() / ("calls-" + std::to_string(getpid()));
    Store store{(std::filesystem::create_directories(folder), folder / "players.sqlite")};
    World world{SOURCE_DIR "/content", ""};
    Records records{store};
    Surroundings surroundings;
    const Form nothing;
    Call call{nothing, world, records, surroundings};
    Player player;
    Json answer;
    std::string message;  // what the latest refusal told him
};
