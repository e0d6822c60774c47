/*
 * Keeps one combo count for each turn in memory and writes the counts to the settings as a list
 * with commas. Only the counts are written, not the turns: Load numbers them from 1 by their
 * position. After a restart Load has to come before AddCombo, which saves at once and would
 * replace the stored list.
 */
#include "data/store/repository/BattleLogRepository.h"

#include <algorithm>
#include <string>

#include "data/settings/PrefsManager.h"
#include "engine/base/Parse.h"
#include "engine/base/Settings.h"

namespace Ivra::Util::Repository {

using Scenes::Setting::PrefsManager;

namespace {

constexpr const char* kKey = PrefsManager::BattleResume::LOG_COMBO_LIST;

}  // namespace

void BattleLogRepository::AddCombo(int32_t turn, int32_t combo) {
    // A turn has one entry: a second count for it replaces the first in its old position.
    const auto known = std::ranges::find(combos_, turn, &std::pair<int32_t, int32_t>::first);
    if (known == combos_.end()) {
        combos_.emplace_back(turn, combo);
    } else {
        known->second = combo;
    }
    Save();
}

bool BattleLogRepository::HasComboLog(int32_t turn) const {
    return std::ranges::find(combos_, turn, &std::pair<int32_t, int32_t>::first) != combos_.end();
}

std::vector<int32_t> BattleLogRepository::GetComboArray() const {
    std::vector<int32_t> counts;
    for (const auto& [turn, count] : combos_) counts.push_back(count);
    return counts;
}

void BattleLogRepository::CheckLengthMergeZero(int32_t totalElapsedTurn) {
    // The max keeps a negative total from becoming a huge size_t; -1 counts as 0, so the method
    // returns without saving.
    if (combos_.size() >= static_cast<size_t>(std::max(totalElapsedTurn, 0))) return;
    for (int32_t turn = 1; turn <= totalElapsedTurn; ++turn) {
        if (!HasComboLog(turn)) combos_.emplace_back(turn, 0);
    }
    Save();
}

void BattleLogRepository::Save() const {
    std::string text;
    for (const int32_t count : GetComboArray()) {
        if (!text.empty()) text += ',';
        text += std::to_string(count);
    }
    PrefsManager::SetString(kKey, text);
}

void BattleLogRepository::Load() {
    combos_.clear();
    const std::string text = PrefsManager::GetString(kKey, "", true);
    if (text.empty()) return;
    for (const std::string_view count : Engine::Split(text, ',')) {
        // The size before the insertion gives the turn: "3,0,5" becomes turns 1, 2 and 3. A piece
        // that isn't a number counts as 0 instead of being skipped, so the later ones keep their
        // turns.
        combos_.emplace_back(static_cast<int32_t>(combos_.size()) + 1, Engine::ParseNumber<int32_t>(count).value_or(0));
    }
}

void BattleLogRepository::Clear() {
    combos_.clear();
    Engine::Settings::Delete(kKey);
}

}  // namespace Ivra::Util::Repository
