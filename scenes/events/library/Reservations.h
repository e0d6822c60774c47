#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra::Http {
struct LoadingEvent;
}

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

// A start of a trial of which the player wants to be told.
struct PushSchedule {
    int32_t eventId{};
    int64_t startTs{};
    int32_t pushId{};  // of the device's notification; all starts of a minute share one
    RECORD(PushSchedule, eventId, startTs, pushId)
};

// All such starts, as they are stored on the device. There is one list; whoever changes it stores it at once.
class PushScheduleDatas {
public:
    std::vector<PushSchedule> pushList;
    RECORD(PushScheduleDatas, pushList)

    // What is stored; empty when nothing is, or when it is damaged.
    static PushScheduleDatas RestorePushSchedule();

    bool Contains(const Http::LoadingEvent& start) const;
    void SetScheduleReserve(const Http::LoadingEvent& start, bool isReserved);

private:
    void Store() const;
    // Makes the device's notification of a minute anew, with the names of all that it is about.
    void UpdatePush(int32_t pushId) const;
};

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary
