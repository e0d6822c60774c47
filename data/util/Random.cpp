#include "data/util/Random.h"

#include <algorithm>

namespace Ivra::Util {
namespace {

// The finisher of SplitMix64: every bit of the answer depends on every bit of the value.
constexpr uint64_t Mix(uint64_t value) {
    value = (value ^ (value >> 30)) * 0xbf58476d1ce4e5b9;
    value = (value ^ (value >> 27)) * 0x94d049bb133111eb;
    return value ^ (value >> 31);
}

constexpr uint64_t Step = 0x9e3779b97f4a7c15;

}  // namespace

// A number depends on the seed and its place alone, so that any place can be restored at once.
uint64_t Random::Next() {
    const uint64_t place = static_cast<uint32_t>(random_cnt_) + uint64_t{1};
    random_cnt_ = static_cast<int32_t>(place);
    return Mix(Mix(static_cast<uint32_t>(multiSeed) + Step) + place * Step);
}

int32_t Random::Draw(int32_t min, uint64_t span) {
    const uint64_t offset = static_cast<uint64_t>(static_cast<unsigned __int128>(Next()) * span >> 64);
    return static_cast<int32_t>(min + static_cast<int64_t>(offset));
}

void Random::InitState(int32_t seed, bool isBattleStart) {
    multiSeed = seed;
    random_cnt_ = 0;
    if (!isBattleStart) return;
    changeCnt = 0;
    for (int32_t& number : changeList) number = Range(0, ChangeNum);
}

void Random::InitState(int32_t seed, int32_t count, int32_t changeCount) {
    multiSeed = seed;
    random_cnt_ = count;
    changeCnt = std::max(changeCount, 0) % ChangeNum;
}

void Random::SetChangeList(std::span<const int32_t> numbers) {
    for (size_t i = 0; i < changeList.size(); ++i) {
        changeList[i] = i < numbers.size() ? std::clamp(numbers[i], 0, ChangeNum - 1) : 0;
    }
}

int32_t Random::Range(int32_t min, int32_t max) {
    return Draw(min, max > min ? static_cast<uint64_t>(int64_t{max} - min) : 0);
}

int32_t Random::RangeInclusive(int32_t min, int32_t max) {
    return Draw(min, max > min ? static_cast<uint64_t>(int64_t{max} - min) + 1 : 0);
}

float Random::Range(float min, float max) {
    constexpr uint32_t Top = (1 << 24) - 1;  // what a float holds exactly
    const float part = static_cast<float>(Next() >> 40) / static_cast<float>(Top);
    return min + (max - min) * part;
}

int32_t Random::Weighted(std::span<const int32_t> weightes) {
    uint64_t total = 0;
    for (const int32_t weight : weightes) total += std::max(weight, 0);
    const uint64_t rand = static_cast<uint64_t>(static_cast<unsigned __int128>(Next()) * total >> 64);
    return GetWeightedIndex(weightes, static_cast<int64_t>(rand));
}

int32_t Random::GetWeightedIndex(std::span<const int32_t> weightes, int64_t rand) {
    for (size_t i = 0; i < weightes.size(); ++i) {
        const int32_t weight = std::max(weightes[i], 0);
        if (rand < weight) return static_cast<int32_t>(i);
        rand -= weight;
    }
    return 0;
}

int32_t Random::GetChangeNum(int32_t changeRange) {
    const int32_t number = changeList[changeCnt];
    changeCnt = (changeCnt + 1) % ChangeNum;
    return changeRange > 0 ? number % changeRange : 0;
}

}  // namespace Ivra::Util
