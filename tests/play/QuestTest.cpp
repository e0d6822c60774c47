#include "api/user/User.h"
#include "server/Player.h"
#include "server/Records.h"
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
    // Gives the battle up. The list from which it was entered is there again.
    void RetireTo(const std::string& list) {
        Play(("scene Battle\nwait 5\nback\nscene Battle.Menu\nwait 0.5\ntap btnRetire\nscene Battle.Retire\nwait 0.5\n"
              "tap btnRetire\nscene " + list + "\nwait 1").c_str());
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
            tap content/btn_quest_select
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry)");
    RetireTo("Map.Quest.Select");
    Play(R"(tap closeButton
            scene Home
            wait 1
            tap amulet/button
            scene Map.Quest.SelectEvent
            wait 1
            picture quest_amulet.png
            tap content/btn_quest_select
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry)");
    RetireTo("Map.Quest.SelectEvent");
    Play(R"(back
            scene Home
            wait 1
            tap tower/button
            scene Map.Quest.SelectTower
            wait 1
            picture quest_tower.png
            tap floors/btn_quest_select
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry)");
    RetireTo("Map.Quest.SelectTower");
    Play(R"(tap closeButton
            scene Home)");
}
