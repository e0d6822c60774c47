#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "api/account/Account.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/master/Wave.h"

// The master data: what there is in the game. All tables go to the clients as they stand in the content; the server
// itself reads the few that it decides by.
class World {
public:
    using Tables = std::vector<std::shared_ptr<Ivra::Http::BaseDataItem>>;

    // `address` takes the place of "{server}" in the tables. Throws when a table is missing or can't be read.
    World(const std::filesystem::path& content, const std::string& address);

    const Tables& Packed() const { return packed_; }
    const std::string& Hash() const { return hash_; }

    const std::vector<Ivra::Http::Quest::StageBase>& Stages() const { return stages_; }
    const std::vector<Ivra::Http::Quest::Map>& Maps() const { return maps_; }
    // nullptr when there is none.
    const Ivra::Http::Quest::QuestBase* Quest(int64_t id) const;
    const Ivra::Http::Card::CardBase* Card(int64_t baseId) const;
    const Ivra::Http::Item::ItemBase* Item(int64_t id) const;
    // The waves of a quest in the order in which they are fought.
    std::vector<const Ivra::Http::Battle::WaveBase*> Waves(int32_t questId) const;
    // The whole of a pack, and its first item.
    std::vector<const Ivra::Http::Quest::QuestRewardBase*> Rewards(int64_t packId) const;
    const Ivra::Http::Quest::QuestRewardBase* Reward(int64_t packId) const;
    // The experience that a card of this rarity needs in all for a level.
    int32_t CardExp(int32_t rarity, int32_t level) const;

private:
    Tables packed_;
    std::string hash_;
    std::vector<Ivra::Http::Quest::StageBase> stages_;
    std::vector<Ivra::Http::Quest::Map> maps_;
    std::vector<Ivra::Http::Quest::QuestBase> quests_;
    std::vector<Ivra::Http::Quest::QuestRewardBase> rewards_;
    std::vector<Ivra::Http::Battle::WaveBase> waves_;
    std::vector<Ivra::Http::Card::CardBase> cards_;
    std::vector<Ivra::Http::Item::ItemBase> items_;
    std::vector<Ivra::Http::Card::CardLvExpBase> cardLevels_;
};
