#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/home/Connect.h"
#include "scenes/hub/scenario/NovelWrapper.h"
#include "scenes/map/select/Argument.h"
#include "tests/play/Road.h"

using Ivra::NovelExtension::NovelWrapper;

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
