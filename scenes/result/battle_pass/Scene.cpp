#include "scenes/result/battle_pass/Scene.h"

#include <algorithm>

#include "api/battlepass/BattlePass.h"
#include "assets/sound/SePlayer.h"
#include "battle/flow/Reply.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/get_item_list/Scene.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/home/battle_pass/daily_bonus/Scene.h"

namespace Ivra::Scenes::Result::BattlePass {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

std::string Points(int32_t points) { return std::to_string(points) + TextTable::GetText("battlepass_point_unit"); }

}  // namespace

// Model

void Model::Initialize(const Argument& argument) {
    onClosed = argument.onClosed;
    info = argument.battlePassInfo;
    event = Context::data().BattlePassRepository().GetBattlePassData(info->BattlePassId());
    ranks = std::make_unique<Common::BattlePass::RankCalculator>(event ? event->Ranks : Common::BattlePass::Ranks());
}

// BonusCell

void BonusCell::Show(const Http::BattlePass::BattlePassBonusResult& result) {
    txtTask->SetText(Home::BattlePass::DailyBonus::TaskOf(*result.bonus));
    txtCount->SetText("×" + std::to_string(result.achieve_count));
    txtPoint->SetText(Points(result.bonus->reward_value));
    incompleteOverlay->SetActive(result.achieve_count == 0);
    upperLimit->SetActive(result.todays_count >= result.bonus->limit);
}

// BattlePassProgressView

void BattlePassProgressView::Setup(const Model& shown) {
    model = &shown;
    const BattlePassResultInfo& info = *model->info;
    rankUpText->gameObject->SetActive(false);
    shownRank = model->RankAt(info.BeforeTotalPoint());
    ShowPoints(info.BeforeTotalPoint());
    ShowRewards();
    isCounting = info.CurrentGetPoint() > 0;
    if (!isCounting) return;
    StartRoutine(Count());
    StartRoutine(PlayGaugeSound());
}

Engine::Routine BattlePassProgressView::Count() {
    constexpr int32_t kSteps = 10, kLongestStep = 300;
    const int32_t target = model->info->CurrentTotalPoint();
    const int32_t step = std::clamp((target - shownPoints) / kSteps, 1, kLongestStep);
    co_await Engine::Seconds{0.5f};
    while (shownPoints < target) {
        ShowPoints(std::min(shownPoints + step, target));
        co_await Engine::Seconds{0.04f};
    }
    isCounting = false;
}

Engine::Routine BattlePassProgressView::PlayGaugeSound() {
    while (isCounting) {
        SePlayer::Play(Sound::SIM::SE_GAGE_UP_LP);
        co_await Engine::Seconds{0.1f};
    }
}

void BattlePassProgressView::SkipProgressAnimation() {
    StopAllRoutines();
    ShowPoints(model->info->CurrentTotalPoint());
    isCounting = false;
}

void BattlePassProgressView::ShowPoints(int32_t points) {
    shownPoints = points;
    const RankPtr rank = model->RankAt(points), next = model->ranks->GetNextRank(points);
    rankText->SetText(rank ? rank->Name() : "-");
    gauge->SetLocalScale({next && !rank ? 0 : model->ranks->GetNextRankProgress(points), 1, 1});
    textNextRequirePoint->SetText(next ? TextTable::GetText("battlepass_next_rank") +
                                             Points(next->GetRankUpNeedPoint(points))
                                       : TextTable::GetText("battlepass_last_rank"));
    if (!rank || (shownRank && rank->RankIndex() == shownRank->RankIndex())) return;
    shownRank = rank;
    rankUpText->gameObject->SetActive(true);
    ShowRewards();
    SePlayer::Play(Sound::SIM::SE_LEVELUP_RESULT);
}

// Of the next ranks, what each begins with.
void BattlePassProgressView::ShowRewards() {
    constexpr size_t kShown = 3;
    for (Engine::Transform* const old : std::vector(rewards->Children())) Engine::SceneObject::Destroy(old->gameObject);
    std::vector<Common::RewardData> next;
    for (int32_t number = shownRank ? shownRank->RankIndex() + 1 : 1; next.size() < kShown; ++number) {
        const RankPtr rank = model->ranks->GetRankByRankId(number);
        if (!rank) break;
        const auto* const reward = model->info->IsPaidUser() && rank->TypicalPaidReward() ? rank->TypicalPaidReward()
                                                                                          : rank->TypicalNormalReward();
        if (reward) next.push_back(*reward);
    }
    Common::DropItemPart::Fill(rewards, next, &Common::DropItemTool::OnClickItem);
}

// View

std::string View::TodayText(const BattlePassResultInfo& info) {
    if (!info.HasUpperLimit()) return TextTable::GetText("battlepass_today_upperlimit_nothing");
    if (info.JustUpperLimit()) return TextTable::GetText("battlepass_accomplished_today_upperlimit");
    return TextTable::GetText("battlepass_today") + info.TodayProgress() + TextTable::GetText("battlepass_point_unit");
}

void View::Setup(const Model& model) {
    Setup(TextTable::GetText("battlepass_result_title"), "", {}, Dialog::Size::Default, {});
    const BattlePassResultInfo& info = *model.info;
    currentGetPoint->SetText("+" + std::to_string(info.CurrentGetPoint()) + "pt");
    todayPointLimit->SetText(TodayText(info));
    makeWordCount->SetText(TextTable::GetText("battlepass_result_words") + Points(info.WordCount()));
    if (info.IsWordCountLimit()) makeWordCount->SetColor({0.886f, 0.341f, 0.298f, 1});
    questDifficultyRate->SetText(TextTable::GetText("battlepass_result_rate") +
                                 Engine::Format("×{0:0.##}", {info.BaseRate()}));
    const std::string logo = model.event ? model.event->ResultBanner : "";
    logoImage->gameObject->SetActive(!logo.empty());
    if (!logo.empty()) Util::ImageResourceManager::LoadFromAB(logo, logoImage);
    for (const auto& result : info.Bonuses()) {
        if (result && result->bonus) bonusCell.Instantiate(bonuses)->Show(*result);
    }
    battleProgressView->Setup(model);
    SetupButton(*btnNext, "common_next", onClick);
}

// Control

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateOnce<View>(
        "Prefabs/Result/BattlePass/battle_result_battlepass", [this](View& view) { view.Setup(Own<Model>()); },
        "GetExp");
    OwnView<View>()->onClick = [this] { OnBack(); };
}

void Control::OnBack() {
    if (!view_ || isLeaving_) return;
    BattlePassProgressView& progress = *OwnView<View>()->battleProgressView;
    if (progress.IsNeedAnimation()) return progress.SkipProgressAnimation();
    isLeaving_ = true;
    // Rewards may come late, without a new rank.
    if (!Own<Model>().IsRankUp() && Own<Model>().info->RewardItems().empty()) return OnClickClose();
    StartRoutine(ShowNews());
}

Engine::Routine Control::ShowNews() {
    const Model& model = Own<Model>();
    using ZLKIT::Scene::Manager;
    if (model.IsRankUp()) {
        Battle::Reply hasSeen;
        const auto argument = std::make_shared<RankUp::Argument>();
        argument->rank = model.CurrentRank();
        argument->isMax = model.IsRankMax();
        argument->closed = hasSeen.Callback();
        Manager::AddScene("Result.BattlePass.RankUp", argument);
        co_await hasSeen.Wait();
    }

    std::vector<Common::RewardData> rewards;
    for (const auto& reward : model.info->RewardItems()) rewards.push_back(reward);
    if (!rewards.empty()) {
        Battle::Reply hasClosed;
        const auto closed = [end = hasClosed.Callback()](int32_t) { end(); };
        Manager::AddScene("Common.GetItemList",
                          std::make_shared<Common::GetItemList::Argument>(
                              TextTable::GetText("battlepass_reward_getitem_mes"), rewards, closed));
        co_await hasClosed.Wait();
    }
    // Closing works only on top.
    while (ZLKIT::Scene::Manager::CurrentScene() != std::static_pointer_cast<ZLKIT::Scene::Base>(scene_))
        co_await Engine::NextFrame{};
    co_await Engine::NextFrame{};
    OnClickClose();
}

void Control::OnOverrideDestroy() {
    DestroyView();
    if (const auto closed = Own<Model>().onClosed) closed();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().Initialize(*argument);
}

namespace RankUp {

void View::Setup(const Rank& rank, bool isMax) {
    Setup(TextTable::GetText("battlepass_rankup_title"), "", {}, Dialog::Size::Default, {});
    rankText->SetText(rank.Name());
    specialName->SetText(rank.SpecialName());
    caption->SetText(TextTable::GetText(isMax ? "battlepass_last_rank" : "battlepass_rankup_msg"));
    SetupButton(*btnNext, "common_next", onClickClose);
}

void Control::OnStart() {
    if (view_) return;
    const Model& model = Own<Model>();
    view_ = View::CreateOnce<View>("Prefabs/Result/BattlePass/rank_up",
                                   [&model](View& view) { view.Setup(*model.rank, model.isMax); });
    SePlayer::Play(model.isMax ? Sound::SIM::SE_LUCK_MANPUKU : Sound::SIM::PLAYER_LEVELUP);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.rank = argument->rank;
    model.isMax = argument->isMax;
    model.closed = [closed = argument->closed](int32_t) { closed(); };
}

}  // namespace RankUp
}  // namespace Ivra::Scenes::Result::BattlePass

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::BonusCell)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::BattlePassProgressView)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::View)
VIEW_TEMPLATE("Prefabs/Result/BattlePass/battle_result_battlepass", Ivra::Scenes::Result::BattlePass::View)
REGISTER_SCENE(Ivra::Scenes::Result::BattlePass)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::RankUp::View)
VIEW_TEMPLATE("Prefabs/Result/BattlePass/rank_up", Ivra::Scenes::Result::BattlePass::RankUp::View)
REGISTER_SCENE(Ivra::Scenes::Result::BattlePass::RankUp)
