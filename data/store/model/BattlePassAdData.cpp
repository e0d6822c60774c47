/*
 * Keeps an event's points before and after a battle in the settings, together with the pass
 * status, as one tab-separated string. The key contains the event id, so EventId must be set
 * before saving or loading; both do nothing for ids below 1.
 */
#include "data/store/model/BattlePassAdData.h"

#include <string_view>

#include "engine/base/Parse.h"
#include "engine/base/Settings.h"

namespace Ivra::Scenes::Common::BattlePass::Advertisement {

using Engine::Settings;

void BattlePassAdData::SaveADData() const {
    if (EventId < 1) return;
    Settings::SetString(SaveKey(), std::to_string(BeforeBattlePassPoint) + "\t" + std::to_string(AfterBattlePassPoint) +
                                       "\t" + std::to_string(static_cast<int32_t>(PremiumPassStatusValue)));
}

void BattlePassAdData::LoadAdData() {
    if (EventId < 1) return;
    const std::string stored = Settings::GetString(SaveKey());
    const auto parts = Engine::Split(stored, '\t');
    if (parts.size() < 3) return;
    const auto read = [](std::string_view text, int32_t& number) {
        number = Engine::ParseNumber<int32_t>(text).value_or(number);
    };
    // Starts from the present status, so that a part that is no number leaves it unchanged.
    auto status = static_cast<int32_t>(PremiumPassStatusValue);
    read(parts[0], BeforeBattlePassPoint);
    read(parts[1], AfterBattlePassPoint);
    read(parts[2], status);
    PremiumPassStatusValue = static_cast<PremiumPassStatus>(status);
}

void BattlePassAdData::UpdateBeforeBattlePassPoint() {
    // With 0 the points were already moved; going on would overwrite the earlier ones with 0.
    if (AfterBattlePassPoint <= 0) return;
    BeforeBattlePassPoint = AfterBattlePassPoint;
    AfterBattlePassPoint = 0;
    SaveADData();
}

std::string BattlePassAdData::Log() const {
    static constexpr std::array names{"None", "Paid", "NoPaid"};
    // A negative status becomes a huge size_t, so the single comparison below catches values on
    // either side of the names.
    const auto status = static_cast<size_t>(PremiumPassStatusValue);
    return "eventId:" + std::to_string(EventId) + " , before:" + std::to_string(BeforeBattlePassPoint) +
           " , after:" + std::to_string(AfterBattlePassPoint) +
           " , paid:" + (status < names.size() ? names[status] : std::to_string(status));
}

}  // namespace Ivra::Scenes::Common::BattlePass::Advertisement
