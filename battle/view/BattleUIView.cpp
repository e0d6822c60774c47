#include "battle/view/BattleUIView.h"

#include <algorithm>

#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/QuestionView.h"
#include "battle/flow/Control.h"
#include "battle/flow/QuestStart.h"
#include "battle/hand/CardView.h"
#include "battle/hand/Word.h"
#include "battle/party/PlayerDeck.h"
#include "battle/party/PlayerHPGaugeView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/GhostOperationMessage.h"
#include "battle/view/PlayerTabLayout.h"
#include "battle/view/common/BadStatusTotalDamageView.h"
#include "data/cards/BattleData.h"
#include "data/cards/BgSetData.h"
#include "data/cards/EquipData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

namespace {

constexpr std::array<Engine::Color, 4> kNameColors = {{{93 / 255.f, 186 / 255.f, 131 / 255.f, 1},
                                                       {71 / 255.f, 180 / 255.f, 228 / 255.f, 1},
                                                       {172 / 255.f, 118 / 255.f, 176 / 255.f, 1},
                                                       {240 / 255.f, 139 / 255.f, 90 / 255.f, 1}}};

}  // namespace

BattleUIView::BattleUIView() = default;
BattleUIView::~BattleUIView() = default;

Routine BattleUIView::SetupAsync() {
    GameManager& game = Game();
    HPGauge = PlayerHPGaugeView::Create(backGroundUI_->playerHpGaugePos, foreGroundUI_->playerHpGaugePos);
    InitEnemyUI();
    HideNoDragView();
    HideQuizQuestion();
    quizResetBtn->gameObject->SetActive(false);
    yourTurnBtn->onClick.AddListener(this, [this] { ActiveYourTurn(false); });
    yourTurnRootGo->SetActive(false);
    ghostOperationMessage = std::make_unique<GhostOperationMessage>(infomationScrollPos);
    questStartGo->gameObject->SetActive(false);
    if (!game.isMultiplay) nowLookingTabNum = 0;
    game.cardManager = gameObject->GetComponentInChildren<CardManager>(true);
    game.battleUIManager = GetComponent<BattleUIManager>();

    const auto bgSet = game.repository->GetBgSetData();
    Engine::TemplateAsset boss;
    if (bgSet && !bgSet->master->boss_effect.empty())
        co_await LoadBanner("battle_boss_start_" + bgSet->master->boss_effect, boss);
    if (!boss) boss = bossStartPrefab;
    if (boss) bossStartGo = boss->Instantiate(bossStartRootGo);
    if (bossStartGo) bossStartGo->SetActive(false);
    EnableTab = true;
}

// On the right stands the card that another player lends, below are the players' tabs.
void BattleUIView::MakeRoomForOthers() {
    constexpr float kScale = 0.78f, kLeft = -62, kUp = 15;
    for (const BattleLayer* layer : {backGroundUI_.Get(), foreGroundUI_.Get()}) {
        Engine::Transform& gauge = *layer->playerHpGaugePos;
        gauge.SetLocalScale({kScale, kScale, 1});
        gauge.SetAnchoredPosition({kLeft, gauge.AnchoredPosition().y + kUp});
    }
}

// The players' tabs.

bool BattleUIView::IsLookingActivePlayerTab() const {
    const Player* active = Party().ActivePlayer();
    return active && active->orderIndex == nowLookingTabNum;
}

void BattleUIView::SetupPlayerInfo() {
    const int32_t players = Party().PlayerNum();
    if (players > 1) MakeRoomForOthers();
    if (players < 1 || players > std::ssize(tabLayoutPrefab) || !tabLayoutPrefab[players - 1]) return;
    playerTabLayout = tabLayoutPrefab[players - 1]->Instantiate<PlayerTabLayout>(tabPos);
    for (int32_t i = 0; i < players; ++i) {
        playerTabLayout->SetButtonAction(i, [this, i] { OnClickPlayerInfo(i, false, false, false); });
        playerTabLayout->EnableThinking(i, false);
    }
    if (players == 1 && !Game().BattleData->IsLive()) playerTabLayout->gameObject->SetActive(false);
}

void BattleUIView::CreatePlayerInfo() {
    for (int32_t i = 0; playerTabLayout && i < Party().PlayerNum(); ++i) {
        const Player& player = *Party().GetPlayer(i);
        playerTabLayout->SetOwnColor(i, GetNameColor(i));
        playerTabLayout->SetNameText(i, player.IsLocalPlayer ? "あなた" : player.Name, player.IsLocalPlayer);
    }
    ActiveYourTurn(false);
}

Engine::Color BattleUIView::GetNameColor(int32_t playerIndex) const {
    const bool isPlayer = playerIndex >= 0 && playerIndex < Party().PlayerNum();
    return isPlayer ? kNameColors[playerIndex] : Engine::Color{1, 1, 1, 1};
}

void BattleUIView::ActiveYourTurn(bool flag) {
    yourTurnRootGo->SetActive(flag);
    ShowMenu(!flag);
}

// It lies above the darkness of what is announced.
void BattleUIView::ShowMenu(bool isShown) { Game().view->foreView->MenuBtnView->gameObject->SetActive(isShown); }

void BattleUIView::SetFrame(bool isActive) {
    activeFrame->SetActive(isActive);
    deactiveFrame->SetActive(!isActive);
}

void BattleUIView::ActivePlayerWindow(bool active) {
    playerWindow->SetActive(true);
    SetFrame(active);
}

void BattleUIView::DeactivePlayerWindow() {
    ActivePlayerWindow(false);
    if (playerTabLayout) playerTabLayout->SetTabSprite(-1, -1);
}

void BattleUIView::UpdatePlayerWindow(int32_t thinkingPlayerId) {
    ActivePlayerWindow(thinkingPlayerId == nowLookingTabNum);
    if (playerTabLayout) playerTabLayout->SetTabSprite(nowThinkingPlayerIndex, nowLookingTabNum);
}

void BattleUIView::UpdateShownHand(const Player& player) {
    for (CardView* card : Game().cardManager->cardViews()) {
        if (card && card->gameObject->IsActive()) card->UpdateBuffVisualAll(player.IsLocalPlayer, false, true);
    }
}

void BattleUIView::SwitchPlayerWindow(int32_t orderIndex) {
    playerWindow->SetActive(true);
    if (orderIndex >= 0) {
        SetFrame(Game().isSoloDeck || orderIndex == nowThinkingPlayerIndex);
        if (playerTabLayout) playerTabLayout->SetTabSprite(nowThinkingPlayerIndex, orderIndex);
        nowLookingTabNum = orderIndex;
    }
    const Player* player = Party().GetPlayer(orderIndex);
    ApplyNoDragRule(player);
    Game().battleUIManager->KanaOption->ActiveOptionRoot(false);
    Game().view->foreView->CloseDetailWindow();
    if (player) UpdateShownHand(*player);
}

void BattleUIView::OnClickPlayerInfo(int32_t index, bool isBattleStart, bool isCheckWord, bool isAutoChange) {
    GameManager& game = Game();
    CardManager& hand = *game.cardManager;
    const bool isTap = !isBattleStart && !isCheckWord && !isAutoChange;
    if (CardManager::CheckRunAwayMoving()) return;
    if (isTap && (!hand.AppearanceAnimeEnd() || !Enemies().EnableChangeTarget || !game.IsInputTerm())) return;
    if (!game.isMultiplay && Party().PlayerNum() == 1) return;
    if ((!isAutoChange && !EnableTab) || index == nowLookingTabNum) return;
    nowLookingTabNum = index;
    Player* player = Party().GetPlayer(index);
    if (!player) return;
    game.battleUIManager->KanaOption->ActiveOptionRoot(false);
    game.view->foreView->CloseDetailWindow();
    const bool isThinking = index == nowThinkingPlayerIndex;
    Control::isGhost = !isThinking || !player->IsLocalPlayerMove;
    if (game.isMultiplay) ShowGhostMessageBoard(index);
    SetFrame(isThinking);
    if (playerTabLayout) playerTabLayout->SetTabSprite(nowThinkingPlayerIndex, index);

    hand.StartActiveCardsRoutine(player);
    hand.AssistCardEnable(!player->Deck().IsAssistUsed() && isThinking);
    ApplyNoDragRule(player);
    if (!isBattleStart) UpdateShownHand(*player);
    game.view->foreView->DeckView->UpdateWindow();

    const auto& energy = Party().EquipEnergy();
    EquipActivateButton->SetEquipItem(player->EquipData);
    const bool canEquip = player->EquipData && isThinking && player->IsLocalPlayerMove &&
                          energy.HasEnoughEnergy(player->EquipData->master->energy) && !energy.HasActivated();
    EquipActivateButton->PlayAnimation(canEquip ? EquipActivateButton::AnimationType::Wait
                                                : EquipActivateButton::AnimationType::Off);
}

void BattleUIView::ActiveThinking(int32_t orderIndex) {
    for (int32_t i = 0; i < Party().PlayerNum(); ++i) {
        if (i == orderIndex) {
            nowThinkingPlayerIndex = orderIndex;
            if (Game().isSoloDeck) SetFrame(true);
            OnClickPlayerInfo(orderIndex, false, false, true);
        }
        if (playerTabLayout) playerTabLayout->EnableThinking(i, i == orderIndex);
    }
}

void BattleUIView::ShowNoDragView() {
    ActiveTabGhostOperationEnable = false;
    noDragView->SetActive(true);
}

void BattleUIView::HideNoDragView() {
    ActiveTabGhostOperationEnable = true;
    noDragView->SetActive(false);
}

void BattleUIView::ApplyNoDragRule(const Player* player) {
    const BattleUIManager* ui = Game().battleUIManager;
    if (Game().isMultiplay && player && player != ui->ActivePlayer) {
        ShowNoDragView();
    } else if (!Game().isMultiplay || player) {
        HideNoDragView();
    }
}

void BattleUIView::ShowGhostMessageBoard(int32_t selectedIndex) { ghostOperationMessage->Show(selectedIndex); }

// Quiz battles.

void BattleUIView::DispQuizResetButton() {
    const auto& battle = *Game().BattleData;
    const bool isShown = battle.IsQuiz() && battle.QuizType == QuizQuestType::Normal && Game().isSoloDeck;
    quizResetBtn->gameObject->SetActive(isShown);
    quizResetBtn->onClick = [this] { OnClickReset(); };
}

void BattleUIView::EnableQuizResetButton(bool enabled) { quizResetBtn->EnableButton(enabled, false, true); }

// Takes all letters back.
void BattleUIView::OnClickReset() {
    Party().orderIndex = 0;
    Control::ActiveCount = 0;
    for (Word* word : Game().Words()) {
        if (word->Attacker()) word->Attacker()->SetCharaData(nullptr);
        word->SetAttacker(nullptr);
    }
    Party().ClearAttacker();
    SlotRow().SetDungeonWord(false);
    EnableQuizResetButton(false);
}

void BattleUIView::ShowQuizQuestion(const std::string& question, const std::string& imagePath) {
    if (questionView) questionView->ShowQuestion(question, imagePath);
}

void BattleUIView::HideQuizQuestion() {
    if (questionView) questionView->HideQuestion();
}

void BattleUIView::DispBadStatusCount(int32_t count, BadStateType badStatusType) {
    if (count > 0)
        Battle::Common::BadStatusTotalDamageView::Create(playerPoisonCountPos, std::to_string(count), badStatusType);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::BattleUIView)
VIEW_TEMPLATE("Prefabs/Battle/view_UI", Ivra::Scenes::Battle::BattleUIView)
