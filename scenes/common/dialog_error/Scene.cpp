#include "scenes/common/dialog_error/Scene.h"

#include "data/context/Context.h"
#include "data/resources/RoutineHostObj.h"
#include "engine/draw/Camera.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog_error/View.h"

namespace Ivra::Scenes::Common::DialogError {

namespace {

// Nothing of the game need be seen behind a failure.
void ClearScreen(bool isCleared) {
    if (auto* camera = Engine::Camera::Main()) camera->isClearing = isCleared;
}

}  // namespace

void Control::OnStart() {
    ClearScreen(true);
    if (view_) return;
    const Model& model = Own<Model>();
    const bool hasCode = model.resCode != CommonResCode::SUCCESS;
    const std::string code = hasCode ? "(" + ZLKIT::Text::Manager::GetText("error_code", {model.resCode}) + ")" : "";
    view_ = View::Create(model, model.msg + code);
}

void Control::OnEnd() {
    ClearScreen(false);
    const int32_t code = Own<Model>().resCode;
    if (code < 0 && code != CommonResCode::CONNECTION_ERROR) CommonServices::current.closeMenus();
}

void Control::OnOverrideDestroy() { DestroyView(); }

void Control::OnClosed(int32_t index) {
    if (std::exchange(isClosed_, true)) return;
    // The caller has to know even if this Control is destroyed meanwhile.
    Util::RoutineHostObj::GetRoutineHost()->StartRoutine(GoBack(this, model_->closed, index));
}

Engine::Routine Control::GoBack(Engine::Ref<Control> self, Dialog::Closed closed, int32_t index) {
    // Another overlay may have come; only the one on top can go back.
    do {
        co_await Engine::NextFrame{};
    } while (self && !self->isOnTop_);
    if (self) self->Dialog::Control::OnClosed(index);
    if (closed) closed(index);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().Initialize(*argument);
}

}  // namespace Ivra::Scenes::Common::DialogError

REGISTER_SCENE(Ivra::Scenes::Common::DialogError)
