#include "scenes/map/productions/ClearPanels.h"

#include <utility>

#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Map::Story {

using Util::Context;

StoryClearProductionView* StoryClearProductionView::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<StoryClearProductionView>("Prefabs/Map/Story/story_area_clear", nullptr,
                                                                     "Map.Story.StoryClearProduction");
    if (instance) instance->Setup();
    return instance;
}

void StoryClearProductionView::Close() {
    if (instance) Engine::SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

void StoryClearProductionView::Setup() {
    InfoDispObj.clickButton->onClick.Add([this] { OnClickInfo(); });
}

void StoryClearProductionView::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Wait);
    Context::enableQuit = false;
    InfoDispObj.root->SetActive(false);
}

void StoryClearProductionView::OnDestroy() { Context::enableQuit = true; }

void StoryClearProductionView::dispOpenStage(Done close, const std::string& title) {
    InfoDispObj.setParam(title, "clear");
    mode_->set(State::ClearInfo);
    onInfoClose = std::move(close);
}

void StoryClearProductionView::OnClickInfo() {
    const Done closed = std::exchange(onInfoClose, nullptr);
    if (!closed) return;
    Close();
    closed();
}

void StoryClearProductionView::ClearInfo_Init() {
    InfoDispObj.root->SetActive(true);
    backKey.initBackKey();
}

void StoryClearProductionView::ClearInfo_Proc() {
    backKey.procBackKey([this] { OnClickInfo(); });
}

void StoryClearProductionView::ClearInfo_Term() { InfoDispObj.root->SetActive(false); }

}  // namespace Ivra::Scenes::Map::Story

namespace Ivra::Scenes::Map::EventClear {

View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/event_clear", nullptr, "Map.EventClear");
    if (instance) instance->Setup();
    return instance;
}

void View::Close() {
    if (instance) Engine::SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

void View::Setup() {
    InfoDispObj.clickButton->onClick.Add([this] { OnClickInfo(); });
    canvas->sortingLayer = "Menu";
}

void View::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Wait);
}

void View::dispStageClear(const std::string& eventName, Done close, MapElement element) {
    InfoDispObj.setParam(eventName, InfoPanel::OpenTrigger(element));
    mode_->set(State::ClearInfo);
    onInfoClose = std::move(close);
}

void View::OnClickInfo() {
    const Done closed = std::exchange(onInfoClose, nullptr);
    if (!closed) return;
    Close();
    closed();
}

}  // namespace Ivra::Scenes::Map::EventClear

REGISTER_COMPONENT(Ivra::Scenes::Map::Story::StoryClearProductionView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventClear::View)
VIEW_TEMPLATE("Prefabs/Map/Story/story_area_clear", Ivra::Scenes::Map::Story::StoryClearProductionView)
VIEW_TEMPLATE("Prefabs/Map/event_clear", Ivra::Scenes::Map::EventClear::View)
