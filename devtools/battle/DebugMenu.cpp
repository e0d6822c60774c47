#include "devtools/battle/DebugMenu.h"

#include <algorithm>
#include <cmath>

#include "api/master/Card.h"
#include "api/master/Enemy.h"
#include "battle/damage/EquipActivateButton.h"
#include "battle/damage/EquipEnergy.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/enemy/EnemyUI.h"
#include "battle/hand/CardView.h"
#include "battle/party/PlayerDeck.h"
#include "data/cards/BattleData.h"
#include "devtools/battle/QuizChoice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"

namespace Ivra::Scenes::Battle::DebugMenu {

using Common::BuffCategory;
using Engine::Format;

namespace {

constexpr int32_t kBuff = 50, kBuffTurns = 3;

PlayerDeck& Deck() { return Party().LocalPlayer()->Deck(); }

template <class Visit>
void EachHandCard(const Visit& visit) {
    for (const auto& view : Game().cardManager->cardViews()) {
        if (view && view->charaData) visit(*view, *view->charaData);
    }
}

void SetHitPoints(Enemy& enemy, int64_t points) {
    enemy.Hp() = HitPoint(points, enemy.Hp().MaxHp(), enemy.Hp().DebilitationVal);
    if (EnemyUI* const plate = enemy.UI()) {
        plate->SetHPBar(static_cast<float>(points) / static_cast<float>(std::max<int64_t>(1, enemy.Hp().MaxHp())));
    }
}

// Whoever has one hit point left falls at the next blow, as the battle expects it.
void LeaveOne(Enemy* enemy) {
    if (enemy && enemy->IsAlive()) SetHitPoints(*enemy, 1);
}

void BuffHand(BuffCategory category, bool isBuff) {
    EachHandCard([=](CardView& view, Common::CharaData& card) {
        card.buffList.AddBuff(category, isBuff ? kBuff : -kBuff, kBuffTurns);
        view.UpdateBuffVisualAll(true, true, true);
    });
}

void BuffEnemies(BuffCategory category, bool isBuff) {
    for (Enemy* const enemy : Enemies().AliveEnemies())
        enemy->Data()->buffList.AddBuff(category, isBuff ? kBuff : -kBuff, kBuffTurns);
}

void Hide(std::initializer_list<const Engine::Component*> controls) {
    for (const Engine::Component* control : controls) control->gameObject->SetActive(false);
}

}  // namespace

void Open() {
    const GameManager& game = Game();
    if (game.isMultiplay || game.IsTutorial || !game.IsReady())
        return Engine::Log::Fault("This battle can't be changed.");
    View* const view = View::Create();
    if (!view || view->gameObject->GetComponent<Control>()) return;
    auto* const control = view->gameObject->AddComponent<Control>();
    control->view_ = view;
    control->Setup();
}

void Control::Setup() {
    SetupGeneral();
    SetupPlayer();
    SetupEnemies();
    SetupWaitCards();
    Hide({view_->superHintPanel(), view_->noWordPanel(), view_->noTimelimitPanel(), view_->drowPanel(),
          view_->assistDrowPanel(), view_->undeadPanel(), view_->counterPanel(), view_->enemyUndeadPanel(),
          view_->btnBombClear});
    view_->Bind();
}

void Control::SetupGeneral() {
    View& view = *view_;
    scale_ = Engine::Time::Scale();
    view.timeSlider->SetLimits(0.1f, 4);
    view.timeSlider->SetValueSilently(scale_);
    view.timeSlider->onValueChanged.AddListener(this, [](float scale) { Engine::Time::SetScale(scale); });
    // The letters of the hand, from the first card on.
    view.onClickEnter = [&view] {
        const std::u16string letters = Engine::ToUtf16(view.wordPanel().txtWord->GetText());
        EachHandCard([&letters](CardView& card, Common::CharaData& chara) {
            if (card.handIndex < static_cast<int32_t>(letters.size()))
                card.ChangeKana({letters[card.handIndex], chara.KanaElement()});
        });
    };
    view.onClickClear = [] {
        EachHandCard([](CardView& card, Common::CharaData& chara) { card.ChangeKana(chara.DefaultKana); });
    };
    view.onClickDungeonEnter = [&view] { Game().UpdateDungeonWord(view.dungeonPanel().txtWord->GetText()); };
    view.onClickDungeonClear = [] {
        Game().SetDungeon(true);
        Game().UpdateDungeonWord(Game().DungeonWord());
    };
    view.onClickComboEnter = [&view] {
        Party().ComboPlus = Engine::ParseNumber<int32_t>(view.comboPanel().txtWord->GetText()).value_or(0);
    };
    view.onClickComboClear = [] { Party().ComboPlus = 0; };
    view.onClickEquipEnergyCharge = [] {
        Party().EquipEnergy().ChargeEnergy(EquipEnergy::Max);
        UiView().EquipActivateButton->SetEnergy(Party().EquipEnergy().NowEnergy(), true);
    };

    const auto& quiz = Game().BattleData->quizData;
    view.quizRoot->SetActive(quiz != nullptr);
    if (!quiz) return;
    view.txtQuizAnswer->SetText(quiz->CurrentQuizAnswer());
    view.sliderQuizCorrectNum->SetLimits(0, static_cast<float>(quiz->QuizTotalNum));
    view.sliderQuizCorrectNum->onValueChanged.AddListener(
        this, [&view](float count) { view.txtQuizSliderValue->SetText(std::to_string(std::lround(count))); });
    view.btnQuizList->onClick.AddListener(this, &OpenQuizChoice);
    view.onClickQuizClear = [quiz](int32_t correctNum) { quiz->QuizCorrectAnsweredNum = correctNum; };
}

void Control::SetupPlayer() {
    View& view = *view_;
    view.onClickLose = [] { Party().SetHp(1, Party().Hp().DebilitationVal); };
    view.player.hpSlider->onValueChanged.AddListener(this, [](float share) {
        const HitPoint& hp = Party().Hp();
        Party().SetHp(std::max<int64_t>(1, std::llround(share * static_cast<float>(hp.CurrentMaxHp()))),
                      hp.DebilitationVal);
    });
    view.player.crtSlider->SetLimits(0, 100);
    view.player.crtSlider->onValueChanged.AddListener(this, [&view](float rate) {
        view.player.crtRate = static_cast<int32_t>(rate);
        EachHandCard([&view](CardView&, Common::CharaData& card) {
            card.BonusCrtRate[static_cast<size_t>(Common::ParamBonusType::others)] = view.player.crtRate;
        });
    });
    view.onClickPlayerAtkBuff = [](bool isBuff) { BuffHand(BuffCategory::Atk, isBuff); };
    view.onClickPlayerDefBuff = [](bool isBuff) { BuffHand(BuffCategory::Defense, isBuff); };

    const auto showState = [this, &view] {
        view.badStatusName->SetText(Engine::EnumName(static_cast<BadStateType>(badState_)));
    };
    showState();
    view.onClickBadStatusChange = [this, showState] {
        badState_ = badState_ % (static_cast<int32_t>(BadStateType::TypeNum) - 1) + 1;
        showState();
    };
    view.onClickBadStatusValue = [this, &view] {
        const int32_t value = Engine::ParseNumber<int32_t>(view.inputFieldBadStatusVal->GetText()).value_or(0);
        EachHandCard([=, this](CardView& shown, Common::CharaData& card) {
            card.SetBadState(static_cast<BadStateType>(badState_), kBuffTurns, value);
            shown.StateView->AddState(static_cast<BadStateType>(badState_), kBuffTurns);
        });
    };
}

void Control::SetupEnemies() {
    View& view = *view_;
    view.onClickKill = [] { LeaveOne(Enemies().GetTargetEnemy()); };
    view.onClickAnnihilate = [] {
        for (Enemy* const enemy : Enemies().AliveEnemies()) LeaveOne(enemy);
    };
    view.onClickEnemyAtkBuff = [](bool isBuff) { BuffEnemies(BuffCategory::Atk, isBuff); };
    view.onClickEnemyDefBuff = [](bool isBuff) { BuffEnemies(BuffCategory::Defense, isBuff); };
    for (size_t i = 0; i < view.enemies.size(); ++i) {
        EnemyPanel& panel = view.enemies[i];
        panel.index = static_cast<int32_t>(i);
        panel.hpSlider->onValueChanged.AddListener(this, [index = panel.index](float share) {
            Enemy* const enemy = Enemies().GetEnemyByIndex(index);
            if (!enemy || !enemy->IsAlive()) return;
            SetHitPoints(*enemy, std::max<int64_t>(1, std::llround(share * static_cast<float>(enemy->Hp().MaxHp()))));
        });
    }
}

void Control::SetupWaitCards() {
    view_->waitCardsRoot->SetActive(false);
    view_->onClickOpenWaitCards = [this] {
        const bool isOpen = !view_->waitCardsRoot->IsActiveSelf();
        view_->waitCardsRoot->SetActive(isOpen);
        view_->playerMainDbgRoot->SetActive(!isOpen);
        if (isOpen) ShowWaitCards();
    };
}

void Control::ShowWaitCards() {
    Engine::Transform* const list = view_->scrollRectPlayerView->content;
    for (const Engine::Transform* old : list->Children()) Engine::SceneObject::Destroy(old->gameObject);
    const Common::CharaDatas cards = Deck().WaitCards;
    for (size_t i = 0; i < cards.size(); ++i) {
        if (!cards[i]) continue;
        auto* const cell = view_->waitCardListView->deckCardCell.Instantiate(list);
        cell->Show(cards[i], static_cast<int32_t>(i), i == 0);
        cell->btnSelectedCard->onClick.AddListener(this, [this, card = cards[i]] {
            auto& pile = Deck().WaitCards;
            const auto chosen = std::ranges::find(pile, card);
            if (chosen != pile.end()) std::rotate(pile.begin(), chosen, chosen + 1);
            ShowCard(*card);
            ShowWaitCards();
        });
    }
    if (!cards.empty() && cards.front()) ShowCard(*cards.front());
}

void Control::ShowCard(const Common::CharaData& card) {
    const CardPanel& panel = view_->cardPanel;
    const auto state = static_cast<BadStateType>(badState_);
    panel.txtName->SetText(card.param->master()->name);
    panel.txtHp->SetText(Format("HP {0}", {card.TotalHp()}));
    panel.txtAtk->SetText(Format("ATK {0}", {card.TotalAtk()}));
    panel.txtCrtRate->SetText(Format("CRT {0}%", {card.TotalCrtRate()}));
    panel.txtCrtDmg->SetText(Format("×{0}", {card.TotalCrtDmg()}));
    panel.txtBsName->SetText(Engine::EnumName(state));
    panel.txtBsRate->SetText(Format("{0}%", {card.BadStatus.GetAffectRegistValue(state)}));
}

void Control::OnFrame() {
    if (view_->invinciblePanel()->IsOn() && Party().IsAlive() && !Party().Hp().IsMax()) {
        Party().SetHp(Party().Hp().CurrentMaxHp(), Party().Hp().DebilitationVal);
    }
    for (Enemy* const enemy : Enemies().AliveEnemies()) {
        if (view_->enemyInvinciblePanel()->IsOn() && !enemy->Hp().IsMax())
            SetHitPoints(*enemy, enemy->Hp().CurrentMaxHp());
        if (view_->negateEnemyDefPanel()->IsOn())
            enemy->Data()->buffList.ClearBuff(BuffCategory::Defense, Common::BuffType::Buff);
    }
    ShowHitPoints();
}

void Control::ShowHitPoints() {
    const auto share = [](const HitPoint& hp) {
        return static_cast<float>(hp.Hp()) / static_cast<float>(std::max<int64_t>(1, hp.MaxHp()));
    };
    view_->timeText->SetText(Format("はやさ ×{0:F1}", {Engine::Time::Scale()}));
    PlayerPanel& party = view_->player;
    party.hp = Party().Hp();
    party.hpText->SetText(Format("HP {0} / {1}", {party.hp.Hp(), party.hp.MaxHp()}));
    party.hpSlider->SetValueSilently(share(party.hp));
    party.crtText->SetText(Format("CRT +{0}%", {party.crtRate}));
    for (EnemyPanel& panel : view_->enemies) {
        const Enemy* const enemy = Enemies().GetEnemyByIndex(panel.index);
        panel.nameText->gameObject->SetActive(enemy);
        panel.hpText->gameObject->SetActive(enemy);
        panel.hpSlider->gameObject->SetActive(enemy);
        if (!enemy) continue;
        panel.hp = enemy->Hp();
        panel.nameText->SetText(enemy->Name());
        panel.hpText->SetText(Format("{0} / {1}", {panel.hp.Hp(), panel.hp.MaxHp()}));
        panel.hpSlider->SetValueSilently(share(panel.hp));
    }
}

void Control::OnDestroy() { Engine::Time::SetScale(scale_); }

}  // namespace Ivra::Scenes::Battle::DebugMenu
