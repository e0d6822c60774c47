#pragma once

#include "battle/dialogs/Arguments.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Quest {
struct QuestBase;
struct QuestInfo;
}  // namespace Ivra::Http::Quest
namespace Ivra::Scenes::Common {
struct ItemData;
}

// The scene "Battle.Continue.Disconnect": the player has lost the others of a shared battle, or was put out for not
// moving. He may go on alone, which costs what entering the quest costs, or give up.
namespace Ivra::Scenes::Battle::Continue::Disconnect {

namespace Dialog = Scenes::Common::Dialog;

class Model : public Dialog::Model {
public:
    std::string reason;
    std::function<void()> execute;

    const Http::Quest::QuestBase& Quest() const;
    // Entering costs stamina, or so many of an item.
    bool IsConsumptionAp() const;
    std::shared_ptr<Scenes::Common::ItemData> ConsumptionItem() const;
    int32_t HasItemCount() const;
    bool IsRetryable() const;  // as far as this client knows: the server decides
};

// The item that it costs, and how many the player has.
class ConsumptionView : public Engine::Component {
public:
    void Show(int32_t itemId, int32_t num);

protected:
    Engine::Ref<Engine::Image> _itemIcon;
    Engine::Ref<Engine::Text> _numberText;

public:
    RECORD(ConsumptionView, _itemIcon, _numberText)
};

// How a discount for players who are new to a quest is announced.
struct Discount {
    bool hasBadge = false;
    bool hasBonusText = false;

    // `player` is nullptr for a quest that he has never entered.
    static Discount Of(int32_t discount_flg, const Http::Quest::QuestInfo* player);
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnChangeAlone, btnRetire;
    Engine::Ref<Engine::Text> txtMessage, txtDiscount;
    Engine::Ref<ConsumptionView> _itemConsumptionRoot;
    Engine::Ref<Engine::Text> _notice;
    Engine::Ref<Engine::SceneObject> objApRoot;
    Engine::Ref<Engine::Text> txtHasAp, txtUseAp;
    Engine::OptionalRef<Engine::Image> stmGauge;
    Engine::Ref<Engine::SceneObject> objDiscountBadge;
    DERIVED_RECORD(View, Dialog::View, btnChangeAlone, btnRetire, txtMessage, txtDiscount, _itemConsumptionRoot,
                   _notice, objApRoot, txtHasAp, txtUseAp, stmGauge, objDiscountBadge)

    using Dialog::View::Setup;
    void Setup();
    void ShowStamina();
    void ShowCost(const Model& model);
    void ShowItemShortage(const Model& model);

private:
    void ShowApCost(const Model& model);
    // The full cost runs down to the player's own.
    Engine::Routine RunDown(int32_t from, int32_t to);
};

class Control : public Dialog::Control {
public:
    STATES(State, None, ReEntry, Retire, Shop)

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnClickClose() override {}

protected:
    void OnCreate() override;

private:
    void None_Proc();
    void ReEntry_Init();
    void Retire_Init();
    void Shop_Init();
    void OnClickChangeAlone();
    void OnClickRetire();
    void OnReEntered();
    void OnRefused(int32_t code, const std::string& message);
    void GoOn();
    void SetState(State state) { mode_->set(state); }

    bool hasGoneOn = false;  // there is nothing left to ask
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Battle::Continue::Disconnect
