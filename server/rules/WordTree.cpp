#include "server/rules/WordTree.h"

#include <algorithm>

#include "server/rules/Clock.h"

namespace {

constexpr int32_t kMostBells = 1'000;
constexpr int64_t kPeriod = 24'000;  // for one more to grow

}  // namespace

std::shared_ptr<Ivra::Http::User::SilverInfo> WordTree::Of(Call& call, const Player& player) {
    const auto* const tree = call.records.Find<WordTree>(player.user_id);
    // A time that is still to come is of a clock that was wrong then.
    const int64_t picked = tree && tree->picked_ts <= Clock::Now() ? tree->picked_ts : 0;
    const int64_t grown = std::clamp<int64_t>((Clock::Now() - picked) / kPeriod, 0, kMostBells);
    auto info = std::make_shared<Ivra::Http::User::SilverInfo>();
    info->silver = static_cast<int32_t>(grown);
    info->silver_max = kMostBells;
    info->silver_recover_sec = kPeriod / 1000;
    info->silver_next_recover_ts = grown < kMostBells ? picked + (grown + 1) * kPeriod : 0;
    info->silver_full_recover_ts = picked + kMostBells * kPeriod;
    return info;
}
