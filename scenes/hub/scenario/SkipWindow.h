#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "scenes/hub/scenario/engine/Backlog.h"

namespace Ivra::NovelExtension {

namespace Skip {

class SkipWindowView : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Text> _summaryText;
    Engine::Ref<Engine::Button> _closeButton, _cancelButton, _skipButton;
    RECORD(SkipWindowView, _summaryText, _closeButton, _cancelButton, _skipButton)

    Engine::Event<> Skip, Cancel;

    void EnableView(bool isShown) { gameObject->SetActive(isShown); }

protected:
    void OnCreate() override;
};

// Asks whether the rest of a scene may be skipped, and tells what happens in it when its writer has told that.
class SkipWindowManager : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> window;
    Engine::Ref<SkipWindowView> _view, _shortView;  // with the summary, and without
    RECORD(SkipWindowManager, window, _view, _shortView)

    bool IsOpen() const { return window->IsActiveSelf(); }
    void Enable();
    void Disable() { window->SetActive(false); }
    void SetUpSummaryText(const std::string& text);
    // For the next scene.
    void Reset();

protected:
    void OnCreate() override;

private:
    void OnSkip();

    std::string summary;
};

}  // namespace Skip

// What the back key does while a scene plays: it closes what is open, or offers to skip the scene.
class NovelOnBackController : public Engine::Component {
public:
    Engine::Ref<Skip::SkipWindowManager> _skipWindowManager;
    Engine::Ref<Novel::BacklogManager> _backlogManager;
    RECORD(NovelOnBackController, _skipWindowManager, _backlogManager)

    void Back();
};

}  // namespace Ivra::NovelExtension
