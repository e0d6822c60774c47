#pragma once

#include <cstdint>

namespace Ivra::Http::User {
struct UserInfo;
}

namespace Ivra::Scenes::Map {

// The silver on the word tree as it grows between the server's answers, by the server's clock. It counts on past what
// the tree can bear.
struct SilverGrowth {
    int32_t flowerValue = 0, flowerMax = 0;
    float recover_sec = 0;   // towards the next one
    int64_t clientTime = 0;  // of the last step
    float period = 1;        // seconds for one; without a period, nothing grows

    void Take(const Http::User::UserInfo* user);
    void Step();
    // From nothing (0) to full (5).
    int32_t Stage() const { return getIndex(static_cast<float>(flowerValue) / static_cast<float>(flowerMax)); }
    int32_t getIndex(float ratio) const;
    bool IsFull() const { return flowerMax - flowerValue < 0.001f; }
    // All was picked just now.
    void Clear();
};

// Seconds in which the tree rests after it was picked.
class SilverRest {
public:
    void Start(float seconds);
    bool IsOver();  // to be asked in each frame

private:
    float left_ = 0;
    int64_t clientTime_ = 0;
};

}  // namespace Ivra::Scenes::Map
