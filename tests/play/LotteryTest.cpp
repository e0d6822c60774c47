#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "api/user/User.h"
#include "data/cards/GachaData.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "scenes/lottery/choice/ChoiceIcon.h"
#include "scenes/lottery/summon/Argument.h"
#include "tests/play/LotteryRoad.h"

using Engine::EventSystem;
using Ivra::Util::Context;

// A player draws: with what he earns, with tickets, and those whom he wants to have.
class LotteryTest : public LotteryRoad {
protected:
    // Through whatever a draw has brought, back to the lottery's page.
    void LeaveDraw() { TapUntil("GachaList", {"btnNext", "btnSkip", "closeBtn", "btnClose", "closeButton"}); }
};

TEST_F(LotteryTest, ADrawIsPaidOnceAndGivesItsCardOnce) {
    GoToLotteries();
    Play("wait 1\npicture lottery_list.png\ntap lottery0\nwait 1\npicture lottery_page.png");
    const int32_t paper = Owned(kSparkling);
    const size_t luck = LuckOfAll();
    // The answer gets lost; the player asks again.
    Server().Fail("GachaExec.do", "empty");
    Play(R"(tap btnGachaSingle
            scene Common.PopupItemUseCommon
            wait 0.5
            picture lottery_confirm.png
            tap btnExecute
            scene Common.DialogError
            wait 0.5)");
    Server().Fail("GachaExec.do", "");
    Play(R"(tap btn_m_brown
            scene Gacha.Summon
            wait 1
            picture lottery_tree.png
            wait 1.5)");
    ShakeTree();
    Play("wait 0.15\npicture lottery_shaken.png");
    TapUntil("Common.CardGet", {"btnNext", "btnTap"});
    Play("wait 1\npicture lottery_card.png");
    LeaveDraw();
    Play("wait 1\npicture lottery_back.png");
    EXPECT_EQ(Owned(kSparkling), paper - 10);
    EXPECT_EQ(LuckOfAll(), luck + 1);
}

TEST_F(LotteryTest, TenDrawsShowEverythingTheyBring) {
    GoToLotteries();
    const size_t luck = LuckOfAll();
    Play(R"(tap lottery0
            wait 0.5
            tap btnGachaMulti
            scene Common.PopupItemUseCommon
            wait 0.3
            tap btnExecute
            scene Gacha.Summon
            wait 2.5)");
    ShakeTree();
    Play("wait 0.15\npicture lottery_ten_tree.png");
    Until([] { return EventSystem::Find("root") != nullptr; }, 10);
    Play("wait 1.5\npicture lottery_ten_drop.png");
    TapUntil("Gacha.ResultMulti", {"btnNext", "btnTap", "closeBtn"});
    Play("wait 1\npicture lottery_ten_opening.png");
    TapUntil("Gacha.DuplicationItemList", {"closeButton", "closeBtn"});
    Play(R"(wait 0.5
            picture lottery_ten_coins.png
            tap btnClose
            scene Gacha.ResultBonusList
            wait 0.5
            picture lottery_ten_bonus.png
            tap btnClose
            scene Gacha.ResultMulti
            wait 1
            picture lottery_ten_result.png
            tap closeButton
            scene GachaList
            wait 0.5
            tap btnGachaDetail
            scene Gacha.Detail
            wait 0.7
            picture lottery_rates.png
            tap toggleDetailInfoView
            wait 1
            picture lottery_page.png
            tap toggleRateInfoView
            wait 0.3
            tap toggleDetailInfoView
            wait 0.1
            picture lottery_page_again.png
            back
            scene GachaList)");
    EXPECT_EQ(LuckOfAll(), luck + 10);
}

TEST_F(LotteryTest, APlayerPicksWhomHeWants) {
    GoToLotteries();
    const int32_t paper = Owned(kSparkling);
    Play("show lottery5\ntap lottery5\nwait 1\npicture lottery_wish.png");
    // Whoever is the only pick stands where he was put: the first place is for others.
    constexpr int32_t kWish = 2400001, kSecond = 2010143;
    auto& picks = Context::data().GachaRepository();
    picks.UpdatePickGachaCharas(kWish, {Context::data().GetCardDataByBaseId(kSecond)});
    Play("tap btnGachaChoice\nscene GachaList.Choice\nwait 0.5");
    const auto* const places =
        EventSystem::Find("pickIcons")->GetComponent<Ivra::Scenes::GachaList::Choice::ChoiceIcons>();
    EXPECT_FALSE(places->Icons()[0]->Card());
    EXPECT_TRUE(places->Icons()[1]->Card());
    picks.UpdatePickGachaCharas(kWish, {});
    Play(R"(back
            scene GachaList
            wait 0.5
            tap btnGachaChoice
            scene GachaList.Choice
            wait 0.5
            picture pick_empty.png
            tap btnPick
            scene GachaList.Choice.Detail
            wait 0.7
            picture pick_candidates.png
            tap btnFilterWindow
            scene GachaList.Choice.Filter
            wait 0.5
            picture pick_filter.png
            tap WOOD
            tap btnFilter
            scene GachaList.Choice.Detail
            wait 0.5
            picture pick_filtered.png
            tap pos0/chara_icon
            wait 0.5
            picture pick_second.png
            tap btnDecide
            scene GachaList.Choice
            wait 0.5
            picture pick_one.png
            tap btnRecommend
            scene Common.Dialog
            wait 0.3
            tap btn_m_blue
            scene GachaList.Choice
            wait 0.5
            picture pick_recommended.png
            tap btnGachaSingle
            scene Common.PopupItemUseCommon
            wait 0.3
            tap btnExecute
            scene Gacha.Summon
            wait 0.3
            tap btnSkip
            scene Gacha.ResultMulti
            wait 1)");
    LeaveDraw();
    EXPECT_EQ(Owned(kSparkling), paper - 12);
    // Whoever comes back finds his picks.
    Play("scene GachaList.Choice\nwait 0.5\npicture pick_back.png\nback\nscene GachaList\nwait 0.5\nback\nwait 0.5");
    Play(R"(show lottery6
            tap lottery6
            wait 1
            tap btnGachaChoice
            scene GachaList.Choice
            wait 0.5
            picture pick_all.png
            tap btnPick
            scene GachaList.Choice.Detail
            wait 0.7
            picture pick_all_candidates.png
            tap pos1/chara_icon
            wait 0.2
            tap pos2/chara_icon
            wait 0.2
            tap pos3/chara_icon
            wait 0.2
            tap btnDecide
            scene GachaList.Choice
            wait 0.5
            picture pick_all_done.png)");
}

TEST_F(LotteryTest, TheDailyOneIsFreeOnce) {
    GoToLotteries();
    Play(R"(tap lottery1
            wait 1
            picture lottery_daily.png
            tap btnGachaSp
            scene Common.PopupItemUseCommon
            wait 0.3
            tap btnExecute
            scene Gacha.ResultFree
            wait 0.5
            picture lottery_daily_prize.png
            tap btnClose
            scene GachaList
            wait 1
            picture lottery_daily_gone.png)");
    for (const auto& lottery : Context::data().GachaRepository().GachaData->gachaList) {
        EXPECT_NE(lottery->gacha_group_id, 1001001);
    }
    Play(R"(tap toggleEtc
            scene Setting
            wait 1
            show setting_gacha
            tap setting_gacha
            scene Setting.GachaHistory
            wait 0.5
            picture lottery_history.png)");
    const std::string time = Engine::SceneObject::Find("txtTime")->GetComponent<Engine::Text>()->GetText();
    EXPECT_TRUE(time.starts_with("2")) << time;  // of this millennium
}

TEST_F(LotteryTest, ATicketBuysOneDraw) {
    GoToLotteries();
    const int32_t tickets = Owned(kTicket);
    Play(R"(show lottery3
            tap lottery3
            wait 1
            picture lottery_tickets.png
            tap btnGachaSingle
            scene Common.PopupItemUseCommon
            wait 0.3
            back
            scene GachaList
            wait 0.3
            tap btnGachaSingle
            scene Common.PopupItemUseCommon
            wait 0.3
            tap btnExecute
            scene Gacha.Summon
            back
            wait 0.3
            tap btnSkip
            scene Gacha.ResultMulti
            back
            wait 1)");
    LeaveDraw();
    EXPECT_EQ(Owned(kTicket), tickets - 1);
    // The back key leads from the page to the list, and from there home.
    Play("wait 1\nback\nwait 0.5\ngone detailRoot\nback\nscene Home");
}

// Whatever a draw has brought, the player sees it and gets back.
TEST_F(LotteryTest, OddDrawsLeadBack) {
    using Ivra::Server::Define::Game;
    GoToLotteries();
    Play("wait 1");  // the list is there
    const struct {
        std::vector<std::pair<int32_t, int32_t>> prizes;  // type and id
        const char* next;
    } draws[] = {{{{Game::PRIZE_TYPE_ITEM, kBell}}, "Result.Mission.Item"},
                 {{{Game::PRIZE_TYPE_CHARACTER, 1}}, "Gacha.ResultMulti"},
                 {{{Game::PRIZE_TYPE_CP, kSparkling}, {Game::PRIZE_TYPE_ITEM, kBell}}, "Gacha.ResultMulti"}};
    for (const auto& [prizes, next] : draws) {
        const auto draw = std::make_shared<Ivra::Http::Gacha::GachaExecResponse>();
        for (const auto& [type, id] : prizes) {
            auto& prize = draw->prizes.emplace_back(std::make_shared<Ivra::Http::Gacha::GachaItem>());
            prize->type = type;
            prize->item_id = id;
            prize->num = 3;
        }
        Context::data().GachaRepository().UpdateGachaResultData(draw, false);
        ZLKIT::Scene::Manager::ChangeScene("Gacha.Summon",
                                           std::make_shared<Ivra::Scenes::Gacha::Summon::Argument>("GachaList"));
        Play("scene Gacha.Summon");
        TapUntil(next, {"btnNext", "btnTap"});
        Play(("wait 1\npicture odd_" + std::to_string(prizes.size()) + next + ".png").c_str());
        LeaveDraw();
        Play("wait 1");  // the list is there
    }
}
