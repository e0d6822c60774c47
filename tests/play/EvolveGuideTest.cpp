#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Text.h"
#include "scenes/evolve_guide/Argument.h"
#include "scenes/home/View.h"
#include "tests/play/ExchangeRoad.h"
#include "widgets/Bone2DModel.h"

using Ivra::Util::Context;

// A player asks what his cards need to evolve, and goes there.
class EvolveGuideTest : public ExchangeRoad {
protected:
    static constexpr int32_t kReady = 2010004, kEvolved = 2020004;

    void OpenGuide() {
        ArriveAtHome();
        ComeBack([](Player& player) {
            player.lessons.clear();
            player.leader_chara_id = kReady;
            player.items.push_back({205001, 100});
            player.items.push_back({201005, 1});
            player.cleared_quests = {100000101, 100000201, 100001101, 100001201,
                                     100001301, 110100101, 110100201, 110100301};
        });
        Play(R"(open Map.EvolveInfoDialog
                scene Map.EvolveInfoDialog
                wait 1)");
    }
};

TEST_F(EvolveGuideTest, LeadsFromWhatLacksToWhereItIsAndBack) {
    OpenGuide();
    Play(R"(tap tab0
            wait 1
            picture guide_less.png
            tap filterBtn
            scene Map.EvolveInfoDialog.Filter
            wait 0.5
            picture guide_filter.png
            tap FIRE
            tap btnFilter
            scene Map.EvolveInfoDialog
            wait 1
            picture guide_filtered.png
            tap 0/btnIcon
            scene Common.Charadetail
            wait 1.5
            tap btnBringUp
            scene BringUp.Target
            wait 1
            back
            scene Common.Charadetail
            wait 1
            back
            scene Map.EvolveInfoDialog
            wait 1
            see rootMaterial/txtMaterialNum 0 / 2
            tap 0/btnChara
            scene Map.EvolveInfoDialog.Condition
            wait 1
            picture guide_materials.png
            tap btnChallenge
            scene Map.EvolveInfoDialog.Method
            wait 1
            picture guide_places.png
            tap shop/btnExecute
            scene Map.Exchange
            wait 1)");
    TapOffer("おにのこ");
    Play(R"(scene Map.Exchange.CheckDialog
            wait 0.5
            tap btnPlus
            wait 0.2
            tap btnPlus
            wait 0.2
            tap btnExchange
            scene Common.CardGet)");
    TapUntil("Map.Exchange", {"btnSkip", "closeBtn"});
    EXPECT_EQ(LuckOf(2010013), 15);
    Play(R"(wait 1
            tap closeButton
            scene Map.EvolveInfoDialog.Method
            wait 1
            picture guide_places_after.png
            tap closeBtn
            scene Map.EvolveInfoDialog.Condition
            wait 1
            picture guide_materials_after.png
            back
            scene Map.EvolveInfoDialog
            wait 1
            see rootMaterial/txtMaterialNum 1 / 2
            tap 0/btnChara
            scene Map.EvolveInfoDialog.Condition
            wait 1
            tap btnBringUp
            scene BringUp.Target
            wait 1
            picture guide_grow.png
            tap btnEvolution
            scene BringUp.Evolve
            wait 1.5
            tap chara_icon
            scene Map.EvolveInfoDialog.Method
            wait 1
            picture guide_from_evolution.png
            back
            scene BringUp.Evolve
            wait 1
            back
            scene BringUp.Target
            wait 1
            back
            scene Map.EvolveInfoDialog
            wait 1
            back
            scene Home)");
}
TEST_F(EvolveGuideTest, AQuestIsOneTapAway) {
    OpenGuide();
    Play(R"(tap tab0
            wait 1
            tap 0/btnChara
            scene Map.EvolveInfoDialog.Condition
            wait 1
            tap btnChallenge
            scene Map.EvolveInfoDialog.Method
            wait 1
            tap btnExecute
            scene Map.Quest.Entry
            wait 1
            picture guide_sortie.png)");
    const std::string shown = Engine::EventSystem::Find("txtStageName")->GetComponent<Engine::Text>()->GetText();
    Play("tap entrySingle/btnEntry\nscene Battle");
    EXPECT_EQ(Context::data().selectedBattleData->questData->master->quest_name, shown);
}

// The guide opens with it. Home, below the guide, shows its leader as he is now.
TEST_F(EvolveGuideTest, WhatIsReadyEvolves) {
    OpenGuide();
    Play(R"(tap 0/btnChara
            scene BringUp.Evolve
            wait 1
            picture guide_evolve.png
            tap btnEvolve
            scene BringUp.EvolveEffect
            wait 1
            picture guide_evolve2.png)");
    TapUntil("Map.EvolveInfoDialog", {"closeBtn", "closeButton"});
    Play(R"(wait 1
            picture guide_evolved.png
            see txtNone 進化できる)");
    EXPECT_EQ(Context::data().GetCardDataByEvolveId(kReady)->baseId(), kEvolved);
    Play("back\nscene Home\nwait 2");
    const auto* const leader = Ivra::Scenes::Home::View::GetInstance()->charactorView->bone2DRootPos.Get();
    const auto* const figure = leader->gameObject->GetComponentInChildren<Ivra::Scenes::Common::Bone2DModel>();
    ASSERT_TRUE(figure);
    EXPECT_EQ(figure->ModelId(), kEvolved);
}

TEST_F(EvolveGuideTest, ATrialThatIsOverOpensFromTheLibrary) {
    constexpr int32_t kCastle = 2011318;  // found in no other place
    OpenGuide();
    using Ivra::Scenes::Map::EvolveInfoDialog::Method::Argument;
    ZLKIT::Scene::Manager::AddScene("Map.EvolveInfoDialog.Method",
                                    std::make_shared<Argument>(Context::data().GetCardDataByBaseId(kCastle), 1));
    Play(R"(scene Map.EvolveInfoDialog.Method
            wait 1
            picture guide_library.png
            tap btnExecute
            scene Map.EventListDialog.TrialLibrary.TrialLibraryOpen
            wait 1
            picture guide_release.png
            back
            scene Map.EvolveInfoDialog.Method)");
}

// The player reads once why a page stays empty. When he looks at it again, it is there.
TEST_F(EvolveGuideTest, ARefusedPageIsAskedForAgainLater) {
    ArriveAtHome();
    ComeBack([](Player& player) { player.lessons.clear(); });
    const auto refuseOnce = [this](const char* call, const std::string& way, const char* page) {
        Server().Fail(call, "10001");
        Play((way + "\nscene Common.DialogError\nwait 0.5\ntap btn_m_brown\nwait 1").c_str());
        EXPECT_EQ(SceneName(), page);
        Server().Fail(call, "");
    };
    refuseOnce("EvolveNavi.do", "open Map.EvolveInfoDialog", "Map.EvolveInfoDialog");
    Play("tap tab1\nwait 0.5\ntap tab0\nwait 0.5");
    refuseOnce("EvolveMaterialList.do", "tap 0/btnChara", "Map.EvolveInfoDialog.Condition");
    Play("back\nscene Map.EvolveInfoDialog\nwait 0.5\ntap 0/btnChara\nscene Map.EvolveInfoDialog.Condition\nwait 0.5");
    refuseOnce("EvolveMaterialPlaceList.do", "tap btnChallenge", "Map.EvolveInfoDialog.Method");
    Play(R"(back
            scene Map.EvolveInfoDialog.Condition
            wait 0.5
            tap btnChallenge
            scene Map.EvolveInfoDialog.Method
            wait 0.5
            tap btnExecute)");
}
