#include "api/card/Card.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/MapRecorder.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/home/Connect.h"
#include "scenes/hub/scenario/NovelWrapper.h"
#include "scenes/map/select/Argument.h"
#include "scenes/map/select/QuestRules.h"
#include "scenes/map/world/MapView.h"
#include "tests/play/Road.h"

using Ivra::NovelExtension::NovelWrapper;
using Ivra::Util::Context;

namespace {

// Taps on through every scene, as a player does who has read it.
class StoryReader : public Engine::Component {
public:
    RECORD(StoryReader)
    static inline int tellings = 0;

protected:
    void OnFrame() override {
        auto* const story = Engine::EventSystem::Find("NovelWrapper");
        auto* const player = story ? story->GetComponent<NovelWrapper>() : nullptr;
        const bool isTelling = player && player->IsPlaying();
        if (isTelling && !wasTelling) ++tellings;
        wasTelling = isTelling;
        if (isTelling) player->_engine->OnInput();
    }

private:
    bool wasTelling = false;
};

}  // namespace

// Story scenes, before and after a real battle.
class StoryTest : public Road {
protected:
    StoryTest() : Road(Tutorial::IsOver) {
        TellStory();
        StoryReader::tellings = 0;
    }
};

// A quest may be nothing but a story.
TEST_F(StoryTest, AnOldTaleIsABattleWithoutEnemies) {
    using namespace Ivra::Scenes;
    constexpr int32_t kTales = 12;
    ArriveAtHome();
    Home::Connect::RequestGetQuestData(kTales, [] {
        const auto select = std::make_shared<Common::QuestSelect>();
        select->stageID = Ivra::Util::IDataRepository::GetStageIdByEventType(kTales);
        ZLKIT::Scene::Manager::AddScene("Map.Quest.Select", std::make_shared<Map::Quest::Select::Argument>(
                                                                Map::Quest::Select::MAP_STATUS::TOP, select));
    });
    Play(R"(scene Map.Quest.Select
            wait 1
            tap content/btn_quest_select
            wait 2
            picture tale_way.png)");
    TapUntil("Battle", {"content/btn_quest_select", "entrySingle/btnEntry", "btn_m_blue", "btnEntry"});
    Play(R"(see messageText むかし
            wait 1
            picture tale.png)");
    Engine::SceneObject::Create("reader")->AddComponent<StoryReader>();
    LeaveResult("Home");
}

TEST_F(StoryTest, ABattleTellsItsStoryOnce) {
    ArriveAtHome();
    Play(R"(wait 1
            tap btnNormal
            wait 1.5
            tap 0/button
            scene Map
            wait 2
            tap stage_cell
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry
            scene Battle
            see messageText よ
            wait 0.3
            picture story_first.png
            tap touch
            wait 1.5
            tap touch
            wait 0.3
            tap touch
            wait 1.5
            tap touch
            wait 1.5
            picture story_second.png
            tap backlogButton
            wait 0.3
            picture story_log.png
            back
            wait 0.3
            back
            wait 0.3
            picture story_skip.png
            back
            wait 0.3
            gone skipWindow/window
            tap skipButton
            tap _skipButton
            gone stage/messageWindow)");
    Engine::SceneObject::Create("reader")->AddComponent<StoryReader>();
    ASSERT_TRUE(PlayToTheEnd(600));
    EXPECT_EQ(StoryReader::tellings, 1) << "the scene after the last wave";
    LeaveResult("Map");

    // Whoever has read them goes straight on.
    Play(R"(wait 6
            tap stage_cell
            scene Map.Quest.Entry
            wait 1
            tap entrySingle/btnEntry
            scene Battle)");
    ASSERT_TRUE(PlayToTheEnd(600));
    EXPECT_EQ(StoryReader::tellings, 1);
}

// Nobody is asked which part he wants before there is a second one. That has no map, only pictures.
TEST_F(StoryTest, TheSecondPartIsPlayedToItsEnd) {
    const auto startReader = [] { return Engine::SceneObject::Create("reader")->AddComponent<StoryReader>(); };
    ArriveAtHome();
    ComeBack([](Player& player) {
        player.exp = 10'000'000;
        player.cleared_quests = {100000101, 100000201, 100001101, 100001201, 100001301, 110100101,
                                 110100201, 110100301, 110100401, 110100501, 500100101, 500100102,
                                 500100201, 500100202, 500100203, 500100301};
        for (auto& card : player.cards) card.koedama_hp = card.koedama_atk = 5000;  // stays when the cards grow
    });
    const auto enter = [this] {
        Play(R"(tap stage_cell
                scene Map.Quest.Entry
                wait 1
                tap entrySingle/btnEntry
                scene Battle)");
    };
    const auto fight = [&] {
        enter();
        ASSERT_TRUE(PlayToTheEnd(600));
        LeaveResult("Map");
        Play("wait 2");
    };
    const auto openSecondPart = [this] {
        Play(R"(tap btnNormal
                wait 0.7
                picture second_lock.png
                wait 1.5
                picture second_parts.png
                tap secondPart/button
                wait 1.5
                picture second_chapter.png
                tap 0/button
                scene Map
                wait 2)");
    };
    Play(R"(tap btnNormal
            wait 1.5
            gone secondPart/button
            tap rightArrowObj
            wait 1
            tap 1/button
            scene Map
            wait 2
            tap map_cell
            wait 2)");
    fight();
    Play("tap info/curtain\nwait 3\ntap btnBack\nscene Home\nwait 1");

    openSecondPart();
    auto* const reader = startReader();
    for (size_t area = 0; area < 2; ++area) {
        Play("tap map_cell\nwait 2\npicture second_stages.png");
        fight();
        fight();
        Play("tap info/curtain\nwait 3\npicture second_areas.png");
        const auto& areas = Context::data().MapRecorder().LastAreaList;
        ASSERT_TRUE(areas && areas->size() == 3);
        EXPECT_TRUE((*areas)[area]->is_clear);
        EXPECT_TRUE((*areas)[area + 1]->is_open);
        EXPECT_EQ(areas->back()->is_open, area == 1);
    }

    // A mission leads from there into the world, which has its map.
    Play("tap btnBack\nscene Home\nwait 1");
    ASSERT_TRUE(Ivra::Scenes::Map::QuestRules::ReserveSortie(110100101));
    IVKT::Scene::SceneBase::ChangeSceneTransition("Connection");
    Play("scene Map.Quest.Entry\nwait 1\npicture second_world.png");
    EXPECT_TRUE(Ivra::Scenes::Map::MapView::GetInstance()->GetAreaManager(1101));
    Play("back\nscene Map\nwait 1\ngo Home\nscene Home\nwait 1");

    openSecondPart();
    Play("tap btnBack\nwait 1\ntap map_cell\nwait 2");  // from the area where he was last
    fight();
    Engine::SceneObject::Destroy(reader->gameObject);
    enter();
    // Nothing of the battle is kept yet when the client ends: it begins anew, with its scene.
    Play("see messageText な");
    Return();
    Play("scene Common.Dialog\nwait 0.5\ntap btn_m_blue\nscene Battle\nsee messageText な");
    startReader();
    ASSERT_TRUE(PlayToTheEnd(600));
    EXPECT_EQ(StoryReader::tellings, 8);
    LeaveResult("Home");
    Play(R"(wait 1
            tap btnNormal
            wait 1.5
            see secondPart/button/objClear
            picture second_over.png)");
}
