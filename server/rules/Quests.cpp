#include "server/rules/Quests.h"

#include <algorithm>
#include <map>
#include <set>

#include "api/base/Game.h"
#include "data/cards/MapElement.h"
#include "data/cards/QuestData.h"
#include "server/rules/Adventures.h"
#include "server/rules/Portals.h"
#include "server/rules/Stories.h"

using namespace Ivra;
using Http::Quest::StageBase;

namespace {

constexpr int32_t kTree = static_cast<int32_t>(MapElement::Tree), kEvents = static_cast<int32_t>(MapElement::Event);

struct QuestLock {
    int32_t quest_id{};
    Http::Quest::ConditionInfo needed;
    RECORD(QuestLock, quest_id, needed)
};

// What a quest costs for now, and how the sortie tells it.
struct QuestDiscount {
    int32_t quest_id{};
    int32_t ap{};
    int32_t multi_ap{};
    Http::Event::NoticeText notice;
    RECORD(QuestDiscount, quest_id, ap, multi_ap, notice)
};

bool IsOfFestival(const World& world, int32_t eventId) {
    return std::ranges::any_of(world.Table<EventPortal>("event_portals"),
                               [eventId](const EventPortal& portal) { return portal.IsOpen() && portal.Has(eventId); });
}

}  // namespace

bool Quests::HasCleared(const Player& player, int32_t questId) {
    return std::ranges::find(player.cleared_quests, questId) != player.cleared_quests.end();
}

bool Quests::HasCleared(const Player& player, const StageBase& stage) {
    return std::ranges::all_of(stage.quest_list, [&](int32_t quest) { return HasCleared(player, quest); });
}

bool Quests::IsOpen(const World& world, const Player& player, const StageBase& stage) {
    return stage.prev_stage_ids.empty() || std::ranges::any_of(world.Stages(), [&](const StageBase& before) {
               return std::ranges::find(stage.prev_stage_ids, before.stage_id) != stage.prev_stage_ids.end() &&
                      HasCleared(player, before);
           });
}

bool Quests::IsReached(const World& world, const Player& player, const QuestBase& quest) {
    const auto* const adventure = world.Find("adventures", &Http::Adventure::AdventureBase::event_id, quest.event_id);
    if (adventure && !Adventures::AreOpenTo(player)) return false;
    const auto stage = std::ranges::find(world.Stages(), quest.stage_id, &StageBase::stage_id);
    return stage == world.Stages().end() || IsOpen(world, player, *stage);
}

std::shared_ptr<Http::Quest::ConditionInfo> Quests::LockOf(const World& world, const Player& player,
                                                           const QuestBase& quest) {
    const auto* const lock = world.Find("quest_locks", &QuestLock::quest_id, quest.quest_id);
    if (!lock) return nullptr;
    const Http::Quest::ConditionInfo& needed = lock->needed;
    const auto counts = [&](const Http::Card::CardInfo& card) {
        const auto* const row = world.Card(card.base_id);
        return row && row->element == needed.element && row->rarity >= needed.rarity;
    };
    const bool isOpen = needed.quest_id > 0 ? HasCleared(player, needed.quest_id)
                                            : std::ranges::count_if(player.cards, counts) >= needed.num;
    return isOpen ? nullptr : std::make_shared<Http::Quest::ConditionInfo>(needed);
}

std::vector<int32_t> Quests::UnlockedBy(const World& world, int32_t questId) {
    std::vector<int32_t> unlocked;
    for (const QuestLock& lock : world.Table<QuestLock>("quest_locks")) {
        if (lock.needed.quest_id == questId) unlocked.push_back(lock.quest_id);
    }
    return unlocked;
}

int32_t Quests::CountLuckyCards(const World& world, const Player& player) {
    constexpr int32_t kFullLuck = 99;
    return static_cast<int32_t>(std::ranges::count_if(player.cards, [&world](const auto& card) {
        const auto* const row = world.Card(card.base_id);
        return row && row->max_luk >= kFullLuck && card.luk >= kFullLuck;
    }));
}

int32_t Quests::PriceOf(const World& world, const Player& player, const QuestBase& quest, bool isMulti) {
    const int32_t price = !HasCleared(player, quest.quest_id) && quest.first_ap > 0 ? quest.first_ap : quest.ap;
    const auto* const discount = world.Find("quest_discounts", &QuestDiscount::quest_id, quest.quest_id);
    return discount ? std::min(price, isMulti ? discount->multi_ap : discount->ap) : price;
}

std::shared_ptr<Http::Quest::QuestInfo> Quests::Describe(PlayerCall& call, const QuestBase& quest) {
    using Badge = Scenes::Common::QuestData::BADGE_TYPE;
    const World& world = call.world;
    const Player& player = call.player;
    auto info = std::make_shared<Http::Quest::QuestInfo>();
    info->quest_id = quest.quest_id;
    info->ap_item_id = quest.ap_item_id;
    info->ap = PriceOf(world, player, quest, false);
    info->multi_ap = PriceOf(world, player, quest, true);
    const bool isCheap = info->ap < quest.ap, isCheapWithOthers = info->multi_ap < quest.ap;
    info->badge_type = static_cast<int32_t>(isCheap && isCheapWithOthers ? Badge::BOTH
                                            : isCheap                    ? Badge::SOLO
                                            : isCheapWithOthers          ? Badge::MULTI
                                                                         : Badge::NONE);
    if (const auto* discount = world.Find("quest_discounts", &QuestDiscount::quest_id, quest.quest_id))
        info->notice_list.push_back(std::make_shared<Http::Event::NoticeText>(discount->notice));
    info->is_clear = info->is_clear_solo = HasCleared(player, quest.quest_id);
    info->is_first = !info->is_clear;
    if (info->is_clear && Stories::IsUnread(call, quest.quest_id)) {
        constexpr const char* kAlone = "ひとりで行くと、お話が 読めます。";
        info->notice_list.push_back(std::make_shared<Http::Event::NoticeText>(
            Http::Event::NoticeText{.solo_text = kAlone, .multi_text = kAlone}));
    }
    info->is_display_event_badge = quest.event_id > 0 && IsOfFestival(world, quest.event_id);
    info->release_condition = std::make_shared<Http::Quest::ReleaseCondition>();
    info->release_condition->condition_info = LockOf(world, player, quest);
    info->release_condition->is_mask = info->release_condition->condition_info != nullptr;
    if (const auto* stars = FindStars(player, quest.quest_id)) info->mission_clear = *stars;
    return info;
}

// An area is folded anew once all its stages are cleared. The word tree grows in two steps: with the first of them,
// too.
Quests::Areas Quests::AreasOf(const World& world, const Player& player) {
    constexpr int32_t kMapIsComplete = 2;
    Areas areas;
    std::map<int32_t, bool> isMapComplete;
    std::map<std::pair<int32_t, int32_t>, std::pair<int, int>> cleared;  // and all, by map and area
    for (const StageBase& stage : world.Stages()) {
        if (stage.map_id < kTree || stage.map_id == kEvents || stage.quest_list.empty()) continue;
        const bool isCleared = HasCleared(player, stage);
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

Quests::Areas Quests::Clear(const World& world, Player& player, int32_t questId) {
    const Areas before = AreasOf(world, player);
    player.cleared_quests.push_back(questId);
    Areas grown, after = AreasOf(world, player);
    for (size_t i = 0; i < after.size(); ++i) {
        if (after[i]->level > before[i]->level) grown.push_back(after[i]);
    }
    return grown;
}

const std::vector<int32_t>* Quests::FindStars(const Player& player, int32_t questId) {
    const auto quest = std::ranges::find(player.quest_stars, questId, &QuestStars::quest_id);
    return quest == player.quest_stars.end() ? nullptr : &quest->stars;
}

std::vector<int32_t>& Quests::StarsOf(Player& player, int32_t questId) {
    const auto quest = std::ranges::find(player.quest_stars, questId, &QuestStars::quest_id);
    return quest == player.quest_stars.end() ? player.quest_stars.emplace_back(QuestStars{questId}).stars
                                             : quest->stars;
}

bool Quests::CanBring(const World& world, const QuestBase& quest, const Http::Card::CardBase& character) {
    const auto isIt = [&](int32_t type, int64_t id) {
        const auto* const card = type == Server::Define::Game::PRIZE_TYPE_CHARACTER ? world.Card(id) : nullptr;
        return card && card->evolve_base_id == character.evolve_base_id;
    };
    std::set<int64_t> packs{quest.reward_id, quest.mission_clear_reward_id};
    for (const auto& reward : quest.clear_reward_list) packs.insert(reward.quest_reward_pack_id);
    for (const auto* wave : world.Waves(quest.quest_id)) {
        for (const auto& enemy : wave->wave_enemies) packs.insert(enemy.drop_reward_id);
    }
    return isIt(quest.first_clear_reward_type, quest.first_clear_reward_id) ||
           std::ranges::any_of(packs, [&](int64_t pack) {
               return std::ranges::any_of(world.Rewards(pack),
                                          [&](const auto* row) { return isIt(row->item_type, row->item_id); });
           });
}
