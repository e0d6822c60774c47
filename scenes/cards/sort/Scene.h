#pragma once

#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/cards/CardCollectionView.h"
#include "scenes/cards/SortTool.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardSort": what all lists of cards are sorted by. It opens above such a list, which changes at
// once.
namespace Ivra::Scenes::Common::CardSort {

struct Argument : Engine::Boxed {
    Argument(SortTool::Cards check_mark_card_list, Dialog::Closed closed)
        : check_mark_card_list(std::move(check_mark_card_list)), closed(std::move(closed)) {}

    SortTool::Cards check_mark_card_list;  // in the list below
    Dialog::Closed closed;
};

class Model : public Dialog::Model {
public:
    SortTool::Cards check_mark_card_list;
};

// A toggle that stands for something to sort by.
class BtnView : public Engine::Component {
public:
    BUTTON_TYPE button_type = BUTTON_TYPE::NEW;
    Engine::Ref<Engine::Toggle> toggle;
    RECORD(BtnView, button_type, toggle)
};

class View : public Dialog::View {
public:
    std::function<void()> onClickSort;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnSort;
    std::vector<Engine::Ref<BtnView>> btnTypes;  // one of them is on, as of the next two
    Engine::Ref<Engine::Toggle> btnDESC, btnASC;
    DERIVED_RECORD(View, Dialog::View, btnSort, btnTypes, btnDESC, btnASC)

    static View* Create();
    void WritePrefs() const;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void OnClickSort();
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardSort
