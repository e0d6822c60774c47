#pragma once

#include <functional>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "framework/core/state/Mode.h"
#include "scenes/shell/word_tree/Growth.h"

namespace Ivra::Http::Map {
struct CollectSilverResponse;
}

// The word tree, on which silver grows while the player is away. It stands on the home screen and on the map with
// roads. A tap picks all of it; then the tree rests until the next one could have grown.
namespace Ivra::Scenes::Map {

// What both have in common.
class SilverTree : public Engine::Component {
public:
    STATES(State, Init, Wait, StartFlower, UpdateFlower, Connect, Tap, DisableInput, End)

    Engine::Ref<Engine::Animator> animator;  // "wait00" to "wait05": how full it is; "tap": it is picked
    Engine::Ref<Engine::Button> btn;
    RECORD(SilverTree, animator, btn)

protected:
    void OnCreate() override;
    void OnEnable() override;
    void OnFrame() override { mode_->proc(); }

    // Asks the server, and has the device tell when the tree is full again. Nothing changes when that fails.
    void RequestSilver();
    virtual void ShowPicked(const Http::Map::CollectSilverResponse& answer) {}
    void SetStage(int32_t stage);
    // Time passes.
    void Grow();

    SilverGrowth growth_;
    SilverRest rest_;
    std::unique_ptr<ZLKIT::Common::Mode> mode_;

private:
    void StartFlower_Init();
    void DisableInput_Init();
    void DisableInput_Proc();

    bool isAsking_ = false;
};

namespace MainMenu {

// On the first page of the home screen.
class BtnSilverIvraView : public SilverTree {
public:
    Engine::Ref<Engine::Text> txtNum;
    Engine::Ref<Engine::SceneObject> objMax;
    DERIVED_RECORD(BtnSilverIvraView, SilverTree, txtNum, objMax)

protected:
    void OnFrame() override;
    void ShowPicked(const Http::Map::CollectSilverResponse& answer) override;
};

}  // namespace MainMenu

namespace TreeBringUp {

// On the map; it is hidden until its first flowers open.
class View : public SilverTree {
public:
    Engine::Ref<Engine::SceneObject> treeRoot;
    Engine::Ref<Engine::Text> tapTxt;
    Engine::OptionalRef<Engine::SceneObject> fireWorksRoot;
    DERIVED_RECORD(View, SilverTree, treeRoot, tapTxt, fireWorksRoot)

    // "1 234", after a blank.
    static std::string PickedText(int32_t count);

protected:
    void OnCreate() override;
    void OnFrame() override;
    void ShowPicked(const Http::Map::CollectSilverResponse& answer) override;
};

}  // namespace TreeBringUp
}  // namespace Ivra::Scenes::Map
