/*
 * Lets a child process crash, through gtest's EXPECT_EXIT, and reads the report that it left on
 * disk. The process must still die of the signal, both in the middle of its run and when its
 * static objects are already being destroyed.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <functional>

#include "engine/base/Breadcrumbs.h"
#include "engine/base/Files.h"
#include "framework/core/util/CrashLogManager.h"

namespace {

using IVKT::CrashLogManager;

// The last that a program does, when all else is destroyed.
struct End {
    std::function<void()> deed;
    ~End() {
        if (deed) deed();
    }
};
// Statics with this early priority are built before ordinary ones and so destroyed after them.
__attribute__((init_priority(101))) End end;

void Crash() { std::raise(SIGSEGV); }

void CrashAtTheEnd() {
    // std::exit destroys the statics, and `end`, among the last, runs the deed.
    end.deed = Crash;
    std::exit(0);
}

TEST(CrashLogDeathTest, TellsWhatHappenedAndEndsTheGameAllTheSame) {
    const auto folder = std::filesystem::temp_directory_path() / ("crash-test-" + std::to_string(getpid()));
    const auto play = [](void (*crash)()) {
        std::signal(SIGSEGV, SIG_DFL);
        CrashLogManager::Initialize();
        CrashLogManager::SetUserId("4711");
        Engine::Breadcrumbs::Leave("AdSn:Common.Dialog");
        crash();
    };
    for (const auto crash : {Crash, CrashAtTheEnd}) {
        Engine::Files::SetRoot(folder);
        std::filesystem::create_directories(CrashLogManager::ReportFile().parent_path());
        EXPECT_EXIT(play(crash), testing::KilledBySignal(SIGSEGV), "");
        // Read while the root is still set, since the folder goes next. The assertion follows the
        // cleanup, so a failure leaves no folder behind.
        const auto report = Engine::Files::ReadWhole(CrashLogManager::ReportFile());
        Engine::Files::SetRoot({});
        std::filesystem::remove_all(folder);
        ASSERT_TRUE(report);
        for (const char* told : {"crash: SIGSEGV", "USER.id: 4711", "did: AdSn:Common.Dialog"}) {
            EXPECT_THAT(*report, testing::HasSubstr(told));
        }
    }
}

}  // namespace
