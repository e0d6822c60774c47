/*
 * Checks a server clock that is fed with answers and moved on by frames, the conversion between
 * milliseconds since 1970 and dates in a time zone, and a revision number read from a file. The
 * clock test steps the runtime by hand, so time passes as far as the test says. The other two
 * change process-wide settings, the TZ variable and the content folder, and clear or restore them
 * at their end.
 */
#include <gmock/gmock.h>

#include <cstdlib>

#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/SleepClock.h"
#include "framework/net/ClientRevision.h"
#include "framework/net/time/Manager.h"
#include "framework/net/time/UnixTime.h"

namespace {

using namespace ZLKIT::Common::Time;

class ServerTime : public testing::Test {
protected:
    ServerTime() { Engine::SceneObject::Create("time")->AddComponent<Manager>(); }
    ~ServerTime() override {
        Engine::SceneObject::Destroy(Manager::Instance()->gameObject);
        Engine::Runtime::Instance().Step(0);
    }
};

TEST_F(ServerTime, FollowsTheMiddleOfTheLastAnswers) {
    EXPECT_EQ(Manager::clientTime(), 0);
    Engine::Runtime::Instance().Step(1.5f);
    EXPECT_EQ(Manager::clientTime(), 1500);

    constexpr int64_t kStart = 1'700'000'000'000;
    // Each pair is an answer and the clock expected after it, the entry at index n / 2 of the
    // sorted answers: 100 700 gives 700, 100 300 700 gives 300, 100 300 600 700 gives 600.
    const std::pair<int, int> added[] = {{700, 700}, {100, 700}, {300, 300}, {600, 600},
                                         {200, 300}, {500, 500}, {400, 400}};
    for (const auto& [sample, lead] : added) {
        Manager::AddResponseTime(kStart + sample, 0);
        EXPECT_EQ(Manager::clientTime(), kStart + lead);
    }
    // The two extremes were dropped with the seventh: 200 300 400 500 600 are left.
    Manager::AddResponseTime(kStart + 250, 0);
    EXPECT_EQ(Manager::clientTime(), kStart + 400);
    Engine::Runtime::Instance().Step(0.25f);
    EXPECT_EQ(Manager::clientTime(), kStart + 650);
    EXPECT_EQ(Manager::clientUnixTime(), kStart / 1000);
    EXPECT_EQ(Manager::frameCountSinceStartup(), 2);
    Engine::SleepClock::Add(3600);
    Engine::Runtime::Instance().Step(0);
    EXPECT_EQ(Manager::clientTime(), kStart + 650 + 3'600'000);
}

TEST(UnixTime, ShowsTheClockOfAPlace) {
    setenv("TZ", "America/New_York", 1);
    // The C library takes over a changed TZ here. New York is four hours behind UTC in July, so
    // midnight UTC is 20:00 of the day before.
    tzset();
    constexpr int64_t kSummer = 1'751'328'000'000;  // 2025-07-01 00:00 UTC, a Tuesday
    constexpr const char* kFormat = "yyyy/MM/dd HH:mm:ss";
    EXPECT_EQ(UnixTime::ConvertDateTime(0, TimeLocale::JST).ToString(kFormat), "1970/01/01 09:00:00");
    EXPECT_EQ(UnixTime::ConvertDateTime(0, TimeLocale::GMT).ToString(kFormat), "1970/01/01 00:00:00");
    EXPECT_EQ(UnixTime::ConvertDateTime(0, TimeLocale(7)).Hour(), 9);
    EXPECT_EQ(UnixTime::ConvertDateTime(kSummer, TimeLocale::Local).ToString(kFormat), "2025/06/30 20:00:00");
    EXPECT_EQ(UnixTime::ConvertDateTime(INT64_MAX).Year(), 9999);

    EXPECT_EQ(UnixTime::ConvertUnixTime(UnixTime::ConvertDateTime(kSummer + 7, TimeLocale::Local)), kSummer + 7);
    EXPECT_EQ(UnixTime::ConvertUnixTime(DateTime(2025, 6, 30, 20)), kSummer);
    // A JST date is read back as if it were UTC, so it comes out nine hours late: 9 * 3'600'000 =
    // 32'400'000.
    EXPECT_EQ(UnixTime::ConvertUnixTime(UnixTime::ConvertDateTime(kSummer, TimeLocale::JST)), kSummer + 32'400'000);

    EXPECT_EQ(UnixTime::ConvertDateTimeString(kSummer, "M月d日(ddd) tt h:mm"), "7月1日(火) 午前 9:00");
    EXPECT_EQ(UnixTime::ConvertDateTimeString(kSummer, "MMddHHmm 'dd' \\m.f"), "07010900 dd m.0");
    // Zero and below give no text, although ConvertDateTime turns 0 into a date.
    EXPECT_EQ(UnixTime::ConvertDateTimeString(0, kFormat), "");
    EXPECT_EQ(UnixTime::ConvertDateTimeString(-1, kFormat), "");
    unsetenv("TZ");
    tzset();
}

TEST(ClientRevision, IsReadOnceFromItsFile) {
    using ZLKIT::Common::Git::ClientRevision;
    const auto content = Engine::Files::ContentFolder();
    const auto folder = std::filesystem::temp_directory_path() / ("revision-" + std::to_string(getpid()));
    Engine::Files::SetContentFolder(folder / "content");
    // The -1 for a missing file isn't remembered, as the next call finds the file. A number once
    // read is kept, so nothing in this process may have read one before.
    EXPECT_EQ(ClientRevision::No(), -1);
    Engine::Files::WriteWhole(folder / "Temp" / "gitinfo.txt", "12 34\r\n");
    EXPECT_EQ(ClientRevision::No(), 1234);
    std::filesystem::remove_all(folder);
    EXPECT_EQ(ClientRevision::No(), 1234);
    Engine::Files::SetContentFolder(content);
}

}  // namespace
