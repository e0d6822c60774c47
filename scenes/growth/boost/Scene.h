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

// The overlay "BringUp.Target.Koedama": the player feeds his card two kinds of items. Each adds one to its hit points
// or to its attack, up to a limit of the card's form.
namespace Ivra::Scenes::BringUp::Target::Koedama {

namespace Dialog = Common::Dialog;
using Grown = std::function<void(std::shared_ptr<Http::Card::CardInfo> now)>;

struct Argument : Engine::Boxed {
    Argument(CardPtr card, Grown closed) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Grown closed;  // only after a growth
};

class Model : public Dialog::Model {
public:
    CardPtr card;
    Grown callback;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickPowerUp, onClickCancel;

    // Either kind. Its slider holds the boost that the card is to have, not the items that it takes.
    struct Half {
        Engine::Ref<Engine::Text> txtKoedamaNum, txtConsumNum;  // the items: owned, and to be used
        Engine::Ref<Engine::Text> txtLv, txtLvMax, txtLvNbMin, txtLvNbMax;
        Engine::Ref<ParameterGauge> gauge;
        Engine::Ref<Common::CountSlider> slider;
        RECORD(Half, txtKoedamaNum, txtConsumNum, txtLv, txtLvMax, txtLvNbMin, txtLvNbMax, gauge, slider)

        int32_t consume = 0;
    };
    Half hp, atk;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnPowerUp, btnCancel;
    DERIVED_RECORD(View, Dialog::View, hp, atk, btnPowerUp, btnCancel)

    static View* Create(CardPtr card);

private:
    void SetupHalf(Half& half, const CardPtr& card, ParameterGauge::Kind kind);
    void SetData(Half& half, const Common::CardData& card, ParameterGauge::Kind kind);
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

}  // namespace Ivra::Scenes::BringUp::Target::Koedama
