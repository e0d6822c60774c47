/*
 * Estimates the server's present time from the times in its answers. Each answer becomes a sample
 * that ages with realtimeSinceStartup, which OnFrame advances. The samples are sorted by their
 * estimates, and the middle one supplies clientTime and so GetDateTime.
 */
#include "framework/net/time/Manager.h"

#include <algorithm>

#include "engine/frame/SleepClock.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/UnixTime.h"

namespace ZLKIT::Common::Time {

int64_t NetworkTime::ResponseTimeInfo::GetClientTime(float realtimeSinceStartup) const {
    // Half the interval stands for the way back: 0.2 s, received 3 s ago, adds (0.1 + 3) * 1000 =
    // 3100 ms.
    const float elapsed = (responseInterval * 0.5f + (realtimeSinceStartup - accesstimeSinceStartup)) * 1000;
    return serverTime + static_cast<int64_t>(elapsed);
}

void NetworkTime::AddResponseTime(int64_t serverTime, float responseInterval, float accesstimeSinceStartup) {
    infos_.push_back({serverTime, responseInterval, accesstimeSinceStartup});
    const float now = Manager::realtimeSinceStartup();
    std::sort(infos_.begin(), infos_.end(), [now](const ResponseTimeInfo& a, const ResponseTimeInfo& b) {
        return a.GetClientTime(now) < b.GetClientTime(now);
    });
    // Drops the highest and the lowest estimate together, so outliers leave first and the middle
    // stays put.
    if (infos_.size() > NUM_INFOS + 1) {
        infos_.pop_back();
        infos_.erase(infos_.begin());
    }
    leadResponseTimeInfo_ = infos_[infos_.size() / 2];
}

int64_t NetworkTime::clientTime() const { return leadResponseTimeInfo_.GetClientTime(Manager::realtimeSinceStartup()); }

void Manager::AddResponseTime(int64_t serverTime, float responseInterval) {
    AddResponseTime(serverTime, responseInterval, realtimeSinceStartup());
}

void Manager::AddResponseTime(int64_t serverTime, float responseInterval, float accesstimeSinceStartup) {
    Instance()->networkTime_.AddResponseTime(serverTime, responseInterval, accesstimeSinceStartup);
    Instance()->answerTime_ = serverTime;
}

DateTime Manager::GetDateTime() { return UnixTime::ConvertDateTime(clientTime()); }

namespace {

double RealTime() { return Engine::Time::UnscaledNow() + Engine::SleepClock::Seconds(); }

}  // namespace

void Manager::OnSingletonAwake() { startedAt_ = RealTime(); }

void Manager::OnFrame() {
    // Subtracts as double and only then narrows, since a float loses fractions as its value grows.
    realtimeSinceStartup_ = static_cast<float>(RealTime() - startedAt_);
    ++frameCountSinceStartup_;
}

}  // namespace ZLKIT::Common::Time

REGISTER_COMPONENT(ZLKIT::Common::Time::Manager)
