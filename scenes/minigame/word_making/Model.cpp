/*
 * Fills in the message to share and locates the one file that holds an unreported result, so that
 * saving, loading and deleting mean the same path.
 */
#include "data/util/Extensions.h"
#include "engine/base/Files.h"
#include "scenes/minigame/word_making/Scene.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

std::string Model::GetTweetMessage(int32_t count, bool isRetry) const {
    // A copy, so that the placeholder in MinigameInfo is still there for the next count.
    std::string text = isRetry ? MinigameInfo->tweet_retry_msg : MinigameInfo->tweet_msg;
    Util::ReplaceAll(text, "{renda}", std::to_string(count));
    return text;
}

Util::SceneResourceContainer& Model::Resources() {
    // Made at the first call and shared by all callers from then on.
    static Util::SceneResourceContainer resources;
    return resources;
}

std::filesystem::path Model::ResultRecordPath() { return Engine::Files::DataFolder() / "WordMaking" / "ResultRecord"; }

int32_t Model::LastEventGameId() {
    const auto record = Recorder::LoadObject(ResultRecordPath());
    return record ? record->gameId : -1;
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
