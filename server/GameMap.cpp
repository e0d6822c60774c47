#include <algorithm>

#include "api/map/Map.h"
#include "data/cards/MapElement.h"
#include "server/Answers.h"

// The world map: what lies open there follows from the quests that the player has cleared.

using namespace Ivra;
using Http::Quest::StageBase;

namespace {

constexpr int32_t kTree = static_cast<int32_t>(MapElement::Tree), kEvents = static_cast<int32_t>(MapElement::Event);

bool IsCleared(const Player& player, const StageBase& stage) {
    return std::ranges::all_of(stage.quest_list, [&](int32_t quest) { return HasCleared(player, quest); });
}

bool IsOpen(const World& world, const Player& player, const StageBase& stage) {
    // One way to a stage is enough.
    return stage.prev_stage_ids.empty() || std::ranges::any_of(world.Stages(), [&](const StageBase& before) {
               return std::ranges::find(stage.prev_stage_ids, before.stage_id) != stage.prev_stage_ids.end() &&
                      IsCleared(player, before);
           });
}

}  // namespace

bool Game::IsReached(const Player& player, const Http::Quest::QuestBase& quest) const {
    const auto stage = std::ranges::find(world_.Stages(), quest.stage_id, &StageBase::stage_id);
    return stage == world_.Stages().end() || IsOpen(world_, player, *stage);
}

// An area is folded anew once all its stages are cleared. The word tree grows in two steps: with the first of them, too.
Game::Areas Game::AreasOf(const Player& player) const {
    constexpr int32_t kMapIsComplete = 2;
    Areas areas;
    std::map<int32_t, bool> isMapComplete;
    std::map<std::pair<int32_t, int32_t>, std::pair<int, int>> cleared;  // and all, by map and area
    for (const StageBase& stage : world_.Stages()) {
        if (stage.map_id < kTree || stage.map_id == kEvents || stage.quest_list.empty()) continue;
        const bool isCleared = IsCleared(player, stage);
        auto& [done, all] = cleared[{stage.map_id, stage.area_id}];
        done += isCleared;
        ++all;
        isMapComplete.emplace(stage.map_id, true).first->second &= isCleared;
    }
    for (const auto& [place, count] : cleared) {
        const auto& [done, all] = count;
        auto& area = areas.emplace_back(std::make_shared<Http::Quest::Area>());
        area->map_id = place.first;
        area->area_id = place.second;
        area->level = done == all ? 1 : 0;
        if (place.first == kTree) area->level += done > 0 ? 1 : 0;
        area->difficulty = 1;
        area->clear = isMapComplete[place.first] ? kMapIsComplete : area->level > 0 ? 1 : 0;
    }
    return areas;
}

Game::Areas Game::Clear(Player& player, int32_t questId) const {
    const Areas before = AreasOf(player);
    player.cleared_quests.push_back(questId);
    Areas grown, after = AreasOf(player);
    for (size_t i = 0; i < after.size(); ++i) {
        if (after[i]->level > before[i]->level) grown.push_back(after[i]);
    }
    return grown;
}

Game::Json Game::Map(const Form& form, Player& player) {
    Http::Map::MapResponse answer;
    answer.usr = UserOf(player);
    for (const auto& map : world_.Maps()) answer.map_list.push_back(std::make_shared<Http::Quest::Map>(map));
    for (const StageBase& row : world_.Stages()) {
        auto stage = std::make_shared<Http::Quest::Stage>();
        stage->map_id = row.map_id;
        stage->stage_id = row.stage_id;
        stage->area_id = row.area_id;
        stage->difficulty = 1;
        stage->is_open = IsOpen(world_, player, row);
        for (const int32_t id : row.quest_list) {
            const auto* quest = stage->is_open ? world_.Quest(id) : nullptr;
            if (quest) stage->quest_list.push_back(QuestOf(player, *quest));
        }
        answer.stage_list.push_back(std::move(stage));
    }
    answer.area_list = AreasOf(player);
    if (form.IsTrue("is_login")) {
        for (const auto& card : player.cards) answer.cards.push_back(std::make_shared<Http::Card::CardInfo>(card));
        for (const DeckPlaces& deck : player.decks) answer.decks.push_back(DeckOf(player, deck.deck_no));
    }
    return ToAnswer(answer);
}
