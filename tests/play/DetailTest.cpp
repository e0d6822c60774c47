#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "scenes/cards/collection/Scene.h"
#include "tests/play/Road.h"

using Ivra::Util::Context;
namespace Common = Ivra::Scenes::Common;

// A player looks at the cards that he has, and at some that he lacks.
class DetailTest : public Road {
protected:
    DetailTest() : Road(Tutorial::IsOver) {}

    static std::shared_ptr<Common::CardData> OwnCard() { return Context::data().GetUserCardData().front(); }
    static void OpenCards(std::vector<std::shared_ptr<Common::CardData>> cards) {
        ZLKIT::Scene::Manager::AddScene(
            "Common.CardCollection", std::make_shared<Common::CardCollection::Argument>(Common::CardCollection::Options{
                                         .listupCards = std::move(cards), .enableFilter = false}));
    }
};

TEST_F(DetailTest, APlayerReadsAllAboutACard) {
    ArriveAtHome();
    OpenCards({OwnCard()});
    Play(R"(scene Common.CardCollection
            wait 1
            tap rootIconPos0/chara_icon
            scene Common.Charadetail
            wait 1.5
            picture detail.png
            tap NomalSkillView/panel
            scene Common.Charadetail.Skill
            wait 1
            picture detail_skill.png
            tap wordTab
            wait 0.5
            picture detail_words.png
            tap closeButton
            scene Common.Charadetail
            wait 1
            tap superSkillToggle
            wait 0.5
            picture detail_super.png
            tap leaderAbilityView
            scene Common.Charadetail.AbilityDetail
            wait 0.5
            picture detail_ability.png
            back
            scene Common.Charadetail
            wait 1
            tap btnCharaInfo
            scene Common.Charadetail.Info
            wait 1.5
            picture detail_info.png
            tap btnCharaIllust
            wait 0.5
            tap btnCharaIllust
            wait 0.5
            back
            scene Common.Charadetail
            wait 0.5
            back
            scene Common.CardCollection
            back
            scene Home)");
}

// An amulet's ability is a tap away from the card that wears it.
TEST_F(DetailTest, APlayerReadsWhatAmuletsDo) {
    ArriveAtHome();
    ComeBack([](Player& player) { player.cards.front().amulet = {601, 621}; });
    OpenCards({OwnCard()});
    Play(R"(scene Common.CardCollection
            wait 1
            tap rootIconPos0/chara_icon
            scene Common.Charadetail
            wait 1.5
            tap btnAmuletInfo
            scene BringUp.AmuletDetailDialog
            wait 0.5
            picture detail_amulets.png
            tap row1
            scene Common.Charadetail.AbilityDetail
            wait 0.5
            picture detail_amulet.png
            back
            scene BringUp.AmuletDetailDialog
            back
            scene Common.Charadetail)");
}

// The server tells where a card is to be had; without its answer the player can ask again.
TEST_F(DetailTest, APlayerAsksWhereToGetACard) {
    ArriveAtHome();
    OpenCards({Context::data().GetCardDataByBaseId(2011529)});
    Server().Fail("GetCardObtainRoute.do", "1234");
    Play(R"(scene Common.CardCollection
            wait 1
            tap rootIconPos0/chara_icon
            scene Common.Charadetail
            wait 1.5
            picture detail_sample.png
            tap btnBringUp
            scene Common.DialogError)");
    Server().Fail("GetCardObtainRoute.do", "");
    Play(R"(wait 0.5
            tap btn_m_brown
            scene Common.Charadetail
            wait 0.5
            tap btnBringUp
            scene Common.Charadetail.HowToGet
            wait 0.5
            picture detail_how_to_get.png
            tap btnGacha
            scene GachaList)");
}
