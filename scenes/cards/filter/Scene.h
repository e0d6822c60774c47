#pragma once

#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Toggle.h"
#include "scenes/cards/CardCollectionView.h"
#include "scenes/cards/FilterConditionTool.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardFilter": which of his cards the player sees. It opens above a list of them, which changes at
// once.
namespace Ivra::Scenes::Common::CardFilter {

struct Argument : Engine::Boxed {
    Argument(FilterConditionTool::Cards check_mark_card_list, Dialog::Closed closed)
        : check_mark_card_list(std::move(check_mark_card_list)), closed(std::move(closed)) {}

    FilterConditionTool::Cards check_mark_card_list;  // in the list below
    Dialog::Closed closed;
};

class Model : public Dialog::Model {
public:
    FilterConditionTool::Cards check_mark_card_list;
};

// A toggle that stands for one choice.
class FilterBtnView : public Engine::Component {
public:
    FilterType filterType = FilterType::FIRE;
    Engine::Ref<Engine::Toggle> toggle;
    Engine::OptionalRef<Engine::Image> icon;
    RECORD(FilterBtnView, filterType, toggle, icon)

    void Init();
};

class View : public Dialog::View {
public:
    std::function<void()> onClickExecFilter, onClickResetFilter, onClickWord;

    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnFilter, btnAllClear, btnWord;
    Engine::Ref<Engine::Text> txtWord;  // the chosen letters
    DERIVED_RECORD(View, Dialog::View, btnFilter, btnAllClear, btnWord, txtWord)

    static View* Create();
    std::vector<FilterBtnView*> GetFilterBtnList() const {
        return gameObject->GetComponentsInChildren<FilterBtnView>(true);
    }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;

private:
    void OnClickExecFilter();
    void OnClickResetFilter();
    void OnClickWord();
    void SelectWords(const std::vector<int32_t>& ids);

    std::vector<int32_t> wordIds;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardFilter
