#pragma once

#include <algorithm>
#include <memory>
#include <vector>

#include "api/battlepass/BattlePass.h"
#include "data/store/model/BattlePassData.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle::BattlePass {

// The themes for whose words the battle pass gives a bonus.
class BonusThemeCollection {
public:
    explicit BonusThemeCollection(const std::vector<std::shared_ptr<Http::BattlePass::BattlePassBonus>>& bonuses) {
        for (const auto& bonus : bonuses) {
            if (Common::BattlePass::BonusTypeExtension::IsTheme(bonus->bonus_type)) _themeBonus.emplace_back(*bonus);
        }
    }

    // Of words with one reading, the first that earns a bonus is the one to show.
    void MatchTheme(WordCheckResult& result) const {
        for (size_t i = 0; i < result.homonyms.size(); ++i) {
            WordMaster::Param& word = result.homonyms[i];
            if (std::ranges::none_of(_themeBonus, [&word](const auto& theme) { return theme.MatchCondition(word); })) {
                continue;
            }
            word.isThemeHit = true;
            result.dispIndex = static_cast<int32_t>(i);
            return;
        }
    }

private:
    std::vector<Common::BattlePass::Bonuses::ThemeBonusData> _themeBonus;
};

}  // namespace Ivra::Scenes::Battle::BattlePass
