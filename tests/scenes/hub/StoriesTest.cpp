#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>

#include <nlohmann/json.hpp>

#include "scenes/hub/scenario/CustomCommands.h"

// What writers get told of their stories, and whether those that the game has can be played.

using namespace Ivra::Novel;

namespace {

const std::filesystem::path kContent = SOURCE_DIR "/content";

std::string TextOf(const std::filesystem::path& file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

CommandPtr CommandOf(const Row& row) {
    const auto custom = Ivra::NovelExtension::CreateCustomCommand(row);
    return custom ? custom : MakeCommand(row);
}

bool HasPicture(const std::string& name) {
    for (const auto& file : std::filesystem::recursive_directory_iterator(kContent / "pictures")) {
        if (file.path().filename() == name + ".png") return true;
    }
    return false;
}

}  // namespace

TEST(StoriesTest, FaultsNameTheirLine) {
    std::vector<std::string> faults;
    const Chapter chapter = Chapter::Parse(
        "lost\n*one\n\n# remark\nつる「やあ。\n*one\n*\nつる「や\\nあ」\r\n風「」が ふく\n", "tale", faults);
    EXPECT_EQ(faults, (std::vector<std::string>{
                          "tale:1: this stands before the first scene", "tale:5: what is said here has no end",
                          "tale:6: there is a scene \"one\" already", "tale:7: a scene needs a name",
                          "tale:9: what is said here has no end"}));
    const Row& line = chapter.scenes.back().rows.front();
    EXPECT_EQ(line.speaker, "つる");
    EXPECT_EQ(line.text, "「や\nあ」");
}

TEST(StoriesTest, TheGamesOwnCanBePlayed) {
    std::set<std::string> scenes;
    for (const auto& file : std::filesystem::directory_iterator(kContent / "texts/stories")) {
        std::string name = file.path().stem().stem().string();
        std::vector<std::string> faults;
        const Chapter chapter = Chapter::Parse(TextOf(file), name, faults);
        EXPECT_EQ(faults, std::vector<std::string>());
        for (const SceneText& scene : chapter.scenes) {
            scenes.insert(name + "*" + scene.label);
            for (const Row& row : scene.rows) {
                const CommandPtr command = CommandOf(row);
                ASSERT_TRUE(command) << chapter.Place(row) << row.command;
                EXPECT_EQ(command->Fault(), "") << chapter.Place(row);
                for (const FileName& needed : command->Files()) {
                    if (needed.kind == FileKind::Texture) {
                        EXPECT_TRUE(HasPicture(needed.name)) << chapter.Place(row);
                    } else if (needed.kind == FileKind::Object) {
                        EXPECT_TRUE(exists(kContent / "templates/Effects" / (needed.name + ".json")))
                            << chapter.Place(row);
                    }
                }
            }
        }
    }
    for (const auto& place : nlohmann::json::parse(TextOf(kContent / "server/scenarios.json"))) {
        std::string chapter = place["chapter_file_name"];
        chapter.front() = static_cast<char>(std::tolower(chapter.front()));
        const std::string scene = place["name"];
        EXPECT_TRUE(scenes.contains(chapter + scene) || scenes.contains("common" + scene)) << place;
    }
}
