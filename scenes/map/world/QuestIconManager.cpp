/*
 * Gives a map's fixed set of icons their stages, pictures and reward bubbles, and tells where the
 * icon of a stage lies. Ordinary maps find an icon by its stage id and read progress from the
 * store, while story maps find it by a position counted from 1 and bring their progress along.
 * Both ways end in the same choice among six icon types, made from boss, progress and cleared.
 */
#include "scenes/map/world/QuestIconManager.h"

#include <algorithm>

#include "api/quest/Quest.h"
#include "api/storymap/StoryMap.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Map {

using Util::Context;
using Util::IDataRepository;

namespace {

// Gives nullptr for a stage without quests, so the result needs a test.
std::shared_ptr<Common::QuestData> FirstQuest(const Common::StageData& stage, const IDataRepository& store) {
    return stage.master->quest_list.empty() ? nullptr : store.GetQuestData(stage.master->quest_list.front());
}

bool HasReachedQuests(const Common::StageData& stage) {
    return stage.individual && !stage.individual->quest_list.empty();
}

}  // namespace

// The image is required, road and bubble are optional. Switching an icon on shows its bubble as
// well, so SetReward has to come after this to hide one that isn't wanted.
void QuestIconManager::QuestIcon::SetActive(bool active) {
    image->gameObject->SetActive(active);
    if (roadObj) roadObj->SetActive(active);
    if (rewardFukidashi) rewardFukidashi->gameObject->SetActive(active);
}

void QuestIconManager::QuestIcon::SetReward(const Http::Quest::QuestInfo* info, const std::string& picture) {
    if (!rewardFukidashi) return;
    // A quest without player data counts as not cleared, so its reward is still shown.
    const bool isShown = !picture.empty() && !(info && info->is_clear);
    rewardFukidashi->gameObject->SetActive(isShown);
    if (isShown) Util::ImageResourceManager::LoadFromAB(picture, rewardFukidashi.Get());
}

void QuestIconManager::QuestIcon::SetActiveStageNum(bool active) {
    if (objStageNum) objStageNum->SetActive(active);
}

bool QuestIconManager::QuestIcon::Shows(int32_t stage) const {
    return std::ranges::find(stageIdList, stage) != stageIdList.end();
}

void QuestIconManager::Init() {
    for (QuestIcon& icon : questIcons) icon.SetActive(false);
}

Engine::SpriteAsset QuestIconManager::SpriteOf(IconType type) const {
    // The list of sprites must be in the order of IconType; a type beyond its end gets no sprite.
    const auto index = static_cast<size_t>(type);
    return index < sprites.size() ? sprites[index] : nullptr;
}

void QuestIconManager::SetupStageIcon(int32_t mapId) {
    const IDataRepository& store = Context::data();
    int32_t reachedDifficulty = 0;
    for (const auto& [stageId, stage] : store.GetStageDataListByMapId(mapId)) {
        QuestIcon* const icon = GetQuestIcon(stageId);
        // The first stage without an icon ends the setup, and stages after it are not looked at.
        if (!icon) break;
        const auto quest = FirstQuest(*stage, store);
        const int32_t difficulty = quest ? quest->master->difficulty : 0;
        // The stages of a new level appear one by one, as the player reaches them.
        const bool isShown = difficulty <= reachedDifficulty || HasReachedQuests(*stage);
        // A reached stage raises the level for those after it. With difficulties 0, 1, 1, 2 and
        // only the second stage reached, the third shows as well, since 1 <= 1, while the fourth
        // stays hidden.
        if (isShown) reachedDifficulty = std::max(reachedDifficulty, difficulty);
        icon->AddData(stageId);
        icon->SetActive(isShown);
        icon->SetImage(SpriteOf(GetQuestIconType(*stage)));
        if (quest && isShown) {
            const std::string& gift = quest->master->fukidash_img;
            // The ending is added only to an existing name, because SetReward takes an empty
            // picture to mean that there is no gift.
            icon->SetReward(quest->individual.get(), gift.empty() ? "" : gift + ".png");
        }
        icon->SetActiveStageNum(stage->master->stage_no > 0);
    }
}

void QuestIconManager::SetupStageIcon(const std::vector<std::shared_ptr<Http::StoryMap::StageDetail>>& stages) {
    // The first stage with an uncleared quest is the one in progress. If there is none this is
    // end(), which no stage in the loop equals, so no icon is marked as new.
    const auto progress =
        std::ranges::find_if(stages, [](const auto& stage) { return stage->quest && !stage->quest->is_clear; });
    for (auto stage = stages.begin(); stage != stages.end(); ++stage) {
        const Http::StoryMap::StageDetail& detail = **stage;
        // Position 1 is the first icon. A 0 wraps round to a huge index and is skipped like a
        // position that is too high.
        const auto index = static_cast<size_t>(detail.position - 1);
        if (index >= questIcons.size()) continue;
        QuestIcon& icon = questIcons[index];
        icon.AddData(detail.story_stage_id);
        icon.SetActive(true);
        icon.SetImage(
            SpriteOf(GetQuestIconType(detail.is_boss, stage == progress, detail.quest && detail.quest->is_clear)));
        icon.SetReward(detail.quest.get(), detail.stage_icon_image_name);
    }
}

QuestIconManager::IconType QuestIconManager::GetQuestIconType(const Common::StageData& stage) {
    constexpr int32_t kStage = 1, kBoss = 2;
    const bool isBoss = stage.master->type == kBoss;
    // A stage of any other type shows as not open, whatever its progress. The test for reached
    // quests must come before all_of below, which needs the player's data and would call an empty
    // list cleared.
    if ((!isBoss && stage.master->type != kStage) || !HasReachedQuests(stage))
        return GetQuestIconType(isBoss, false, false);
    const bool isCleared =
        std::ranges::all_of(stage.individual->quest_list, [](const auto& quest) { return quest->is_clear; });
    return GetQuestIconType(isBoss, true, isCleared);
}

QuestIconManager::IconType QuestIconManager::GetQuestIconType(bool isBoss, bool isProgressQuest, bool isClear) {
    // Cleared goes before progress, so a stage that is both shows as cleared.
    if (isClear) return isBoss ? IconType::ClearQuestBoss : IconType::ClearQuest;
    if (isProgressQuest) return isBoss ? IconType::NewQuestBoss : IconType::NewQuest;
    return isBoss ? IconType::NotOpenBoss : IconType::NotOpen;
}

// Compares the icon's one stageId, while Shows searches its whole stageIdList. The pointer leads
// into questIcons and holds only as long as that list isn't changed.
QuestIconManager::QuestIcon* QuestIconManager::GetQuestIcon(int32_t stageId) {
    const auto found = std::ranges::find(questIcons, stageId, &QuestIcon::stageId);
    return found == questIcons.end() ? nullptr : &*found;
}

bool QuestIconManager::TryGetQuestIconPosition(int32_t stageId, Engine::Vector3& pos) const {
    const auto found = std::ranges::find_if(questIcons, [&](const QuestIcon& icon) { return icon.Shows(stageId); });
    pos = found == questIcons.end() ? Engine::Vector3{} : found->image->transform->Position();
    return found != questIcons.end();
}

bool QuestIconManager::TryGetQuestIconPositionByPosIndex(int32_t posIndex, Engine::Vector3& pos) const {
    // Tested before the subtraction, so with 5 icons just 1 to 5 pass. Otherwise pos becomes the
    // origin and the result is false.
    const bool exists = posIndex >= 1 && static_cast<size_t>(posIndex) <= questIcons.size();
    pos = exists ? questIcons[static_cast<size_t>(posIndex - 1)].image->transform->Position() : Engine::Vector3{};
    return exists;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::QuestIconManager)
