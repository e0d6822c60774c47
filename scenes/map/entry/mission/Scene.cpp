/*
 * Fills a dialog with a quest's missions and the rewards for clearing them all. Control::OnStart
 * makes the view once, then Setup takes the quest from the model and hands it to SetMissionInfo,
 * and its grouped rewards to SetDropItems. That order matters: SetMissionInfo works out
 * isMissionClear, which SetDropItems reads to choose a badge.
 */
#include "scenes/map/entry/mission/Scene.h"

#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"

namespace Ivra::Scenes::Map::Quest::Entry::Mission {

using Util::Context;

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/UI/starting_getstar", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Common::Dialog::View::Setup("", "", nullptr, Common::Dialog::Size::Large, Common::Dialog::Buttons());
    SetupButton(*btnClose, "common_close", onClickClose);
}

void View::SetMissionInfo(const Common::QuestData& quest) {
    txtQuestTitle->SetText(ZLKIT::Text::Manager::GetText("quest_entry_mission_title", {quest.master->quest_name}));
    const auto missions = Context::data().GetMissionDataByQuestId(quest.master->quest_id);
    // The view has exactly three rows, so with another count only the title is set, and
    // isMissionClear keeps its initial false, which hides both badges.
    if (missions.size() != MissionNum) return;
    size_t cleared = 0;
    for (size_t i = 0; i < MissionNum; ++i) {
        // A quest without an individual record, a list that is too short or a value of 0 counts as
        // not cleared: with {1, 0} only the first row lights its stars and cleared ends at 1.
        const bool isCleared =
            quest.individual && i < quest.individual->mission_clear.size() && quest.individual->mission_clear[i] > 0;
        cleared += isCleared;
        for (const auto* stars : {&imgTitleOnStars, &imgMsgOnStars}) (*stars)[i]->gameObject->SetActive(isCleared);
        for (const auto* stars : {&imgTitleOffStars, &imgMsgOffStars}) (*stars)[i]->gameObject->SetActive(!isCleared);
        txtMsges[i]->SetText(missions[i]->master->mission);
    }
    isMissionClear = cleared == MissionNum;
}

void View::SetDropItems(const Rewards& rewards) {
    const bool isSingle = rewards.size() < 2;
    for (size_t i = 0; i < rewards.size(); ++i) {
        // Rewards beyond the last position in posTrans are left out. A lone reward skips this test
        // because it stands at onePosTran.
        if (!isSingle && i >= posTrans.size()) break;
        Common::DropItemPart::Place("Prefabs/Result/get_star_item", *rewards[i], isSingle ? onePosTran : posTrans[i]);
    }
    // An empty list also counts as single, hence the extra test that hides the badge when there is
    // nothing to earn.
    imgBadgeByOne->gameObject->SetActive(isMissionClear && isSingle && !rewards.empty());
    imgBadgeByTwo->gameObject->SetActive(isMissionClear && !isSingle);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    const auto quest = Own<Model>().Get("quest").As<std::shared_ptr<Common::QuestData>>();
    if (!quest || !*quest) return;
    OwnView<View>()->SetMissionInfo(**quest);
    OwnView<View>()->SetDropItems(Common::DropItemPart::RewardGrouping(
        repository->SeekQuestRewardDataByPackId((*quest)->master->mission_clear_reward_id)));
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Common::GenericArgument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().Initialize(argument->param);
}

}  // namespace Ivra::Scenes::Map::Quest::Entry::Mission

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Entry::Mission::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/starting_getstar", Ivra::Scenes::Map::Quest::Entry::Mission::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Entry::Mission)
