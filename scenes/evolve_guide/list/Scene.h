#pragma once

#include <array>
#include <functional>
#include <vector>

#include "engine/ui/Toggle.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/evolve_guide/list/Cells.h"

namespace Ivra::Http::Card {
struct EvolveNaviResponse;
}

// The scene "Map.EvolveInfoDialog": which of the player's cards can evolve, which only have to grow, and which lack
// something. Each page has a filter of its own.
namespace Ivra::Scenes::Map::EvolveInfoDialog {

namespace Dialog = Common::Dialog;
using NaviCards = std::vector<NaviCardPtr>;

class View : public Dialog::View {
public:
    enum TabType : int32_t { STATE_NOT_ENOUGH, STATE_BRING_UP, STATE_ENOUGH, TabNum };

    std::array<Engine::Ref<Engine::Toggle>, TabNum> tabs;
    std::array<Engine::Ref<Engine::SceneObject>, TabNum> badges;  // the first tab has none
    Engine::Ref<Engine::Text> txtNone;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> filterBtn;
    Engine::Ref<Engine::Button> btnHelp;
    Engine::Ref<Engine::SceneObject> imgFilterBtnOn;
    Engine::TemplateOf<EvolveInfoListView> lessCell;
    Engine::TemplateOf<EvolveInfoCellView> readyCell;
    DERIVED_RECORD(View, Dialog::View, tabs, badges, txtNone, reuseScroll, filterBtn, btnHelp, imgFilterBtnOn, lessCell,
                   readyCell)

    std::function<void()> onClickOpenFilterWindow, onTabChanged;
    TabType DialogState = STATE_NOT_ENOUGH;

    static View* Create();
    void SetupBadge(const Http::Card::EvolveNaviResponse& answer);
    void SetUpEvolveCardList(const NaviCards& cards);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void RequestEvolveNavi();
    void ChoosePage();
    void ShowCards();
    void OnClickOpenFilterWindow();

    std::array<NaviCards, View::TabNum> cards_;
    bool isUpdateEvolveData = true;  // they have to be fetched anew
    bool isAsking_ = false;          // also while the player reads why he was refused
    bool hasChosenPage_ = false;     // with the first answer
};

class Scene : public Dialog::Scene {};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog
