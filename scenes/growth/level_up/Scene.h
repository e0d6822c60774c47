#pragma once

#include <functional>
#include <memory>

#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/Arguments.h"
#include "scenes/growth/ParameterGauge.h"
#include "widgets/CountSlider.h"

namespace Ivra::Http::Card {
struct CardInfo;
}

// The overlay "BringUp.Target.PowerUp": the player chooses a level for his card and pays for the experience that it
// takes.
namespace Ivra::Scenes::BringUp::Target::PowerUp {

namespace Dialog = Common::Dialog;
using Grown = std::function<void(std::shared_ptr<Http::Card::CardInfo> now)>;

struct Argument : Engine::Boxed {
    Argument(CardPtr card, Grown closed) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Grown closed;  // only after a growth
};

// What a level costs, counted from the experience that the card has now.
class Price {
public:
    static int32_t Of(const Common::CardData& card, int32_t level);
    // The highest level that so many items pay for; the card's own when they don't pay for any.
    static int32_t HighestLevel(const Common::CardData& card, int32_t items);
};

class Model : public Dialog::Model {
public:
    CardPtr card;
    Grown callback;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickPowerUp, onClickCancel;

    Engine::Ref<Engine::Text> txtWordling, txtConsume;
    Engine::Ref<Engine::Text> txtLv, txtLvMax, txtLvNbMin, txtLvNbMax;
    Engine::Ref<ParameterGauge> hp, atk;
    Engine::Ref<Engine::Text> txtHpAdd, txtAtkAdd;
    Engine::Ref<Common::CountSlider> slider;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnPowerUp, btnCancel;
    DERIVED_RECORD(View, Dialog::View, txtWordling, txtConsume, txtLv, txtLvMax, txtLvNbMin, txtLvNbMax, hp, atk,
                   txtHpAdd, txtAtkAdd, slider, btnPowerUp, btnCancel)

    int32_t consume = 0;

    static View* Create(CardPtr card);
    int32_t Level() const { return slider->Value(); }

private:
    void SetLevelUpGauge(const Common::CardData& card, int32_t level);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;

private:
    void OnClickPowerUp();

    bool isAsking_ = false;  // the server has still to answer
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::Target::PowerUp

// The overlay "BringUp.Target.PowerUpCaution": the player can't pay for a single level.
namespace Ivra::Scenes::BringUp::Target::PowerUpCaution {

namespace Dialog = Common::Dialog;

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::BringUp::Target::PowerUpCaution
