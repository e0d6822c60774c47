#include "engine/base/Files.h"

#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/Settings.h"

using namespace Engine;
namespace fs = std::filesystem;

namespace {

class FilesTest : public testing::Test {
protected:
    void SetUp() override {
        folder = fs::temp_directory_path() / ("files-test-" + std::to_string(getpid()));
        Files::SetRoot(folder);
        Forget();
        Log::SetListener([this](Log::Level, std::string_view text) { lines.emplace_back(text); });
    }
    void TearDown() override {
        Log::SetListener({});
        Files::SetRoot({});
        Forget();
        fs::remove_all(folder);
    }
    static void Forget() {
        Settings::Reload();
        SecretStore::Reload();
    }
    static size_t FilesIn(const fs::path& where) {
        return static_cast<size_t>(std::distance(fs::directory_iterator(where), fs::directory_iterator()));
    }

    fs::path folder;
    std::vector<std::string> lines;
};

// Everything that is written meanwhile fails like on a full disk.
class FullDisk {
public:
    FullDisk() {
        previousHandler = std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &previous);
        const rlimit tight{10, previous.rlim_max};
        setrlimit(RLIMIT_FSIZE, &tight);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &previous);
        std::signal(SIGXFSZ, previousHandler);
    }

private:
    rlimit previous;
    void (*previousHandler)(int);
};

TEST_F(FilesTest, AFailedWriteLeavesTheOldFile) {
    const fs::path file = folder / "new" / "folders" / "file";
    EXPECT_FALSE(Files::ReadWhole(file));
    ASSERT_TRUE(Files::WriteWhole(file, std::string_view("a\0b", 3)));
    {
        const FullDisk full;
        EXPECT_FALSE(Files::WriteWhole(file, std::string(100, 'x')));
    }
    EXPECT_EQ(Files::ReadWhole(file), std::string("a\0b", 3));
    EXPECT_EQ(FilesIn(file.parent_path()), 1u);
    EXPECT_FALSE(Files::ReadWhole(file.parent_path()));
    EXPECT_FALSE(Files::WriteWhole(file / "below a file", "x"));
}

TEST_F(FilesTest, WhatAKilledGameLeavesIsRemoved) {
    const fs::path file = Files::CacheFolder() / "words" / "file";
    ASSERT_TRUE(Files::WriteWhole(file, "old"));
    const pid_t game = fork();
    if (game == 0) {
        const FullDisk full;
        std::signal(SIGXFSZ, SIG_DFL);  // ends it in the middle
        Files::WriteWhole(file, std::string(100, 'x'));
        _exit(0);
    }
    int status = 0;
    waitpid(game, &status, 0);
    ASSERT_TRUE(WIFSIGNALED(status));
    ASSERT_EQ(FilesIn(file.parent_path()), 2u);
    Files::RemoveUnfinished();
    EXPECT_EQ(FilesIn(file.parent_path()), 1u);
    EXPECT_EQ(Files::ReadWhole(file), "old");
}

TEST_F(FilesTest, NamesFromOutsideStayInTheFolder) {
    for (const char* name : {"", ".", "..", "/etc/passwd", "../x", "a/../../x", "a/.."}) {
        EXPECT_FALSE(Files::Below("/data", name)) << name;
    }
    EXPECT_FALSE(Files::Below("/data", std::string_view("a\0b", 3)));
    EXPECT_EQ(Files::Below("/data", "a/./b.png"), fs::path("/data/a/b.png"));
    EXPECT_EQ(Files::Below("/data", "..a"), fs::path("/data/..a"));
}

TEST_F(FilesTest, SettingsOutliveTheRunWithTheirTypes) {
    std::string longText;
    for (int i = 0; i < 5000; ++i) longText += "言葉\n\"";
    Settings::SetInt("whole", -7);
    Settings::SetFloat("float", 0.1f);
    Settings::SetFloat("even float", 3);
    Settings::SetString("text", longText);
    Settings::SetString("gone", "x");
    Settings::Delete("gone");
    EXPECT_TRUE(Settings::Flush());
    Settings::SetInt("whole", 8);
    Settings::Reload();

    EXPECT_EQ(Settings::GetInt("whole"), -7);
    EXPECT_EQ(Settings::GetFloat("float"), 0.1f);
    EXPECT_EQ(Settings::GetFloat("even float"), 3);
    EXPECT_EQ(Settings::GetString("text"), longText);
    EXPECT_FALSE(Settings::Has("gone"));
    EXPECT_EQ(Settings::GetInt("text", 5), 5);
    EXPECT_EQ(Settings::GetString("whole", "none"), "none");
    {
        const FullDisk full;
        Settings::SetInt("whole", 9);
        EXPECT_FALSE(Settings::Flush());
    }
    EXPECT_TRUE(Settings::Flush());
    Settings::Reload();
    EXPECT_EQ(Settings::GetInt("whole"), 9);
    EXPECT_THAT(lines, testing::ElementsAre(testing::HasSubstr("settings.json: File too large")));
}

TEST_F(FilesTest, ADamagedStoreIsPutAsideAndReportedOnce) {
    SecretStore::Set("id", "hidden");
    const fs::path file = folder / "data" / "private" / "secrets.json";
    const std::string half = Files::ReadWhole(file)->substr(0, 15);
    std::ofstream(file) << half;
    Forget();

    EXPECT_EQ(SecretStore::Get("id"), "");
    EXPECT_TRUE(SecretStore::Set("id", "new"));
    Forget();
    EXPECT_EQ(SecretStore::Get("id"), "new");
    EXPECT_EQ(Files::ReadWhole(file.string() + ".damaged"), half);
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_THAT(lines[0], testing::Not(testing::HasSubstr("hid")));

    std::ofstream(file) << "{";
    Forget();
    EXPECT_EQ(SecretStore::Get("id"), "");
    EXPECT_EQ(Files::ReadWhole(file.string() + ".damaged"), half) << "the older one may have what the newer has lost";
    EXPECT_EQ(Files::ReadWhole(file.string() + ".damaged2"), "{");
}

TEST_F(FilesTest, AFolderHasOneOwner) {
    const fs::path missing = folder / "new" / "data";
    {
        const FolderLock first(missing);
        EXPECT_FALSE(first.IsTaken());
        EXPECT_TRUE(FolderLock(missing).IsTaken());
        EXPECT_FALSE(FolderLock(folder).IsTaken());
    }
    EXPECT_FALSE(FolderLock(missing).IsTaken());
}

TEST_F(FilesTest, OnlyThePlayerReadsSecrets) {
    const fs::path secrets = folder / "data" / "private";
    fs::create_directories(secrets);
    fs::permissions(secrets, fs::perms::all);
    EXPECT_TRUE(SecretStore::Set("id", "1"));
    EXPECT_EQ(fs::status(secrets).permissions(), fs::perms::owner_all);
    EXPECT_EQ(fs::status(secrets / "secrets.json").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    {
        const FullDisk full;
        EXPECT_FALSE(SecretStore::Set("id", "2"));
    }
    EXPECT_EQ(SecretStore::Get("id"), "1");
    EXPECT_TRUE(SecretStore::Delete("id"));
    SecretStore::Reload();
    EXPECT_EQ(SecretStore::Get("id"), "");
}

}  // namespace
