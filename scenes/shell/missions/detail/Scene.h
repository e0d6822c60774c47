#pragma once

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/shell/missions/MissionCellView.h"

// The scene "Map.Mission.Detail": all missions of a group, one after another, and the way to where the present one can
// be done. The caller leads there.
namespace Ivra::Scenes::Map::Mission::Detail {

namespace Dialog = Common::Dialog;

struct Argument : Engine::Boxed {
    Argument(MissionPtr homework, std::string button_text, Dialog::Closed closed)
        : homework(std::move(homework)), button_text(std::move(button_text)), closed(std::move(closed)) {}

    MissionPtr homework;
    std::string button_text;  // where the mission leads
    Dialog::Closed closed;    // gets a ButtonStatus
};

class Model : public Dialog::Model {
public:
    MissionPtr homework;
    std::string button_text;
};

class View : public Dialog::View {
public:
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> buttonClose, buttonNext;
    Engine::TemplateOf<MissionCellView> cell;
    DERIVED_RECORD(View, Dialog::View, reuseScroll, buttonClose, buttonNext, cell)

    std::function<void()> onClickNext;

    static View* Create(const Model& model);
    void SetupScroll(const std::vector<MissionPtr>& missions);
};

class Control : public Dialog::Control {
public:
    enum class ButtonStatus : int32_t { CLOSE, NEXT };

    void OnStart() override;
    void StartControl() override;
    void OnOverrideDestroy() override;

private:
    void RequestHomeworkGroupList();
    void OnClickNext();

    ButtonStatus buttonStatus = ButtonStatus::CLOSE;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Mission::Detail
