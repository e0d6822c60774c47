#include <gtest/gtest.h>

#include "api/master/Skill.h"
#include "tests/words/Fixtures.h"
#include "words/facts/SkillTriggerData.h"
#include "words/kana/KanaUtil.h"
#include "words/logic/WordManager.h"
#include "words/logic/WordPrediction.h"

using namespace WordFixtures;
using Ivra::IPredictedBattle;
using Ivra::Kana;
using Ivra::LetterSlot;
using Ivra::WordCheckResult;
using Ivra::WordLogic;
using Ivra::WordManager;
using Ivra::WordPrediction;
using Ivra::Scenes::Common::SkillTriggerData;

namespace {

struct Battle final : Engine::Component, IPredictedBattle {
    bool IsTutorial() const override { return isTutorial; }
    bool EnableWordHint() const override { return false; }
    bool IsHint() const override { return isHint; }
    bool IsAutoPlay() const override { return isAutoPlay; }
    bool IsSoloDeck() const override { return true; }
    bool IsTimerPaused() const override { return false; }
    const WordManager* GetWordManager() const override { return row; }
    bool IsRowShown() const override { return true; }
    std::vector<std::vector<Kana>> HandLetters() const override { return hand; }
    void OnPredictSetCard() override { log += "hint "; }
    void OnPredictClearCard() override { log += "clear "; }
    void OnAutoSetCard() override { log += "auto "; }

    bool isTutorial = false, isHint = false, isAutoPlay = false;
    WordManager* row = nullptr;
    std::vector<std::vector<Kana>> hand;
    std::string log;
};

// A letter row in a scene without a battle. The object is inactive, so that the row doesn't ask for the dictionaries.
class WordRowTest : public testing::Test {
protected:
    WordRowTest() {
        object->SetActive(false);
        row = object->AddComponent<WordManager>();
        for (int32_t i = 0; i < WordManager::WordMax; ++i) {
            slots[i] = object->AddComponent<Slot>();
            row->SetWord(i, slots[i]);
        }
        row->ClearText();
    }
    ~WordRowTest() override {
        WordLogic::Instance()->ClearWordMaster();
        Engine::SceneObject::Destroy(object);
        StepFrames(1);
    }

    void Build(const std::vector<const char*>& readings) { WordLogic::Instance()->Build(MakeDictionary(readings)); }
    // A blank is an empty slot; what lies there already is fixed.
    void SetRow(std::u16string_view letters) {
        for (size_t i = 0; i < letters.size(); ++i) {
            const bool isEmpty = letters[i] == u'　';
            row->SetChar(static_cast<int32_t>(i), isEmpty ? u'\0' : letters[i]);
            slots[i]->status = isEmpty ? LetterSlot::Status::Empty : LetterSlot::Status::Block;
        }
        row->wordLength = static_cast<int32_t>(letters.size());
    }
    // The best placement as "card letter@slot": "0い@1 2ぬ@2".
    std::string Predict(const std::vector<const char16_t*>& hand) {
        std::vector<std::vector<Kana>> letters;
        for (const std::u16string_view card : hand) {
            letters.emplace_back();
            for (const char16_t letter : card) letters.back().emplace_back(letter, 1);
        }
        std::string text;
        for (const auto& word : WordPrediction::FindBestPlacement(*row, letters)) {
            text += (text.empty() ? "" : " ") + std::to_string(word.handIndex) + Kana(word.kana, 0).String() + "@" +
                    std::to_string(word.targetIndex);
        }
        return text;
    }

    Engine::SceneObject* object = Engine::SceneObject::Create("row");
    WordManager* row;
    std::array<Slot*, WordManager::WordMax> slots;
};

TEST_F(WordRowTest, KeepsItsText) {
    row->SetChar(2, u'い');
    row->SetChar(7, u'ぬ');
    row->SetChar(-1, u'ぬ');
    EXPECT_EQ(row->Text(), std::u16string(u"\0\0い\0\0\0\0", 7));
    EXPECT_EQ(row->GetKana(2).String(), "い");
    EXPECT_TRUE(row->GetKana(7).Empty());

    row->wordLength = 4;
    for (int i = 0; i < 4; ++i) slots[i]->status = LetterSlot::Status::Entry;
    EXPECT_FALSE(row->CheckEmptyWords());
    slots[3]->status = LetterSlot::Status::CellGimmick;
    EXPECT_TRUE(row->CheckEmptyWords());
    slots[3]->resisted = 190200;
    EXPECT_TRUE(row->IsValidAbility(190200));
    EXPECT_FALSE(row->IsValidAbility(190600));
    row->ClearCondition();
    EXPECT_EQ(slots[3]->status, LetterSlot::Status::Empty);
    EXPECT_EQ(slots[3]->order, 3u);
}

TEST_F(WordRowTest, SlotsDecideWhichWordsCount) {
    Build({"いぬ", "こいぬ"});
    using enum LetterSlot::Status;
    struct Case {
        std::array<LetterSlot::Status, 3> states;
        int32_t wall;
        const char* words;
    };
    const Case cases[] = {
        {{Block, Block, Block}, -1, ""},  // letters that were there from the beginning
        {{Entry, Block, Block}, -1, "こいぬ@0"},
        {{Block, BlockGimmick, CoreGimmick}, -1, "いぬ@1 こいぬ@0"},
        {{Block, BlockGimmick, BlockGimmick}, -1, ""},
        {{CellGimmick, BlockGimmick, BlockGimmick}, -1, "こいぬ@0"},
        {{Entry, BlockGimmick, Entry}, 1, "いぬ@1"},  // a wall parts a word only inside
        {{BlockGimmick, Entry, Entry}, 0, "いぬ@1 こいぬ@0"},
        {{Entry, Entry, BlockGimmick}, 2, "いぬ@1 こいぬ@0"},
    };
    for (const Case& c : cases) {
        for (int i = 0; i < 3; ++i) {
            slots[i]->status = c.states[i];
            slots[i]->hasWall = i == c.wall;
        }
        EXPECT_EQ(Describe(row->CheckText(u"こいぬ")), c.words) << &c - cases;
    }
}

TEST_F(WordRowTest, FixedResultsServeOneCheckAndNoTrial) {
    Build({"いぬ", "ねこ"});
    const auto fixed = row->CheckText(u"ねこ");
    row->UpdateFixedWord(fixed);
    EXPECT_EQ(Describe(row->CheckTrial(u"いぬ")), "いぬ@0");
    SetRow(u"い　　　");
    EXPECT_EQ(Predict({u"ぬ"}), "0ぬ@1");
    EXPECT_EQ(row->CheckText(u"いぬ"), fixed);
    EXPECT_EQ(Describe(row->CheckText(u"い　　　")), "");
}

TEST_F(WordRowTest, WordsOfASlot) {
    WordLogic::Instance()->Build(MakeDictionary(
        {{.id = 1, .text = "いぬ", .theme_no = {2}}, {.id = 2, .text = "こいぬ"}, {.id = 3, .text = "かさ"}}));
    const WordManager::Results words = row->CheckText(u"かさこいぬ");  // かさ, いぬ, こいぬ
    using Lengths = std::array<int32_t, 7>;
    EXPECT_EQ(WordManager::GetLongArray(words), (Lengths{2, 2, 3, 3, 3, 0, 0}));
    using Slots = std::array<bool, 7>;
    EXPECT_EQ(WordManager::GetDungeonThemeArray(words, 2), (Slots{0, 0, 0, 1, 1, 0, 0}));

    const auto trigger = [&words](const Ivra::Http::Battle::SkillTriggerBase& condition, int32_t slot) {
        const auto word = WordManager::CheckSkillTrigger(words, SkillTriggerData(condition), slot);
        return word ? word->str() : "";
    };
    for (size_t i = 0; i < words.size(); ++i) words[i]->comboCount = static_cast<int32_t>(i) + 1;
    EXPECT_EQ(trigger({.min = 3}, 3), "こいぬ");
    EXPECT_EQ(trigger({.min = 3}, 0), "");                // not a word of this slot
    EXPECT_EQ(trigger({.combo_count = 3}, 0), "こいぬ");  // a combo is everybody's
    EXPECT_EQ(trigger({}, 5), "");
}

TEST_F(WordRowTest, PredictionFindsTheBestWord) {
    Build({"いぬ", "こいぬ", "さくらん", "らんさく", "くさ", "かんさつ", "さかな", "くさばな", "ばなくさ"});
    struct Case {
        const char* what;
        const char16_t* row;
        std::vector<const char16_t*> hand;
        int32_t heavySlot;
        const char* placement;
    };
    const Case cases[] = {
        {"the longest", u"　　　　", {u"ぬ", u"い", u"こ", u"か"}, -1, "2こ@0 1い@1 0ぬ@2"},
        {"with letters of the row", u"　いぬ　", {u"こ"}, -1, "0こ@0"},
        {"never only with those", u"こいぬ　", {u"あ"}, -1, ""},
        {"a card bears one letter at a time", u"　　　　", {u"こいぬ"}, -1, ""},
        {"small hands play, too", u"　　　　", {u"いこん", u"ぬか"}, -1, "0い@0 1ぬ@1"},
        {"more slots than cards", u"　　　　　　　", {u"さ", u"か", u"な", u"ん"}, -1, "0さ@0 1か@1 2な@2"},
        {"on the lighter slots", u"　さばな　　　", {u"さ", u"く", u"さ"}, 0, "1く@4 2さ@5"},
        {"whichever those are", u"　さばな　　　", {u"さ", u"く", u"さ"}, 5, "1く@0"},
        {"a placed ん links on", u"さく　　　　　", {u"ら", u"ん"}, -1, "0ら@2 1ん@3"},
    };
    for (const Case& c : cases) {
        SetRow(c.row);
        for (int32_t i = 0; i < WordManager::WordMax; ++i) slots[i]->weight = i == c.heavySlot ? 100 : 0;
        EXPECT_EQ(Predict(c.hand), c.placement) << c.what;
    }
}

TEST_F(WordRowTest, PredictionWaitsForTheHesitatingPlayer) {
    Build({"いぬ"});
    SetRow(u"い　　　");
    Engine::SceneObject* stage = Engine::SceneObject::Create("stage");
    Battle* battle = stage->AddComponent<Battle>();
    WordPrediction* prediction = stage->AddComponent<WordPrediction>();
    battle->row = row;
    battle->hand = {{Kana(u'ぬ', 1)}};
    prediction->battle = battle;
    const auto wait = [](float seconds) { StepFrames(static_cast<int>(seconds * 30)); };

    prediction->StartPrediction();
    wait(21);
    EXPECT_EQ(battle->log, "");  // nobody wants a prediction

    battle->isHint = true;
    prediction->StartPrediction();
    wait(19);
    EXPECT_EQ(battle->log, "");
    wait(2);
    EXPECT_EQ(battle->log, "hint auto ");
    ASSERT_EQ(prediction->finalResult().size(), 1u);
    EXPECT_EQ(prediction->finalResult()[0].targetIndex, 1);

    prediction->StartPrediction();  // again; the shown hint goes
    prediction->StopPrediction();   // a card is placed
    wait(21);
    EXPECT_EQ(battle->log, "hint auto clear clear ");
    EXPECT_TRUE(prediction->finalResult().empty());

    battle->log.clear();
    battle->isAutoPlay = true;
    prediction->StartPrediction();
    wait(0.5f);
    EXPECT_EQ(battle->log, "hint auto ");

    battle->isTutorial = true;
    battle->log.clear();
    prediction->StopPrediction();
    prediction->StartPrediction();
    wait(21);
    EXPECT_EQ(battle->log, "clear ");
    Engine::SceneObject::Destroy(stage);
}

}  // namespace
