#pragma once

#include <any>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

#include "api/account/Account.h"
#include "api/master/Card.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/master/Wave.h"
#include "framework/net/json/Records.h"

// What there is in the game. The master tables (content/master) go to the clients as they stand; those in
// content/server are the server's own, such as the odds of a lottery. Each is read when somebody asks for it.
class World {
public:
    using Tables = std::vector<std::shared_ptr<Ivra::Http::BaseDataItem>>;

    // `address` takes the place of "{server}" in the tables. Throws when a master table is missing or can't be read.
    World(const std::filesystem::path& content, const std::string& address);

    const Tables& Packed() const { return packed_; }
    const std::string& Hash() const { return hash_; }

    // The rows of a table, always as the same record. Throws when there is none, or a row is damaged.
    template <class Row>
    const std::vector<Row>& Table(const std::string& name) const {
        std::any& table = tables_[name];
        if (!table.has_value()) table = ZLKIT::Common::Json::ReadRows<Row>(Read(name));
        return std::any_cast<const std::vector<Row>&>(table);
    }
    // The first row with this number; nullptr when there is none.
    template <class Row, class Id>
    const Row* Find(const std::string& table, Id Row::*key, std::type_identity_t<int64_t> id) const {
        for (const Row& row : Table<Row>(table)) {
            if (row.*key == id) return &row;
        }
        return nullptr;
    }

    const std::vector<Ivra::Http::Quest::StageBase>& Stages() const;
    const Ivra::Http::Quest::QuestBase* Quest(int64_t id) const;
    const Ivra::Http::Card::CardBase* Card(int64_t baseId) const;
    const Ivra::Http::Item::ItemBase* Item(int64_t id) const;
    // What clients say, too.
    std::string Text(const std::string& area, const std::string& key) const;
    // The waves of a quest in the order in which they are fought.
    std::vector<const Ivra::Http::Battle::WaveBase*> Waves(int32_t questId) const;
    // All that a pack holds.
    std::vector<const Ivra::Http::Quest::QuestRewardBase*> Rewards(int64_t packId) const;

private:
    std::string Read(const std::string& name) const;

    const std::filesystem::path content_;
    const std::string address_;
    Tables packed_;
    std::string hash_;
    mutable std::map<std::string, std::any> tables_;  // by their names; one call at a time reads here
};
