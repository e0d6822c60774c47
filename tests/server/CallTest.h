#pragma once

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <functional>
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
    // The same world, but for what `change` does to one table of its master data.
    World WorldWith(const std::string& table, const std::function<void(Json&)>& change) const {
        const std::filesystem::path content = folder / "content", rows = content / "master" / (table + ".json");
        std::filesystem::create_directory(content);
        for (const char* tables : {"master", "server"})
            std::filesystem::copy(std::filesystem::path(SOURCE_DIR "/content") / tables, content / tables);
        Json changed = Json::parse(std::ifstream(rows));
        change(changed);
        std::ofstream(rows) << changed;
        return World(content, "");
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
