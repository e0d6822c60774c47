#include "devtools/battle/DebugMenuView.h"

#include "api/master/Card.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Battle::DebugMenu {

namespace {

void Bind(Engine::Button& button, const Action& action) {
    button.gameObject->SetActive(static_cast<bool>(action));
    button.onClick.Clear();
    button.onClick.Add([&action] { action(); });
}

void BindPair(Engine::Button& better, Engine::Button& worse, const std::function<void(bool)>& action) {
    better.onClick.Clear();
    better.onClick.Add([&action] { action(true); });
    worse.onClick.Clear();
    worse.onClick.Add([&action] { action(false); });
}

}  // namespace

void WaitCardCellView::Show(const std::shared_ptr<Common::CharaData>& card, int32_t index, bool isNext) {
    Common::CharaIconView::Create(imgIcon)->SetCharaData(card);
    txtName->SetText(card->param->master()->name);
    txtAtk->SetText("ATK " + std::to_string(card->TotalAtk()));
    txtHp->SetText("HP " + std::to_string(card->TotalHp()));
    txtIndex->SetText(std::to_string(index + 1));
    imgBackOn->gameObject->SetActive(isNext);
    imgBackOff->gameObject->SetActive(!isNext);
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Debug/BattleDebugMenu",
        [](View& view) {
            view.Setup("バトルの操作", "", {}, Common::Dialog::Size::Large, {});
            view.onClickClose = [&view] { view.Close(-1); };
            view.closeAction = [&view](int32_t) { Engine::SceneObject::Destroy(view.gameObject); };
        },
        "Battle");
}

void View::Bind() {
    for (size_t tab = 0; tab < tabBtns.size(); ++tab) {
        tabBtns[tab]->onClick.AddListener(this, [this, tab] { OpenTab(tab); });
    }
    const std::pair<Engine::Button*, const Action*> buttons[] = {
        {wordPanel_.btnEnter, &onClickEnter},
        {wordPanel_.btnClear, &onClickClear},
        {dungeonPanel_.btnEnter, &onClickDungeonEnter},
        {dungeonPanel_.btnClear, &onClickDungeonClear},
        {comboPanel_.btnEnter, &onClickComboEnter},
        {comboPanel_.btnClear, &onClickComboClear},
        {killPanel_.btnAnnihilate, &onClickAnnihilate},
        {killPanel_.btnTargetKill, &onClickKill},
        {killPanel_.btnLose, &onClickLose},
        {btnFieldChange_, &onClickFieldChange},
        {btnEquipEnergyCharge, &onClickEquipEnergyCharge},
        {btnDamahgeMax, &onClickDamageMax},
        {btnDamahgeReset, &onClickDamageReset},
        {btnBadStatusChange, &onClickBadStatusChange},
        {btnBadStatusVal, &onClickBadStatusValue},
        {btnOpenWaitCards_, &onClickOpenWaitCards},
    };
    for (const auto& [button, action] : buttons) DebugMenu::Bind(*button, *action);
    BindPair(*btnPlayerAtkBuff, *btnPlayerAtkDebuff, onClickPlayerAtkBuff);
    BindPair(*btnPlayerDefBuff, *btnPlayerDefDebuff, onClickPlayerDefBuff);
    BindPair(*btnEnemyAtkBuff, *btnEnemyAtkDebuff, onClickEnemyAtkBuff);
    BindPair(*btnEnemyDefBuff, *btnEnemyDefDebuff, onClickEnemyDefBuff);
    btnQuizClear->onClick.AddListener(this, [this] {
        if (onClickQuizClear) onClickQuizClear(static_cast<int32_t>(sliderQuizCorrectNum->Value()));
    });
    OpenTab(0);
}

void View::OpenTab(size_t tab) {
    Engine::SceneObject* const roots[] = {generalRoot, playerRoot, enemyRoot};
    for (size_t i = 0; i < std::size(roots); ++i) {
        roots[i]->SetActive(i == tab);
        tabBtns[i]->SetInteractable(i != tab);
    }
}

}  // namespace Ivra::Scenes::Battle::DebugMenu

REGISTER_COMPONENT(Ivra::Scenes::Battle::DebugMenu::WaitCardCellView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::DebugMenu::WaitCardListView)
REGISTER_COMPONENT(Ivra::Scenes::Battle::DebugMenu::View)
