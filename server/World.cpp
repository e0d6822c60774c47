#include "server/World.h"

#include <algorithm>
#include <stdexcept>

#include "api/base/Game.h"
#include "api/master/Tables.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "framework/net/json/Records.h"

using namespace Ivra::Http;
using Define = Ivra::Server::Define::Game;  // the numbers that clients know, too

namespace {

template <class Row, class Id>
const Row* Find(const std::vector<Row>& rows, Id Row::*key, int64_t id) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const Row& row) { return row.*key == id; });
    return found == rows.end() ? nullptr : &*found;
}

}  // namespace

World::World(const std::filesystem::path& content, const std::string& address) {
    constexpr std::string_view kServer = "{server}";
    std::string digests;
    for (const MasterTable& table : MasterTables()) {
        const std::string key = table.key;
        const std::filesystem::path file = content / "master" / (key + ".json");
        auto rows = Engine::Files::ReadWhole(file);
        if (!rows) throw std::runtime_error(file.string() + " can't be read");
        for (size_t at = 0; (at = rows->find(kServer, at)) != rows->npos;) rows->replace(at, kServer.size(), address);

        const auto read = [&](const char* name, auto& into) {
            using Row = typename std::remove_reference_t<decltype(into)>::value_type;
            if (key == name) into = ZLKIT::Common::Json::ReadRows<Row>(*rows);
        };
        read("stages", stages_);
        read("maps", maps_);
        read("quests", quests_);
        read("rewards", rewards_);
        read("waves", waves_);
        read("cards", cards_);
        read("items", items_);
        read("card_lvup_exps", cardLevels_);

        digests += Engine::Md5(*rows);
        packed_.push_back(std::make_shared<BaseDataItem>(BaseDataItem{key, Engine::ToBase64(Engine::Gzip(*rows))}));
    }
    hash_ = Engine::ToHex(Engine::Md5(digests));
    std::stable_sort(waves_.begin(), waves_.end(), [](const auto& a, const auto& b) { return a.uniq_id < b.uniq_id; });
}

const Quest::QuestBase* World::Quest(int64_t id) const { return Find(quests_, &Quest::QuestBase::quest_id, id); }
const Card::CardBase* World::Card(int64_t baseId) const { return Find(cards_, &Card::CardBase::base_id, baseId); }

const Item::ItemBase* World::Item(int64_t id) const { return Find(items_, &Item::ItemBase::item_id, id); }

std::vector<const Battle::WaveBase*> World::Waves(int32_t questId) const {
    std::vector<const Battle::WaveBase*> waves;
    for (const Battle::WaveBase& wave : waves_) {
        // The rare boss comes only during its adventure.
        if (wave.quest_id == questId && wave.wave_type != Define::WAVE_TYPE_ADVENTURE_BOSS) waves.push_back(&wave);
    }
    return waves;
}

std::vector<const Quest::QuestRewardBase*> World::Rewards(int64_t packId) const {
    std::vector<const Quest::QuestRewardBase*> rewards;
    for (const Quest::QuestRewardBase& reward : rewards_) {
        if (reward.pack_id == packId) rewards.push_back(&reward);
    }
    return rewards;
}

const Quest::QuestRewardBase* World::Reward(int64_t packId) const {
    for (const Quest::QuestRewardBase& reward : rewards_) {
        if (reward.pack_id == packId && reward.item_type == Define::PRIZE_TYPE_ITEM) return &reward;
    }
    return nullptr;
}

int32_t World::CardExp(int32_t rarity, int32_t level) const {
    int32_t exp = 0;
    for (const Card::CardLvExpBase& row : cardLevels_) {
        if (row.rarity == rarity && row.level <= level) exp = std::max(exp, row.exp);
    }
    return exp;
}
