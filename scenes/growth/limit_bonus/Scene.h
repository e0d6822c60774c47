#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/Arguments.h"
#include "widgets/CountSlider.h"

namespace Ivra::Http::Battle {
struct LimitBonus;
}
namespace Ivra::Scenes::Common {
class LimitBonusData;
}

// The overlay "BringUp.LimitBonusTop": a card buys abilities beyond its own ones, and raises them level by level. It
// pays with the points that it earned by luck, and with items where these fall short. All of it can be given back.
namespace Ivra::Scenes::BringUp::LimitBonusTop {

namespace Dialog = Common::Dialog;
using Bonus = std::shared_ptr<Http::Battle::LimitBonus>;

struct Argument : Engine::Boxed {
    explicit Argument(CardPtr card, Closed closed = {}) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Closed closed;
};

class Model : public Dialog::Model {
public:
    static constexpr int32_t DISPLAY_MAX = 999999;

    CardPtr card;

    // The items that count for this card, each once.
    std::vector<int32_t> LimitBonusItemIds() const;
    int32_t TotalBonusItemNum() const;
    std::string TotalBonusItemNumText() const;
};

// One of the abilities, to be chosen.
class LimitBonusIconView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Engine::Text> lv, maxLv;
    Engine::Ref<Engine::Toggle> toggle;
    RECORD(LimitBonusIconView, icon, lv, maxLv, toggle)

    // Without a bonus the place is empty.
    void SetUp(const Bonus& bonus, bool isReleased, bool isSelect);
};

class View : public Dialog::View {
public:
    std::function<void()> onClickExec, onClickReset, onClickItemList, onClickHelp;

    struct LimitBonusConsume {
        Engine::Ref<Engine::Text> bonusPt, itemPt, usePt;
        RECORD(LimitBonusConsume, bonusPt, itemPt, usePt)
    };
    struct LimitBonusDetail {
        Engine::Ref<Engine::Image> icon;
        Engine::Ref<Engine::Text> name, lv, detailText;
        Engine::Ref<Engine::SceneObject> leftRoot, arrow, rightRoot;  // the level it has, and the chosen one
        Engine::Ref<Engine::Text> nextLv, nextText, nextCost;
        RECORD(LimitBonusDetail, icon, name, lv, detailText, leftRoot, arrow, rightRoot, nextLv, nextText, nextCost)
    };
    Engine::Ref<Engine::Transform> charaIconPos;
    Engine::Ref<Engine::Text> txtCardName;
    std::vector<Engine::Ref<LimitBonusIconView>> bonusList;
    LimitBonusDetail bonusDetail;
    LimitBonusConsume consumePanel;
    Engine::Ref<Common::CountSlider> sliderLv;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonOk, buttonReset, buttonItemList;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> buttonHelp;
    Engine::Ref<Engine::Text> txtCostNum;  // the items that a reset takes
    DERIVED_RECORD(View, Dialog::View, charaIconPos, txtCardName, bonusList, bonusDetail, consumePanel, sliderLv,
                   buttonOk, buttonReset, buttonItemList, buttonHelp, txtCostNum)

    static View* Create(const Model& model);
    // Everything anew, for a card that has changed.
    void SetupWindow();
    // The chosen ability, with the levels that it can have; nothing when the card has none.
    Bonus SelectLbAbility() const;
    std::shared_ptr<Common::LimitBonusData> Levels() const;
    // What it takes to reach the chosen level.
    int32_t Cost() const;

private:
    const std::vector<Bonus>& Bonuses() const;
    bool IsReleased(const Http::Battle::LimitBonus& bonus) const;
    void SelectAbility(size_t index);
    void SetupDetail();
    void SetupConsume();

    const Model* model_ = nullptr;
    size_t selectIndex = 0;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;

private:
    const CardPtr& Card() const { return Own<Model>().card; }
    void OnClickExec();
    void OnClickReset();
    void OnClickItemList();
    void OnClickHelp();
    void ConfirmPopUp(std::string message, std::string action, Dialog::Button::Color color,
                      std::function<void()> confirmed);
    void RequestUpdateLimitBonus(const std::map<int32_t, int32_t>& item2num);
    void RequestResetModeShift();
    void RequestResetLimitBonus();
    // Takes over the card and shows it. False when the answer has none.
    template <class Answer>
    bool TakeOver(const Answer& answer);

    bool isAsking_ = false;  // the server has still to answer
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop
