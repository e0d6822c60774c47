// What a battle earns beyond experience.

#include <algorithm>
#include <stdexcept>

#include "api/base/Game.h"
#include "api/battle/BattleResult.h"
#include "server/Answers.h"

using namespace Ivra;
using Prize = Server::Define::Game;

namespace {

constexpr int32_t kWordsForCrystal = 5;
constexpr size_t kMissions = 3;
enum Cause : int32_t { Always = 0, FirstClear = 4 };

}  // namespace

Http::Card::CardInfo Game::MakeCard(int32_t baseId, int64_t cardId, bool isGrown) const {
    const Http::Card::CardBase* row = world_.Card(baseId);
    if (!row) throw std::runtime_error("The content lacks the card " + std::to_string(baseId));
    Http::Card::CardInfo card;
    card.base_id = card.current_base_id = baseId;
    card.card_id = cardId;
    card.luk = 1;
    card.lv = isGrown ? row->max_lv : 1;
    card.hp = isGrown ? row->max_hp : row->hp;
    card.atk = isGrown ? row->max_atk : row->atk;
    card.amount_exp = world_.CardExp(row->rarity, card.lv);
    card.get_date = Now();
    return card;
}

// A card that the player has already only becomes luckier. Answers the card as it is then, nothing for other things.
std::shared_ptr<Http::Card::CardInfo> Game::Give(Player& player, int32_t type, int32_t id, int32_t num) const {
    if (type != Prize::PRIZE_TYPE_CHARACTER) {
        player.CountOf(id) += num;
        return nullptr;
    }
    const Http::Card::CardBase* row = world_.Card(id);
    if (!row) throw std::runtime_error("The content lacks the card " + std::to_string(id));
    const auto own = std::find_if(player.cards.begin(), player.cards.end(), [&](const auto& card) {
        const Http::Card::CardBase* known = world_.Card(card.base_id);
        return known && known->evolve_base_id == row->evolve_base_id;
    });
    if (own != player.cards.end()) {
        own->luk = std::min(own->luk + num, row->max_luk);
        return std::make_shared<Http::Card::CardInfo>(*own);
    }
    int64_t last = 0;
    for (const auto& card : player.cards) last = std::max(last, card.card_id);
    player.cards.push_back(MakeCard(id, last + 1, false));
    const auto card = std::make_shared<Http::Card::CardInfo>(player.cards.back());
    card->is_new = true;
    return card;
}

void Game::EarnRewards(const Form& form, Player& player, const Http::Quest::QuestBase& quest, bool isFirst,
                       Http::Battle::BattleResultResponse& answer) const {
    const auto earn = [&](int32_t type, int32_t id, int32_t num, Cause cause) {
        auto item = std::make_shared<Http::Result::RewardItem>();
        item->type = type;
        item->item_id = id;
        item->num = num;
        item->add_cause = cause;
        if (const auto card = Give(player, type, id, num)) {
            item->is_new = card->is_new;
            answer.add_cards.push_back(card);
        }
        return item;
    };
    for (const auto* reward : world_.Rewards(quest.reward_id))
        answer.items.push_back(earn(reward->item_type, reward->item_id, reward->num, Cause::Always));
    if (isFirst && quest.first_clear_reward_id > 0)
        answer.items.push_back(earn(quest.first_clear_reward_type, quest.first_clear_reward_id,
                                    quest.first_clear_reward_num, Cause::FirstClear));

    for (const int64_t id : form.Numbers("words")) {
        const auto word = static_cast<int32_t>(id);
        const auto place = std::lower_bound(player.words.begin(), player.words.end(), word);
        if (place != player.words.end() && *place == word) continue;
        player.words.insert(place, word);
        answer.new_words.push_back(word);
    }
    answer.add_cp = static_cast<int32_t>(answer.new_words.size()) / kWordsForCrystal;
    player.CountOf(kCrystal) += answer.add_cp;

    std::vector<int32_t>& stars = player.StarsOf(quest.quest_id);
    stars.resize(kMissions);
    const auto isWhole = [&stars] { return std::find(stars.begin(), stars.end(), 0) == stars.end(); };
    const bool wasWhole = isWhole();
    const std::vector<int64_t> fulfilled = form.Numbers("mission_result");
    for (size_t i = 0; i < kMissions; ++i) {
        const bool isNew = i < fulfilled.size() && fulfilled[i] > 0 && stars[i] == 0;
        answer.new_mission_clear.push_back(isNew);
        if (isNew) stars[i] = 1;
    }
    if (wasWhole || !isWhole()) return;
    for (const auto* reward : world_.Rewards(quest.mission_clear_reward_id))
        answer.mission_items.push_back(earn(reward->item_type, reward->item_id, reward->num, Cause::Always));
}
