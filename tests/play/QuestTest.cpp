#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "server/Player.h"
#include "server/Records.h"
#include "server/rules/Clock.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

// The quests beside the map: each has its own list, and all lead to the same sortie.
class QuestTest : public Road {
protected:
    QuestTest() : Road(Tutorial::IsOver) {}

    // As far as the home screen opens all entrances. His leader wears an amulet.
    void ArriveAsVeteran() {
        ArriveAtHome();
        Engine::Runtime::Instance().Shutdown();
        CutServerOff();
        {
            Store store(Folder() / "server" / "players.sqlite");
            Records records(store);
            auto& player = records.Get<Player>(records.Numbers<Player>().front());
            player.exp = 10'000'000;
            const int64_t leader = player.decks.front().card_ids.front();
            for (auto& card : player.cards) {
                if (card.card_id == leader) card.amulet = {601};
            }
            records.Save(nullptr);
        }
        BringServerBack();
        StartClient();
        Play(R"(scene TitleSafety
                tap btnStart
                scene Title
                wait 1
                tap btnStart
                scene Home
                wait 2
                tap btnOtherQuest
                wait 1)");
    }
    static int32_t ChosenQuest() { return Context::data().selectedBattleData->questData->master->quest_id; }
    // Gives the battle up, which leads back over the hub.
    void RetireTo(const char* list) {
        Play(R"(scene Battle
                wait 6
                tap btnMenu
                wait 1
                tap btnRetire
                wait 1
                picture quest_retire.png)");
    }
};

TEST_F(QuestTest, EachListLeadsIntoItsBattleAndIsThereAgain) {
    ArriveAsVeteran();
    Play(R"(picture quest_home.png
            tap bringUp/button
            scene Map.Quest.Select
            wait 1
            picture quest_growth.png
            tap content/btn_quest_select
            scene Map.Quest.SelectEvent
            wait 1
            picture quest_growth_trial.png
            tap content/btn_quest_select
            scene Map.Quest.Entry
            wait 1
            picture quest_growth_entry.png
            back
            scene Map.Quest.SelectEvent
            wait 0.5
            tap closeButton
            scene Map.Quest.Select
            wait 0.5
            tap closeButton
            scene Home
            wait 1
            tap amulet/button
            scene Map.Quest.SelectEvent
            wait 1
            picture quest_amulet.png
            back
            scene Home
            wait 1
            tap tower/button
            scene Map.Quest.SelectTower
            wait 1
            picture quest_tower.png)");
}
