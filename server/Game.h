#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>

#include <nlohmann/json.hpp>

#include "api/actroom/ActRoom.h"
#include "api/homework/Homework.h"
#include "api/quest/Quest.h"
#include "api/result/Result.h"
#include "server/Players.h"
#include "server/SealedForm.h"
#include "server/World.h"

class Relay;
namespace Ivra::Http::Battle {
struct BattleResultResponse;
}

// The rules by which the server answers. A call is named by its path, such as "BattleEntry.do"; how it came here is the
// business of GameServer. Whoever builds a screen adds the answers that it needs: a line in the table of the
// constructor, and a function that fills in the client's own record.
class Game {
public:
    using Json = nlohmann::ordered_json;

    struct Settings {
        std::string address;  // of this server, without a slash at its end
        std::string secureSalt;
        std::string bundleVersion;
        std::filesystem::path dictionary;  // the folder of the word dictionary
        bool skipsTutorial = false;        // new players have it behind them
        Relay* relay = nullptr;            // holds the rooms
    };

    Game(const World& world, Players& players, Settings settings);

    bool Knows(const std::string& path) const { return starters_.contains(path) || handlers_.contains(path); }
    // The text of the answer. `player` is who asks, nullptr before the login.
    std::string Answer(const std::string& path, const Form& form, Player* player);
    static std::string Refuse(int32_t code, const std::string& message = "");

private:
    using Starter = Json (Game::*)(const Form&);
    using Handler = Json (Game::*)(const Form&, Player&);

    Json Url(const Form& form);
    Json RegistAccount(const Form& form);
    Json Login(const Form& form);
    Json AccountTransfer(const Form& form);

    Json BaseData(const Form& form, Player& player);
    Json GetDictionaryList(const Form& form, Player& player);
    Json CpProductList(const Form& form, Player& player);
    Json AccountTransferPasswordRegist(const Form& form, Player& player);
    Json TutorialClear(const Form& form, Player& player);
    Json TutorialGetList(const Form& form, Player& player);
    Json UserProfile(const Form& form, Player& player);
    Json GetProfile(const Form& form, Player& player);
    Json GetUserItemList(const Form& form, Player& player);
    Json GetStampList(const Form& form, Player& player);
    Json Home(const Form& form, Player& player);
    Json GetStoryMapList(const Form& form, Player& player);
    Json UserLevelRewardList(const Form& form, Player& player);
    Json HomeworkList(const Form& form, Player& player);
    Json HomeworkRecv(const Form& form, Player& player);
    Json PresentList(const Form& form, Player& player);
    Json PresentRecvHistory(const Form& form, Player& player);
    Json PresentRecv(const Form& form, Player& player);
    Json Map(const Form& form, Player& player);
    Json SelectCard(const Form& form, Player& player);
    Json SelectDeck(const Form& form, Player& player);
    Json UpdateDeck(const Form& form, Player& player);
    Json BattleEntryCheck(const Form& form, Player& player);
    Json BattleEntry(const Form& form, Player& player);
    Json BattleContinue(const Form& form, Player& player);
    Json BattleRetire(const Form& form, Player& player);
    Json BattleResult(const Form& form, Player& player);
    Json CreateActRoom(const Form& form, Player& player);
    Json UpdateActRoom(const Form& form, Player& player);
    Json GetActRoomList(const Form& form, Player& player);
    Json JoinActRoom(const Form& form, Player& player);
    Json LeaveActRoom(const Form& form, Player& player);
    Json CloseActRoom(const Form& form, Player& player);
    Json CreateActRoomUser(const Form& form, Player& player);
    Json UserRecoverAp(const Form& form, Player& player);
    Json RecoveryLibraryPoint(const Form& form, Player& player);

    struct ListedRoom {
        Ivra::Http::ActRoom::ActRoom info;
        int64_t pass = 0;  // 0: none
        int32_t owner = 0;
    };
    void ForgetLeftRooms();
    ListedRoom& OwnRoom(const Form& form, const Player& player);

    static void EnterWorld(Player& player);
    void GiveRankRewards(Player& player, int32_t before, int32_t after) const;
    void SendPresent(Player& player, int32_t itemId, int32_t num, const std::string& desc) const;
    static void NoteWonBattle(Player& player, int32_t words);
    std::vector<std::shared_ptr<Ivra::Http::Homework::HomeworkInfo>> Missions(Player& player) const;
    std::shared_ptr<Ivra::Http::User::NoticeDetail> MissionNotice(Player& player) const;
    void DeliverPresents(Player& player) const;
    static std::shared_ptr<Ivra::Http::User::NoticeDetail> PresentNotice(const Player& player);
    void NoteThatBattleIsOver(const std::string& path, const Form& form, Player& player);
    std::shared_ptr<Ivra::Http::User::UserInfo> UserOf(Player& player) const;
    std::shared_ptr<Ivra::Http::Card::Deck> DeckOf(const Player& player, int64_t deckNo) const;
    std::shared_ptr<Ivra::Http::Quest::QuestInfo> QuestOf(const Player& player,
                                                          const Ivra::Http::Quest::QuestBase& quest) const;
    // The rules of rewards; see GameRewards.cpp.
    Ivra::Http::Card::CardInfo MakeCard(int32_t baseId, int64_t cardId, bool isGrown) const;
    std::shared_ptr<Ivra::Http::Card::CardInfo> Give(Player& player, int32_t type, int32_t id, int32_t num) const;
    void EarnRewards(const Form& form, Player& player, const Ivra::Http::Quest::QuestBase& quest, bool isFirst,
                     Ivra::Http::Battle::BattleResultResponse& answer) const;
    // The quest's stage lies open.
    bool IsReached(const Player& player, const Ivra::Http::Quest::QuestBase& quest) const;
    using Areas = std::vector<std::shared_ptr<Ivra::Http::Quest::Area>>;
    Areas AreasOf(const Player& player) const;
    // Notes that the player has cleared a quest for the first time, and answers the areas that have grown by it.
    Areas Clear(Player& player, int32_t questId) const;
    const Ivra::Http::Quest::QuestBase& CheckEntry(const Form& form, Player& player) const;
    std::shared_ptr<Ivra::Http::Result::LevelUp> LevelUp(Ivra::Http::Card::CardInfo& card, int32_t exp) const;

    const World& world_;
    Players& players_;
    const Settings settings_;
    const std::map<std::string, Starter> starters_;
    const std::map<std::string, Handler> handlers_;
    std::map<int64_t, ListedRoom> rooms_;
    int64_t lastRoom_;  // never a number that a client may still know from an earlier run
};
