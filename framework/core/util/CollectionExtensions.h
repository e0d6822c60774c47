#pragma once

#include <algorithm>
#include <utility>

namespace ZLKIT::Common {

// Maps that neither overwrite nor fail.
class DictionaryExtensions {
public:
    // False, and nothing changes, when the key is there already.
    template <class Map>
    static bool AddSafely(Map& dictionary, typename Map::key_type key, typename Map::mapped_type value) {
        return dictionary.try_emplace(std::move(key), std::move(value)).second;
    }
    template <class Map>
    static typename Map::mapped_type GetSafely(const Map& dictionary, const typename Map::key_type& key,
                                               typename Map::mapped_type defaultValue) {
        const auto found = dictionary.find(key);
        return found == dictionary.end() ? std::move(defaultValue) : found->second;
    }
};

// Lists that hold each value once, and no empty pointers.
class ListExtensions {
public:
    // False when the value is missing or in the list already.
    template <class List>
    static bool AddSafely(List& list, typename List::value_type value) {
        if constexpr (requires { value == nullptr; }) {
            if (value == nullptr) return false;
        }
        if (std::find(list.begin(), list.end(), value) != list.end()) return false;
        list.push_back(std::move(value));
        return true;
    }
    template <class List, class Collection>
    static void AddRangeSafely(List& list, const Collection& collection) {
        for (const auto& value : collection) AddSafely(list, value);
    }
};

}  // namespace ZLKIT::Common
