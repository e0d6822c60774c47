#pragma once

#include <cstdint>
#include <utility>
#include <vector>

namespace Ivra::Util::Repository {

// How many words each turn of the running battle counted. It lies in the settings, too, for a battle that goes on after
// a restart.
class BattleLogRepository {
public:
    void AddCombo(int32_t turn, int32_t combo);
    bool HasComboLog(int32_t turn) const;
    std::vector<int32_t> GetComboArray() const;  // in the order in which the turns were added
    // Adds the turns that counted no word, up to the battle's last.
    void CheckLengthMergeZero(int32_t totalElapsedTurn);

    void Save() const;
    void Load();
    void Clear();

private:
    std::vector<std::pair<int32_t, int32_t>> combos_;  // turn and count
};

}  // namespace Ivra::Util::Repository
