#include "scenes/result/Result.h"

#include "api/battle/BattleResult.h"
#include "api/master/Quest.h"
#include "api/result/Result.h"
#include "data/cards/BattleData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/result/Connect.h"

namespace Ivra::Scenes::Result {

using TextTable = ZLKIT::Text::Manager;

void RewardView::Show(const Http::Result::RewardItem& reward) {
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetRewardImagePath(reward.item_id, reward.type), icon);
    txtNum->SetText(TextTable::GetText("common_number_kakeru_01", {reward.num}));
}

void View::Show(const Common::BattleData& battle, bool isWin) {
    contents->SetActive(true);
    winRoot->SetActive(isWin);
    loseRoot->SetActive(!isWin);
    txtQuestName->SetText(battle.questData->master->quest_name);
    txtExp->SetText(TextTable::GetText("result_exp", {isWin ? battle.UsrAddExp : 0}));
    txtWords->SetText(
        TextTable::GetText("result_new_words", {isWin ? static_cast<int32_t>(battle.NewWords.size()) : 0}));
    const auto& rank = battle.UserLvUp;
    const bool hasRisen = isWin && rank && rank->after_level > rank->before_level;
    txtRankUp->SetText(hasRisen ? TextTable::GetText("result_rank_up", {rank->after_level}) : "");

    std::vector<std::shared_ptr<Http::Result::RewardItem>> gained;
    if (isWin) {
        gained = battle.items;
        gained.insert(gained.end(), battle.missionItems.begin(), battle.missionItems.end());
    }
    for (size_t i = 0; i < RewardNum; ++i) {
        rewards[i]->gameObject->SetActive(i < gained.size());
        if (i < gained.size()) rewards[i]->Show(*gained[i]);
    }
    txtNoReward->gameObject->SetActive(gained.empty());
}

void Control::OnStart() {
    if (view_) return;
    const auto& store = Util::Context::data();
    if (!store.selectedBattleData || !store.resultBattleData) return Leave();
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Result/result", nullptr, "Result");
    view_->contents->SetActive(false);
    view_->btnBack->onClick = &Leave;
    // The server has heard of a defeat when the battle was given up.
    if (!model_->isWin) return Show();
    Connect::RequestBattleResult([self = Engine::Ref<Control>(this)](const auto&) {
        if (self) self->Show();
    });
}

void Control::Show() { view_->Show(*Util::Context::data().selectedBattleData, model_->isWin); }

void Control::Leave() { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", nullptr, nullptr, {}, true); }

}  // namespace Ivra::Scenes::Result

REGISTER_COMPONENT(Ivra::Scenes::Result::RewardView)
REGISTER_COMPONENT(Ivra::Scenes::Result::View)
VIEW_TEMPLATE("Prefabs/Result/result", Ivra::Scenes::Result::View)
REGISTER_SCENE(Ivra::Scenes::Result)
