#include <gmock/gmock.h>

#include "api/account/Account.h"
#include "api/battle/BattleEntry.h"
#include "api/battle/BattleResult.h"
#include "api/dictionary/Dictionary.h"
#include "api/gacha/GachaCalls.h"
#include "api/home/HomeCalls.h"
#include "engine/reflect/Json.h"

namespace {

using testing::ElementsAre;
using namespace Ivra::Http;

TEST(Answers, OfABattleEntryIsReadWhole) {
    const std::string text = R"({ "later_key": {"res_code": 5, "list": [1, {"items": [2]}]},
        "quiz_info_list": [null, {"wave_id": 9007199254740993, "quiz_list": [{"quiz_id": "12", "question": "あ\u3044"},
            null, {"quiz_type": 2.9, "quiz_id": 3}]}],
        "enemy_items": [{"items": [{"bonus": {"user_name": "凛", "luck": 99}, "is_new": 1, "type": 6}], "enemy_no": 2}],
        "use_wave": [{"uniq_id": 5000000000, "end_scenario": {"name": "end", "is_read": true}, "start_scenario": null}],
        "found_weaks_ids": [7, null, "8"], "items": {"item_id": 1}, "ap_info": [1, 2], "quiz_has_reward_drop": "TRUE",
        "intrution_id": true, "intrusion_id": 3, "intrution_banner": null, "quiz_time_limit": "soon",
        "battle_pass_bonus_list": [], "enc_key": null, "battle_entry_ts": 1700000000123,	"res_code": 0 }
)";
    const auto entry = ReadAnswer<Battle::BattleEntryResponse>(text);
    ASSERT_EQ(entry->quiz_info_list.size(), 1u);
    const Battle::QuizInfo& quiz = *entry->quiz_info_list[0];
    EXPECT_EQ(quiz.wave_id, 9'007'199'254'740'993);
    ASSERT_EQ(quiz.quiz_list.size(), 2u);
    EXPECT_EQ(quiz.quiz_list[0]->quiz_id, 12);
    EXPECT_EQ(quiz.quiz_list[0]->question, "あい");
    EXPECT_EQ(quiz.quiz_list[1]->quiz_type, 2);
    const Result::RewardItem& drop = *entry->enemy_items.at(0)->items.at(0);
    EXPECT_EQ(drop.bonus->user_name, "凛");
    EXPECT_TRUE(drop.is_new);
    EXPECT_EQ(entry->use_wave.at(0)->uniq_id, 5'000'000'000);
    EXPECT_FALSE(entry->use_wave[0]->start_scenario);
    EXPECT_TRUE(entry->use_wave[0]->end_scenario->is_read);
    EXPECT_THAT(entry->found_weaks_ids, ElementsAre(7, 0, 8));
    EXPECT_TRUE(entry->items.empty());
    EXPECT_FALSE(entry->ap_info);
    EXPECT_FALSE(entry->tutorial);  // not a tutorial at its first step
    EXPECT_TRUE(entry->quiz_has_reward_drop);
    EXPECT_EQ(entry->intrution_id, 1);
    EXPECT_EQ(entry->intrution_banner, "null");
    EXPECT_EQ(entry->quiz_time_limit, 0);
    EXPECT_EQ(entry->battle_entry_ts, 1'700'000'000'123);
    EXPECT_EQ(entry->res_code, 0);

    // An interrupted battle is made from the stored text.
    EXPECT_EQ(entry->json_response, text);
    const auto again = ReadAnswer<Battle::BattleEntryResponse>(entry->json_response);
    EXPECT_EQ(Engine::ToJson(*again), Engine::ToJson(*entry));
}

// "null" is no address and no pass phrase.
TEST(Answers, TakeNullForNoText) {
    const auto urls = ReadAnswer<UrlResponse>(R"({"status": 3, "redirect_url": null})");
    EXPECT_EQ(urls->redirect_url.value_or(""), "");
    EXPECT_EQ(ReadAnswer<UrlResponse>(R"({"redirect_url": "https://b"})")->redirect_url, "https://b");
    EXPECT_EQ(ReadAnswer<LoginResponse>(R"({"enc_key": null})")->enc_key.value_or(""), "");
    EXPECT_EQ(ReadAnswer<Battle::BattleEntryResponse>(R"({"enc_key": null})")->enc_key.value_or(""), "");
    const auto home = ReadAnswer<Home::HomeResponse>(R"({"anniversary_event_info": {"webview_url": null}})");
    EXPECT_EQ(home->anniversary_event_info->webview_url.value_or(""), "");
}

// Where an empty list deletes what the client has, a missing one must not.
TEST(Answers, TellMissingListsFromEmptyOnes) {
    const auto check = []<class Answer>(const std::string& key, auto Answer::*list) {
        const auto hasList = [&](const std::string& text) { return ((*ReadAnswer<Answer>(text)).*list).has_value(); };
        EXPECT_TRUE(hasList("{\"" + key + "\": []}")) << key;
        EXPECT_FALSE(hasList("{\"" + key + "\": null}")) << key;
        EXPECT_FALSE(hasList("{}")) << key;
    };
    check("dictionary_list", &Dictionary::GetDictionaryListResponse::dictionary_list);
    check("data", &BaseDataResponse::data);
    check("area_list", &Battle::BattleResultResponse::area_list);
    check("bonuses", &Home::HomeResponse::bonuses);
}

TEST(Answers, KeepTheEmptyPlacesOfADeckOnly) {
    const auto home = ReadAnswer<Home::HomeResponse>(
        R"({"decks": [null, {"cards": [{"user_card_id": 1}, null, {"user_card_id": 3}, null]}], "cards": [null]})");
    ASSERT_EQ(home->decks.size(), 1u);
    ASSERT_EQ(home->decks[0]->cards.size(), 4u);
    EXPECT_FALSE(home->decks[0]->cards[1]);
    EXPECT_TRUE(home->decks[0]->cards[2]);
    EXPECT_TRUE(home->cards.empty());
}

// A prize is a reward with more to tell.
TEST(Answers, OfADrawHaveTheKeysOfARewardToo) {
    const auto draw = ReadAnswer<Gacha::GachaPresentExecResponse>(R"({"effect_types": [3, null],
        "prizes": [null, {"play_type": 2, "bonus": {"luck": 7}, "item_id": 101, "after_num": 99, "type": 1}],
        "present_list": [{"present_id": 5000000000, "items": [{"num": 3}]}]})");
    ASSERT_EQ(draw->prizes.size(), 1u);
    const Gacha::GachaItem& prize = *draw->prizes[0];
    EXPECT_THAT((std::vector{prize.item_id, prize.type, prize.bonus->luck, prize.after_num, prize.play_type}),
                ElementsAre(101, 1, 7, 99, 2));
    EXPECT_THAT(draw->effect_types, ElementsAre(3, 0));
    EXPECT_EQ(draw->present_list.at(0)->present_id, 5'000'000'000);
    EXPECT_TRUE(draw->cards.empty());
}

TEST(Stamina, GrowsBack) {
    struct Case {
        const char* name;
        int32_t ap, interval;
        int64_t next, now;
        int32_t expectedAp;
        int64_t expectedNext;
    };
    for (const Case& c : {
             Case{"not yet", 5, 300, 1000, 999, 5, 1000},
             Case{"one point", 5, 300, 1000, 1000, 6, 301'000},
             Case{"after a while", 5, 300, 1000, 751'000, 8, 901'000},
             Case{"up to the maximum", 9, 300, 1000, 751'000, 10, 901'000},
             Case{"more than the maximum stays", 12, 300, 1000, 1000, 12, 301'000},
             Case{"nothing on its way", 5, 300, 0, 1000, 5, 0},
             Case{"no interval", 5, 0, 1000, 2000, 5, 1000},
             Case{"an interval below zero", 5, -1, 1000, 2000, 5, 1000},
             Case{"an interval of many years", 5, 2'000'000'000, 1000, 1000, 6, 2'000'000'001'000},
         }) {
        User::ApInfo stamina{.ap = c.ap, .ap_max = 10, .ap_recover_sec = c.interval, .ap_next_recover_ts = c.next};
        stamina.Recover(c.now);
        EXPECT_EQ(stamina.ap, c.expectedAp) << c.name;
        EXPECT_EQ(stamina.ap_next_recover_ts, c.expectedNext) << c.name;
    }
}

}  // namespace
