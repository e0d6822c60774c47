#include <algorithm>
#include <utility>

#include "api/card/Card.h"
#include "api/card/GrowthCalls.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/growth/Connect.h"
#include "scenes/growth/limit_bonus/Acquired.h"
#include "scenes/growth/limit_bonus/Payment.h"
#include "scenes/growth/limit_bonus/ResetAnim.h"
#include "scenes/growth/limit_bonus/Scene.h"
#include "scenes/settings/Items.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop {

using Dialog::Button;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create(Own<Model>());
    view_ = view;
    view->onClickExec = [this] { OnClickExec(); };
    view->onClickReset = [this] { OnClickReset(); };
    view->onClickItemList = [this] { OnClickItemList(); };
    view->onClickHelp = [this] { OnClickHelp(); };
    Tutorial::TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_LIMITBONUS);
}

void Control::ConfirmPopUp(std::string message, std::string action, Button::Color color,
                           std::function<void()> confirmed) {
    const auto closed = [confirmed = std::move(confirmed)](int32_t button) {
        if (button == 1) confirmed();
    };
    SceneManager::AddScene(
        "Common.Dialog",
        std::make_shared<Dialog::Argument>(
            TextTable::GetText("common_confirm"), std::move(message), closed, Dialog::Size::Medium,
            Dialog::Buttons{{.text = TextTable::GetText("common_stop")}, {.color = color, .text = std::move(action)}}));
}

void Control::OnClickExec() {
    const View& view = *OwnView<View>();
    const Bonus bonus = view.SelectLbAbility();
    if (!bonus || isAsking_) return;
    const Engine::Ref<Control> self = this;
    const int32_t cost = view.Cost(), points = Card()->individual->bonus_pt;
    if (cost > points) {
        SceneManager::AddScene(
            "BringUp.LimitBonusTop.Payment",
            std::make_shared<Payment::Argument>(cost, points, Card()->Family(), [self](const auto& item2num) {
                if (self) self->RequestUpdateLimitBonus(item2num);
            }));
        return;
    }
    const bool isNew = bonus->level < 1;
    const std::string what = TextTable::GetText(isNew ? "bring_up_limit_bonus_get" : "bring_up_limit_bonus_update");
    ConfirmPopUp(TextTable::GetText("bring_up_limitbonus_coution", {cost, what}),
                 TextTable::GetText(isNew ? "bring_up_limit_bonus_ability_get" : "bring_up_limit_bonus_ability_lv_up"),
                 Button::Color::Blue, [self] {
                     if (self) self->RequestUpdateLimitBonus({});
                 });
}

template <class Answer>
bool Control::TakeOver(const Answer& answer) {
    isAsking_ = false;
    if (!answer || !answer->card) return false;
    Card()->TakeOverGrowth(answer->card);
    OwnView<View>()->SetupWindow();
    return true;
}

void Control::RequestUpdateLimitBonus(const std::map<int32_t, int32_t>& item2num) {
    const Bonus bonus = OwnView<View>()->SelectLbAbility();
    if (!bonus || std::exchange(isAsking_, true)) return;
    const auto answered = [self = Engine::Ref<Control>(this), id = bonus->limit_bonus_id](const auto& answer) {
        if (!self || !self->TakeOver(answer)) return;
        const auto& bonuses = answer->card->limit_bonus;
        const auto raised = std::ranges::find(bonuses, id, [](const auto& other) { return other->limit_bonus_id; });
        if (raised == bonuses.end()) return;
        SceneManager::AddScene("BringUp.LimitBonusTop.LvUp", std::make_shared<LvUp::Argument>((*raised)->ability_id));
    };
    Connect::RequestLimitBonusLvUp(Card()->BaseMaster->base_id, bonus->limit_bonus_id,
                                   OwnView<View>()->sliderLv->Value(), item2num, answered);
}

// A card that has bought its second form goes back to the first one before.
void Control::OnClickReset() {
    if (isAsking_) return;
    const auto reset = [self = Engine::Ref<Control>(this)] {
        if (!self) return;
        const bool hasSecondForm = std::ranges::any_of(self->Card()->LimitBonusAbilities(), [](const auto& ability) {
            return ability->isGet && ability->HasType(Common::AbilityType::ModeShift);
        });
        hasSecondForm ? self->RequestResetModeShift() : self->RequestResetLimitBonus();
    };
    ConfirmPopUp(TextTable::GetText("bring_up_limit_bonus_reset_info"),
                 TextTable::GetText("bring_up_limit_bonus_reset"), Button::Color::Red, reset);
}

void Control::RequestResetModeShift() {
    if (std::exchange(isAsking_, true)) return;
    Connect::RequestModeShiftReset(Card()->individual->card_id,
                                   [self = Engine::Ref<Control>(this)](const auto& answer) {
                                       if (!self) return;
                                       self->isAsking_ = false;
                                       if (answer) self->RequestResetLimitBonus();
                                   });
}

void Control::RequestResetLimitBonus() {
    if (std::exchange(isAsking_, true)) return;
    Connect::RequestLimitBonusReset(Card()->BaseMaster->base_id,
                                    [self = Engine::Ref<Control>(this)](const auto& answer) {
                                        if (self && self->TakeOver(answer)) LimitBonusResetAnim::Create(*self->Card());
                                    });
}

void Control::OnClickItemList() {
    SceneManager::AddScene("Setting.ItemList",
                           std::make_shared<Setting::ItemList::Argument>(Own<Model>().LimitBonusItemIds()));
}

void Control::OnClickHelp() { Common::WebViewDialog::OpenHelp("help_limit_bonus"); }

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().card = argument->card;
    Own<Model>().closed = argument->closed;
}

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop
