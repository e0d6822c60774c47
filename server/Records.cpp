#include "server/Records.h"

#include <algorithm>


int64_t Records::NextNumber(const std::string& name, int64_t first) {
    auto& counters = Get<Counters>(0).all;
    auto counter = std::ranges::find(counters, name, &Counter::name);
    if (counter == counters.end()) counter = counters.insert(counter, {name, first - 1});
    return ++counter->last;
}

std::vector<int64_t> Records::NumbersOf(const std::string& kind) const {
    std::vector<int64_t> numbers = store_.Numbers(kind);
    for (const auto& [key, entry] : open_) {
        if (key.first != kind) continue;
        const auto place = std::ranges::lower_bound(numbers, key.second);
        const bool isListed = place != numbers.end() && *place == key.second;
        if (entry->isGone && isListed) numbers.erase(place);
        if (!entry->isGone && !isListed) numbers.insert(place, key.second);
    }
    return numbers;
}

bool Records::Save(const Store::Answer* answer) {
    std::vector<Store::Record> changes;
    for (const auto& [key, entry] : open_) {
        std::string state = entry->State();
        if (state != entry->before) changes.push_back({key.first, key.second, std::move(state)});
    }
    if (changes.empty()) return false;
    store_.Save(changes, answer);
    return true;
}
