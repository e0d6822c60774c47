#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "tests/play/LotteryRoad.h"

using Engine::EventSystem;

namespace {

constexpr int32_t kPrice = 15;

}  // namespace

// Players draw together, or one of them alone. Every draw that is paid brings its character once.
class SharedDrawTest : public LotteryRoad {
protected:
    void OpenLottery() {
        GoToLotteries();
        auto* const cell = EventSystem::Find("lottery7");
        ASSERT_TRUE(cell);
        cell->GetComponentInParent<Engine::ScrollView>()->SetVerticalNormalisedPosition(0);
        Play("wait 0.3\ntap lottery7\nwait 1\npicture shared_page.png");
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
            picture shared_capsules.png
            wait 1.5
            tap chara_icon
            wait 0.3
            picture shared_offer.png
            tap _btnSelect
            scene Gacha.Multi.CharaSelect.Confirm
            wait 0.3
            picture shared_choice.png
            tap _btnDecision
            scene Gacha.Multi.Summon
            wait 0.5
            picture shared_tree.png
            tap tapButton
            wait 0.4
            picture shared_shaken.png)");
    LeaveDraw("Gacha.ResultMulti");
    Play("wait 1\npicture shared_result.png");
    LeaveDraw("GachaList");
    Play("wait 1\npicture shared_back.png");
    EXPECT_EQ(Owned(kSparkling), paper - kPrice);
    EXPECT_EQ(LuckOfAll(), luck + 1);
}
