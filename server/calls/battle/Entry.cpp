#include <openssl/rand.h>

#include <stdexcept>

#include "api/base/Game.h"
#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "engine/base/Digest.h"
#include "server/calls/battle/Ticket.h"
#include "server/rules/Clock.h"
#include "server/rules/Decks.h"
#include "server/rules/Goods.h"
#include "server/rules/Quests.h"
#include "server/rules/Stamina.h"
#include "server/rules/Tutorials.h"

// The way into a battle, and out of it before its end.

using namespace Ivra;

namespace {

constexpr int32_t kNoStamina = 10001, kNoQuest = 13003, kBattleIsOver = 13008, kIsNotOpen = 13010;
constexpr int32_t kContinuePrice = 20;
constexpr int32_t kDropped = 8;  // the cause of what an enemy leaves

const Http::Quest::QuestBase& CheckEntry(PlayerCall& call) {
    const Http::Quest::QuestBase* quest = call.world.Quest(call.form.Number("quest_id"));
    if (!quest) throw Refusal{kNoQuest, "このクエストには行けません。"};
    if (!Quests::IsReached(call.world, call.player, *quest))
        throw Refusal{kIsNotOpen, "このクエストは、まだひらいていません。"};
    const int64_t owned =
        quest->ap_item_id > 0 ? Goods::CountOf(call.player, quest->ap_item_id) : Stamina::Of(call.player)->ap;
    if (owned < Quests::PriceOf(call.player, *quest)) throw Refusal{kNoStamina, "スタミナが足りません。"};
    return *quest;
}

// Seals what the client keeps of the battle.
std::string NewKey() {
    std::string random(16, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(random.size())) != 1)
        throw std::runtime_error("no random numbers");
    return Engine::ToHex(random);
}

Json BattleEntryCheck(PlayerCall& call) {
    CheckEntry(call);
    return Json::object();
}
ANSWER("BattleEntryCheck.do", BattleEntryCheck)

Json BattleEntry(PlayerCall& call) {
    Player& player = call.player;
    const Http::Quest::QuestBase& quest = CheckEntry(call);
    const DeckPlaces& deck = Decks::Find(player, call.form.Number("deck_no"));
    const int32_t price = Quests::PriceOf(player, quest);
    if (quest.ap_item_id > 0) {
        Goods::Pay(player, quest.ap_item_id, price);
    } else {
        Stamina::Spend(player, price);
    }
    Tutorials::EnterBattle(player, quest.quest_id);
    BattleTicket& ticket = call.Mine<BattleTicket>() = {true, quest.quest_id, deck.deck_no, NewKey()};

    Http::Battle::BattleEntryResponse answer;
    for (const Http::Battle::WaveBase* wave : call.world.Waves(quest.quest_id)) {
        auto& use = answer.use_wave.emplace_back(std::make_shared<Http::Battle::UseWave>());
        use->quest_id = wave->quest_id;
        use->wave_no = wave->wave_no;
        use->uniq_id = wave->uniq_id;
        for (size_t i = 0; i < wave->wave_enemies.size(); ++i) {
            const auto pack = call.world.Rewards(wave->wave_enemies[i].drop_reward_id);
            if (pack.empty()) continue;
            auto item = std::make_shared<Http::Result::RewardItem>();
            item->type = pack.front()->item_type;
            item->item_id = pack.front()->item_id;
            item->num = pack.front()->num;
            item->add_cause = kDropped;
            auto& enemy = answer.enemy_items.emplace_back(std::make_shared<Http::Result::EnemyItem>());
            enemy->enemy_no = static_cast<int32_t>(i) + 1;
            enemy->wave_no = wave->wave_no;
            enemy->items = {item};
            ticket.drops.push_back({item->type, item->item_id, item->num});
        }
    }
    answer.enc_key = ticket.enc_key;
    answer.tutorial = Tutorials::Describe(player);
    answer.ap_info = Stamina::Of(player);
    answer.battle_entry_ts = Clock::Now();
    Json json = ToAnswer(answer);
    // Their presence alone would mean a quiz, or an encounter on the way.
    for (const char* key : {"intrution_id", "intrution_banner", "intrusion_effect", "intrusion_term_end_ts",
                            "battle_pass_bonus_list", "quiz_info_list", "quiz_result_info_list", "quiz_time_limit",
                            "quiz_voice_filename", "quiz_has_reward_drop"}) {
        json.erase(key);
    }
    return json;
}
ANSWER("BattleEntry.do", BattleEntry)

Json BattleContinue(PlayerCall& call) {
    BattleTicket::Open(call);
    Http::Battle::BattleContinueResponse answer;
    answer.cp_num = Goods::Pay(call.player, Goods::kCurrency, kContinuePrice);
    return ToAnswer(answer);
}
ANSWER("BattleContinue.do", BattleContinue)

Json BattleRetire(PlayerCall& call) {
    const int32_t questId = BattleTicket::Open(call).quest_id;
    call.Mine<BattleTicket>() = {};
    const auto stamina = Stamina::Of(call.player);
    Http::Battle::BattleRetireResponse answer;
    answer.ap = stamina->ap;
    answer.ap_max = stamina->ap_max;
    answer.ap_recover_sec = stamina->ap_recover_sec;
    answer.ap_next_recover_ts = stamina->ap_next_recover_ts;
    answer.ap_full_recover_ts = stamina->ap_full_recover_ts;
    if (const auto* quest = call.world.Quest(questId)) answer.retire_quest = Quests::Describe(call.player, *quest);
    return ToAnswer(answer);
}
ANSWER("BattleRetire.do", BattleRetire)

}  // namespace

BattleTicket& BattleTicket::Open(PlayerCall& call) {
    auto& ticket = call.Mine<BattleTicket>();
    if (!ticket.is_open || ticket.quest_id != call.form.Number("quest_id"))
        throw Refusal{kBattleIsOver, "このバトルはもう終わっています。"};
    return ticket;
}
