#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/state/Singleton.h"
#include "framework/net/time/DateTime.h"

namespace ZLKIT::Common::Time {

// The server's clock, estimated from what its answers said. Each answer is a sample; the middle one of the last few
// leads, so that one strange answer moves nothing.
class NetworkTime {
public:
    struct ResponseTimeInfo {
        int64_t serverTime = 0;            // milliseconds since 1970
        float responseInterval = 0;        // seconds that the exchange took; half of them passed after the server spoke
        float accesstimeSinceStartup = 0;  // the device's elapsed seconds when the sample was taken

        int64_t GetClientTime(float realtimeSinceStartup) const;
    };

    void AddResponseTime(int64_t serverTime, float responseInterval, float accesstimeSinceStartup);
    // Until the first sample this counts from 0.
    int64_t clientTime() const;
    int64_t clientUnixTime() const { return clientTime() / 1000; }
    bool available() const { return !infos_.empty(); }

private:
    static constexpr size_t NUM_INFOS = 5;

    std::vector<ResponseTimeInfo> infos_;
    ResponseTimeInfo leadResponseTimeInfo_;
};

// What time it is for the rules of the game: never the device's clock, which players can set. It moves on once per
// frame.
class Manager : public Common::Singleton<Manager> {
public:
    static void AddResponseTime(int64_t serverTime, float responseInterval);
    static void AddResponseTime(int64_t serverTime, float responseInterval, float accesstimeSinceStartup);

    static int64_t clientTime() { return Instance()->networkTime_.clientTime(); }  // milliseconds since 1970
    static int64_t clientUnixTime() { return Instance()->networkTime_.clientUnixTime(); }
    static DateTime GetDateTime();
    // What the server's clock showed when it gave its latest answer.
    static int64_t answerTime() { return Instance()->answerTime_; }

    static float realtimeSinceStartup() { return Instance()->realtimeSinceStartup_; }
    static int64_t frameCountSinceStartup() { return Instance()->frameCountSinceStartup_; }

protected:
    void OnSingletonAwake() override;
    void OnFrame() override;

private:
    NetworkTime networkTime_;
    int64_t answerTime_ = 0;
    double startedAt_ = 0;
    float realtimeSinceStartup_ = 0;
    int64_t frameCountSinceStartup_ = 0;
};

}  // namespace ZLKIT::Common::Time
