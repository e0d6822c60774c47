#include "scenes/map/productions/StageEvolve.h"

#include <algorithm>
#include <utility>

#include "data/context/Context.h"
#include "data/resources/BundleLoad.h"
#include "data/store/IDataRepository.h"
#include "engine/draw/Renderer.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/map/world/MapAreaManager.h"
#include "scenes/map/world/MapView.h"

namespace Ivra::Scenes::Map::StageEvolve {

using Engine::SceneObject;

View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/Map/stage_evolve", nullptr, "Map.StageEvolve");
    if (instance) instance->Setup();
    return instance;
}

void View::Setup() {
    eventReceiver->onEvent = [this](int32_t id) { OnAnimationEvent(id); };
}

void View::Destroy() {
    if (instance) SceneObject::Destroy(instance->gameObject);
    instance = nullptr;
}

void View::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::None);
}

void View::OnFrame() {
    count -= Engine::Time::Delta();
    mode_->proc();
}

void View::AnimeOpenArea(const Http::Quest::Area& area, Done callback) {
    open_area_data = area;
    onInfoClose = std::move(callback);
    mode_->set(State::LoadAreaObject);
}

void View::AnimeEvolveAreaTitle(Done close, const EvolveParam& param) {
    using TextTable = ZLKIT::Text::Manager;
    txt00->SetText(Util::Context::data().GetMapName(static_cast<int32_t>(param.element)));
    txt01->SetText(TextTable::GetText("quest_clear_area", {std::to_string(param.stageID)}));
    txt02->SetText(TextTable::GetText("quest_clear_area_revive"));
    anim->SetTrigger("open");
    onInfoClose = std::move(close);
}

void View::OnAnimationEvent(int32_t id) {
    constexpr int32_t kTitle = 0, kEnd = 1;
    if (id == kEnd) mode_->set(State::InfoWait);
    if (id != kTitle) return;
    if (const auto callback = onInfoClose) callback();
}

void View::InfoWait_Proc() {
    if (count >= 0) return;
    const Done closed = std::exchange(onInfoClose, nullptr);
    Destroy();
    if (closed) closed();
}

Engine::Routine View::ShowBothLevels() {
    const MapView* const world = MapView::GetInstance();
    const MapAreaManager* const map = world ? world->GetAreaManager(open_area_data.map_id) : nullptr;
    if (const MapAreaView* const area = map ? map->GetAreaView(open_area_data.area_id) : nullptr) {
        Prepare(*SceneObject::Instantiate(*area->gameObject, rootA->transform));
    }
    Http::Quest::Area before = open_area_data;
    before.level = std::max(before.level - 1, 0);
    const Util::Ab::DataPtr data = MapView::GetAreaObjectAbData(before);
    std::vector<Util::Ab::DataPtr> datas{data};
    co_await Util::LoadBundles(std::move(datas), false, {});
    const auto source = Util::Ab::Manager::LoadAsset<Engine::TemplateAsset>(data);
    if (source) Prepare(*source->Instantiate(rootB->transform));
    anim->SetTrigger("flash");
}

// Takes the area out of the map and onto this view.
void View::Prepare(SceneObject& area) const {
    area.transform->SetLocalPosition({});
    area.SetActive(true);
    if (auto* const view = area.GetComponent<MapAreaView>()) view->SetActiveCloud(false);
    for (Engine::Renderer* const part : area.GetComponentsInChildren<Engine::Renderer>(true)) {
        part->sortingLayer = "Menu";
        part->gameObject->layer = gameObject->layer;
    }
}

}  // namespace Ivra::Scenes::Map::StageEvolve

REGISTER_COMPONENT(Ivra::Scenes::Map::StageEvolve::View)
VIEW_TEMPLATE("Prefabs/Map/stage_evolve", Ivra::Scenes::Map::StageEvolve::View)
