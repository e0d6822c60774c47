#include "scenes/common/dialog/Control.h"

#include <algorithm>
#include <array>

#include "data/context/Context.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common::Dialog {

void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void Control::OnFrame() {
    mode_->proc();
    // Also in front of the next scene, if that begins to be prepared now.
    if (isOnTop_ && view_ && !CommonServices::current.isLoadingShown()) view_->Raise();
    // The panel has gone while another overlay lay above it.
    if (isOnTop_ && view_ && view_->IsOut()) OnClosed(view_->buttonClickedIndex);
}

void Control::OnInit() { repository = &Util::Context::data(); }

void Control::OnStart() {
    if (!view_) view_ = View::Create(*model_, [this](int32_t index) { OnClosed(index); });
}

void Control::SetupButtons(bool on) {
    isOnTop_ = on;
    if (!view_) return;
    view_->StandBehind(!on);
    if (on) {
        view_->onClosed = [this](int32_t index) { OnClosed(index); };
        view_->onClickClose = [this] { OnClickClose(); };
        view_->ResumeButtons();
        view_->Darken(true);
        view_->Raise();
    } else {
        view_->onClosed = nullptr;
        view_->onClickClose = nullptr;
        view_->SuspendButtons();
        view_->Darken(false);
        view_->Lower();
    }
}

void Control::OnClickClose() {
    if (view_) view_->Close(-1);
}

void Control::OnClosed(int32_t index) {
    if (!std::exchange(isOnTop_, false)) return;
    buttonClickedIndex = index;
    scene_->OnNextScene("", nullptr);
}

void Control::OnOverrideDestroy() {
    if (const auto closed = model_->closed) closed(buttonClickedIndex);
    DestroyView();
}

void Control::DestroyView() {
    const Engine::Ref<View> view = std::exchange(view_, nullptr);
    if (!view) return;
    view->LeaveCurtain();
    view->gameObject->SetActive(false);  // its routines and animations report to this
    Engine::SceneObject::Destroy(view->gameObject);
}

void Control::CloseAllPopUp(std::vector<std::string> sceneName) {
    using ZLKIT::Scene::Manager;
    if (sceneName.empty()) sceneName = {"Map"};
    for (const char* main : {"Home", "Map", "BringUp", "Guild", "GachaList", "Shop", "Setting"}) {
        sceneName.emplace_back(main);
    }
    while (const Manager::Entry entry = Manager::Peek()) {
        const std::string& covered = entry->scene ? entry->scene->sceneId.name : entry->backID.name;
        if (std::ranges::find(sceneName, covered) != sceneName.end()) return;
        Manager::Pop();
        if (const auto scene = entry->scene; scene && scene->state != ZLKIT::Scene::Base::State::Destroy) {
            scene->OnDestroy();
            scene->stopAllCoroutine();
        }
        entry->transition = nullptr;
    }
}

}  // namespace Ivra::Scenes::Common::Dialog
