#pragma once

#include <algorithm>
#include <charconv>
#include <memory>
#include <vector>

#include "api/battlepass/BattlePass.h"
#include "engine/base/Utf.h"
#include "words/facts/WordCheckResult.h"

namespace Ivra::Scenes::Battle::BattlePass {

// The themes for whose words the battle pass gives a bonus.
class BonusThemeCollection {
public:
    explicit BonusThemeCollection(const std::vector<std::shared_ptr<Http::BattlePass::BattlePassBonus>>& bonuses) {
        constexpr int32_t ThemeType = 6, ThemeAndWordLengthType = 8;
        for (const auto& bonus : bonuses) {
            if (bonus->bonus_type != ThemeType && bonus->bonus_type != ThemeAndWordLengthType) continue;
            _themeBonus.push_back({ToNumber(bonus->condition_value_1), ToNumber(bonus->condition_value_2)});
        }
    }

    // Of words with one reading, the first that earns a bonus is the one to show.
    void MatchTheme(WordCheckResult& result) const {
        for (size_t i = 0; i < result.homonyms.size(); ++i) {
            WordMaster::Param& word = result.homonyms[i];
            if (std::ranges::none_of(_themeBonus, [&word](const Theme& theme) { return theme.Fits(word); })) continue;
            word.isThemeHit = true;
            result.dispIndex = static_cast<int32_t>(i);
            return;
        }
    }

private:
    struct Theme {
        int32_t id;
        int32_t length;  // 0: any

        bool Fits(const WordMaster::Param& word) const {
            return std::ranges::find(word.theme_no, id) != word.theme_no.end() &&
                   (length == 0 || std::ssize(Engine::ToUtf16(word.text)) == length);
        }
    };

    static int32_t ToNumber(const std::string& text) {
        int32_t number = 0;
        std::from_chars(text.data(), text.data() + text.size(), number);
        return number;
    }

    std::vector<Theme> _themeBonus;
};

}  // namespace Ivra::Scenes::Battle::BattlePass
