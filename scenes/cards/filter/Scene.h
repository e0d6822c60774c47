#pragma once

#include "scenes/cards/FilterConditionTool.h"
#include "scenes/cards/filter/View.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardFilter": which of his cards the player sees. It opens above a list of them, which changes once
// he has decided.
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

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void OnClickFilterBtn(FilterType type);
    void OnClickFilterBtnBasic(FilterType type);
    void OpenSubWindow(FilterType type);
    void OpenInitialWindow(FilterType type);
    void OnClickExecFilter();
    void OnClickResetFilter();
    void OnClickOption();
    void Choose(FilterType type, int64_t choice);

    Choices choices;  // nothing is stored before the player decides
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardFilter
