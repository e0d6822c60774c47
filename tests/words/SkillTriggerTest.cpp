#include <gtest/gtest.h>

#include "api/master/Skill.h"
#include "framework/ui/text/Manager.h"
#include "tests/words/Fixtures.h"
#include "words/facts/SkillTriggerData.h"

using namespace WordFixtures;
using Ivra::Homonyms;
using Ivra::WordCheckResult;
using Ivra::Http::Battle::SkillTriggerBase;
using Ivra::Scenes::Common::SkillTriggerData;

namespace {

WordCheckResult Find(const std::shared_ptr<WordMaster>& dictionary, std::u16string_view row) {
    Ivra::WordLogic::Instance()->Build(dictionary);
    WordCheckResult result = Ivra::WordLogic::Instance()->CheckText(row).back();
    Ivra::WordLogic::Instance()->ClearWordMaster();
    return result;
}

TEST(SkillTriggerTest, EveryConditionMustHold) {
    WordCheckResult word = Find(MakeDictionary({{.id = 1, .frequency = 2, .text = "がいしゃ", .theme_no = {4}},
                                                {.id = 2, .frequency = 1, .text = "がいしゃ", .theme_no = {7, 9}}}),
                                u"がいしゃ");
    word.comboCount = 2;
    const std::pair<SkillTriggerBase, bool> cases[] = {
        {{}, true},
        {{.min = 4}, true},
        {{.min = 5}, false},
        {{.init_val = "がき"}, true},
        {{.init_val = "かき"}, false},  // a voiced letter is another letter
        {{.final_val = "ゃ"}, true},
        {{.final_val = "や"}, false},
        {{.theme_id = 9}, true},
        {{.theme_id = 5}, false},
        {{.specific_word = "がいしゃ"}, true},
        {{.specific_word = "がい"}, false},
        {{.combo_count = 2}, true},
        {{.combo_count = 3}, false},
        {{.min = 4, .init_val = "が", .combo_count = 3}, false},
    };
    for (const auto& [row, isMet] : cases) {
        EXPECT_EQ(SkillTriggerData(row).CheckWord(word), isMet) << &row - &cases[0].first;
    }
    EXPECT_FALSE(word.homonyms[0].isThemeHit);
    EXPECT_TRUE(word.homonyms[1].isThemeHit);
    EXPECT_EQ(SkillTriggerData({.min = 4}).HitLetterNum(word), 4);
    EXPECT_EQ(SkillTriggerData({.min = 5}).HitLetterNum(word), 0);
}

TEST(SkillTriggerTest, DescribesItsConditions) {
    ZLKIT::Text::Manager::Initialize("");
    ZLKIT::Text::Manager::SetJson(R"({
        "battle_skill_trigger_word": "{0}:{1}", "battle_skill_trigger_word_this": "this {0}",
        "battle_skill_trigger_theme": "theme {0}/{1}", "battle_skill_trigger_word_theme": "theme {0}",
        "battle_skill_trigger_word_start": "from {0}", "battle_skill_trigger_start": "from {0}/{1}",
        "battle_skill_trigger_word_end": "to {0}", "battle_skill_trigger_end": "to {0}/{1}",
        "battle_skill_trigger_word_num": "{0}+", "battle_skill_trigger_letter": "{0}+/{1}",
        "battle_skill_trigger_word_combo": "x{0}"})");
    const SkillTriggerData full({.min = 3, .init_val = "かき", .final_val = "ん", .theme_id = 6, .combo_count = 2});
    EXPECT_EQ(full.GetSkillTriggerText(0, " ", ""), "theme 6/0 from か,き to ん 3+x2");
    EXPECT_EQ(full.GetSkillTriggerText(24, " ", ""), "theme 6/24 from か,き/24 to ん/24 3+/24x2");
    EXPECT_EQ(full.GetSkillTriggerTextList(),
              (std::vector<std::string>{"from 「か」「き」", "to 「ん」", "theme 6", "3+", "x2"}));
    EXPECT_EQ(full.GetSkillTriggerTextListTypeShrink(),
              (std::vector<std::string>{"from か,き/20", "to ん/20", "theme <color=#f564a0>6</color>",
                                        "<color=#f564a0>3</color>+", "x<color=#f564a0>2</color>"}));
    const SkillTriggerData specific({.min = 3, .specific_word = "いぬ"});
    EXPECT_EQ(specific.GetSkillTriggerText(0, " ", "word"), "word:いぬ");
    EXPECT_EQ(specific.GetSkillTriggerTextList(), (std::vector<std::string>{"this いぬ"}));
    ZLKIT::Text::Manager::Terminate();
}

TEST(WordCheckResultTest, TextsAreCutByLetters) {
    const std::string twenty = "いろはにほへとちりぬるをわかよたれそつね";
    EXPECT_EQ(WordCheckResult::Abbreviation(twenty), twenty);
    EXPECT_EQ(WordCheckResult::Abbreviation(twenty + "な"), twenty + "…");

    std::vector<WordMaster::Param> words;
    for (int32_t i = 0; i < 5; ++i) {
        words.push_back({.id = i, .text = "かみ", .displayText = "いろはにほへとちりぬる", .isThemeHit = true});
    }
    const WordCheckResult result = Find(MakeDictionary(std::move(words)), u"かみ");
    EXPECT_EQ(result.ThemeHitHomonyms(), "いろはにほへとちりぬ…/いろはにほへとちりぬ…/いろはにほへとちりぬ…/いろはに");

    // Leaving words out of one's own list leaves the dictionary's whole.
    const Homonyms odd = result.homonyms.Where([](const WordMaster::Param& word) { return word.id % 2 == 1; });
    EXPECT_EQ(odd.size(), 2u);
    EXPECT_EQ(result.homonyms.size(), 5u);
    EXPECT_EQ(WordCheckResult().str(), "");
}

}  // namespace
