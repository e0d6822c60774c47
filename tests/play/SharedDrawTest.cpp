#include "api/gacha/Gacha.h"
#include "api/master/Card.h"
#include "data/cards/GachaData.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "scenes/lottery_rooms/room/MultiGachaManager.h"
#include "server/Records.h"
#include "server/rules/Goods.h"
#include "tests/play/Guests.h"
#include "tests/play/LotteryRoad.h"
#include "tests/play/Stranger.h"

namespace {

constexpr int32_t kPrice = 15;

}  // namespace

// Players draw together, or one of them alone. Every draw that is paid brings its character once.
class SharedDrawTest : public LotteryRoad {
protected:
    void OpenLottery() {
        GoToLotteries();
        Play("show lottery8\ntap lottery8\nwait 1\npicture shared_page.png");
    }
    void LeaveDraw(const std::string& next) {
        TapUntil(next, {"nextButton", "tapButton", "btnNext", "btnSkip", "closeBtn", "btnClose", "closeButton"});
    }
};

TEST_F(SharedDrawTest, WhoeverDrawsAloneChoosesOneOfThree) {
    OpenLottery();
    const int32_t paper = Owned(kSparkling);
    const size_t luck = LuckOfAll();
    Play(R"(tap btnMultiGachaSolo
            scene Gacha.Multi.PopupItemDialogSolo
            wait 0.5
            picture shared_alone.png
            tap toggleConfirmCheck
            tap btnExecute
            scene Gacha.Multi.TypeSelect
            wait 0.5
            tap type1
            wait 0.2
            picture shared_lineups.png
            back
            tap _btnSelect
            scene Gacha.Multi.TypeSelect.Confirm
            wait 0.3
            picture shared_lineup.png
            tap _btnCancel
            scene Gacha.Multi.TypeSelect
            wait 0.3)");
    // A lost choice is made again.
    Server().Fail("ExecMultiGacha.do", "empty");
    Play(R"(tap _btnSelect
            scene Gacha.Multi.TypeSelect.Confirm
            wait 0.3
            tap _btnDecision
            scene Common.DialogError
            wait 0.5)");
    Server().Fail("ExecMultiGacha.do", "");
    Play(R"(tap btn_m_brown
            scene Gacha.Multi.CharaSelect
            wait 0.45
            picture shared_capsules.png)");
    // Another login finds the same offer, and leads home in the end.
    ZLKIT::Scene::Manager::ChangeSceneNoReturn("Boot");
    Play(R"(scene TitleSafety
            tap btnStart
            scene Title
            tap btnStart
            scene Gacha.Multi.CharaSelect
            wait 2
            tap chara_icon
            wait 0.3
            picture shared_offer.png
            tap _btnSelect
            scene Gacha.Multi.CharaSelect.Confirm
            wait 0.3
            picture shared_choice.png)");
    const std::string question = Engine::EventSystem::Find("_txtDetail")->GetComponent<Engine::Text>()->GetText();
    Play(R"(tap _btnDecision
            scene Gacha.Multi.Summon
            wait 0.5
            picture shared_tree.png
            tap tapButton
            wait 0.4
            picture shared_shaken.png)");
    LeaveDraw("Gacha.ResultMulti");
    Play("wait 1\npicture shared_result.png");
    // He comes as he was shown.
    Ivra::Util::IDataRepository& store = Ivra::Util::Context::data();
    const int32_t drawn = store.GachaRepository().GachaData->prizes.front()->item_id;
    EXPECT_NE(question.find(store.GetCardBase(drawn)->name), std::string::npos) << question;
    LeaveDraw("Home");
    EXPECT_EQ(Owned(kSparkling), paper - kPrice);
    EXPECT_EQ(LuckOfAll(), luck + 1);
}

// It shows one character after the other, and needs the pictures of each. A download that opened by itself would take
// the tap that the player has just begun.
TEST_F(SharedDrawTest, AnOpenPageLeavesThePlayerHisTaps) {
    OpenLottery();
    const auto shown = [] {
        return Engine::EventSystem::Find("txtCharaName")->GetComponent<Engine::Text>()->GetText();
    };
    Play("tap btnMultiGachaMulti\nscene Gacha.Multi.HostOrGuest");
    const std::string first = shown();
    EXPECT_FALSE(Until([] { return SceneName() != "Gacha.Multi.HostOrGuest"; }, 20)) << SceneName();
    EXPECT_EQ(shown(), first) << "nobody has seen it";
    Play("tap closeButton\nscene GachaList");
    EXPECT_FALSE(Until([] { return SceneName() != "GachaList"; }, 20)) << SceneName();
    EXPECT_NE(shown(), first);
}

// Guests are clients of their own. What they have paid and got, the server's records tell.
class RoomDrawTest : public SharedDrawTest {
protected:
    // A player who has started once, up to the lottery's page; and up to a seat in the first room.
    static std::string ToPage() {
        return std::string(kFirstStart) + R"(scene Map.HomeBannerDialog
            go GachaList
            scene GachaList
            wait 1
            show lottery8
            tap lottery8
            wait 1
)";
    }
    static constexpr const char* kIntoRoom = R"(tap btnMultiGachaMulti
            scene Gacha.Multi.HostOrGuest
            wait 0.5
            tap btnJoin
            scene Gacha.Multi.RoomList
            wait 1
            picture draw_rooms.png
            tap multigacha_room_list_row
            scene Gacha.Multi.Room
            wait 1
)";
    static constexpr const char* kGetReady = R"(tap _btnGuestReady
            scene Common.PopupItemUseCommon
            wait 0.3
            tap btnExecute
            scene Gacha.Multi.Room
)";
    // From the first choice back to the lotteries, or wherever the draw leads.
    static constexpr const char* kDraw = R"(scene Gacha.Multi.TypeSelect
            wait 0.5
            tap type2
            wait 0.2
            tap _btnSelect
            scene Gacha.Multi.TypeSelect.Confirm
            wait 0.3
            tap _btnDecision
            scene Gacha.Multi.CharaSelect
            wait 2.5
            picture draw_offer.png
            tap chara_icon
            wait 0.2
            tap _btnSelect
            scene Gacha.Multi.CharaSelect.Confirm
            wait 0.3
            tap _btnDecision
            scene Gacha.Multi.Summon
            wait 0.5
            tap tapButton
            scene Gacha.ResultMulti
            wait 1
)";
    void OpenRoom() {
        OpenLottery();
        Play(R"(tap btnMultiGachaMulti
            scene Gacha.Multi.HostOrGuest
            wait 0.5
            picture draw_door.png
            tap btnCreate
            scene Gacha.Multi.RoomCreate
            wait 0.5
            picture draw_setting.png
            tap btnCreate
            scene Gacha.Multi.Room
            see _btnGachaStart
            wait 1
            see txtGain 5人
            picture draw_room_alone.png)");
    }
    static bool HasReady(int32_t count) {
        using Ivra::Scenes::Gacha::Multi::Room::MultiGachaManager;
        return MultiGachaManager::CountReadyMatchingPlayer() == count;
    }
    void StartDraw() {
        Play(R"(tap _btnGachaStart
            scene Common.Dialog
            wait 0.3
            tap btn_m_blue
            scene Common.PopupItemUseCommon
            wait 0.5
            picture draw_start.png)");
    }

    // In the order in which they have come to the game; the first is this process's.
    Player RecordOf(size_t player) {
        return WithRecords(
            [player](Records& records) { return records.Get<Player>(records.Numbers<Player>().at(player)); });
    }
    static int64_t LuckOf(const Player& player) {
        int64_t luck = 0;
        for (const auto& card : player.cards) luck += card.luk;
        return luck;
    }

    Guests guests_{Folder(), Server()};
};

TEST_F(RoomDrawTest, NobodySpeaksForOthers) {
    OpenRoom();
    ExpectErrors([](std::string_view text) { return text.starts_with("The master data has no row"); });
    WithRecords([](Records& records) { BearALiar(records, "Ivra.Scenes.Gacha.Multi.Room.Control"); });
    Play("wait 1\npicture draw_liar.png");
}

TEST_F(RoomDrawTest, TwoPlayersDrawAndEachPaysForHimself) {
    OpenRoom();
    const int32_t paper = Owned(kSparkling);
    const size_t luck = LuckOfAll();
    guests_.Start(0, ToPage() + kIntoRoom + "picture draw_room_guest.png\n" + kGetReady + kDraw);
    ASSERT_TRUE(guests_.Await([] { return HasReady(2); }));
    Play("wait 1\npicture draw_room_ready.png");
    StartDraw();
    Play("tap btnExecute");
    Play(kDraw);
    LeaveDraw("GachaList");
    EXPECT_EQ(Owned(kSparkling), paper - kPrice);
    EXPECT_EQ(LuckOfAll(), luck + 1);
    EXPECT_TRUE(guests_.HasEndedWell(0));
}

// One guest leaves while the host is starting, the other one's client dies after he has paid, and the host's own
// answers get lost.
TEST_F(RoomDrawTest, NobodyLosesADrawAndNobodyPaysForNothing) {
    OpenRoom();
    const int32_t paper = Owned(kSparkling);
    guests_.Start(0, ToPage() + kIntoRoom + kGetReady + "patience 3000\nwait 300");
    ASSERT_TRUE(guests_.Await([] { return HasReady(2); }));
    guests_.Start(1, ToPage() + kIntoRoom + kGetReady + "wait 5\ntap closeButton\nscene Gacha.Multi.RoomList\nwait 1");
    ASSERT_TRUE(guests_.Await([] { return HasReady(3); }));
    guests_.Halt(1);  // he is to leave at the right moment
    const Player before = RecordOf(1);

    Server().Fail("StartMultiGachaSession.do", "empty");
    Server().Fail("ConfirmMultiGacha.do", "empty");
    StartDraw();
    Play("tap btnExecute\nscene Common.DialogError");
    guests_.GoOn(1);
    ASSERT_TRUE(guests_.Await([] { return HasReady(2); }));
    EXPECT_TRUE(guests_.HasEndedWell(1));
    Server().Fail("StartMultiGachaSession.do", "");
    Play("tap btn_m_brown\nwait 1\nscene Common.DialogError");
    Server().Fail("ConfirmMultiGacha.do", "");
    Play("tap btn_m_brown\nscene Gacha.Multi.TypeSelect");

    guests_.Kill(0);
    guests_.Start(0, std::string(R"(scene TitleSafety
            tap btnStart
            scene Title
            tap btnStart
)") + kDraw);
    Play(kDraw);
    LeaveDraw("GachaList");
    EXPECT_TRUE(guests_.HasEndedWell(0));

    EXPECT_EQ(Owned(kSparkling), paper - kPrice);
    const Player killed = RecordOf(1), left = RecordOf(2);
    EXPECT_EQ(Goods::CountOf(killed, kSparkling), Goods::CountOf(before, kSparkling) - kPrice);
    EXPECT_EQ(LuckOf(killed), LuckOf(before) + 1);
    EXPECT_EQ(Goods::CountOf(left, kSparkling), Goods::CountOf(before, kSparkling));
    EXPECT_EQ(LuckOf(left), LuckOf(before));
}

TEST_F(RoomDrawTest, ASilentGuestIsNotWaitedForLong) {
    OpenRoom();
    const int32_t paper = Owned(kSparkling);
    guests_.Start(0, ToPage() + kIntoRoom + kGetReady + "patience 3000\nwait 300");
    ASSERT_TRUE(guests_.Await([] { return HasReady(2); }));
    guests_.Halt(0);
    StartDraw();
    Play(R"(tap btnExecute
            wait 3
            idle 20
            scene Common.DialogError
            see txtMsg いっしょに 引けませんでした)");
    EXPECT_EQ(Owned(kSparkling), paper);
}

// One guest knows the password and is put out; the next needs none any more, and sees the host close the room.
TEST_F(RoomDrawTest, GuestsComeAndGo) {
    OpenLottery();
    Play(R"(tap btnMultiGachaMulti
            scene Gacha.Multi.HostOrGuest
            tap btnCreate
            scene Gacha.Multi.RoomCreate
            type iFieldPass 123
            scene Common.Dialog
            tap btn_m_brown
            scene Gacha.Multi.RoomCreate
            type iFieldPass 0815
            tap btnCreate
            scene Gacha.Multi.Room
            wait 1
            picture draw_room_locked.png)");
    guests_.Start(0, ToPage() + R"(tap btnMultiGachaMulti
            scene Gacha.Multi.HostOrGuest
            tap btnJoin
            scene Gacha.Multi.RoomList
            wait 1
            picture draw_rooms_none.png
            type iFieldPass 123
            scene Common.Dialog
            tap btn_m_brown
            scene Gacha.Multi.RoomList
            type iFieldPass 0815
            tap multigacha_room_list_row
            scene Gacha.Multi.Room
            scene Common.Dialog
            see txtMsg 外しました
            tap btn_m_brown
            scene Gacha.Multi.RoomList)");
    const auto hasMembers = [](size_t count) {
        return [count] { return Ivra::MultiplayManager::Instance().Players().size() == count; };
    };
    ASSERT_TRUE(guests_.Await(hasMembers(2)));
    Play(R"(wait 0.5
            tap seat2
            scene Common.Dialog
            wait 0.3
            tap btn_m_blue
            scene Common.Dialog
            see txtMsg 外しました
            wait 0.3
            tap btn_m_brown
            scene Gacha.Multi.Room)");
    ASSERT_TRUE(guests_.Await(hasMembers(1)));
    Play(R"(tap _togglePassword
            tap _buttonRoomOpen
            scene Common.Dialog
            wait 0.3
            tap btn_m_blue
            scene Gacha.Multi.Room
            wait 0.5
            picture draw_room_opened.png)");
    EXPECT_TRUE(guests_.HasEndedWell(0));
    guests_.Start(1, ToPage() + kIntoRoom + R"(scene Common.DialogError
            wait 1
            picture draw_room_closed.png
            tap btn_m_brown
            scene Gacha.Multi.RoomList
            wait 2
            back
            scene GachaList)");
    ASSERT_TRUE(guests_.Await(hasMembers(2)));
    Play(R"(wait 1
            back
            scene Common.Dialog
            wait 0.3
            tap btn_m_blue
            scene Gacha.Multi.RoomCreate)");
    EXPECT_TRUE(guests_.HasEndedWell(1));
}
