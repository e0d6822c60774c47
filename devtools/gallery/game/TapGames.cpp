#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/AssetPump.h"
#include "devtools/gallery/game/Cast.h"
#include "framework/core/scene/Manager.h"
#include "framework/core/scene/SceneClass.h"
#include "scenes/minigame/tapping/Model.h"

using Ivra::Scenes::MiniGame::Tapping::Argument;
using Ivra::Scenes::MiniGame::Tapping::kMash;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

// What the game lies over, and returns to.
struct Rest final : ZLKIT::Scene::Base {};

void OpenRest() {
    using ZLKIT::Scene::SceneClass;
    const std::string name = "Ivra.Scenes.Rest.Scene";
    if (!SceneClass::Find(name)) SceneClass::Add({name, [] { return std::make_shared<Rest>(); }});
    SceneManager::Initialize("Ivra.Scenes", nullptr);
    SceneManager::BootScene("Rest");
}

}  // namespace

// The longer of the tap games, to which no button of the game leads. There is nobody here to report the count to.
GALLERY_SCENE(MashGame) {
    Gallery::Cast::Load();
    stage.isRestless = true;
    Engine::SceneObject* const machines = stage.Make(R"({ "components": { "ZLKIT.Scene.Manager": {} } })");
    machines->AddComponent<Gallery::AssetPump>();
    OpenRest();
    stage.Step(
        "play",
        [] {
            auto game = std::make_shared<Ivra::Http::Home::MinigameInfo>();
            game->max_count = 999;
            SceneManager::AddScene(kMash.scene, std::make_shared<Argument>(game, kMash.playTime));
        },
        3);
}
