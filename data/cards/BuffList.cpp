#include "data/cards/BuffList.h"

#include <algorithm>

namespace Ivra::Scenes::Common {

void BuffList::AddBuff(BuffCategory category, int32_t value, int32_t turn, int32_t luckBoost, int32_t range,
                       int32_t count, int32_t subCategory) {
    status_.emplace_back(category, value + luckBoost, turn, range, count, subCategory);
    UpdateBuffAffect();
}

bool BuffList::RemoveBuff(BuffCategory category, BuffType type, bool isAllRemove) {
    const auto isMeant = [&](const BuffStatus& buff) { return buff.category == category && buff.type == type; };
    const size_t before = status_.size();
    if (isAllRemove) {
        std::erase_if(status_, isMeant);
    } else if (const auto newest = std::find_if(status_.rbegin(), status_.rend(), isMeant); newest != status_.rend()) {
        status_.erase(std::next(newest).base());
    }
    if (status_.size() == before) return false;
    UpdateBuffAffect();
    return true;
}

void BuffList::ClearBuffAffect() {
    status_.clear();
    UpdateBuffAffect();
}

int32_t BuffList::PassingBuffAffect() {
    const auto removed =
        std::erase_if(status_, [](BuffStatus& buff) { return buff.turn != INFINITY_COUNT && --buff.turn <= 0; });
    UpdateBuffAffect();
    return static_cast<int32_t>(removed);
}

void BuffList::DecrementDefenseBuffCount() {
    for (auto buff = status_.begin(); buff != status_.end(); ++buff) {
        if (buff->category != BuffCategory::Defense || buff->count < 1) continue;
        if (--buff->count > 0) continue;
        status_.erase(buff);
        UpdateBuffAffect();
        return;
    }
}

const BuffStatus* BuffList::GetBuffStatus(BuffCategory category) const {
    const auto buff = std::ranges::find(status_, category, &BuffStatus::category);
    return buff == status_.end() ? nullptr : &*buff;
}

int32_t BuffList::GetBuffAffect(BuffCategory category) const {
    if (!IsCounted(category)) return 100;
    const int32_t sum = affectValues[static_cast<size_t>(category)];
    switch (category) {
        case BuffCategory::Regeneration:
            return sum;
        case BuffCategory::SpecGimmick:
            return sum * 25 + 100;
        case BuffCategory::ShieldBlock:
            return sum * 34 + 100;
        case BuffCategory::HealBlock:
            return sum * 5 + 100;
        default:
            return sum + 100;
    }
}

int32_t BuffList::GetBuffLevel(BuffCategory category) const {
    if (!IsCounted(category)) return 0;
    const int32_t sum = affectValues[static_cast<size_t>(category)];
    int32_t step = 1;
    if (category == BuffCategory::Atk || category == BuffCategory::Heal || category == BuffCategory::Attract) step = 25;
    if (category == BuffCategory::Defense) step = 10;
    // Away from 0, so that every buff shows.
    return sum / step + (sum % step > 0) - (sum % step < 0);
}

void BuffList::UpdateBuffAffect() {
    affectValues = {};
    for (const BuffStatus& buff : status_) {
        if (IsCounted(buff.category)) affectValues[static_cast<size_t>(buff.category)] += buff.value;
    }
}

}  // namespace Ivra::Scenes::Common
