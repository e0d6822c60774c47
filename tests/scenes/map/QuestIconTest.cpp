#include "data/cards/QuestData.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/map/world/QuestIconManager.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Map {
namespace {

using Util::Context;
using Type = QuestIconManager::IconType;

// Two roads may be open at once: neither looks cleared before the player has been there.
TEST_F(SceneTest, TheMapMarksWhatThePlayerHasCleared) {
    constexpr int32_t kMap = 1101, kCleared = 1101001, kOpen = 1101002, kOpenToo = 1101005, kFar = 1101006;
    Gallery::Cast::Load();
    for (const int32_t stage : {kCleared, kOpen, kOpenToo}) Gallery::Cast::OpenStage(stage, stage == kCleared);
    for (const auto& [stage, type] : {std::pair(kCleared, Type::ClearQuest),
                                      {kOpen, Type::NewQuest},
                                      {kOpenToo, Type::NewQuest},
                                      {kFar, Type::NotOpen}}) {
        EXPECT_EQ(QuestIconManager::GetQuestIconType(*Context::data().GetStageData(kMap, stage)), type) << stage;
    }
    Context::DeleteRepository();
}

}  // namespace
}  // namespace Ivra::Scenes::Map
