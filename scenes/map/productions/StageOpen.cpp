#include "scenes/map/productions/StageOpen.h"

#include <utility>

#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/BundleLoad.h"
#include "data/store/IDataRepository.h"
#include "engine/assets/Resources.h"
#include "engine/base/Format.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map::StageOpen {

using Engine::SceneObject;
using Util::Context;

namespace {

void LookAtWorld() {
    if (MapView* const world = MapView::GetInstance()) world->ResetTarget();
}

void Call(const View::Done& callback) {
    if (const auto call = callback) call();
}

}  // namespace

View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/stage_open", nullptr, "Map.StageOpen");
    if (instance) instance->Setup();
    return instance;
}

void View::Close() {
    if (instance) SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

void View::Setup() {
    InfoDispObj.clickButton->onClick.Add([this] { OnClickInfo(); });
    AllClearDispObj.clickButton->onClick.Add([this] { OnClickAllClear(); });
}

void View::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Wait);
    Context::enableQuit = false;
    InfoDispObj.root->SetActive(false);
    AllClearDispObj.root->SetActive(false);
}

void View::OnDestroy() { Context::enableQuit = true; }

void View::dispOpenStage(Done close, MapElement element, int32_t) {
    InfoDispObj.setParam(ZLKIT::Text::Manager::GetText("quest_tutorial_stage_open_title"),
                         InfoPanel::OpenTrigger(element));
    mode_->set(State::ClearInfo);
    onInfoClose = std::move(close);
}

void View::dispOpenStage(Done close, const std::string& title) {
    InfoDispObj.setParam(title, "openTree");
    mode_->set(State::ClearInfo);
    onInfoClose = std::move(close);
}

void View::dispTalk(Done close) {
    mode_->set(State::TalkInfo);
    onTalkClose = std::move(close);
}

void View::dispAllClear(Done close, int32_t clearedMapLevel) {
    AllClearDispObj.clearLevel = clearedMapLevel;
    onAllClearClose = std::move(close);
}

void View::dispOpenTree(Done opened) {
    mode_->set(State::TreeOpenLoad);
    onOpenTree = std::move(opened);
}

void View::dispOpenOutTree(Done gone) {
    mode_->set(State::StageOpenWait);
    onOpenOutTree = std::move(gone);
}

void View::dispOpenTreeInfo(Done close) {
    mode_->set(State::TreeOpenInfoLoadWait);
    onAllClearClose = std::move(close);
}

// The callback may name the next state.
void View::Leave(const Done& callback) {
    if (!callback) return;
    mode_->set(State::Wait);
    Call(callback);
}

void View::OnClickAllClear() {
    if (onAllClear) return std::exchange(onAllClear, nullptr)();
    if (onAllClearClose) CloseAndTell(std::exchange(onAllClearClose, nullptr));
}

void View::CloseAndTell(const Done& callback) {
    Close();
    if (callback) callback();
}

void View::ClearInfo_Init() {
    InfoDispObj.root->SetActive(true);
    backKey.initBackKey();
}

void View::ClearInfo_Proc() {
    backKey.procBackKey([this] { OnClickInfo(); });
}

void View::ClearInfo_Term() { InfoDispObj.root->SetActive(false); }

void View::AllClearInfo_Init() {
    AllClearDispObj.root->SetActive(true);
    backKey.initBackKey();
}

void View::AllClearInfo_Proc() {
    backKey.procBackKey([this] { OnClickAllClear(); });
}

void View::AllClearInfo_Term() { AllClearDispObj.root->SetActive(false); }

void View::TreeOpenLoad_Proc() {
    const auto source = Engine::Resources::LoadTemplate("Prefabs/Map/stage_open_tree");
    openTree = source ? source->Instantiate<OpenTree>(transform->Parent()) : nullptr;
    Context::data().GetQuestProgress()->isStartFlower = true;
    mode_->set(State::TreeOpen);
}

void View::TreeOpen_Proc() {
    if (openTree && !openTree->isStay()) return;
    mode_->set(State::Wait);
    Call(onOpenTree);
}

void View::StageOpenWait_Init() {
    if (openTree) openTree->setTriggerOut();
    mode_->set(State::TreeOut);
}

void View::TreeOut_Proc() {
    wait -= Engine::Time::Delta();
    if (wait >= 0) return;
    if (openTree) SceneObject::Destroy(openTree->gameObject);
    CloseAndTell(onOpenOutTree);
}

void View::TreeOpenInfoLoadWait_Init() { LookAtWorld(); }

void View::TreeOpenInfoLoadWait_Proc() {
    wait -= Engine::Time::Delta();
    if (wait < 0) mode_->set(State::TreeOpenInfoLoad);
}

void View::TreeOpenInfoLoad_Init() { StartRoutine(ShowPicture("stage_tips_image_000.png", 0, State::TreeOpenInfo)); }

void View::TreeOpenInfo_Term() {
    constexpr float kPause = 2;
    wait = kPause;
    AllClearInfo_Term();
}

Engine::Routine View::SetupClearImage(int32_t id) {
    constexpr float kPause = 0.7f;
    return ShowPicture(Engine::Format("stage_tips_image_{0:000}.png", {id}), kPause, State::AllClearInfo);
}

Engine::Routine View::ShowPicture(std::string name, float pause, State next) {
    AllClearDispObj.Image->SetEnabled(false);
    const Util::Ab::DataPtr data = Util::Ab::Manager::GetData(name);
    Engine::TextureAsset picture;
    const auto take = [&picture](const Util::Ab::DataPtr& loaded) {
        picture = Util::Ab::Manager::LoadAsset<Engine::TextureAsset>(loaded);
    };
    std::vector<Util::Ab::DataPtr> datas{data};
    co_await Util::LoadBundles(std::move(datas), false, take);
    if (pause > 0) {
        LookAtWorld();
        co_await Engine::Seconds{pause};
    }
    if (!picture) {  // there is nothing to close, so it is closed
        CloseAndTell(std::exchange(onAllClearClose, nullptr));
        co_return;
    }
    AllClearDispObj.setImage(picture);
    AllClearDispObj.Image->SetEnabled(true);
    co_await Engine::NextFrame{};
    mode_->set(next);
}

OpenCloudView* OpenCloudView::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<OpenCloudView>("Prefabs/Map/open_island", nullptr, "Map.StageEvolve");
    if (instance) instance->Setup();
    return instance;
}

void OpenCloudView::Setup() {
    const SceneObject* const eye = SceneObject::Find("Camera_BG");
    if (eye) canvas->camera = eye->GetComponent<Engine::Camera>();
    canvas->sortingLayer = "FgUIF";
    animator->SetTrigger("entry");
    animationEvent->onEvent = [self = instance](int32_t id) {
        if (self) self->OnAnimetionEvent(id);
    };
}

void OpenCloudView::Close() {
    SceneObject::Destroy(gameObject);
    if (instance == this) instance = nullptr;
}

void OpenCloudView::OnAnimetionEvent(int32_t id) const {
    constexpr int32_t kEnd = 0, kLift = 1;
    if (id == kLift) Call(onOpenCloudEvent);
    if (id == kEnd) Call(onCloseEvent);
}

}  // namespace Ivra::Scenes::Map::StageOpen

REGISTER_COMPONENT(Ivra::Scenes::Map::StageOpen::View)
REGISTER_COMPONENT(Ivra::Scenes::Map::StageOpen::OpenCloudView)
VIEW_TEMPLATE("Prefabs/Map/stage_open", Ivra::Scenes::Map::StageOpen::View)
VIEW_TEMPLATE("Prefabs/Map/open_island", Ivra::Scenes::Map::StageOpen::OpenCloudView)
