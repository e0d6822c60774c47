#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

namespace Ivra::Util {

// Records that several owners keep and change together.
template <class T>
using Records = std::vector<std::shared_ptr<T>>;

// Records by their number, in ascending order.
template <class T, class Key = int32_t>
using Table = std::map<Key, std::shared_ptr<T>>;

// The record of this number, or nullptr.
template <class Map>
typename Map::mapped_type Find(const Map& table, const typename Map::key_type& key) {
    const auto found = table.find(key);
    return found == table.end() ? nullptr : found->second;
}

// The rows of one master table, each to be shared by itself. They lie in one block, which lives as long as any of them.
template <class Row>
Records<const Row> Share(std::vector<Row> rows) {
    const auto block = std::make_shared<const std::vector<Row>>(std::move(rows));
    Records<const Row> shared;
    shared.reserve(block->size());
    for (const Row& row : *block) shared.emplace_back(block, &row);
    return shared;
}

}  // namespace Ivra::Util
