/*
 * Plays what follows the gauge, one step after another: the rank-up popup, the popup for the
 * highest rank, and the scene with the rewards. Open awaits each of them, so the next begins when
 * the player has closed the last. The model is held by reference and has to live until Open ends.
 */
#include "scenes/result/battle_pass/RankSequence.h"

#include "assets/sound/SePlayer.h"
#include "battle/flow/Reply.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/result/battle_pass/reward_list/Scene.h"

namespace Ivra::Scenes::Result::BattlePass {

// Needs a rank. Ends in the frame in which it finds isClosed_ set.
Engine::Routine RankUpPopup::Open(RankPtr rank) {
    rankText->SetText(rank->Name());
    specialNameRoot->SetActive(rank->HasSpecialName());
    specialName->SetText(rank->SpecialName());
    btnNext->onClick.AddListener(this, [this] { OnClick(); });
    animator->SetTrigger("entry");
    SePlayer::Play(se);
    while (!isClosed_) co_await Engine::NextFrame{};
}

Engine::Routine RankSequenceView::Open(const Model& model) {
    if (model.IsRankUp()) {
        overlay->SetActive(true);
        const std::string background = model.RankUpBackGroundImage();
        backgroundImage->gameObject->SetActive(!background.empty());
        if (!background.empty()) Util::ImageResourceManager::LoadFromAB(background, backgroundImage);
        co_await ShowPopup(rankUpPopup, model.CurrentRank());
        // Inside the rank-up branch, so a player who was already at the highest rank doesn't see
        // it again.
        if (model.IsRankMax()) co_await ShowPopup(rankMaxPopup, model.CurrentRank());
    }
    co_await ShowRewardScene(model);
}

Engine::Routine RankSequenceView::ShowPopup(const Engine::TemplateOf<RankUpPopup>& source, RankPtr rank) {
    // Kept in a member so that OnClick can pass a tap on to the popup that is open.
    popup_ = source.Instantiate(transform);
    co_await popup_->Open(std::move(rank));
    Engine::SceneObject::Destroy(popup_->gameObject);
}

void RankSequenceView::OnClick() {
    if (popup_) popup_->OnClick();
}

// Runs without a new rank too, and adds no scene if there are no rewards.
Engine::Routine RankSequenceView::ShowRewardScene(const Model& model) {
    const auto rewards = model.ResultInfo().RewardItems();
    if (rewards.empty()) co_return;
    Battle::Reply hasClosed;
    const auto argument = std::make_shared<GetRewardItemList::Argument>();
    argument->rewardData = rewards;
    argument->bannerName = model.LogoImage();
    argument->description = ZLKIT::Text::Manager::GetText("battlepass_reward_getitem_mes");
    // The button doesn't matter; closing the scene is what lets the wait below end.
    argument->closed = [end = hasClosed.Callback()](int32_t) { end(); };
    ZLKIT::Scene::Manager::AddScene("Result.BattlePass.GetRewardItemList", argument);
    co_await hasClosed.Wait();
}

}  // namespace Ivra::Scenes::Result::BattlePass

REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::RankUpPopup)
REGISTER_COMPONENT(Ivra::Scenes::Result::BattlePass::RankSequenceView)
