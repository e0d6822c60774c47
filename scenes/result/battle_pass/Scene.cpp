#include "scenes/result/battle_pass/Scene.h"

#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Result::BattlePass {

using TextTable = ZLKIT::Text::Manager;

void Model::Initialize(const Argument& argument) {
    onClosed = argument.onClosed;
    info_ = argument.battlePassInfo;
    event_ = Util::Context::data().BattlePassRepository().GetBattlePassData(info_->BattlePassId());
    ranks_ = std::make_unique<Common::BattlePass::RankCalculator>(event_ ? event_->Ranks : Common::BattlePass::Ranks());
}

void View::Setup(const Model& model) {
    Setup(TextTable::GetText("battlepass_result_title"), "", {}, Dialog::Size::Default, {});
    SetupLogoImage(model);
    ShowUpperLimit(model.ResultInfo());
    currentGetPoint->SetText(std::to_string(model.ResultInfo().CurrentGetPoint()) + "pt");
    breakDownView->ShowBreakDown(model.ResultInfo());
    battleProgressView->Setup(model);
    battleProgressView->StartProgressAnimation();
}

void View::SetupLogoImage(const Model& model) {
    const std::string logo = model.LogoImage();
    logoImage->gameObject->SetActive(!logo.empty());
    if (!logo.empty()) Util::ImageResourceManager::LoadFromAB(logo, logoImage);
}

void View::ShowUpperLimit(const BattlePassResultInfo& info) {
    const bool isJust = info.HasUpperLimit() && info.JustUpperLimit();
    upperLimit.root->SetActive(info.HasUpperLimit());
    upperLimit.upperLimitNothingText->gameObject->SetActive(!info.HasUpperLimit());
    upperLimit.upperLimitNothingText->SetText(TextTable::GetText("battlepass_today_upperlimit_nothing"));
    upperLimit.label->SetText(
        TextTable::GetText(isJust ? "battlepass_accomplished_today_upperlimit" : "battlepass_today"));
    upperLimit.todayPointLimit->gameObject->SetActive(!isJust);
    upperLimit.todayPointLimit->SetText(info.TodayProgress());
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Result/BattlePass/battle_result_battlepass", [this](View& view) { view.Setup(Own<Model>()); },
        "GetExp");
    OwnView<View>()->btnNext->Setup(TextTable::GetText("common_next"), [this] { OnBack(); });
}

void Control::OnBack() {
    if (!view_) return;
    View& view = *OwnView<View>();
    if (isLeaving_) return view.rankSequenceView->OnClick();
    if (view.battleProgressView->IsNeedAnimation()) return view.battleProgressView->SkipProgressAnimation();
    isLeaving_ = true;
    // Rewards may come late, without a new rank.
    if (!Own<Model>().IsRankUp() && Own<Model>().ResultInfo().RewardItems().empty()) return OnClickClose();
    StartRoutine(ShowNews());
}

Engine::Routine Control::ShowNews() {
    co_await OwnView<View>()->rankSequenceView->Open(Own<Model>());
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

}  // namespace Ivra::Scenes::Result::BattlePass

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::View)
VIEW_TEMPLATE("Prefabs/Result/BattlePass/battle_result_battlepass", Ivra::Scenes::Result::BattlePass::View)
REGISTER_SCENE(Ivra::Scenes::Result::BattlePass)
