#include "scenes/map/stagelist/StageListView.h"

#include <algorithm>
#include <utility>

#include "api/quest/QuestInfo.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/IvraCommon.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
namespace Dialog = Common::Dialog;

void StageCellView::Setup(const StageButtonData& data, OnClick callback) {
    stageButtonData = data;
    onClickStage = std::move(callback);
    questData = Context::data().GetQuestData(data.questData->master->quest_id);
    for (Engine::Button* const part : {button.Get(), questLock.btnMask.Get(), questLock.btnQuestion.Get()}) {
        part->onClick.Add([this] { OnClickStage(); });
    }
    SetNameAndPicture();
    SetCost();
    SetBackground();
    SetLock();
    const std::string& freeText = data.questData->master->quest_free_text;
    objFreeText->SetActive(!freeText.empty());
    textFree->SetText(freeText);
    if (IsMaxLuckLimit()) {
        questLock.SetActive(true);
        questLock.SetActiveCondition(false);
        questLock.SetActiveHindObj(false);
    }
}

// Quests with a picture are those of bosses.
void StageCellView::SetNameAndPicture() {
    const Http::Quest::QuestBase& quest = *stageButtonData.questData->master;
    const std::string& picture = stageButtonData.questImagePath;
    const bool isBoss = ImageResourceManager::GetLoadedTexture(picture) || Util::Ab::Manager::GetData(picture);
    if (isBoss) {
        ImageResourceManager::LoadFromAB(picture, questImage);
        ImageResourceManager::AddRemoveRequestLoadedIcon(picture);
    } else {
        questImage->SetSprite(nullptr);
        questImage->SetEnabled(false);
    }
    (isBoss ? textBossQuestName : textQuestName)->SetText(quest.quest_name);
    textBossQuestName->gameObject->SetActive(isBoss);
    textQuestName->gameObject->SetActive(!isBoss);
    objBossIcon->SetActive(isBoss);
    objStoryIcon->SetActive(quest.type == Common::QuestData::StoryOnlyType);
}

void StageCellView::SetCost() {
    constexpr int32_t kDiscounted = 1, kDiscountedFirst = 3;
    const Http::Quest::QuestBase& quest = *stageButtonData.questData->master;
    ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(quest.ap_item_id), costIcon);
    costNum->SetText(":" + std::to_string(quest.ap));
    badgeApBonus->SetEnabled(false);
    const auto& info = stageButtonData.questData->individual;
    if (!info || (quest.discount_flg != kDiscounted && quest.discount_flg != kDiscountedFirst)) return;
    const char* badge = nullptr;
    switch (static_cast<Common::QuestData::BADGE_TYPE>(info->badge_type)) {
        case Common::QuestData::BADGE_TYPE::BOTH:
            badge = "Sprites/Badge/spr_badge_solo_multi_0";
            break;
        case Common::QuestData::BADGE_TYPE::SOLO:
            badge = "Sprites/Badge/spr_badge_solo_0";
            break;
        case Common::QuestData::BADGE_TYPE::MULTI:
            badge = "Sprites/Badge/spr_badge_multi_0";
            break;
        default:
            return;
    }
    badgeApBonus->SetSprite(Engine::Resources::LoadSprite(badge));
    badgeApBonus->SetEnabled(true);
}

void StageCellView::SetBackground() {
    const auto& info = stageButtonData.questData->individual;
    const bool isClear = info && info->is_clear;
    bg.bgBrown->SetActive(isClear);
    bg.objClear->SetActive(isClear);
    bg.bgGreen->SetActive(!isClear);
    bg.objNew->SetActive(!isClear);
}

void StageCellView::SetLock() {
    questLock.SetActiveHindObj(false);
    const auto& info = stageButtonData.questData->individual;
    const auto condition = info ? info->release_condition : nullptr;
    const bool isLocked = condition && condition->is_mask;
    questLock.SetActive(isLocked);
    questLock.SetActiveCondition(isLocked);
    if (!isLocked || !condition->condition_info) return;
    const Http::Quest::ConditionInfo& needed = *condition->condition_info;
    const bool needsCards = needed.quest_id == 0;
    questLock.SetActiveHindObj(needsCards);
    questLock.txtCondition->SetText(
        needsCards ? TextTable::GetText("quest_release_condition",
                                        {TextTable::GetText(Util::IvraCommon::GetElementTextKey(static_cast<CardElement>(needed.element))),
                                         needed.rarity, needed.num})
                   : TextTable::GetText("quest_release_condition_stage"));
}

int32_t StageCellView::HasLuck() { return Context::data().GetFullLuckCardNum(); }

int32_t StageCellView::NeedLuck() const { return questData ? questData->master->max_luk_num : 0; }

void StageCellView::OnClickStage() {
    if (!IsMaxLuckLimit()) return onClickStage(stageButtonData);
    SePlayer::Play(Sound::COMMON::DECISION);
    const auto notice = std::make_shared<Dialog::Argument>(
        TextTable::GetText("quest_entry_less_luck_dialog_title"),
        TextTable::GetText("quest_entry_less_luck_dialog_msg", {HasLuck(), NeedLuck()}), Dialog::Closed(),
        Dialog::Size::Medium, false, Dialog::Buttons{Dialog::Button::Cancel()});
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", notice);
}

void StageListView::Setup(std::vector<StageButtonData> stages) {
    ResetStageList();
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
    if (world && !stages.empty()) world->SetTargetArea(stages.front().mapId, stages.front().areaId, {});
}

void StageListView::ResetStageList() {
    for (const auto& cell : stageCellViews) {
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
