#ifdef ZLKIT_DEBUG_LOG

#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "devtools/Keys.h"
#include "devtools/Tools.h"
#include "engine/frame/Time.h"
#include "server/calls/developers/ItemEdit.h"
#include "server/rules/Goods.h"
#include "tests/play/Road.h"

namespace Battle = Ivra::Scenes::Battle;

// The tools beside the running game.
class DevToolsTest : public Road {
protected:
    DevToolsTest() : Road(Tutorial::IsOver) {}

    static void PressKey(char letter) {
        Keys::Press(letter);
        Wait(0.2);
    }
};

TEST_F(DevToolsTest, AServerForDevelopersGivesWhatIsAskedFor) {
    Developers::AddCalls();
    ArriveAtHome();
    DevTools::Tools::Start();
    const int32_t before = Owned(Goods::kCurrency);
    PressKey('m');
    Play(R"(tap おりがみをもらう
            wait 0.3
            type numText 30
            picture items.png
            tap sendBtn
            wait 1
            tap closeBtn)");
    PressKey('m');
    Play(R"(tap サーバーをえらぶ
            see buildVersionText 1
            wait 0.5
            picture servers.png
            tap btnFree
            scene TitleSafety)");
    PassTitle();
    Play("scene Home");
    EXPECT_EQ(Owned(Goods::kCurrency), before + 30);
}

TEST_F(DevToolsTest, ABattleIsChangedFromItsMenu) {
    ArriveAtHome();
    DevTools::Tools::Start();
    EnterFirstBattle();
    ASSERT_TRUE(Until(IsOwnMove, 120));
    CloseLesson();

    const float scale = Engine::Time::Scale();

    PressKey('m');
    TakePicture("menu");
    Play(R"(tap キャラの数値
            see textSkill わざ倍率
            wait 0.5
            picture chara.png
            tap buttons/next
            tap buttons/close
            gone textSkill)");

    PressKey('m');
    Play(R"(tap バトルの操作
            wait 0.5
            picture battle_general.png
            tap btnAnnihilate
            tap btnEquipEnergyCharge
            tap tabBtns1
            wait 0.3
            picture battle_party.png
            tap btnPlayerAtkBuff
            tap btnBadStatusChange
            tap btnOpenWaitCards
            wait 0.5
            picture battle_cards.png
            tap BattleWaitCard(Clone)
            tap tabBtns2
            wait 0.3
            picture battle_enemies.png
            tap closeButton
            wait 0.5)");
    for (const Battle::Enemy* enemy : Battle::Enemies().AliveEnemies()) EXPECT_EQ(enemy->Hp().Hp(), 1);
    EXPECT_EQ(Engine::Time::Scale(), scale);

    PressKey('m');
    Play("tap バトルの結果へ\nscene Result.Mission.Item");
    LeaveResult("Map");
}

#endif
