#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/object/SceneObject.h"

namespace Gallery {

// A sheet of paper on which one widget or effect shows what it does, step by step. A person opens it with
// `orikotoba-gallery NAME`; tests walk through the steps and look at the picture at the end.
//
//   GALLERY_SCENE(Wall) {
//       auto* wall = stage.Make<IVKT::Scene::UI::Wall>(R"({ "components": { "IVKT.Scene.UI.Wall": {} } })");
//       stage.Step("darken", [wall] { wall->StartAnime(); });
//   }
class Stage {
public:
    using Scene = void (*)(Stage& stage);

    static constexpr float kWidth = 592, kHeight = 880;  // of the sheet, around the origin of what Make makes

    // Builds the scene of this name. Its objects go with the stage.
    explicit Stage(const std::string& sceneName);
    Stage(const Stage&) = delete;
    ~Stage();

    // All scenes, by name.
    static const std::vector<std::string>& Names();
    static bool Add(const std::string& name, Scene scene);

    // For the scenes: makes an object from a template's text, or adds something to do.
    Engine::SceneObject* Make(std::string_view json);
    template <class T>
    T* Make(std::string_view json) {
        return Make(json)->GetComponentInChildren<T>(true);
    }
    // A line of text in the middle of the sheet's width.
    void Caption(const std::string& text, float y);
    // `seconds`: how long it takes until the result can be seen.
    void Step(const std::string& name, std::function<void()> action, float seconds = 0.5f);

    struct Action {
        std::string name;
        std::function<void()> run;
        float seconds;
    };
    const std::vector<Action>& Steps() const { return steps_; }
    // Something in the scene never comes to rest. In all others no mesh may be built again without a reason.
    bool isRestless = false;

    Engine::Transform* Sheet() const { return sheet_; }

private:
    Engine::Ref<Engine::SceneObject> canvas_;
    Engine::Ref<Engine::Transform> sheet_;
    std::vector<Action> steps_;
};

// What every scene may count on: the root of the user interface, icons, colours and a few texts.
void Prepare();

}  // namespace Gallery

#define GALLERY_SCENE(name)                                                                             \
    static void name##Scene(Gallery::Stage& stage);                                                     \
    [[maybe_unused]] static const bool is##name##SceneKnown = Gallery::Stage::Add(#name, &name##Scene); \
    static void name##Scene([[maybe_unused]] Gallery::Stage& stage)
