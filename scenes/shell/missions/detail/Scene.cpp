#include "scenes/shell/missions/detail/Scene.h"

#include "api/homework/HomeworkCalls.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::Mission::Detail {

using TextTable = ZLKIT::Text::Manager;

View* View::Create(const Model& model) {
    return CreateReady<View>("Prefabs/_Common/UI/mission_window_detail", [&model](View& view) {
        view.Dialog::View::Setup(TextTable::GetText("mission_title"), "", {}, Dialog::Size::Default, false, true, {});
        SetupButton(*view.buttonClose, "common_close", view.onClickClose);
        view.buttonNext->Setup(model.button_text, [&view] {
            if (const auto callback = view.onClickNext) callback();
        });
        view.buttonNext->gameObject->SetActive(IsOffered(model.homework->move_id));
    });
}

void View::SetupScroll(const std::vector<MissionPtr>& missions) {
    reuseScroll->onStartItem = reuseScroll->onUpdateItem = [missions](int index, Engine::SceneObject* object) {
        object->GetComponent<MissionCellView>()->Setup(missions[static_cast<size_t>(index)], true, {});
    };
    reuseScroll->Setup(static_cast<int>(missions.size()), cell, 0);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create(Own<Model>());
    RequestHomeworkGroupList();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickNext = [this] { OnClickNext(); };
}

void Control::RequestHomeworkGroupList() {
    const Http::Homework::HomeworkInfo& mission = *Own<Model>().homework;
    const auto answered = [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
        if (self && self->view_ && answer) self->OwnView<View>()->SetupScroll(answer->homework_list);
    };
    IVKT::Common::Connect::Request(
        Http::Homework::HomeworkGroupListRequest::Create(mission.mission_id, mission.group_id), answered, true);
}

void Control::OnClickNext() {
    OwnView<View>()->onClickNext = nullptr;
    buttonStatus = ButtonStatus::NEXT;
    view_->Close(static_cast<int32_t>(ButtonStatus::NEXT));
}

void Control::OnOverrideDestroy() {
    buttonClickedIndex = static_cast<int32_t>(buttonStatus);
    Dialog::Control::OnOverrideDestroy();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Model& model = Own<Model>();
    model.homework = argument->homework;
    model.button_text = argument->button_text;
    model.closed = argument->closed;
}

}  // namespace Ivra::Scenes::Map::Mission::Detail

REGISTER_COMPONENT(Ivra::Scenes::Map::Mission::Detail::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/mission_window_detail", Ivra::Scenes::Map::Mission::Detail::View)
REGISTER_SCENE(Ivra::Scenes::Map::Mission::Detail)
