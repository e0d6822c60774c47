#pragma once

namespace Ivra::Util {
struct ResumeData;
}

namespace Ivra::Scenes::Battle {

// Writes down the running battle as it is now, so that it can be taken up again later; see Control's ControlResume.cpp
// for the way back. The snapshot's own moment and the used words come from who asks for it.
class BattleSnapshot {
public:
    static void Describe(Util::ResumeData& snapshot);

private:
    static void DescribeCounters(Util::ResumeData& snapshot);
    static void DescribeCards(Util::ResumeData& snapshot);
    static void DescribeEnemies(Util::ResumeData& snapshot);
    static void DescribeSlots(Util::ResumeData& snapshot);
    static void DescribeMissions(Util::ResumeData& snapshot);
    static void DescribeQuiz(Util::ResumeData& snapshot);
};

}  // namespace Ivra::Scenes::Battle
