#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/Arguments.h"
#include "scenes/growth/CardPortrait.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Http::Card {
struct CardInfo;
struct EvolveBase;
}  // namespace Ivra::Http::Card

// The overlay "BringUp.Evolve": a card beside what it becomes, the cards that must be there for it, and the item that
// can stand for them. The main tutorial leads here; it leaves the player only the button.
namespace Ivra::Scenes::BringUp::Evolve {

namespace Dialog = Common::Dialog;
using Common::CardData;

class Model : public Dialog::Model {
public:
    CardPtr card;
};

// A card that the evolution asks for, and how lucky it has to be. Nothing is taken from it.
class EvolveMaterial : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> emptyRoot, matRoot;
    Engine::Ref<Engine::Transform> iconPos;
    RECORD(EvolveMaterial, emptyRoot, matRoot, iconPos)

    Common::CharaIconView::Tapped onLongClick;
    std::function<void(const CardPtr& card, int32_t needLuk)> onClick;  // the card that is asked for

    // 0 for a place that nothing is asked for. A luck below 0 is any.
    void SetCard(int32_t baseId, int32_t needLuk);

private:
    Engine::Ref<Common::CharaIconView> iconView;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickEvolve, onClickSelectChara, onClickEvolveChara;
    std::function<void(const CardPtr& card, int32_t needLuk)> onClickMaterial;
    std::function<void(const CardPtr& card)> onLongClickMaterial;

    Engine::Ref<CardPortrait> select, evolve;  // the card as it is, and as it will be
    std::vector<Engine::Ref<EvolveMaterial>> evolveMaterialList;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnEvolve;
    Engine::Ref<Engine::Text> txtCoution;  // why it can't evolve
    Engine::Ref<Engine::Toggle> tglItemUse;
    Engine::Ref<Engine::Image> imgEvolveItem;
    Engine::Ref<Engine::Text> txtItemNum, txtItemUseDesc;
    Engine::Ref<Engine::SceneObject> objItemUseMask, objMaterialMask;
    DERIVED_RECORD(View, Dialog::View, select, evolve, evolveMaterialList, btnEvolve, txtCoution, tglItemUse,
                   imgEvolveItem, txtItemNum, txtItemUseDesc, objItemUseMask, objMaterialMask)

    static View* Create();
    // `ready` comes once both characters are there.
    void SetCharacterView(CardPtr card, const Http::Card::EvolveBase& evolution, std::function<void()> ready);
    void SetMaterial(const Http::Card::EvolveBase& evolution);
    bool GetItemUseToggleIsOn() const { return tglItemUse->IsOn(); }

private:
    void SetItem();
    void OnClickCheck(bool isOn);
    void ShowState();

    CardPtr cardData;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;

private:
    std::shared_ptr<const Http::Card::EvolveBase> Evolution() const;
    void SetupCharacter();
    void StartViewCharacter();
    void OnCompleteCharacterView();
    void OnClickEvolve();
    void RequestEvolve(bool usesItem);
    void CallbackRequestEvolveCard(std::shared_ptr<Http::Card::CardInfo> evolved);
    void OnClickSelectImg();
    void OnClickEvolveImg();
    void OnLongClickIcon(CardPtr card);

    CardPtr targetCard;
    bool isReady_ = false;   // taps count
    bool isAsking_ = false;  // the server has still to answer
    bool hasAskedGuide_ = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::Evolve
