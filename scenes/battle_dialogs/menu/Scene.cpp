/*
 * Fills the battle menu with the quest's name and element, its missions, its rewards and the items
 * dropped so far. Setup reads all of this from the selected battle once, when OnStart creates the
 * view, so a menu that already stands isn't refreshed. StartControl and StopControl attach and
 * detach the buttons. Closing is left to the callback from the argument, and retiring opens a
 * scene of its own.
 */
#include "scenes/battle_dialogs/menu/Scene.h"

#include <algorithm>
#include <set>

#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "api/master/Item.h"
#include "api/master/Quest.h"
#include "api/quest/QuestInfo.h"
#include "battle/flow/GameManager.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/EnemyData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/battle_dialogs/BattleDialog.h"

namespace Ivra::Scenes::Battle::Menu {

using Util::Context;

namespace {

// Takes the boss, or the first enemy of a wave without one. If there is no wave, no enemy or no
// card data for it, the result falls back to Fire, so the header always has an icon to load.
int32_t ElementOf(const Scenes::Common::WaveData* wave) {
    if (wave) {
        const auto enemy = wave->boss || wave->enemys.empty() ? wave->boss : wave->enemys.front();
        const auto card =
            enemy && enemy->param ? Context::data().GetCardDataByBaseId(enemy->param->master->card_id) : nullptr;
        if (card && card->master()) return card->master()->element;
    }
    return static_cast<int32_t>(CardElement::Fire);
}

// The flag lists may be shorter than the list of missions; an index past the end counts as not
// set.
bool IsSet(const std::vector<int32_t>& flags, size_t index) { return index < flags.size() && flags[index] > 0; }

}  // namespace

void View::Setup() { Setup("", "", {}, Dialog::Size::Large, true, true, {}); }

void View::SetHeaderInfo(const Scenes::Common::QuestData& quest, const Scenes::Common::WaveData* lastWave) {
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetElementIconPath(ElementOf(lastWave)), imgStageElement);
    txtStageName->SetText(quest.master->quest_name);
    txtQuestDesc->SetText(quest.master->quest_desc);
}

void View::SetAchievements(const Missions& missions, const std::vector<int32_t>& clears,
                           const std::vector<int32_t>& cleared) {
    starRoot->SetActive(!missions.empty());
    // A row needs both a mission and an entry in `clears`: with 3 missions and 2 entries, two rows
    // show and the others are hidden.
    const size_t shown = std::min(missions.size(), clears.size());
    for (size_t i = 0; i < achieves.size(); ++i) {
        achieves[i]->gameObject->SetActive(i < shown);
        // A mission counts as done if it was cleared before or in this battle.
        if (i < shown) achieves[i]->Set(missions[i]->master->mission, IsSet(cleared, i) || IsSet(clears, i));
    }
}

void View::SetRewordItems(int64_t packId) {
    std::vector<std::shared_ptr<const Http::Quest::QuestRewardBase>> rewards;  // each thing once
    std::set<int32_t> known;
    for (const auto& entry : Context::data().SeekQuestRewardDataByPackId(packId)) {
        // The first entry for an item id is kept and later ones are passed over: ids 5, 5, 7 give
        // two rows, the first with the number of the first entry.
        if (known.insert(entry->master->item_id).second) rewards.push_back(entry->master);
    }
    for (size_t i = 0; i < RewardNum; ++i) {
        const bool isUsed = i < rewards.size();
        // The text's parent is switched, so that an unused place vanishes as a whole. Rewards
        // beyond RewardNum aren't shown.
        txtItemNum[i]->transform->Parent()->gameObject->SetActive(isUsed);
        if (!isUsed) continue;
        const auto& reward = *rewards[i];
        const Scenes::Common::RewardNameFinder names;
        txtItemName[i]->SetText(names.GetItemName({reward.item_type, reward.item_id, reward.num}));
        txtItemNum[i]->SetText(ZLKIT::Text::Manager::GetText("common_number_kakeru_01", {reward.num}));
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = BattleDialog::Create<View>("Prefabs/Battle/btl_menu_window");
    Setup();
}

void Control::Setup() {
    Scenes::Common::BattleData& battle = *repository->selectedBattleData;
    const Scenes::Common::QuestData& quest = *battle.questData;
    View& view = *OwnView<View>();
    if (view.txtTitle) view.txtTitle->SetText(ZLKIT::Text::Manager::GetText("battle_menu_title"));
    view.SetHeaderInfo(quest, battle.lastWave().get());
    view.SetAchievements(battle.MissionDatas(), battle.missionClear,
                         quest.individual ? quest.individual->mission_clear : std::vector<int32_t>());
    view.SetRewordItems(quest.master->mission_clear_reward_id);
    DropItems::Show(View::GetDropItems(), *view.scroll, *view.noItemObj);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->btnClose->onClick = [this] { OnClickClose(); };
    // A plain function that needs no Control, unlike the handler above, which captures this one.
    OwnView<View>()->btnRetire->onClick = &OnClickRetire;
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    // Without handlers the buttons do nothing until StartControl sets them again.
    OwnView<View>()->btnClose->onClick = nullptr;
    OwnView<View>()->btnRetire->onClick = nullptr;
}

// The battle closes its menu itself.
void Control::OnClickClose() {
    if (const auto closed = model_->closed) closed(0);
}

void Control::OnClickRetire() {
    // Once the battle is won, there is nothing left to retire from.
    if (!GameManager::Instance()->IsWin) ZLKIT::Scene::Manager::AddScene("Battle.Retire");
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Battle::Menu

REGISTER_COMPONENT(Ivra::Scenes::Common::AchievePart)
REGISTER_COMPONENT(Ivra::Scenes::Battle::Menu::View)
VIEW_TEMPLATE("Prefabs/Battle/btl_menu_window", Ivra::Scenes::Battle::Menu::View)
REGISTER_SCENE(Ivra::Scenes::Battle::Menu)
