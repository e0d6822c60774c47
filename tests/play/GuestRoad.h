#pragma once

#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <vector>

#include "tests/play/Road.h"

// This process is one player. The others are clients of their own, each with a script.
class GuestRoad : public Road {
protected:
    GuestRoad() : Road(Tutorial::IsOver) {}
    ~GuestRoad() override {
        for (const pid_t guest : guests_) kill(guest, SIGKILL), waitpid(guest, nullptr, 0);
    }

    // The script begins at home.
    void StartGuest(const std::string& script) {
        const auto folder = Folder() / ("guest" + std::to_string(guests_.size()));
        std::filesystem::create_directories(folder);
        std::ofstream(folder / "script") << kFirstStart << "wait 1\n" << script;
        std::vector<std::string> words = {std::filesystem::absolute(BINARY_DIR "/app/orikotoba"),
                                          "--headless",
                                          "--data",
                                          folder / "data",
                                          "--trust",
                                          Server().CertificateFile(),
                                          "--server",
                                          Server().Address() + "/game/",
                                          "--script",
                                          folder / "script"};
        std::vector<char*> pointers;
        for (std::string& word : words) pointers.push_back(word.data());
        pointers.push_back(nullptr);
        const char* const pictures = std::getenv("PLAY_PICTURES");
        posix_spawn_file_actions_t start;  // in the folder where its pictures go
        posix_spawn_file_actions_init(&start);
        posix_spawn_file_actions_addchdir_np(&start, pictures ? pictures : folder.c_str());
        EXPECT_EQ(posix_spawn(&guests_.emplace_back(), pointers[0], &start, nullptr, pointers.data(), environ), 0);
        posix_spawn_file_actions_destroy(&start);
    }
    bool HasEndedWell(size_t guest) {
        int status = -1;
        waitpid(guests_[guest], &status, 0);
        guests_.erase(guests_.begin() + static_cast<std::ptrdiff_t>(guest));
        return status == 0;
    }

private:
    std::vector<pid_t> guests_;
};
