#include "battle/view/BattleHeaderView.h"

#include "api/base/Game.h"
#include "api/result/Result.h"
#include "battle/damage/Surroundings.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Battle {

namespace {

std::string Progress(size_t done, size_t all) { return std::to_string(done) + "/" + std::to_string(all); }

}  // namespace

void BattleHeaderView::Setup() {
    waveText->SetText(Progress(1, Game().BattleData->waveDatas().size()));
    turnText->SetText("1");
    wordlingText->SetText("0");
    treasureText->SetText("0");
    quizProgress->SetActive(Game().BattleData->IsQuiz());
    if (Game().BattleData->IsQuiz()) SetQuizProgress(1);
    fieldButton->txt->SetText(ZLKIT::Text::Manager::GetText("field_ingame_detail_button"));
    fieldButton->gameObject->SetActive(false);
}

void BattleHeaderView::SetQuizProgress(int32_t crnt) {
    quizProgressText->SetText(Progress(crnt, Game().BattleData->quizData->QuizTotalNum));
}

void BattleHeaderView::UpdateWaveCount() {
    waveText->SetText(Progress(Game().CurrentWave, Game().BattleData->waveDatas().size()));
    turnText->SetText("1");
}

void BattleHeaderView::UpdateTurnCount() { turnText->SetText(std::to_string(Game().ElapsedTurn)); }

void BattleHeaderView::SetActiveFieldButton(bool active, std::function<void()> onClick) {
    fieldButton->gameObject->SetActive(active);
    fieldButton->onClick = std::move(onClick);
}

void BattleHeaderView::SetEnableFieldButton(bool enable) {
    if (fieldButton->gameObject->IsActiveSelf()) fieldButton->EnableButton(enable, false, true);
}

BattleHeaderView* BattleHeaderView::Current() {
    const BattleForeView* fore = Game().view->foreView;
    return fore ? fore->BattleHeaderUIView.Get() : nullptr;
}

void BattleHeaderView::UpdateInfo() {
    if (BattleHeaderView* header = Current()) header->CountDrops();
}

void BattleHeaderView::Open() {
    if (BattleHeaderView* header = Current()) header->headerAnimator->SetTrigger("open");
}

void BattleHeaderView::CountDrops() {
    int32_t cards = 0, others = 0;
    for (const auto& drop : Game().dropItems) {
        for (const auto& item : drop->items)
            ++(item->type == Server::Define::Game::PRIZE_TYPE_CHARACTER ? cards : others);
    }
    if (Game().BattleData->IsQuiz()) others += Game().BattleData->quizData->QuizCorrectRewardNum;
    wordlingText->SetText(std::to_string(cards));
    treasureText->SetText(std::to_string(others));
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleHeaderView)
