#include <gmock/gmock.h>
#include <unistd.h>

#include <csignal>

#include "engine/base/Breadcrumbs.h"
#include "engine/base/Files.h"
#include "framework/core/util/CrashLogManager.h"

namespace {

using IVKT::CrashLogManager;

TEST(CrashLogDeathTest, TellsWhatHappenedAndEndsTheGameAllTheSame) {
    const auto folder = std::filesystem::temp_directory_path() / ("crash-test-" + std::to_string(getpid()));
    std::filesystem::create_directories(folder);
    const auto crash = [] {
        std::signal(SIGSEGV, SIG_DFL);
        CrashLogManager::Initialize();
        CrashLogManager::SetUserId("4711");
        Engine::Breadcrumbs::Leave("AdSn:Common.Dialog");
        std::raise(SIGSEGV);
    };
    Engine::Files::SetRoot(folder);
    std::filesystem::create_directories(CrashLogManager::ReportFile().parent_path());
    EXPECT_EXIT(crash(), testing::KilledBySignal(SIGSEGV), "");
    const auto report = Engine::Files::ReadWhole(CrashLogManager::ReportFile());
    Engine::Files::SetRoot({});
    std::filesystem::remove_all(folder);
    ASSERT_TRUE(report);
    for (const char* told : {"crash: SIGSEGV", "USER.id: 4711", "did: AdSn:Common.Dialog"}) {
        EXPECT_THAT(*report, testing::HasSubstr(told));
    }
}

}  // namespace
