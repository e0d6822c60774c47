#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/evolve_guide/Argument.h"

namespace Ivra::Http {
namespace Card {
struct EvolveMaterialPlace;
struct EvolveMaterialPlaceListResponse;
}  // namespace Card
namespace Event {
struct EventInfo;
}
namespace Exchange {
struct ExchangeShop;
}
}  // namespace Ivra::Http

// The scene "Map.EvolveInfoDialog.Method": where a material can be found now. A tap leads there: to the sortie of a
// quest, to an exchange shop, or to the library that opens a trial once more. See scenes/evolve_guide/Argument.h.
namespace Ivra::Scenes::Map::EvolveInfoDialog::Method {

namespace Dialog = Common::Dialog;
using PlacePtr = std::shared_ptr<Http::Card::EvolveMaterialPlace>;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Common::CardData> card;
    int32_t needLuk = 0;
};

// A place, and what its shop takes.
class EvolveMethodView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btnExecute;
    Engine::Ref<Engine::SceneObject> objTextExecute;  // not for a place that is closed
    Engine::Ref<Engine::Text> txtTitle, txtContents;
    Engine::Ref<Engine::Image> imgIcon;
    RECORD(EvolveMethodView, btnExecute, objTextExecute, txtTitle, txtContents, imgIcon)

    void SetMaterialPlace(const Http::Card::EvolveMaterialPlace& place, std::function<void()> clicked);
    // No place, but the player's own card, which has to evolve to the one that is asked for.
    void SetEarlierForm(const std::shared_ptr<Common::CardData>& card);

private:
    void SetupEvolveMaterialPlaceTypeQuest(int32_t questId);
    void SetupEvolveMaterialPlaceTypeExchange(const Http::Exchange::ExchangeShop& shop);
    void SetupMask();  // there is no way there now
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Transform> iconCharaPos;
    Engine::Ref<Engine::Text> txtName, txtNoList;
    Engine::Ref<Engine::Transform> panel;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    Engine::TemplateOf<EvolveMethodView> cell;
    DERIVED_RECORD(View, Dialog::View, iconCharaPos, txtName, txtNoList, panel, closeBtn, cell)

    std::function<void(const PlacePtr& place)> onClickPlace;

    static View* Create();
    void SetMaterialCardData(const Model& model);
    void SetHowGetMaterialList(const Model& model, const std::vector<PlacePtr>& places);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void OnClickPlace(const PlacePtr& place);
    void OnClickChallenge(int32_t questId);
    void OnClickTrialLibraryCell(int32_t questId);
    std::shared_ptr<Http::Event::EventInfo> TrialOf(int32_t eventId) const;

    std::shared_ptr<Http::Card::EvolveMaterialPlaceListResponse> places_;
    bool isAsking_ = false;  // also while the player reads why he was refused
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Method
