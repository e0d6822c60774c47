#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;

// The way over the world map into a battle.
class MapTest : public Road {
protected:
    MapTest() : Road(Tutorial::IsOver) {}
};

TEST_F(MapTest, AStageOfTheMapLeadsToTheSortie) {
    StartClient();
    Play(R"(scene TitleSafety
            tap btnStart
            scene Title
            tap btnTermsOfServiceAgree
            scene PerformanceCheck.PerformanceDialog
            tap btnClose
            tap btnVoiceAttension
            scene Common.Dialog
            tap btn_m_blue
            tap btnNextScene
            scene Connection.NextQuest
            wait 1
            tap btnMap
            scene Map
            wait 2
            picture map_stages.png
            tap btnBack
            wait 1
            picture map_world.png)");
}
