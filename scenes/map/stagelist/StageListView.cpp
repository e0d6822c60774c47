/*
 * Builds the cells for a map's quests and decides how each looks and what a click on it does. The
 * list sorts the stages, makes a cell for each and points the world at the area of the first. A
 * cell's Setup runs its steps in a fixed order, since the lock is laid over what the earlier ones
 * have shown. A click goes through the cell's own checks before it reaches the list's
 * onClickStage.
 */
#include "scenes/map/stagelist/StageListView.h"

#include <algorithm>
#include <utility>

#include "api/quest/QuestInfo.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/map/select/QuestRules.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map {

using Util::Context;
using Util::ImageResourceManager;

void StageCellView::Setup(const StageButtonData& data, OnClick callback) {
    stageButtonData = data;
    onClickStage = std::move(callback);
    // Fetched by id from the data store and used for the luck check alone; what the cell displays
    // comes from stageButtonData. It may be null, and the luck check then counts as passed.
    questData = Context::data().GetQuestData(data.questData->master->quest_id);
    // The mask and the question button lie over the cell's own button, so all three lead to
    // OnClickStage, which decides what the click may do.
    for (Engine::Button* const part : {button.Get(), questLock.btnMask.Get(), questLock.btnQuestion.Get()}) {
        part->onClick.Add([this] { OnClickStage(); });
    }
    SetNameAndPicture();
    SetElement();
    SetStars();
    SetCost();
    SetBackground();
    SetLock();
    const std::string& freeText = data.questData->master->quest_free_text;
    objFreeText->SetActive(!freeText.empty());
    textFree->SetText(freeText);
    // Has to follow SetLock, which would switch the panel off again for a quest that isn't locked.
    // The cell is covered here without a condition or question mark, and the click gives the
    // reason.
    if (IsMaxLuckLimit()) {
        questLock.SetActive(true);
        questLock.SetActiveCondition(false);
        questLock.SetActiveHindObj(false);
    }
    // Reads the panel after both the lock and the luck check have had their say. The marks were
    // switched on by earlier steps, so hiding them must come last.
    if (!questLock.panel->IsActiveSelf()) return;
    for (const auto& mark : {bg.objClear, bg.objNew, objStoryIcon}) mark->SetActive(false);  // the lock has their place
}

// Quests with a picture are those of bosses.
void StageCellView::SetNameAndPicture() {
    const Http::Quest::QuestBase& quest = *stageButtonData.questData->master;
    const std::string& picture = stageButtonData.questImagePath;
    // Counts as a picture if it is already loaded or if the asset bundles list it; the path alone
    // doesn't make a boss.
    const bool isBoss = ImageResourceManager::GetLoadedTexture(picture) || Util::Ab::Manager::GetData(picture);
    if (isBoss) {
        ImageResourceManager::LoadFromAB(picture, questImage);
        ImageResourceManager::AddRemoveRequestLoadedIcon(picture);
    } else {
        questImage->SetSprite(nullptr);
        // Switched off as well, since an image without a sprite would still draw as a plain
        // rectangle.
        questImage->SetEnabled(false);
    }
    (isBoss ? textBossQuestName : textQuestName)->SetText(quest.quest_name);
    textBossQuestName->gameObject->SetActive(isBoss);
    textQuestName->gameObject->SetActive(!isBoss);
    objBossIcon->SetActive(isBoss);
    objStoryIcon->SetActive(quest.type == Common::QuestData::StoryOnlyType);
}

void StageCellView::SetElement() {
    const int32_t element = stageButtonData.questData->master->element;
    elementImage->gameObject->SetActive(element > 0);
    // Elements start at 1; for 0 or less the icon is hidden and nothing is loaded.
    if (element > 0) ImageResourceManager::LoadFromAB(Util::ItemUtil::GetElementIconPath(element), elementImage);
}

void StageCellView::SetStars() {
    const std::vector<bool> stars = QuestRules::StarsOf(*stageButtonData.questData);
    starRoot->SetActive(!stars.empty());
    // Goes through the star objects, not the quest's stars. With three objects and the stars
    // {true, false}, the first is lit and the other two are off; stars beyond the objects aren't
    // shown.
    for (size_t i = 0; i < starObj.size(); ++i) starObj[i]->SetActive(i < stars.size() && stars[i]);
}

void StageCellView::SetCost() {
    const Http::Quest::QuestBase& quest = *stageButtonData.questData->master;
    ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(quest.ap_item_id), costIcon);
    costNum->SetText(":" + std::to_string(quest.ap));
    // A null path means no badge. The image is then disabled, though it may keep its old sprite.
    const char* const badge = QuestRules::BadgePath(*stageButtonData.questData);
    if (badge) badgeApBonus->SetSprite(Engine::Resources::LoadSprite(badge));
    badgeApBonus->SetEnabled(badge != nullptr);
}

void StageCellView::SetBackground() {
    const auto& info = stageButtonData.questData->individual;
    // A quest without individual data counts as not cleared and so gets the green background and
    // the "new" mark.
    const bool isClear = info && info->is_clear;
    bg.bgBrown->SetActive(isClear);
    bg.objClear->SetActive(isClear);
    bg.bgGreen->SetActive(!isClear);
    bg.objNew->SetActive(!isClear);
}

void StageCellView::SetLock() {
    // Cleared first because the method returns early when there is no condition to show.
    questLock.SetActiveHindObj(false);
    const bool isLocked = QuestRules::IsLocked(*stageButtonData.questData);
    questLock.SetActive(isLocked);
    questLock.SetActiveCondition(isLocked);
    // IsLocked may be true only for a quest that has individual data and a release condition, as
    // both are followed here without a check.
    const auto needed = isLocked ? stageButtonData.questData->individual->release_condition->condition_info : nullptr;
    if (!needed) return;
    // A condition that names no quest, with a quest_id of 0, gets the question mark as well as its
    // text.
    questLock.SetActiveHindObj(needed->quest_id == 0);
    questLock.txtCondition->SetText(QuestRules::ConditionText(*needed));
}

void StageCellView::OnClickStage() {
    // A locked quest ignores the click, as its condition is already on the cell. This comes before
    // the luck check, so a quest with both hindrances gives no message.
    if (QuestRules::IsLocked(*stageButtonData.questData)) return;
    if (IsMaxLuckLimit()) return QuestRules::SayTooLittleLuck(*questData);
    onClickStage(stageButtonData);
}

void StageListView::Setup(std::vector<StageButtonData> stages) {
    // Destroys the old cells first, or the new ones would be added below them.
    ResetStageList();
    // Sorts by falling quest id: 101, 305, 203 becomes 305, 203, 101. The list is taken by value,
    // so the caller's order is untouched.
    std::ranges::stable_sort(stages, std::greater(),
                             [](const StageButtonData& stage) { return stage.questData->master->quest_id; });
    for (const StageButtonData& stage : stages) {
        auto* const cell = ZLKIT::GUI::Manager::Create<StageCellView>(stage_cell.Get(), root_scroll_content);
        if (!cell) continue;
        cell->Setup(stage, [this](const StageButtonData& data) {
            if (onClickStage) onClickStage(data);
        });
        stageCellViews.emplace_back(cell);
    }
    MapView* const world = MapView::GetInstance();
    // After the sort, front() is the quest with the highest id, and its area is the one the world
    // turns to. An empty list leaves the target alone.
    if (world && !stages.empty()) world->SetTargetArea(stages.front().mapId, stages.front().areaId, {});
}

void StageListView::ResetStageList() {
    for (const auto& cell : stageCellViews) {
        // A cell may have been destroyed along with its parent already, so its reference is
        // checked.
        if (cell) Engine::SceneObject::Destroy(cell->gameObject);
    }
    stageCellViews.clear();
}

int32_t StageListView::GetQuestId(const Common::QuestSelect& select) {
    return select.HasQuest() ? select.GetQuestData()->master->quest_id : 0;
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::StageCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::StageListView)
