/*
 * Tracks a battle's progress in the word collection that is open when the battle starts. The
 * constructor picks the event, its collection and the running term, then makes a counter for each
 * mission of that term. The Collect methods match what happened in battle against the missions'
 * conditions, which are stored as text, and pass a match on to Count, which raises the count and
 * adds the points. With nothing open, `missions` is empty and they do nothing.
 */
#include "data/cards/CollectWordData.h"

#include <algorithm>
#include <optional>
#include <string>

#include "api/collectword/CollectWord.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Parse.h"
#include "engine/base/Utf.h"
#include "framework/net/time/Manager.h"

namespace Ivra::Scenes::Common {
namespace {

using Http::CollectWord::CollectWordMissionBase;

// A mission whose number can't be read asks for nothing.
bool IsNumber(const std::string& text, int32_t number) { return Engine::ParseNumber<int32_t>(text) == number; }

bool IsFirstLetter(const std::string& text, char16_t letter) {
    // Only the first UTF-16 unit is compared, and an empty text matches no letter.
    const std::u16string letters = Engine::ToUtf16(text);
    return !letters.empty() && letters.front() == letter;
}

bool IsRunning(const Http::CollectWord::CollectWordMissionTermBase& term, int64_t now) {
    // A start or end of 0 sets no bound, and both bounds are inclusive: a term from 0 to 500 still
    // runs at 500.
    return (term.start_ts == 0 || term.start_ts <= now) && (term.end_ts == 0 || now <= term.end_ts);
}

}  // namespace

CollectWordMasterData::CollectWordMasterData() {
    Util::IDataRepository& store = StoreOr(nullptr);
    for (const auto& event : store.GetCollectWordEventData()) {
        if (!event->master->is_open) continue;
        eventPoint = event->master->gold_ivra;
        for (const auto& candidate : store.GetCollectWordData()) {
            if (candidate->master->id == event->master->base_id) collect = candidate;
        }
        if (!collect) ReportMissing("collect_words", event->master->base_id);
        // Only the first open event is used, even when its collection is missing.
        break;
    }
    if (!collect) return;

    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    const auto& terms = collect->master->mission_terms;
    const auto term = std::ranges::find_if(terms, [&](const auto& candidate) { return IsRunning(candidate, now); });
    if (term != terms.end()) {
        for (const auto& mission : store.GetCollectWordMissionData()) {
            if (mission->master->set_id != term->mission_set_id) continue;
            // The master row is shared, but the counter belongs to this battle alone.
            missions.push_back(std::make_shared<CollectWordMissionData>(mission->master));
            // A mission without a resumed count answers -1 and starts at 0.
            missions.back()->count = std::max(LoadResumeData_CollectWordMissionCount(*missions.back()), 0);
        }
    }
    // From here on, a set `collect` means that there is at least one mission to count.
    if (missions.empty()) collect = nullptr;
}

void CollectWordMasterData::Count(CollectWordMissionData& mission, bool earnsPoints) {
    // A full mission earns nothing more, and a resumed count above the maximum is pulled back to
    // it. With a maximum of 3 and a count of 2, the next match gives 3 and the points; the one
    // after gives neither.
    if (mission.count >= mission.master->num_max) {
        mission.count = mission.master->num_max;
        return;
    }
    ++mission.count;
    if (earnsPoints) getBonus += mission.master->point;
}

template <class Asks>
void CollectWordMasterData::CountFirst(CollectWordType type, const Asks& asks, bool earnsPoints) {
    // The search doesn't look at counts: when the first match is already full, a later mission
    // with the same condition isn't tried.
    const auto mission = std::ranges::find_if(missions, [&](const auto& candidate) {
        return candidate->master->mission_type == static_cast<int32_t>(type) && asks(*candidate->master);
    });
    if (mission != missions.end()) Count(**mission, earnsPoints);
}

void CollectWordMasterData::CollectWords(std::string_view word) {
    CountFirst(CollectWordType::word, [&](const CollectWordMissionBase& mission) { return mission.effect == word; });
}

void CollectWordMasterData::CollectElement(int32_t element) {
    CountFirst(CollectWordType::element,
               [&](const CollectWordMissionBase& mission) { return IsNumber(mission.effect, element); });
}

void CollectWordMasterData::CollectSpecies(int32_t species) {
    CountFirst(CollectWordType::species,
               [&](const CollectWordMissionBase& mission) { return IsNumber(mission.effect, species); });
}

void CollectWordMasterData::CollectLetter(char16_t letter) {
    CountFirst(CollectWordType::letter,
               [&](const CollectWordMissionBase& mission) { return IsFirstLetter(mission.effect, letter); });
}

void CollectWordMasterData::CollectCapitalLetter(char16_t letter) {
    CountFirst(CollectWordType::capitalLetter,
               [&](const CollectWordMissionBase& mission) { return IsFirstLetter(mission.effect, letter); });
}

void CollectWordMasterData::CollectLength(int32_t length) {
    CountFirst(CollectWordType::length,
               [&](const CollectWordMissionBase& mission) { return IsNumber(mission.effect, length); });
}

void CollectWordMasterData::CollectCharacter(int32_t baseId, int32_t evolveBaseId) {
    CountFirst(CollectWordType::character, [&](const CollectWordMissionBase& mission) {
        // Either id will do, and one call counts once even if both match.
        return IsNumber(mission.effect, baseId) || IsNumber(mission.effect, evolveBaseId);
    });
}

void CollectWordMasterData::CollectBonusStage(int32_t questId) {
    CountFirst(
        CollectWordType::bonusQuest,
        [&](const CollectWordMissionBase& mission) { return IsNumber(mission.effect, questId); }, false);
}

int32_t CollectWordMasterData::CollectTheme(int32_t theme, int32_t wordLength) {
    int32_t counted = 0;
    for (const auto& mission : missions) {
        const CollectWordMissionBase& row = *mission->master;
        const auto type = static_cast<CollectWordType>(row.mission_type);
        const bool asksForLength = type == CollectWordType::themeAndLength;
        if (type != CollectWordType::theme && !asksForLength) continue;
        // `effect_sub` matters only for themeAndLength; a plain theme mission takes a word of any
        // length.
        if (!IsNumber(row.effect, theme) || (asksForLength && !IsNumber(row.effect_sub, wordLength))) continue;
        Count(*mission);
        // Full missions are part of the answer too, though Count leaves them at their maximum.
        ++counted;
    }
    return counted;
}

int32_t CollectWordMasterData::LoadResumeData_CollectWordMissionCount(const CollectWordMissionData& mission) {
    const auto& ids = StoreOr(nullptr).resumeData().data.collectWordMissionDataId;
    const auto& counts = StoreOr(nullptr).resumeData().data.collectWordMissionDataCount;
    // The two lists belong together by position. An unknown id gives an index equal to the size of
    // `ids`, which fails the check below, as does a position that `counts` doesn't reach.
    const auto index = static_cast<size_t>(std::ranges::find(ids, mission.master->id) - ids.begin());
    return index < ids.size() && index < counts.size() ? counts[index] : -1;
}

}  // namespace Ivra::Scenes::Common
