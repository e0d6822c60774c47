// What an enemy's conditions change beside its actions: abilities, weak points, the music and the letters of the turn.

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyThought.h"
#include "battle/hand/Word.h"
#include "data/cards/CharaData.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::DungeonWordsData;
using Dice = Util::Random;

namespace {

// Divides the ability entries between the two methods below, so that each entry is changed by just
// one of them.
bool IsWeakPoint(AbilityType type) {
    return type == AbilityType::ExtraKotobaBoostE || type == AbilityType::ExtraKotobaBoostOnE ||
           type == AbilityType::ExtraKotobaBoostSpecialE;
}

}  // namespace

void EnemyThought::ChangeAbilityPattern() {
    Enemy* me = Me();
    const auto& entries = myData->master->ability_condition;
    for (size_t i = 0; i < entries.size(); ++i) {
        auto ability = DataRepository->GetEnemyAbilityData(entries[i].ability_id);
        if (!ability || IsWeakPoint(ability->mainAffect()->type)) continue;
        // Place i belongs to entry i, and losing the condition empties it. Places of weak points
        // are passed over, since clearing them here would make them look newly come later.
        me->Data()->ability[i] = Holds(abilityConditionList[i]) ? ability : nullptr;
    }
    // Comes after the loop so that it works with the abilities as they now stand.
    me->InitEnemyGuts();
}

AbilityType EnemyThought::ChangeWeakAbilityPattern() {
    AbilityType appeared = AbilityType::None;
    const auto& entries = myData->master->ability_condition;
    for (size_t i = 0; i < entries.size(); ++i) {
        auto ability = DataRepository->GetEnemyAbilityData(entries[i].ability_id);
        if (!ability || !IsWeakPoint(ability->mainAffect()->type)) continue;
        auto& place = Me()->Data()->ability[i];
        if (!Holds(abilityConditionList[i])) {
            place = nullptr;
            continue;
        }
        // Only a place that was empty counts as an appearance, so a weak point that persists is
        // not reported again. If several come at once, the last is returned. The type must be read
        // before the ability is moved away.
        if (!place) appeared = ability->mainAffect()->type;
        place = std::move(ability);
    }
    return appeared;
}

const Http::Battle::ConditionBgm* EnemyThought::GetConditionBgm(const std::string& currentBgmName) const {
    for (const auto& entry : myData->master->condition_bgm) {
        if (entry.file_name.empty()) continue;
        // Earlier entries outrank later ones. With A, B and C listed and B playing, only A can
        // take over; reaching B ends the search without testing its condition, and null means no
        // change.
        if (entry.file_name == currentBgmName) return nullptr;
        if (Holds(DataRepository->GetEnemyActionPatternCondition(entry.condition_id))) return &entry;
    }
    return nullptr;
}

// Words that have a letter at every slot that lies under a gimmick.
void EnemyThought::KeepOpenSlots(std::vector<std::string>& words) const {
    const auto row = Game().Words();
    std::erase_if(words, [&](const std::string& word) {
        // Slots are counted in letters, not in UTF-8 bytes, hence the conversion.
        const std::u16string letters = Engine::ToUtf16(word);
        for (int32_t slot = 0; slot < Game().wordManager->wordLength; ++slot) {
            if (row[slot]->status != LetterSlot::Status::BlockGimmick) continue;
            // With slot 2 blocked, "abcd" stays, while "ab*d" and "ab" go, as neither has a letter
            // there.
            if (slot >= std::ssize(letters) || letters[slot] == u'*') return true;
        }
        return false;
    });
}

bool EnemyThought::GetDungeonWordText(const std::string& prevText, int32_t prevIndex) {
    const auto& entries = myData->master->words_condition;
    const auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto& candidate) {
        return Holds(DataRepository->GetEnemyActionPatternCondition(candidate.condition_id));
    });
    if (entry == entries.end()) return false;
    const auto rows = DataRepository->GetDungeonWords(entry->dungeon_words_id);
    if (rows.empty()) return false;

    DungeonWordControl& control = Game().dungeonWordControl;
    const auto take = [&](const DungeonWordsData& row, int32_t position, const std::vector<std::string>& words) {
        // The list must not be empty here; both callers make sure of that first.
        control.WordStr = words[Dice::Range(0, static_cast<int32_t>(words.size()))];
        control.WordsIdx = position;
        control.SelectedDungeonWordsId = row.master->dungeon_words_id;
    };
    const auto slots = Game().Words();
    const auto end = slots.begin() + Game().wordManager->wordLength;
    const bool hasBlocked = std::any_of(
        slots.begin(), end, [](const Word* slot) { return slot->status == LetterSlot::Status::BlockGimmick; });
    if (hasBlocked) {
        // While slots are blocked the present group is kept and its turns are not counted.
        if (wordsGroupIndex >= std::ssize(rows)) wordsGroupIndex = 0;  // the series before was longer
        // A copy, because KeepOpenSlots erases from it and the group must keep its full list.
        std::vector<std::string> words = rows[wordsGroupIndex]->master->words;
        KeepOpenSlots(words);
        if (words.empty()) {
            control.WordStr = prevText;
            control.WordsIdx = prevIndex;
            // With no fitting word the former text stays, and the series steps back one group,
            // from 2 to 1 but never below 0.
            wordsGroupIndex = std::max(wordsGroupIndex - 1, 0);
        } else {
            take(*rows[wordsGroupIndex], wordsGroupIndex, words);
        }
        return true;
    }
    int32_t position = 0;
    // A single group has no turns to count, so WordTurnCnt and its turn limit are left out of it.
    const DungeonWordsData* row = rows.size() == 1 ? rows.front().get() : NextGroup(rows, position);
    if (!row || row->master->words.empty()) return false;
    take(*row, position, row->master->words);
    return true;
}

// The group of the series that serves now. Each lasts for its turns, then the next one follows.
const DungeonWordsData* EnemyThought::NextGroup(const std::vector<std::shared_ptr<DungeonWordsData>>& rows,
                                                int32_t& position) {
    const int32_t groups = static_cast<int32_t>(rows.size());
    if (wordsGroupIndex >= groups) wordsGroupIndex = 0;
    // One try more than there are groups, so that the search can return to the starting group with
    // a fresh count. With turns 2 and 0 and the first group used up, the third try finds it again.
    // If no group has turns, the result is null.
    for (int32_t tried = 0; tried <= groups; ++tried) {
        const DungeonWordsData& row = *rows[wordsGroupIndex];
        // Turns of 2 and 1 give the groups 0, 0, 1, 0, 0, 1 over six calls.
        if (WordTurnCnt < row.master->turn) {
            ++WordTurnCnt;
            position = wordsGroupIndex;
            return &row;
        }
        wordsGroupIndex = (wordsGroupIndex + 1) % groups;
        WordTurnCnt = 0;
    }
    return nullptr;
}

}  // namespace Ivra::Scenes::Battle
