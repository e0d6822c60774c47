#include "server/rules/Stories.h"

#include <algorithm>

#include "data/cards/QuestData.h"
#include "server/calls/battle/Ticket.h"

using namespace Ivra;

namespace {

struct StoryPlace : Http::Story::Scenario {
    int32_t quest_id{};
    int32_t wave_no{};  // it comes after this wave; 0: before the battle
    DERIVED_RECORD(StoryPlace, Http::Story::Scenario, quest_id, wave_no)
};

const std::vector<StoryPlace>& AllPlaces(const World& world) { return world.Table<StoryPlace>("scenarios"); }

// Before the report of a battle is looked at: whoever sends one has seen what was told in it.
void NoteStoryIsRead(PlayerCall& call, const std::string& path) {
    const auto& battle = call.Mine<BattleTicket>();
    if (path != "BattleResult.do" || !battle.is_open || battle.quest_id != call.form.Number("quest_id")) return;
    auto& read = call.Mine<StoryBook>().read;
    for (const int32_t id : battle.stories) {
        if (std::ranges::find(read, id) == read.end()) read.push_back(id);
    }
}
const bool isStoryNoted = Calls::AddNote(&NoteStoryIsRead);

}  // namespace

bool Stories::IsUnread(PlayerCall& call, int32_t questId) {
    const auto& read = call.Mine<StoryBook>().read;
    return std::ranges::any_of(AllPlaces(call.world), [&](const StoryPlace& place) {
        return place.quest_id == questId && std::ranges::find(read, place.id) == read.end();
    });
}

void Stories::Tell(PlayerCall& call, int32_t questId, Http::Battle::BattleEntryResponse& answer) {
    if (call.form.IsTrue("is_multi") || call.form.IsTrue("disconnect")) return;
    auto& told = call.Mine<BattleTicket>().stories;
    const auto& read = call.Mine<StoryBook>().read;
    const bool isStoryOnly = call.world.Quest(questId)->type == Scenes::Common::QuestData::StoryOnlyType;
    for (const StoryPlace& place : AllPlaces(call.world)) {
        if (place.quest_id != questId) continue;
        told.push_back(place.id);
        const auto scene = std::make_shared<Http::Story::Scenario>(place);
        scene->is_read = std::ranges::find(read, place.id) != read.end();
        if (place.wave_no == 0) {
            if (!scene->is_read || isStoryOnly) answer.start_scenario = scene;  // clients play it in any case
            continue;
        }
        const auto wave =
            std::ranges::find(answer.use_wave, place.wave_no, [](const auto& one) { return one->wave_no; });
        if (wave != answer.use_wave.end()) (*wave)->end_scenario = scene;
    }
}
