// Lives ninety days of three players with the server's own calls, and tells how far each of them comes:
//
//     balance --reports > reports.txt
//     month reports.txt [SEED]
//
// They win every battle that they dare to fight, and spend what they get: draws, ink, twigs, evolution, exchange. A
// column tells, on some days: the player's rank; the level of the first deck that is as strong as theirs; the quests of
// the story; the rank of the pass; draws so far; and what lies unused. The last line tells when the ranks came that
// bring something: whoever plays half an hour a day should open the island (rank 15) in the first week, the tower (20)
// in the second and the amulets' workshop (60) in the first month, and get the last gift (100) in about two.

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <map>
#include <random>
#include <sstream>
#include <string>
#include <vector>

#include <unistd.h>

#include "api/master/ItemDef.h"
#include "server/Call.h"
#include "server/rules/BattlePasses.h"
#include "server/rules/Cards.h"
#include "server/rules/Clock.h"
#include "server/rules/Decks.h"
#include "server/rules/Evolutions.h"
#include "server/rules/Goods.h"
#include "server/rules/Presents.h"
#include "server/rules/Quests.h"
#include "server/rules/Stamina.h"
#include "server/rules/Users.h"
#include "tools/balance/Quests.h"

namespace {

constexpr int32_t kBell = 201001, kCoin = 205001;

struct Habit {
    const char* name;
    int32_t visits, battles;  // a day; and of a visit
};
constexpr Habit kHabits[] = {{"10 minutes", 1, 4}, {"30 minutes", 2, 6}, {"2 hours", 3, 16}};

class Life {
public:
    Life(const std::vector<std::string>& reports, uint32_t seed) : reports_(reports) {
        surroundings_.dictionary = BINARY_DIR "/content/dictionary";
        surroundings_.chance.seed(seed);
        Clock::Pass(BattlePasses::Calendar(world_).front().end_ts - Clock::Now());  // a season's first day
        Start();
    }
    ~Life() { std::filesystem::remove_all(folder_); }

    void Visit(int32_t battles) {
        Ask("Home.do", "is_login=1");
        Ask("CollectSilver.do");
        PlayAGame();
        Ask("HomeworkBrowserOpen.do", "homework_webview_id=1");
        while (battles-- > 0) {
            TakeRewards();
            Spend();
            if (!Fight()) break;
        }
        TakeRewards();
        Spend();
    }

    int32_t Level() const {
        int32_t level = 1;
        while (level < 200 && AttackOf(PartyOf(level + 1), level + 1) <= Attack()) ++level;
        return level;
    }
    int32_t Rank() const { return Users::RankOf(Me().exp); }
    std::string Tell() {
        const auto* const pass = BattlePasses::Open(world_).front();
        const int32_t points = BattlePasses::StateOf(call_, Me(), *pass).points;
        const auto rank =
            std::ranges::count_if(pass->ranks, [&](const auto& one) { return one.require_point <= points; });
        const auto story = std::ranges::count_if(
            quests_, [&](const Quest& quest) { return quest.IsStory() && Quests::HasCleared(Me(), quest.id); });
        int64_t papers = 0;
        for (int32_t paper = 203004; paper <= 203018; ++paper) papers += Count(paper);
        std::ostringstream text;
        text << "rank " << Rank() << ", level " << Level() << ", story " << story << ", pass " << rank << ", draws "
             << draws_ << ", words " << Me().words.size() << "; unused: bells " << Count(kBell) << ", ink "
             << Count(Ivra::ItemDef::BEAN) << ", crystals " << Count(Goods::kCurrency) << ", coins " << Count(kCoin)
             << ", papers " << papers << ", drops " << Count(Ivra::ItemDef::EVOLVE_ITEM) << ", rice balls "
             << Count(301001) << '+' << Count(301002);
        return text.str();
    }

private:
    Player& Me() { return records_.Get<Player>(id_); }
    const Player& Me() const { return const_cast<Records&>(records_).Get<Player>(id_); }
    int64_t Count(int32_t item) const { return Goods::CountOf(Me(), item); }

    // Whether the call was carried out.
    bool Ask(const std::string& path, const std::string& fields = "") {
        const Form form(fields);
        const Player before = Me();
        try {
            PlayerCall asked{{form, world_, records_, surroundings_}, Me()};
            answer_ = Calls::Find(path)->answer(asked);
            return true;
        } catch (const Refusal&) {
            Me() = before;
            return false;
        }
    }

    // A new account, and the tutorial: three lessons, and the first draw.
    void Start() {
        Calls::Find("RegistAccount.do")->start(call_);
        id_ = records_.Numbers<Player>().front();
        for (const int32_t lesson : {100001101, 100001201, 100001301}) {
            Ask("BattleEntry.do", "deck_no=1&quest_id=" + std::to_string(lesson));
            Ask("BattleResult.do", "result=1&clear_turn=4&quest_id=" + std::to_string(lesson));
        }
        Ask("GachaExec.do", "id=1000001");
        draws_ = 10;
        Me().tutorial_step = -1;
    }

    void PlayAGame() {
        if (!Ask("MiniGameEntrance.do")) return;
        const auto game = answer_["minigame"];
        const int64_t points = game["max_count"].get<int64_t>() / 2;
        Ask("MiniGameResult.do", "game_id=" + game["game_id"].dump() + "&result=" + std::to_string(points));
    }

    void TakeRewards() {
        for (int times = 0; times < 4; ++times) Ask("HomeworkRecv.do", "homework_id=0");
        for (const char* board : {"panel_type=0", "panel_type=1"}) Ask("PanelHomework.do", board);
        Ask("PresentRecv.do", "uniq_id=-1");
        for (const Present& present : std::vector(records_.Get<PresentBox>(id_).presents)) {
            if (Presents::IsWaiting(present) &&
                Ask("GachaPresentExec.do", "present_id=" + std::to_string(present.present_id)))
                draws_ += present.num;
        }
    }

    void Draw(int32_t lottery, int32_t count) {
        while (Ask("GachaExec.do", "id=" + std::to_string(lottery))) draws_ += count;
    }

    // As often as he may and can.
    void Exchange(int32_t shop, int32_t offer) {
        const std::string fields =
            "exchange_num=1&exchange_shop_id=" + std::to_string(shop) + "&exchange_catalog_id=" + std::to_string(offer);
        while (Ask("ExchangeExec.do", fields)) {
        }
    }

    void Spend() {
        Ask("GachaExec.do", "id=1001001");  // today's slip
        Draw(2042001, 1);                   // tickets: rare, of fire, others
        Draw(2043001, 1);
        Draw(2041001, 1);
        Draw(2315002, 10);                                                    // crystals
        Draw(2001002, 10);                                                    // bells
        for (int32_t offer = 401; offer <= 415; ++offer) Exchange(4, offer);  // coloured papers
        for (const int32_t offer : {101, 102, 104, 108}) Exchange(1, offer);  // a rice ball, tickets, twigs, surprises
        ChooseParty();
        for (const int64_t id : Me().decks.front().card_ids) Grow(id);
    }

    // The twelve that strike hardest.
    void ChooseParty() {
        auto cards = Me().cards;
        std::ranges::sort(cards, std::greater(), [](const auto& card) { return card.atk + card.koedama_atk; });
        std::string fields = "deck_no=1";
        for (size_t i = 0; i < Decks::kPlaces; ++i)
            fields += "&card_ids=" + std::to_string(cards[i].card_id) + "&selected_base_ids=0";
        Ask("UpdateDeck.do", fields);
    }

    // Gives a card what there is, and lets it evolve.
    void Grow(int64_t id) {
        const std::string card = "card_id=" + std::to_string(id);
        const auto state = [&]() -> const Cards::CardInfo& { return *Cards::Find(Me(), id); };
        const auto& row = *world_.Card(state().base_id);
        if (Count(Ivra::ItemDef::BEAN) > 0 && state().lv < row.max_lv)
            Ask("LvUpCard.do", card + "&item_id=201002&item_num=" + std::to_string(Count(Ivra::ItemDef::BEAN)));
        const int64_t twigs =
            std::min<int64_t>(Count(Ivra::ItemDef::ATK_AGEDAMA), row.max_koedama_atk_num - state().koedama_atk);
        if (twigs > 0) Ask("KoedamaUpCard.do", card + "&hp_num=0&atk_num=" + std::to_string(twigs));
        const auto* const evolution = Evolutions::From(world_, state().base_id);
        if (!evolution || state().lv < row.max_lv) return;
        const std::string evolve = card + "&evolve_id=" + std::to_string(evolution->evolve_id);
        if (!Ask("EvolveCard.do", evolve)) Ask("EvolveCard.do", evolve + "&is_use_item=1");
    }

    // The next quest of the story that isn't too hard; else something new; else what makes cards grow, and after the
    // story its last quest, which lets the player himself rise, too.
    bool Fight() {
        constexpr int32_t kField = 200000201, kLastOfTheStory = 110300601;
        const int32_t level = Level();
        for (const bool isStory : {true, false}) {
            for (const Quest& quest : quests_) {
                if (quest.IsStory() != isStory || quest.level > level || Quests::HasCleared(Me(), quest.id)) continue;
                if (Fight(quest.id)) return true;
            }
        }
        return Fight(Quests::HasCleared(Me(), kLastOfTheStory) ? kLastOfTheStory : kField);
    }

    bool Fight(int32_t quest) {
        const std::string number = std::to_string(quest), entry = "deck_no=1&quest_id=" + number;
        const int32_t price = Quests::PriceOf(world_, Me(), *world_.Quest(quest), false);
        while (Stamina::Of(Me())->ap < price) {
            if (!Ask("UserRecoverAp.do", "type=1&item_id=301001") && !Ask("UserRecoverAp.do", "type=1&item_id=301002"))
                return false;
        }
        if (!Ask("BattleEntry.do", entry)) return false;
        std::vector<const std::string*> own;
        for (const std::string& report : reports_) {
            if (report.starts_with(number + ' ')) own.push_back(&report);
        }
        const auto any = [&](const auto& list) { return list[surroundings_.chance() % list.size()]; };
        std::string report = own.empty() ? any(reports_) : *any(own);
        report.erase(0, report.find(' ') + 1);
        if (own.empty()) report.resize(report.find("&mission_result"));
        // What an ordinary battle brings to the collection of words: some 140 points.
        for (const int32_t count : {0, 0, 20, 18, 3, 3, 1, 2, 0, 0, 1, 1, 0, 0})
            report += "&collect_word=" + std::to_string(count);
        return Ask("BattleResult.do", report + "&quest_id=" + number);
    }

    double AttackOf(const std::vector<int32_t>& cards, int32_t level) const {
        double attack = 0;
        for (const int32_t id : cards) {
            const auto& row = *world_.Card(id);
            attack += row.atk + static_cast<double>(row.max_atk - row.atk) * (level - 1) / (row.max_lv - 1);
        }
        return attack;
    }
    double Attack() const {
        double attack = 0;
        for (const int64_t id : Me().decks.front().card_ids) {
            const auto card = std::ranges::find(Me().cards, id, &Cards::CardInfo::card_id);
            if (card != Me().cards.end()) attack += card->atk + card->koedama_atk;
        }
        return attack;
    }

    const std::vector<std::string>& reports_;
    const std::vector<Quest> quests_ = ReadQuests();
    const std::filesystem::path folder_ =
        std::filesystem::temp_directory_path() / ("month-" + std::to_string(getpid()));
    Store store_{(std::filesystem::create_directories(folder_), folder_ / "players.sqlite")};
    World world_{SOURCE_DIR "/content", ""};
    Records records_{store_};
    Surroundings surroundings_;
    const Form nothing_;
    Call call_{nothing_, world_, records_, surroundings_};
    Json answer_;
    int64_t id_ = 0;
    int32_t draws_ = 0;
};

}  // namespace

int main(int argc, char** argv) {
    std::vector<std::string> reports;
    std::ifstream file(argc > 1 ? argv[1] : "");
    for (std::string line; std::getline(file, line);) reports.push_back(line);
    if (reports.empty()) {
        std::cerr << "usage: month REPORTS [SEED]; see the program's first lines\n";
        return 2;
    }
    for (const Habit& habit : kHabits) {
        Life life(reports, argc > 2 ? static_cast<uint32_t>(std::stoi(argv[2])) : 1);
        std::cout << habit.name << '\n';
        std::map<int32_t, int32_t> days;  // on which he reached a rank
        for (int32_t day = 1; day <= 90; ++day) {
            for (int32_t visit = 0; visit < habit.visits; ++visit) {
                life.Visit(habit.battles);
                Clock::Pass(Clock::kDay / habit.visits);
            }
            if (day == 1 || day == 3 || day == 7 || day == 14 || day == 30 || day == 60 || day == 90)
                std::cout << "  day " << std::setw(2) << day << ": " << life.Tell() << std::endl;
            for (const int32_t rank : {15, 20, 60, 100}) {
                if (rank <= life.Rank()) days.try_emplace(rank, day);
            }
        }
        for (const auto& [rank, day] : days) std::cout << "  rank " << rank << " on day " << day;
        std::cout << std::endl;
    }
}
