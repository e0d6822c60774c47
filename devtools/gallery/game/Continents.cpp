#include "api/quest/Quest.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "engine/draw/Camera.h"
#include "scenes/map/continent/MapContinentHolder.h"
#include "scenes/map/continent/View.h"

namespace Map = Ivra::Scenes::Map;
using Ivra::Util::Context;

namespace {

constexpr int32_t kMap = 1101, kFirst = 1101001, kNext = 1101004;

// A player who has cleared three stages.
void GiveStages() {
    Context::data().initQuestProgress();
    Ivra::Scenes::Common::QuestProgress::SetPrefsCloudOpen(true);
    using Ivra::Http::Quest::Area;
    Context::data().UpdateAreaData(Ivra::Util::Records<Area>{std::make_shared<Area>(Area{kMap, 1, 1, 1, 1}),
                                                             std::make_shared<Area>(Area{kMap, 2, 0, 1, 0}),
                                                             std::make_shared<Area>(Area{1000, 1, 1, 1, 1})});
    for (int32_t id = kFirst; id <= kNext; ++id) Gallery::Cast::OpenStage(id, id < kNext);
}

}  // namespace

GALLERY_SCENE(Continents) {
    Gallery::Cast::Load();
    GiveStages();
    // The world lies in the scene itself, where the sheet would cover it.
    stage.Sheet()->Parent()->gameObject->SetActive(false);
    Engine::Template::Parse(R"({ "name": "world camera", "tag": "MainCamera", "position": [0, 0, 0],
        "components": { "Camera": { "isClearing": true, "background": "#3F93C4" } } })",
                            "gallery")
        ->Instantiate();
    Engine::Ref<Map::View> world = Map::View::Create();
    stage.Step("clouds", [world] { world->SetCloudDisp(true); });
    stage.Step("no clouds", [world] { world->SetCloudDisp(false); });
    stage.Step("the next stage", [world] {
        const auto place = world->getBtnQuestPos(kNext);
        world->SetTarget(place.x, place.y, 12, 0.4f);
    });
    stage.Step(
        "its road", [world] { world->setPaintStage(kNext); }, 1.2f);
    stage.Step(
        "the walk", [world] { world->setWalkStage(kNext, [] {}); }, 1);
    stage.isRestless = true;
}
