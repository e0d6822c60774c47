#include "api/home/HomeCalls.h"
#include "api/home/UserLevelReward.h"
#include "api/storymap/StoryMap.h"
#include "server/Answers.h"

// The home screen.

using namespace Ivra;

namespace {

constexpr int32_t kNextQuestLine = 1;  // the kind of ticker

// Where the player's own story goes on: the first stage in the lands of the elements that he hasn't cleared, and then in
// the tree's. The tutorial's battles are no part of it.
const Http::Quest::StageBase* NextStage(const World& world, const Player& player) {
    constexpr int32_t kTree = 1000, kFirstLand = 1101, kLastLand = 1105;
    const auto isAhead = [&player](const Http::Quest::StageBase& stage) {
        if (stage.quest_list.empty() || HasCleared(player, stage.quest_list.front())) return false;
        return std::ranges::none_of(
            kTutorialBattles, [&stage](const auto& battle) { return battle.first == stage.quest_list.front(); });
    };
    const Http::Quest::StageBase* inTree = nullptr;
    for (const auto& stage : world.Stages()) {
        if (!isAhead(stage)) continue;
        if (stage.map_id >= kFirstLand && stage.map_id <= kLastLand) return &stage;
        if (stage.map_id == kTree && !inTree) inTree = &stage;
    }
    return inTree;
}

}  // namespace

Game::Json Game::Home(const Form& form, Player& player) {
    DeliverPresents(player);
    Http::Home::HomeResponse answer;
    answer.usr = UserOf(player);
    answer.notice_present_box = PresentNotice(player);
    answer.notice_homework_box = MissionNotice(player);
    if (form.IsTrue("is_login")) {
        for (const auto& card : player.cards) answer.cards.push_back(std::make_shared<Http::Card::CardInfo>(card));
        for (const DeckPlaces& deck : player.decks) answer.decks.push_back(DeckOf(player, deck.deck_no));
    }
    if (const auto* const next = NextStage(world_, player)) {
        const auto line = std::make_shared<Http::Quest::QuestTicker>();
        line->type = kNextQuestLine;
        line->comment = "つぎは「" + next->stage_name + "」";
        answer.ticker_list.push_back(line);
    }
    return ToAnswer(answer);
}

// The world of the elements is the first chapter; it has the number 0. The next ones are still to be folded.
Game::Json Game::GetStoryMapList(const Form&, Player& player) {
    Http::StoryMap::GetStoryMapListResponse answer;
    const auto add = [&](int32_t id, const char* name, const char* picture, const char* button, bool isOpen) {
        const auto chapter = std::make_shared<Http::StoryMap::MapDetail>();
        chapter->story_map_id = id;
        chapter->part_id = 1;
        chapter->map_name = name;
        chapter->banner_name = picture;
        chapter->button_image_name = button;
        chapter->is_open = chapter->is_released = isOpen;
        chapter->is_clear = isOpen && !NextStage(world_, player);
        answer.story_map_list.push_back(chapter);
    };
    add(0, "ことばの木と おりのくに", "story_chapter_000.png", "story_button_000.png", true);
    add(1, "くじゃくひめの むかしばなし", "story_chapter_001.png", "spr_home_story_part_01.png", false);
    return ToAnswer(answer);
}

// What players get for their ranks.
constexpr Http::Home::UserLevelReward kRankRewards[] = {{5, 301001},   {10, 204001}, {15, 205001}, {20, 204002},
                                                        {30, 100001},  {40, 204002}, {50, 205001}, {60, 303001},
                                                        {80, 204002}, {100, 100001}};

void Game::GiveRankRewards(Player& player, int32_t before, int32_t after) const {
    for (const auto& reward : kRankRewards) {
        if (before < reward.user_level && reward.user_level <= after) {
            SendPresent(player, reward.item_id, 1, "段位" + std::to_string(reward.user_level) + "の ごほうび");
        }
    }
}

Game::Json Game::UserLevelRewardList(const Form&, Player&) {
    Http::Home::UserLevelRewardListResponse answer;
    for (const auto& reward : kRankRewards) {
        answer.rewards.push_back(std::make_shared<Http::Home::UserLevelReward>(reward));
    }
    return ToAnswer(answer);
}
