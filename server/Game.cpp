#include "server/Game.h"

#include <openssl/rand.h>

#include <algorithm>
#include <sstream>
#include <numeric>
#include <stdexcept>

#include "api/account/Account.h"
#include "api/base/Game.h"
#include "api/battle/BattleContinue.h"
#include "api/battle/BattleEntry.h"
#include "api/battle/BattleResult.h"
#include "api/card/DeckCalls.h"
#include "api/dictionary/Dictionary.h"
#include "api/setting/Setting.h"
#include "api/stamp/Stamp.h"
#include "api/user/UserCalls.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "framework/net/http/ResCode.h"
#include "server/Answers.h"
#include "server/Stamina.h"

using namespace Ivra;

namespace {

constexpr int32_t kNoStamina = 10001, kNoQuest = 13003, kBattleIsOver = 13008, kIsNotOpen = 13010;
constexpr int32_t kRiceBall = 301001, kSmallRiceBall = 301002;  // they refill stamina
constexpr int32_t kContinuePrice = 20;
constexpr int32_t kTutorialDeckUpdate = 8;
constexpr size_t kDeckPlaces = 12;

constexpr int32_t kFirstDeck[] = {2010004, 2010003, 2010005, 2010007, 2010008, 2010009,
                                  2010010, 2010012, 2010020, 2010021, 2010024, 2010039};
constexpr int32_t kFirstReserve = 2010006;  // for the tutorial's lesson about decks
constexpr int32_t kCardToEvolve = 2010004;  // the tutorial evolves it, for which it must be fully grown

std::string Finish(Game::Json answer) {
    if (!answer.contains("res_code")) answer["res_code"] = 0;
    answer["server_time"] = Now();
    answer["chat_enable"] = true;
    return answer.dump(-1, ' ', false, Game::Json::error_handler_t::replace);
}

// A name that can't be guessed.
std::string Secret(size_t bytes) {
    std::string random(bytes, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(bytes)) != 1)
        throw std::runtime_error("no random numbers");
    return Engine::ToHex(random);
}

// The experience at which a rank begins.
int32_t RankExp(int32_t rank) { return 50 * rank * (rank - 1); }

int32_t RankOf(int32_t exp) {
    int32_t rank = 1;
    while (RankExp(rank + 1) <= exp) ++rank;
    return rank;
}

std::shared_ptr<Http::User::Tutorial> TutorialOf(const Player& player) {
    auto tutorial = std::make_shared<Http::User::Tutorial>();
    tutorial->step = player.tutorial_step;
    tutorial->in_game_list = player.lessons;
    return tutorial;
}

// Moves the tutorial on when the quest is its current battle.
void EnterTutorialBattle(Player& player, int32_t questId) {
    for (const auto& [battle, step] : kTutorialBattles) {
        if (battle == questId && player.tutorial_step >= 0 && player.tutorial_step < step) player.tutorial_step = step;
    }
}

void WinTutorialBattle(Player& player, int32_t questId) {
    for (const auto& [battle, step] : kTutorialBattles) {
        if (battle == questId && player.tutorial_step == step) player.tutorial_step = step + 1;
    }
}

BattleTicket& OpenBattle(const Form& form, Player& player) {
    if (!player.battle.is_open || player.battle.quest_id != form.Number("quest_id"))
        throw Refusal{kBattleIsOver, "このバトルはもう終わっています。"};
    return player.battle;
}

// The report without what differs when a client sends it again after a restart.
std::string ReportOf(const Form& form) {
    std::string report;
    for (const auto& [name, value] : form.Fields()) {
        const bool isOfTheWay = name == "_tm_" || name == "total_rooms" || name == "total_users" ||
                                name == "is_restart_time" || name == "smooth_play";
        if (!isOfTheWay) report += name + '=' + value + '\n';
    }
    return Engine::ToHex(Engine::Md5(report));
}

}  // namespace

void DropNulls(Game::Json& json) {
    if (json.is_object()) {
        for (auto member = json.begin(); member != json.end();) {
            member = member->is_null() ? json.erase(member) : std::next(member);
        }
    }
    if (json.is_structured()) {
        for (Game::Json& inner : json) DropNulls(inner);
    }
}

Game::Game(const World& world, Players& players, Settings settings)
    : world_(world),
      players_(players),
      settings_(std::move(settings)),
      starters_{{"common/Url.do", &Game::Url}, {"RegistAccount.do", &Game::RegistAccount}, {"Login.do", &Game::Login},
                {"common/AccountTransfer.do", &Game::AccountTransfer}},
      handlers_{
          {"BaseData.do", &Game::BaseData},
          {"GetDictionaryList.do", &Game::GetDictionaryList},
          {"iap/CpProductList.do", &Game::CpProductList},
          {"common/AccountTransferPasswordRegist.do", &Game::AccountTransferPasswordRegist},
          {"TutorialClear.do", &Game::TutorialClear},
          {"TutorialGetList.do", &Game::TutorialGetList},
          {"UserProfile.do", &Game::UserProfile},
          {"GetProfile.do", &Game::GetProfile},
          {"GetUserItemList.do", &Game::GetUserItemList},
          {"GetStampList.do", &Game::GetStampList},
          {"Home.do", &Game::Home},
          {"GetStoryMapList.do", &Game::GetStoryMapList},
          {"UserLevelRewardList.do", &Game::UserLevelRewardList},
          {"HomeworkList.do", &Game::HomeworkList},
          {"HomeworkRecv.do", &Game::HomeworkRecv},
          {"PresentList.do", &Game::PresentList},
          {"PresentRecvHistory.do", &Game::PresentRecvHistory},
          {"PresentRecv.do", &Game::PresentRecv},
          {"Map.do", &Game::Map},
          {"SelectCard.do", &Game::SelectCard},
          {"SelectDeck.do", &Game::SelectDeck},
          {"UpdateDeck.do", &Game::UpdateDeck},
          {"BattleEntryCheck.do", &Game::BattleEntryCheck},
          {"BattleEntry.do", &Game::BattleEntry},
          {"BattleContinue.do", &Game::BattleContinue},
          {"BattleRetire.do", &Game::BattleRetire},
          {"BattleResult.do", &Game::BattleResult},
          {"CreateActRoom.do", &Game::CreateActRoom},
          {"UpdateActRoom.do", &Game::UpdateActRoom},
          {"GetActRoomList.do", &Game::GetActRoomList},
          {"JoinActRoom.do", &Game::JoinActRoom},
          {"LeaveActRoom.do", &Game::LeaveActRoom},
          {"CloseActRoom.do", &Game::CloseActRoom},
          {"CreateActRoomUser.do", &Game::CreateActRoomUser},
          {"UserRecoverAp.do", &Game::UserRecoverAp},
          {"RecoveryLibraryPoint.do", &Game::RecoveryLibraryPoint},
      },
      lastRoom_(Now()) {}

std::string Game::Refuse(int32_t code, const std::string& message) {
    Json answer = {{"res_code", code}};
    if (!message.empty()) answer["msg"] = message;
    return Finish(std::move(answer));
}

std::string Game::Answer(const std::string& path, const Form& form, Player* player) {
    try {
        if (const auto starter = starters_.find(path); starter != starters_.end())
            return Finish((this->*starter->second)(form));
        const Handler handler = handlers_.at(path);
        if (!player) return Refuse(CommonResCode::SESSION_TIMEOUT);

        const Players::Call call{path, form.Text("_tm_")};
        if (auto stored = players_.FindAnswer(*player, call)) return *std::move(stored);
        NoteThatBattleIsOver(path, form, *player);
        const std::string before = Engine::ToJson(*player);
        if (path == "Map.do") EnterWorld(*player);
        const std::string answer = Finish((this->*handler)(form, *player));
        if (Engine::ToJson(*player) != before) players_.Save(*player, call, answer);
        return answer;
    } catch (const Refusal& refusal) {
        return Refuse(refusal.code, refusal.message);
    } catch (const std::invalid_argument&) {
        return Refuse(CommonResCode::ILLEGAL_ARGUMENT);
    }
}

// Whoever goes on to other things has had the answer to his report. This is kept even if the call is refused: the
// client would be sent back to a battle that is over, again and again.
void Game::NoteThatBattleIsOver(const std::string& path, const Form& form, Player& player) {
    BattleTicket& battle = player.battle;
    const bool isRepeated = path == "BattleResult.do" && ReportOf(form) == battle.report;
    if (battle.is_open || battle.answer.empty() || battle.is_answered || isRepeated) return;
    battle.is_answered = true;
    players_.Save(player);
}

// Before the login.

Game::Json Game::Url(const Form&) {
    Http::UrlResponse answer;
    answer.asset_bundle_url = settings_.address + "/bundles/";
    answer.base_data_url = answer.chat_url = settings_.address + "/game/";
    answer.notice_url = settings_.address + "/web/";
    answer.asset_bundle_version = settings_.bundleVersion;
    answer.user_policy_version = "1";
    answer.status = 1;
    return ToAnswer(answer);
}

Game::Json Game::RegistAccount(const Form&) {
    Player player;
    player.account = Secret(12);
    player.uuid = Secret(16);
    player.transfer_id = Secret(5);
    player.name = "おりびと";
    player.leader_chara_id = kFirstDeck[0];
    player.tutorial_step = settings_.skipsTutorial ? kTutorialComplete : 1;
    if (settings_.skipsTutorial) {
        for (const auto& [battle, step] : kTutorialBattles) player.cleared_quests.push_back(battle);
    }
    player.items = {{kCrystal, 100}, {kRiceBall, 3}, {kSmallRiceBall, 5}};
    DeckPlaces deck{1};
    for (const int32_t baseId : kFirstDeck) {
        player.cards.push_back(MakeCard(baseId, std::ssize(player.cards) + 1, baseId == kCardToEvolve));
        deck.card_ids.push_back(player.cards.back().card_id);
        deck.selected_base_ids.push_back(baseId);
    }
    player.cards.push_back(MakeCard(kFirstReserve, std::ssize(player.cards) + 1, false));
    player.decks = {deck};
    players_.Add(player);

    Http::RegistAccountResponse answer;
    answer.account = player.account;
    answer.uuid = player.uuid;
    answer.transfer_id = player.transfer_id;
    return ToAnswer(answer);
}

Game::Json Game::Login(const Form& form) {
    const std::string account = form.Text("account");
    auto player = players_.FindByAccount(account);
    const std::string secureId = Engine::ToHex(Engine::Md5(account + account + settings_.secureSalt), true);
    if (!player || secureId != form.Text("secure_id"))
        throw Refusal{CommonResCode::AUTH_ERROR, "アカウントが見つかりません。\n"};
    if (player->uuid != form.Text("uuid"))
        throw Refusal{CommonResCode::AUTH_ERROR, "このアカウントは、\nほかの端末に引き継がれました。\n"};
    player->sid = Secret(16);
    players_.SaveLogin(*player);

    Http::LoginResponse answer;
    answer.sid = player->sid;
    answer.user_id = player->user_id;
    answer.user = UserOf(*player);
    // A client that ended before it had the answer to its report has to report again.
    const BattleTicket& battle = player->battle;
    answer.have_uncleard_quest = battle.is_open || (!battle.answer.empty() && !battle.is_answered);
    if (answer.have_uncleard_quest) answer.enc_key = battle.enc_key;
    for (const auto& card : player->cards) answer.card_base_id.push_back(card.base_id);
    return ToAnswer(answer);
}

// Data for everyone.

Game::Json Game::BaseData(const Form& form, Player&) {
    Http::BaseDataResponse answer;
    answer.hash = world_.Hash();
    if (form.Text("hash") != answer.hash) answer.data = world_.Packed();
    return ToAnswer(answer);
}

Game::Json Game::GetDictionaryList(const Form&, Player&) {
    Http::Dictionary::GetDictionaryListResponse answer;
    if (const auto list = Engine::Files::ReadWhole(settings_.dictionary / "wordmaster_hashlist.txt")) {
        constexpr std::string_view kMark = "\uFEFF";
        std::istringstream lines(list->starts_with(kMark) ? list->substr(kMark.size()) : *list);
        answer.dictionary_list.emplace();
        for (std::string line; std::getline(lines, line);) {
            std::istringstream pieces(line);
            std::string id, name, hash, version;
            if (!std::getline(pieces, id, ',') || !std::getline(pieces, name, ',') ||
                !std::getline(pieces, hash, ',') || !std::getline(pieces, version, ','))
                continue;
            auto& file = answer.dictionary_list->emplace_back(std::make_shared<Http::Dictionary::DictionaryInfo>());
            file->id = std::stoi(id);
            file->name = name;
            file->hash = hash;
            file->version = std::stoi(version);
            file->url = settings_.address + "/dictionary/" + name;
        }
    }
    return ToAnswer(answer);
}

Game::Json Game::AccountTransferPasswordRegist(const Form& form, Player& player) {
    if (form.Text("transfer_id") != player.transfer_id || form.Text("uuid") != player.uuid)
        throw Refusal{CommonResCode::INVALID_USER_TRANSFER, "引き継ぎの設定ができませんでした。"};
    player.transfer_password = form.Text("password");
    return Json::object();
}

// The device that the account leaves can't log in any more.
Game::Json Game::AccountTransfer(const Form& form) {
    auto player = players_.FindByTransferId(form.Text("transfer_id"));
    if (!player || player->transfer_password.empty())
        throw Refusal{CommonResCode::TRANSFER_PASSWORD_NOT_EXIST, "引き継ぎIDが見つかりません。\n"};
    if (player->transfer_password != form.Text("password"))
        throw Refusal{CommonResCode::TRANSFER_PASSWORD_DIFFER, "パスワードがちがいます。\n"};
    player->uuid = Secret(16);
    player->transfer_password.clear();
    players_.Save(*player);
    return {{"account_id", player->account}, {"uuid", player->uuid}};
}

Game::Json Game::CpProductList(const Form&, Player&) { return {{"product_list", Json::array()}}; }

// The player.

std::shared_ptr<Http::User::UserInfo> Game::UserOf(Player& player) const {
    auto user = std::make_shared<Http::User::UserInfo>();
    user->user_id = player.user_id;
    user->name = player.name;
    user->leader_chara_id = player.leader_chara_id;
    user->exp = player.exp;
    user->rank = RankOf(player.exp);
    user->now_lv_exp = RankExp(user->rank);
    user->next_lv_exp = RankExp(user->rank + 1);
    user->ap_info = Stamina::Of(player);
    user->library_point_info = LibraryPointsOf(player);
    user->silver_info = std::make_shared<Http::User::SilverInfo>();
    user->gacha_notice = std::make_shared<Http::User::NoticeDetail>();
    user->shop_notice = std::make_shared<Http::User::NoticeDetail>();
    user->tutorial = TutorialOf(player);
    user->cp_free = player.CountOf(kCrystal);
    for (const auto& item : player.items) user->items.push_back(std::make_shared<Http::User::Item>(item));
    return user;
}

Game::Json Game::UserProfile(const Form& form, Player& player) {
    if (!form.Text("name").empty()) player.name = form.Text("name");
    const int64_t baseId = form.Number("base_id");
    if (std::any_of(player.cards.begin(), player.cards.end(),
                    [&](const auto& card) { return card.base_id == baseId; })) {
        player.leader_chara_id = static_cast<int32_t>(baseId);
    }
    Http::User::UserProfileResponse answer;
    answer.user = UserOf(player);
    return ToAnswer(answer);
}

Game::Json Game::GetProfile(const Form&, Player& player) {
    Http::User::GetProfileResponse answer;
    answer.profile = std::make_shared<Http::User::Profile>();
    answer.profile->name = player.name;
    answer.profile->rank = RankOf(player.exp);
    answer.profile->main_card_id = player.leader_chara_id;
    return ToAnswer(answer);
}

Game::Json Game::GetUserItemList(const Form&, Player& player) {
    Http::Setting::GetUserItemListResponse answer;
    answer.items = UserOf(player)->items;
    return ToAnswer(answer);
}

Game::Json Game::GetStampList(const Form&, Player&) { return ToAnswer(Http::Stamp::GetStampListResponse()); }

std::shared_ptr<Http::Quest::QuestInfo> Game::QuestOf(const Player& player, const Http::Quest::QuestBase& quest) const {
    auto info = std::make_shared<Http::Quest::QuestInfo>();
    info->quest_id = quest.quest_id;
    info->ap_item_id = quest.ap_item_id;
    info->ap = info->multi_ap = PriceOf(player, quest);
    info->is_clear = info->is_clear_solo = HasCleared(player, quest.quest_id);
    info->is_first = !info->is_clear;
    if (const auto* stars = player.FindStars(quest.quest_id)) info->mission_clear = *stars;
    return info;
}

// Cards and decks.

// The deck of that number, or the first when there is none.
std::shared_ptr<Http::Card::Deck> Game::DeckOf(const Player& player, int64_t deckNo) const {
    const auto found = std::find_if(player.decks.begin(), player.decks.end(),
                                    [&](const DeckPlaces& deck) { return deck.deck_no == deckNo; });
    const DeckPlaces& places = found == player.decks.end() ? player.decks.at(0) : *found;
    auto deck = std::make_shared<Http::Card::Deck>();
    deck->deck_id = int64_t{player.user_id} * 100 + places.deck_no;
    deck->deck_no = places.deck_no;
    deck->user_id = player.user_id;
    deck->equip_item_id = places.equip_item_id;
    for (size_t i = 0; i < places.card_ids.size(); ++i) {
        auto& place = deck->cards.emplace_back();
        for (const auto& card : player.cards) {
            if (card.card_id != places.card_ids[i]) continue;
            place = std::make_shared<Http::Card::CardInfo>(card);
            if (places.selected_base_ids[i] > 0) place->current_base_id = places.selected_base_ids[i];
        }
    }
    return deck;
}

Game::Json Game::SelectCard(const Form& form, Player& player) {
    const int64_t cardId = form.Number("card_id");
    Http::Card::SelectCardResponse answer;
    for (const auto& card : player.cards) {
        if (cardId == 0 || card.card_id == cardId) answer.cards.push_back(std::make_shared<Http::Card::CardInfo>(card));
    }
    answer.user = UserOf(player);
    return ToAnswer(answer);
}

Game::Json Game::SelectDeck(const Form& form, Player& player) {
    const int64_t deckNo = form.Number("deck_no");
    Http::Card::SelectDeckResponse answer;
    for (const DeckPlaces& deck : player.decks) {
        if (deckNo == 0 || deck.deck_no == deckNo) answer.decks.push_back(DeckOf(player, deck.deck_no));
    }
    return ToAnswer(answer);
}

Game::Json Game::UpdateDeck(const Form& form, Player& player) {
    constexpr int64_t kMostDecks = 30;
    const int64_t deckNo = form.Number("deck_no");
    const std::vector<int64_t> cards = form.Numbers("card_ids"), forms = form.Numbers("selected_base_ids");
    if (deckNo < 1 || deckNo > kMostDecks || cards.empty() || cards.size() > kDeckPlaces || forms.size() > cards.size())
        throw std::invalid_argument("deck");
    for (const int64_t id : cards) {
        const bool isOwn =
            std::any_of(player.cards.begin(), player.cards.end(), [&](const auto& card) { return card.card_id == id; });
        if (id != 0 && (!isOwn || std::count(cards.begin(), cards.end(), id) > 1)) throw std::invalid_argument("card");
    }
    auto deck = std::find_if(player.decks.begin(), player.decks.end(),
                             [&](const DeckPlaces& known) { return known.deck_no == deckNo; });
    if (deck == player.decks.end()) deck = player.decks.insert(deck, DeckPlaces{static_cast<int32_t>(deckNo)});
    deck->equip_item_id = static_cast<int32_t>(form.Number("equip_item_id"));
    deck->card_ids = cards;
    deck->selected_base_ids.assign(forms.begin(), forms.end());
    deck->selected_base_ids.resize(cards.size());
    if (player.tutorial_step == kTutorialDeckUpdate) ++player.tutorial_step;

    Http::Card::UpdateDeckResponse answer;
    answer.deck_no = deck->deck_no;
    answer.deck = DeckOf(player, deckNo);
    answer.user = UserOf(player);
    return ToAnswer(answer);
}

// Battles.

const Http::Quest::QuestBase& Game::CheckEntry(const Form& form, Player& player) const {
    const Http::Quest::QuestBase* quest = world_.Quest(form.Number("quest_id"));
    if (!quest) throw Refusal{kNoQuest, "このクエストには行けません。"};
    if (!IsReached(player, *quest)) throw Refusal{kIsNotOpen, "このクエストは、まだひらいていません。"};
    const int32_t price = PriceOf(player, *quest);
    const int32_t owned = quest->ap_item_id > 0 ? player.CountOf(quest->ap_item_id) : Stamina::Of(player)->ap;
    if (owned < price) throw Refusal{kNoStamina, "スタミナが足りません。"};
    return *quest;
}

Game::Json Game::BattleEntryCheck(const Form& form, Player& player) {
    CheckEntry(form, player);
    return Json::object();
}

Game::Json Game::BattleEntry(const Form& form, Player& player) {
    const Http::Quest::QuestBase& quest = CheckEntry(form, player);
    const int32_t price = PriceOf(player, quest);
    if (quest.ap_item_id > 0) {
        player.CountOf(quest.ap_item_id) -= price;
    } else {
        Stamina::Spend(player, price);
    }
    EnterTutorialBattle(player, quest.quest_id);
    player.battle = {true, quest.quest_id, static_cast<int32_t>(form.Number("deck_no")), Secret(16)};

    Http::Battle::BattleEntryResponse answer;
    for (const Http::Battle::WaveBase* wave : world_.Waves(quest.quest_id)) {
        auto& use = answer.use_wave.emplace_back(std::make_shared<Http::Battle::UseWave>());
        use->quest_id = wave->quest_id;
        use->wave_no = wave->wave_no;
        use->uniq_id = wave->uniq_id;
        for (size_t i = 0; i < wave->wave_enemies.size(); ++i) {
            const auto* reward = world_.Reward(wave->wave_enemies[i].drop_reward_id);
            if (!reward) continue;
            constexpr int32_t kDropped = 8;
            auto item = std::make_shared<Http::Result::RewardItem>();
            item->type = Server::Define::Game::PRIZE_TYPE_ITEM;
            item->item_id = reward->item_id;
            item->num = reward->num;
            item->add_cause = kDropped;
            auto& enemy = answer.enemy_items.emplace_back(std::make_shared<Http::Result::EnemyItem>());
            enemy->enemy_no = static_cast<int32_t>(i) + 1;
            enemy->wave_no = wave->wave_no;
            enemy->items = {item};
            player.battle.drops.push_back({reward->item_id, reward->num});
        }
    }
    answer.enc_key = player.battle.enc_key;
    answer.tutorial = TutorialOf(player);
    answer.ap_info = Stamina::Of(player);
    answer.battle_entry_ts = Now();
    Json json = ToAnswer(answer);
    // Their presence alone would mean a quiz, or an encounter on the way.
    for (const char* key : {"intrution_id", "intrution_banner", "intrusion_effect", "intrusion_term_end_ts",
                            "battle_pass_bonus_list", "quiz_info_list", "quiz_result_info_list", "quiz_time_limit",
                            "quiz_voice_filename", "quiz_has_reward_drop"}) {
        json.erase(key);
    }
    return json;
}

Game::Json Game::BattleContinue(const Form& form, Player& player) {
    OpenBattle(form, player);
    int32_t& crystals = player.CountOf(kCrystal);
    if (crystals < kContinuePrice) throw Refusal{CommonResCode::CP_LESS, "ほしのかけらが足りません。"};
    crystals -= kContinuePrice;
    Http::Battle::BattleContinueResponse answer;
    answer.cp_num = crystals;
    return ToAnswer(answer);
}

Game::Json Game::BattleRetire(const Form& form, Player& player) {
    const int32_t questId = OpenBattle(form, player).quest_id;
    player.battle = {};
    const auto stamina = Stamina::Of(player);
    Http::Battle::BattleRetireResponse answer;
    answer.ap = stamina->ap;
    answer.ap_max = stamina->ap_max;
    answer.ap_recover_sec = stamina->ap_recover_sec;
    answer.ap_next_recover_ts = stamina->ap_next_recover_ts;
    answer.ap_full_recover_ts = stamina->ap_full_recover_ts;
    if (const auto* quest = world_.Quest(questId)) answer.retire_quest = QuestOf(player, *quest);
    return ToAnswer(answer);
}

// Cards grow evenly between the values of their first and their last level.
std::shared_ptr<Http::Result::LevelUp> Game::LevelUp(Http::Card::CardInfo& card, int32_t exp) const {
    const Http::Card::CardBase* row = world_.Card(card.base_id);
    if (!row) throw std::runtime_error("The content lacks the card " + std::to_string(card.base_id));
    auto change = std::make_shared<Http::Result::LevelUp>();
    change->id = card.card_id;
    change->before_level = card.lv;
    change->before_exp = card.amount_exp;
    change->before_hp = card.hp;
    change->before_atk = card.atk;

    const int32_t last = world_.CardExp(row->rarity, row->max_lv);
    card.amount_exp = std::max(card.amount_exp, std::min(card.amount_exp + exp, last));
    while (card.lv < row->max_lv && card.amount_exp >= world_.CardExp(row->rarity, card.lv + 1)) ++card.lv;
    const auto grown = [&](int32_t first, int32_t most) {
        return row->max_lv > 1 ? first + (most - first) * (card.lv - 1) / (row->max_lv - 1) : first;
    };
    card.hp = grown(row->hp, row->max_hp);
    card.atk = grown(row->atk, row->max_atk);

    change->after_level = card.lv;
    change->after_exp = card.amount_exp;
    change->after_hp = card.hp;
    change->after_atk = card.atk;
    change->max_level = row->max_lv;
    change->is_max = card.lv >= row->max_lv;
    for (int32_t level = change->before_level; level <= std::min(card.lv + 1, row->max_lv); ++level)
        change->exp_next.push_back(world_.CardExp(row->rarity, level));
    // A fully grown card shows its last step, complete.
    if (change->exp_next.size() < 2)
        change->exp_next.insert(change->exp_next.begin(), world_.CardExp(row->rarity, card.lv - 1));
    return change;
}

Game::Json Game::BattleResult(const Form& form, Player& player) {
    const std::string report = ReportOf(form);
    if (!player.battle.is_open && !player.battle.answer.empty() && player.battle.report == report)
        return Json::parse(player.battle.answer);
    BattleTicket& battle = OpenBattle(form, player);
    if (form.Numbers("words").size() != form.Numbers("words_count").size()) throw std::invalid_argument("words");
    const Http::Quest::QuestBase* quest = world_.Quest(battle.quest_id);
    if (!quest) throw Refusal{kNoQuest, ""};

    const bool isWon = form.Number("result") == 1, isFirst = !HasCleared(player, quest->quest_id);
    Http::Battle::BattleResultResponse answer;
    answer.usr_lv = std::make_shared<Http::Result::LevelUp>();
    answer.usr_lv->id = player.user_id;
    answer.usr_lv->before_exp = player.exp;
    answer.usr_lv->before_level = RankOf(player.exp);
    if (isWon) {
        const std::vector<int64_t> words = form.Numbers("words_count");
        NoteWonBattle(player, static_cast<int32_t>(std::accumulate(words.begin(), words.end(), int64_t{0})));
        answer.card_add_exp = quest->card_exp;
        answer.usr_add_exp = quest->exp;
        player.exp += quest->exp;
        if (isFirst) answer.area_list = Clear(player, quest->quest_id);
        for (const auto& drop : battle.drops) player.CountOf(drop.item_id) += drop.num;
        EarnRewards(form, player, *quest, isFirst, answer);
        WinTutorialBattle(player, quest->quest_id);
        for (const int32_t id : quest->next_open_quest_ids) {
            if (const auto* next = world_.Quest(id)) answer.quest_list.push_back(QuestOf(player, *next));
        }
    }
    answer.usr_lv->after_exp = player.exp;
    answer.usr_lv->after_level = RankOf(player.exp);
    for (int32_t rank = answer.usr_lv->before_level; rank <= answer.usr_lv->after_level + 1; ++rank)
        answer.usr_lv->exp_next.push_back(RankExp(rank));
    if (answer.usr_lv->after_level > answer.usr_lv->before_level) player.ap_full_ts = 0;  // a new rank refreshes
    GiveRankRewards(player, answer.usr_lv->before_level, answer.usr_lv->after_level);

    const auto deck = DeckOf(player, battle.deck_no);
    for (const auto& fought : deck->cards) {
        if (!fought) continue;
        const auto card = std::find_if(player.cards.begin(), player.cards.end(),
                                       [&](const auto& own) { return own.card_id == fought->card_id; });
        answer.card_lv.push_back(LevelUp(*card, answer.card_add_exp));
    }
    answer.deck = DeckOf(player, battle.deck_no);
    answer.usr = UserOf(player);
    answer.cleared_mission = isWon ? 1 : 0;
    answer.clear_quest = QuestOf(player, *quest);
    answer.clear_quest->is_first_clear = isWon && isFirst;

    Json json = ToAnswer(answer);
    battle.is_open = false;
    battle.report = report;
    battle.answer = json.dump();
    return json;
}
