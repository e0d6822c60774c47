#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"
#include "framework/net/json/Records.h"

namespace Ivra::Util {

// Puts `by` in the place of every `what`, which isn't empty. What it has put in is not looked at again.
void ReplaceAll(std::string& text, std::string_view what, std::string_view by);

struct LinqExtension {
    template <class T>
    static std::vector<T> WithoutNull(std::vector<T> self) {
        std::erase(self, nullptr);
        return self;
    }

    // At most `count` elements from `start` on.
    template <class T>
    static std::vector<T> Range(const std::vector<T>& self, size_t start, size_t count) {
        const auto begin = self.begin() + std::min(start, self.size());
        return {begin, begin + std::min<size_t>(count, self.end() - begin)};
    }

    // Every ordered choice of `n` elements, in the order of their places; of all elements when there aren't so many.
    template <class T>
    static std::vector<std::vector<T>> Permutations(const std::vector<T>& self, size_t n) {
        const size_t length = n >= 1 && n <= self.size() ? n : self.size();
        std::vector<std::vector<T>> choices;
        std::vector<size_t> places;
        if (length > 0) AddPermutations(self, length, places, choices);
        return choices;
    }

private:
    template <class T>
    static void AddPermutations(const std::vector<T>& self, size_t length, std::vector<size_t>& places,
                                std::vector<std::vector<T>>& choices) {
        if (places.size() == length) {
            std::vector<T>& choice = choices.emplace_back();
            for (const size_t place : places) choice.push_back(self[place]);
            return;
        }
        for (size_t i = 0; i < self.size(); ++i) {
            if (std::ranges::find(places, i) != places.end()) continue;
            places.push_back(i);
            AddPermutations(self, length, places, choices);
            places.pop_back();
        }
    }
};

struct EnumExtension {
    // Whether all bits of the flag are set.
    template <class E>
    static bool HasFlag(E self, E flag) {
        return (ToInt(self) & ToInt(flag)) == ToInt(flag);
    }
    template <class E>
    static constexpr int32_t ToInt(E self) {
        return static_cast<int32_t>(self);
    }
};

struct DictionaryExtension {
    template <class Map>
    static typename Map::mapped_type GetValue(const Map& dict, const typename Map::key_type& key,
                                              typename Map::mapped_type defaultValue) {
        const auto found = dict.find(key);
        return found == dict.end() ? defaultValue : found->second;
    }
};

struct ObjectExtension {
    // A copy that shares nothing with the original, not even the records that it points to.
    template <class T>
    static T DeepClone(const T& src) {
        T copy = src;
        Separate(&copy, Engine::TypeOf<T>());
        return copy;
    }

private:
    static void Separate(void* value, const Engine::TypeInfo& type);
};

struct BaseDataParser {
    // The rows of one downloaded table, a JSON array. Throws when it is anything else.
    template <class T>
    static std::vector<T> ParseMasterData(std::string_view json) {
        return ZLKIT::Common::Json::ReadRows<T>(json);
    }
};

}  // namespace Ivra::Util
