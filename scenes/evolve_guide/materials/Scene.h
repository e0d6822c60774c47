#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"

namespace Ivra::Http::Card {
struct EvolveMaterial;
struct EvolveNaviCard;
}  // namespace Ivra::Http::Card
namespace Ivra::Scenes::Common {
class CardData;
}

// The scene "Map.EvolveInfoDialog.Condition": what one card becomes, and whom it needs beside it. From each of these
// the player goes on to what is left to do. An item can stand for all of them.
namespace Ivra::Scenes::Map::EvolveInfoDialog::Condition {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    explicit Argument(std::shared_ptr<Http::Card::EvolveNaviCard> card) : card(std::move(card)) {}

    std::shared_ptr<Http::Card::EvolveNaviCard> card;
};

class Model : public Dialog::Model {
public:
    std::shared_ptr<Http::Card::EvolveNaviCard> card;
};

// One of those who are needed: enough already, or with a button to what is left to do.
class EvolveMaterialView : public Engine::Component {
public:
    Engine::Ref<Engine::Transform> iconPos;
    Engine::Ref<Engine::Text> txtName;
    Engine::Ref<Engine::SceneObject> objGeted;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnChallenge;
    RECORD(EvolveMaterialView, iconPos, txtName, objGeted, btnChallenge)

    void SetMaterial(const Http::Card::EvolveMaterial& material);
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> trsBeforeIconRoot, trsAfterIconRoot, trsMaterialRoot;
    Engine::Ref<Engine::Text> txtBeforeCardName, txtAfterCardName;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBringUp;  // to the card's growth, where the item is used
    Engine::Ref<Engine::Text> objItemCaution;               // this card doesn't take it
    Engine::Ref<Engine::Image> imgEvolveItem;
    Engine::Ref<Engine::Text> txtItemNum;
    Engine::TemplateOf<EvolveMaterialView> cell;
    DERIVED_RECORD(View, Dialog::View, trsBeforeIconRoot, trsAfterIconRoot, trsMaterialRoot, txtBeforeCardName,
                   txtAfterCardName, btnBringUp, objItemCaution, imgEvolveItem, txtItemNum, cell)

    std::function<void()> onClickBringUp;

    static View* Create(const Http::Card::EvolveNaviCard& card);
    void SetMaterials(const std::vector<std::shared_ptr<Http::Card::EvolveMaterial>>& materials);

private:
    void SetEvolveItem(const Common::CardData* card);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void OnClickBringUp();

    bool isAsking_ = false;  // also while the player reads why he was refused
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { Own<Model>().card = argument->card; }
};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Condition
