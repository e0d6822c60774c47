#include "server/World.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>

#include "api/base/Game.h"
#include "api/master/Tables.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"

using namespace Ivra::Http;
using Define = Ivra::Server::Define::Game;  // the numbers that clients know, too

World::World(const std::filesystem::path& content, const std::string& address) : content_(content), address_(address) {
    std::string digests;
    for (const MasterTable& table : MasterTables()) {
        const std::string rows = Read(table.key);
        digests += Engine::Md5(rows);
        packed_.push_back(
            std::make_shared<BaseDataItem>(BaseDataItem{table.key, Engine::ToBase64(Engine::Gzip(rows))}));
    }
    hash_ = Engine::ToHex(Engine::Md5(digests));
}

std::string World::Read(const std::string& name) const {
    constexpr std::string_view kServer = "{server}";
    for (const char* folder : {"master", "server"}) {
        auto rows = Engine::Files::ReadWhole(content_ / folder / (name + ".json"));
        if (!rows) continue;
        for (size_t at = 0; (at = rows->find(kServer, at)) != rows->npos;) rows->replace(at, kServer.size(), address_);
        return *std::move(rows);
    }
    throw std::runtime_error("The content has no table \"" + name + "\"");
}

const std::vector<Quest::StageBase>& World::Stages() const { return Table<Quest::StageBase>("stages"); }
const Quest::QuestBase* World::Quest(int64_t id) const { return Find("quests", &Quest::QuestBase::quest_id, id); }
const Card::CardBase* World::Card(int64_t baseId) const { return Find("cards", &Card::CardBase::base_id, baseId); }
const Item::ItemBase* World::Item(int64_t id) const { return Find("items", &Item::ItemBase::item_id, id); }

std::string World::Text(const std::string& area, const std::string& key) const {
    return nlohmann::json::parse(Engine::Files::ReadWhole(content_ / "texts/ab" / (area + ".json")).value()).at(key);
}

std::vector<const Battle::WaveBase*> World::Waves(int32_t questId) const {
    std::vector<const Battle::WaveBase*> waves;
    for (const auto& wave : Table<Battle::WaveBase>("waves")) {
        // The rare boss comes only during its adventure.
        if (wave.quest_id == questId && wave.wave_type != Define::WAVE_TYPE_ADVENTURE_BOSS) waves.push_back(&wave);
    }
    std::ranges::stable_sort(waves, {}, &Battle::WaveBase::uniq_id);
    return waves;
}

std::vector<const Quest::QuestRewardBase*> World::Rewards(int64_t packId) const {
    std::vector<const Quest::QuestRewardBase*> rewards;
    for (const auto& reward : Table<Quest::QuestRewardBase>("rewards")) {
        if (reward.pack_id == packId) rewards.push_back(&reward);
    }
    return rewards;
}
