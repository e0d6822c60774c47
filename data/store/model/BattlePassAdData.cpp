#include "data/store/model/BattlePassAdData.h"

#include <array>
#include <charconv>
#include <string_view>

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
    std::array<std::string_view, 3> parts;
    std::string_view rest = stored;
    for (size_t i = 0; i < parts.size(); ++i) {
        const size_t end = rest.find('\t');
        if (end == rest.npos && i + 1 < parts.size()) return;
        parts[i] = rest.substr(0, end);
        rest.remove_prefix(std::min(end, rest.size() - 1) + 1);
    }

    const auto read = [](std::string_view text, int32_t& number) {
        int32_t value = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        if (error == std::errc() && end == text.data() + text.size()) number = value;
    };
    auto status = static_cast<int32_t>(PremiumPassStatusValue);
    read(parts[0], BeforeBattlePassPoint);
    read(parts[1], AfterBattlePassPoint);
    read(parts[2], status);
    PremiumPassStatusValue = static_cast<PremiumPassStatus>(status);
}

void BattlePassAdData::UpdateBeforeBattlePassPoint() {
    if (AfterBattlePassPoint <= 0) return;
    BeforeBattlePassPoint = AfterBattlePassPoint;
    AfterBattlePassPoint = 0;
    SaveADData();
}

std::string BattlePassAdData::Log() const {
    static constexpr std::array names{"None", "Paid", "NoPaid"};
    const auto status = static_cast<size_t>(PremiumPassStatusValue);
    return "eventId:" + std::to_string(EventId) + " , before:" + std::to_string(BeforeBattlePassPoint) +
           " , after:" + std::to_string(AfterBattlePassPoint) +
           " , paid:" + (status < names.size() ? names[status] : std::to_string(status));
}

}  // namespace Ivra::Scenes::Common::BattlePass::Advertisement
