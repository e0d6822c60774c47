#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "data/cards/CharaData.h"
#include "data/cards/HitPoint.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Battle::DebugMenu {

using Action = std::function<void()>;

struct WordPanel {
    Engine::Ref<Engine::InputField> txtWord;
    Engine::Ref<Engine::Button> btnEnter, btnClear;
    RECORD(WordPanel, txtWord, btnEnter, btnClear)
};

struct KillPanel {
    Engine::Ref<Engine::Button> btnTargetKill, btnAnnihilate, btnLose;
    RECORD(KillPanel, btnTargetKill, btnAnnihilate, btnLose)
};

// The party's hit points, and the chance of critical blows that is added to its cards'.
struct PlayerPanel {
    Engine::Ref<Engine::Text> hpText;
    Engine::Ref<Engine::Slider> hpSlider;
    Engine::Ref<Engine::Text> crtText;
    Engine::Ref<Engine::Slider> crtSlider;
    RECORD(PlayerPanel, hpText, hpSlider, crtText, crtSlider)

    HitPoint hp;
    int32_t crtRate = 0;
};

struct EnemyPanel {
    Engine::Ref<Engine::Text> nameText, hpText;
    Engine::Ref<Engine::Slider> hpSlider;
    RECORD(EnemyPanel, nameText, hpText, hpSlider)

    int32_t index = 0;
    HitPoint hp;
};

// One card's figures.
struct CardPanel {
    Engine::Ref<Engine::Text> txtName, txtHp, txtAtk, txtCrtRate, txtCrtDmg, txtBsName, txtBsRate;
    RECORD(CardPanel, txtName, txtHp, txtAtk, txtCrtRate, txtCrtDmg, txtBsName, txtBsRate)
};

class WaitCardCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> imgIcon;  // where the card's icon stands
    Engine::Ref<Engine::Text> txtName, txtAtk, txtHp, txtIndex;
    Engine::Ref<Engine::Image> imgBackOff, imgBackOn;
    Engine::Ref<Engine::Button> btnSelectedCard;
    RECORD(WaitCardCellView, imgIcon, txtName, txtAtk, txtHp, txtIndex, imgBackOff, imgBackOn, btnSelectedCard)

    void Show(const std::shared_ptr<Common::CharaData>& card, int32_t index, bool isNext);
};

// The cards of the draw pile, the next one first.
class WaitCardListView : public Engine::Component {
public:
    Engine::TemplateOf<WaitCardCellView> deckCardCell;
    RECORD(WaitCardListView, deckCardCell)
};

// The panel with its three tabs. What its controls do is in the slots, which Control fills.
class View : public Common::Dialog::View {
public:
    std::array<Engine::Ref<Engine::Button>, 3> tabBtns;
    Engine::Ref<Engine::SceneObject> generalRoot, playerRoot, enemyRoot, playerMainDbgRoot;
    Engine::Ref<Engine::Text> timeText;
    Engine::Ref<Engine::Slider> timeSlider;

    WordPanel wordPanel_, dungeonPanel_, comboPanel_;
    Engine::Ref<Engine::Toggle> superHintPanel_, noWordPanel_, noTimelimitPanel_, drowPanel_, assistDrowPanel_,
        invinciblePanel_, enemyInvinciblePanel_, undeadPanel_, counterPanel_, negateEnemyDefPanel_, enemyUndeadPanel_;
    KillPanel killPanel_;

    Engine::Ref<Engine::Button> btnFieldChange_, btnEquipEnergyCharge, btnBombClear;
    Engine::Ref<Engine::Button> btnPlayerAtkBuff, btnPlayerAtkDebuff, btnPlayerDefBuff, btnPlayerDefDebuff;
    Engine::Ref<Engine::Button> btnEnemyAtkBuff, btnEnemyAtkDebuff, btnEnemyDefBuff, btnEnemyDefDebuff;
    Engine::Ref<Engine::Button> btnDamahgeMax, btnDamahgeReset;
    Engine::Ref<Engine::Button> btnBadStatusChange;
    Engine::Ref<Engine::Text> badStatusName;
    Engine::Ref<Engine::InputField> inputFieldBadStatusVal;
    Engine::Ref<Engine::Button> btnBadStatusVal;

    Engine::Ref<Engine::SceneObject> waitCardsRoot;
    Engine::Ref<Engine::Button> btnOpenWaitCards_;
    Engine::Ref<WaitCardListView> waitCardListView;
    Engine::Ref<Engine::ScrollView> scrollRectPlayerView;
    CardPanel cardPanel;

    PlayerPanel player;
    std::array<EnemyPanel, 4> enemies;

    Engine::Ref<Engine::SceneObject> quizRoot;
    Engine::Ref<Engine::Slider> sliderQuizCorrectNum;
    Engine::Ref<Engine::Text> txtQuizSliderValue;
    Engine::Ref<Engine::Button> btnQuizClear;
    Engine::Ref<Engine::Text> txtQuizAnswer;
    Engine::Ref<Engine::Button> btnQuizList;

    DERIVED_RECORD(View, Common::Dialog::View, tabBtns, generalRoot, playerRoot, enemyRoot, playerMainDbgRoot, timeText,
                   timeSlider, wordPanel_, dungeonPanel_, comboPanel_, superHintPanel_, noWordPanel_, noTimelimitPanel_,
                   drowPanel_, assistDrowPanel_, invinciblePanel_, enemyInvinciblePanel_, undeadPanel_, counterPanel_,
                   negateEnemyDefPanel_, enemyUndeadPanel_, killPanel_, btnFieldChange_, btnEquipEnergyCharge,
                   btnBombClear, btnPlayerAtkBuff, btnPlayerAtkDebuff, btnPlayerDefBuff, btnPlayerDefDebuff,
                   btnEnemyAtkBuff, btnEnemyAtkDebuff, btnEnemyDefBuff, btnEnemyDefDebuff, btnDamahgeMax,
                   btnDamahgeReset, btnBadStatusChange, badStatusName, inputFieldBadStatusVal, btnBadStatusVal,
                   waitCardsRoot, btnOpenWaitCards_, waitCardListView, scrollRectPlayerView, cardPanel, player, enemies,
                   quizRoot, sliderQuizCorrectNum, txtQuizSliderValue, btnQuizClear, txtQuizAnswer, btnQuizList)

    Action onClickEnter, onClickClear, onClickDungeonEnter, onClickDungeonClear, onClickComboEnter, onClickComboClear;
    Action onClickAnnihilate, onClickKill, onClickLose, onClickFieldChange, onClickEquipEnergyCharge;
    Action onClickDamageMax, onClickDamageReset, onClickBadStatusChange, onClickBadStatusValue, onClickOpenWaitCards;
    // Better, or worse.
    std::function<void(bool isBuff)> onClickPlayerAtkBuff, onClickPlayerDefBuff, onClickEnemyAtkBuff,
        onClickEnemyDefBuff;
    std::function<void(int32_t correctNum)> onClickQuizClear;

    WordPanel& wordPanel() { return wordPanel_; }
    WordPanel& dungeonPanel() { return dungeonPanel_; }
    WordPanel& comboPanel() { return comboPanel_; }
    KillPanel& killPanel() { return killPanel_; }
    Engine::Toggle* superHintPanel() const { return superHintPanel_; }
    Engine::Toggle* noWordPanel() const { return noWordPanel_; }
    Engine::Toggle* noTimelimitPanel() const { return noTimelimitPanel_; }
    Engine::Toggle* drowPanel() const { return drowPanel_; }
    Engine::Toggle* assistDrowPanel() const { return assistDrowPanel_; }
    Engine::Toggle* invinciblePanel() const { return invinciblePanel_; }
    Engine::Toggle* enemyInvinciblePanel() const { return enemyInvinciblePanel_; }
    Engine::Toggle* undeadPanel() const { return undeadPanel_; }
    Engine::Toggle* counterPanel() const { return counterPanel_; }
    Engine::Toggle* negateEnemyDefPanel() const { return negateEnemyDefPanel_; }
    Engine::Toggle* enemyUndeadPanel() const { return enemyUndeadPanel_; }

    static View* Create();
    // Binds the buttons to the slots, and leaves out those whose slot is empty.
    void Bind();
    void OpenTab(size_t tab);
};

}  // namespace Ivra::Scenes::Battle::DebugMenu
