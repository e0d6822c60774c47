#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <vector>

namespace Ivra::Scenes::GachaList::Choice {

// One group of picks for a lottery whose characters the player picks one by one. Ids are those of families. The list of
// lotteries and the screens of the picks share it.
struct GachaSelection {
    int32_t num = 0;              // how many the group takes
    std::vector<int32_t> lineup;  // whom it offers
    std::vector<int32_t> saved;   // who is picked

    bool IsComplete() const { return static_cast<int32_t>(saved.size()) >= num; }
    void UpdateSavedChara(std::vector<int32_t> ids) { saved = std::move(ids); }
    void AddSavedChara(int32_t id) {
        if (std::ranges::find(saved, id) == saved.end()) saved.push_back(id);
    }
    void RemoveSavedChara(int32_t id) { std::erase(saved, id); }
};
using SelectionPtr = std::shared_ptr<GachaSelection>;

}  // namespace Ivra::Scenes::GachaList::Choice
