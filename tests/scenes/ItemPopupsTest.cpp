#include "api/card/Card.h"
#include "api/gacha/Gacha.h"
#include "api/user/User.h"
#include "data/cards/ItemData.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "framework/net/http/Transfer.h"
#include "scenes/common/card_get/Scene.h"
#include "scenes/common/celebration/Celebration.h"
#include "scenes/common/get_item_list/Scene.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/popup_item_detail/Scene.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/common/popup_item_use_force/Scene.h"
#include "scenes/common/popup_item_use_stamina/Scene.h"
#include "scenes/lottery/DrawButton.h"
#include "tests/framework_net/LoopbackServer.h"
#include "tests/scenes/SceneTest.h"

using namespace Ivra;
using namespace Ivra::Scenes::Common;
using Gallery::Cast;
using Util::Context;

namespace {

class ItemPopupsTest : public SceneTest {
protected:
    ItemPopupsTest() { Cast::Load(); }
    ~ItemPopupsTest() override { Context::DeleteRepository(); }

    static std::string TextOf(const std::string& name) {
        const auto* object = Engine::SceneObject::Find(name);
        const auto* text = object ? object->GetComponent<Engine::Text>() : nullptr;
        return text ? text->GetText() : "";
    }
    static void GiveItem(int32_t id, int32_t num) { Context::data().UpdateUserItem(id, num); }
};

TEST_F(ItemPopupsTest, DetailTellsOfEveryKindOfThing) {
    struct Case {
        int32_t id, type;
        const char* name;
    };
    for (const Case& c : {Case{301001, 2, "おにぎり"}, Case{603, 6, "金の根付"}, Case{1000001, 7, "スタンプ"},
                          Case{4, 9, "薬草のふくろ"}}) {
        Open("Common.PopupItemDetail", std::make_shared<PopupItemDetail::Argument>(c.id, c.type));
        EXPECT_EQ(TextOf("txtName"), c.name);
        Show("item-detail-" + std::to_string(c.type));
        TapButton("common_close");
        EXPECT_EQ(Current(), "Empty");
    }
}

TEST_F(ItemPopupsTest, AllNotesOnADrawTakeTheirTurns) {
    const auto price = std::make_shared<Http::Gacha::Resource>();
    price->desc_list = {"1", "2", "3"};
    auto* const button = ZLKIT::GUI::Manager::Create<Ivra::Scenes::GachaList::DrawButton>("Prefabs/Gacha/draw_button");
    button->Show({.item = price}, true);
    std::string seen;
    for (int frame = 0; frame < 600 && seen.size() < 5; ++frame) {
        if (!seen.ends_with(button->txtInfo->GetText())) seen += button->txtInfo->GetText();
        Step();
    }
    EXPECT_EQ(seen, "12312");
}

TEST_F(ItemPopupsTest, ListOfRewardsOpensTheirDetail) {
    int32_t closed = 0;
    std::vector<RewardData> rewards = {{1, 2010001, 1}, {2, 301001, 2}, {2, 301002, 3}, {7, 1000002, 1}};
    Open("Common.GetItemList",
         std::make_shared<GetItemList::Argument>("くじの おまけ", rewards, [&closed](int32_t) { ++closed; }));
    Show("get-item-list");
    const auto parts = Engine::SceneObject::Find("gridDropItems")->GetComponentsInChildren<DropItemPart>();
    ASSERT_EQ(parts.size(), rewards.size());
    Tap(*parts[1]->transform->Find("btnIcon")->gameObject);
    EXPECT_EQ(Current(), "Common.PopupItemDetail");
    PressBack();
    TapButton("common_close");
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(closed, 1);
}

// Few things stand large, and no dialog is higher than what it shows.
TEST_F(ItemPopupsTest, AListFitsItsThings) {
    struct Case {
        size_t count;
        float widthOfPicture;
    };
    float lower = 0;
    for (const Case& c : {Case{1, 160}, Case{4, 160}, Case{9, 112}, Case{40, 112}}) {
        const std::vector<RewardData> rewards(c.count, RewardData(2, 301001, 1234567));
        Open("Common.GetItemList", std::make_shared<GetItemList::Argument>("おまけ", rewards, [](int32_t) {}));
        const float scale = Engine::SceneObject::Find("gridDropItems")->transform->LocalScale().x;
        EXPECT_NEAR(Engine::SceneObject::Find("btnIcon")->transform->Size().x * scale, c.widthOfPicture, 0.5f);
        const float height = Engine::SceneObject::Find("dlgFlame")->transform->Size().y;
        EXPECT_GT(height, lower) << c.count;
        EXPECT_LE(height, static_cast<float>(Dialog::Size::Large));
        lower = height;
        Show("get-item-list-" + std::to_string(c.count));
        TapButton("common_close");
    }
}

TEST_F(ItemPopupsTest, UseIsRefusedWithoutEnoughOfTheItem) {
    std::string answer;
    const auto open = [&answer](int32_t price) {
        answer.clear();
        Open("Common.PopupItemUseCommon", std::make_shared<PopupItemUseCommon::Argument>(
                                              PopupItemUseCommon::Use{.txtTitle = "おにぎり",
                                                                      .txtConfirm = "おにぎりを 使いますか？",
                                                                      .txtUseNum = price,
                                                                      .txtBtnExecute = "使う",
                                                                      .itemDef = 301001,
                                                                      .itemIconPath = "item_icon_301001_01.png",
                                                                      .execute = [&answer] { answer += "yes"; },
                                                                      .executeCancel = [&answer] { answer += "no"; }}));
    };
    open(12);
    Show("item-use");
    Tap("btnExecute");
    EXPECT_EQ(answer, "yes");
    open(13);
    Tap("btnExecute");
    EXPECT_EQ(answer, "");
    Show("item-use-less");
    TapButton("common_cancel");
    EXPECT_EQ(answer, "no");
    EXPECT_EQ(PopupItemUseCommon::View::CountText(1234567), "1 234 567");
    EXPECT_EQ(PopupItemUseCommon::View::CountText(-3), "0");
}

TEST_F(ItemPopupsTest, ForcedNoticeCallsBackHoweverItIsClosed) {
    int closed = 0;
    const auto open = [&closed] {
        Open("Common.PopupItemUseForce",
             std::make_shared<PopupItemUseForce::Argument>(PopupItemUseForce::Notice{
                 .itemId = 301001, .msg = "…", .btnMsg = "開ける", .closed = [&] { ++closed; }}));
    };
    open();
    Show("item-use-force");
    Tap("btnConfirm");
    EXPECT_EQ(closed, 1);
    open();
    PressBack();
    EXPECT_EQ(closed, 2);
}

// The server's answer is taken over; then both callbacks come, each once.
TEST_F(ItemPopupsTest, StaminaIsRefilledForAnItem) {
    LoopbackServer server([](const auto&) {
        return LoopbackServer::Ok(
            R"({"res_code":0,"ap_info":{"ap":80,"ap_max":50},"item":{"item_id":301001,"num":11}})");
    });
    ZLKIT::Http::Manager::SetServerRoot("sim", server.Address() + "/");
    ZLKIT::Http::Manager::SetUserAgent("sim", "paper client");
    ZLKIT::Http::Transfer::SetTrustedFile(server.CertificateFile());
    std::string calls;
    Open("Common.PopupItemUseStamina",
         std::make_shared<PopupItemUseStamina::Argument>(
             RecoveryType::Stamina, [&calls] { calls += "done "; }, [&calls] { calls += "closed"; }));
    EXPECT_EQ(TextOf("fullResult"), "80 / 50");
    EXPECT_EQ(TextOf("smallResult"), "130 / 50");
    EXPECT_EQ(TextOf("fullPossession"), "12");
    Show("stamina");
    Tap("fullExecute");
    ASSERT_TRUE(StepUntil([] { return Current() == "Common.Dialog"; }));
    EXPECT_EQ(Context::data().user->ap_info->ap, 80);
    EXPECT_EQ(Context::data().GetUserItem(301001)->num, 11);
    EXPECT_THAT(server.AllAsked().at(0).head + server.AllAsked().at(0).body, testing::HasSubstr("item_id=301001"));
    Wait(0.5f);
    TapButton("common_close");
    Wait(0.5f);
    EXPECT_EQ(Current(), "Empty");
    EXPECT_EQ(calls, "done closed");
}

// Whichever way it goes, whoever asked hears of the end once.
TEST_F(ItemPopupsTest, CelebrationIsHurriedAndThenClosed) {
    int calls = 0;
    const auto card = Cast::Make(2010001, 70, 90);
    for (const char* scene :
         {"Common.Full.Lv", "Common.Full.Luck", "Result.Reward.CharaFullLv", "Result.Reward.CharaFullLuck"}) {
        calls = 0;
        Open(scene, std::make_shared<Full::Argument>(card, 7, [&calls](int32_t index) { calls += index; }));
        TapAt({320, 200});
        EXPECT_EQ(Current(), scene) << "the first tap only hurries";
        Show(std::string("celebration-") + scene);
        TapAt({320, 200});
        EXPECT_EQ(Current(), "Empty");
        EXPECT_EQ(calls, 7) << scene;
    }
}

TEST_F(ItemPopupsTest, NewCardIntroducesItself) {
    bool isOver = false;
    Open("Common.CardGet",
         std::make_shared<CardGet::Argument>(CardGet::Gift{
             .card = Cast::Make(2010001, 1, 1), .isNewBadge = true, .after_luk_num = 1, .callback = [&isOver] {
                 isOver = true;
             }}));
    Wait(0.3f);
    Show("card-get-1");
    Wait(0.5f);
    Show("card-get-2");
    Wait(3);
    Show("card-get-3");
    Wait(3);
    TapAt({320, 600});
    EXPECT_TRUE(isOver);
}

TEST_F(ItemPopupsTest, KnownCardGetsLuckierUntilItsLuckIsFull) {
    // The player has the card, with the luck that it has after the gift.
    const auto card = Cast::Make(2010001, 5, 90);
    Context::data().UpdateUserCardDataList({card->individual});
    bool isOver = false;
    Open("Common.CardGet",
         std::make_shared<CardGet::Argument>(CardGet::Gift{
             .card = card, .before_luk_num = 89, .after_luk_num = 90, .callback = [&isOver] { isOver = true; }}));
    Wait(2.7f);
    Show("card-get-luck");
    Wait(3);
    EXPECT_EQ(Current(), "Common.Full.Luck");
    TapAt({320, 200});
    EXPECT_EQ(Current(), "Common.CardGet");
    TapAt({320, 600});
    EXPECT_TRUE(isOver);
}

}  // namespace
