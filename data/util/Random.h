#pragma once

#include <array>
#include <cstdint>
#include <span>

namespace Ivra::Util {

// The dice of a battle. The same seed gives the same numbers on every machine, each draw takes one step whatever its
// range, and the steps are counted: so the members of a shared battle stay alike, and an interrupted one goes on with
// the numbers that it would have had. Whatever happens by chance in a battle is drawn here, and nothing else is.
class Random {
public:
    // Beside the dice there is a list of numbers for changes of letters, drawn at the battle's beginning and used in
    // turn.
    static constexpr int32_t ChangeNum = 100;

    // Starts a new sequence. At a battle's start the list is drawn, too.
    static void InitState(int32_t seed, bool isBattleStart);
    // Goes on at a place that was saved. The list stays as it is: see SetChangeList.
    static void InitState(int32_t seed, int32_t count, int32_t changeCount);

    static int32_t random_cnt() { return random_cnt_; }  // draws since the seeding
    static int32_t MultiSeed() { return multiSeed; }
    static int32_t ChangeCnt() { return changeCnt; }  // the place in the list
    // The list, for saving with the place. What is restored may be shorter than the list; the rest is 0 then.
    static std::span<const int32_t> ChangeList() { return changeList; }
    static void SetChangeList(std::span<const int32_t> numbers);

    static int32_t Range(int32_t min, int32_t max);           // `max` itself never comes
    static int32_t RangeInclusive(int32_t min, int32_t max);  // `max` may come
    static float Range(float min, float max);                 // `max` may come
    // An index, by chance weighted. Without any weight it is 0, and a draw all the same.
    static int32_t Weighted(std::span<const int32_t> weightes);
    static int32_t GetWeightedIndex(std::span<const int32_t> weightes, int64_t rand);

    // The next number of the list, below `changeRange`. No draw.
    static int32_t GetChangeNum(int32_t changeRange);

private:
    static uint64_t Next();
    static int32_t Draw(int32_t min, uint64_t span);

    static inline int32_t random_cnt_ = 0;
    static inline int32_t multiSeed = 0;
    static inline std::array<int32_t, ChangeNum> changeList{};
    static inline int32_t changeCnt = 0;
};

}  // namespace Ivra::Util
