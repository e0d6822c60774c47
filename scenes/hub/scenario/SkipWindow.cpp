/*
 * Asks the player about skipping a scene and decides what the back key does. The views only report
 * their buttons as Skip or Cancel events; the manager answers them, and skips through the player's
 * executor. The summary chooses between the two views and stays until Reset.
 */
#include "scenes/hub/scenario/SkipWindow.h"

#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/EventSystem.h"
#include "scenes/hub/scenario/NovelWrapper.h"

namespace Ivra::NovelExtension {

namespace Skip {

void SkipWindowView::OnCreate() {
    _skipButton->onClick.AddListener(this, [this] { Skip.Invoke(); });
    for (Engine::Button* const button : {_cancelButton.Get(), _closeButton.Get()})
        button->onClick.AddListener(this, [this] { Cancel.Invoke(); });
}

void SkipWindowManager::OnCreate() {
    for (SkipWindowView* const view : {_view.Get(), _shortView.Get()}) {
        view->Skip.AddListener(this, [this] { OnSkip(); });
        view->Cancel.AddListener(this, [this] { Disable(); });
    }
    Disable();
}

void SkipWindowManager::Enable() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    window->SetActive(true);
    _view->EnableView(!summary.empty());
    _shortView->EnableView(summary.empty());
    if (_view->_summaryText) _view->_summaryText->SetText(summary);
}

void SkipWindowManager::SetUpSummaryText(const std::string& text) {
    // An empty text doesn't wipe a summary that was set before; only Reset does that.
    if (!text.empty()) summary = text;
}

void SkipWindowManager::Reset() {
    summary.clear();
    Disable();
}

void SkipWindowManager::OnSkip() {
    NovelWrapper::BuildExecutor()->SkipScenario();
    Disable();
}

}  // namespace Skip

// The backlog is asked first, so if both are open, one press closes the backlog and the next one
// the skip window.
void NovelOnBackController::Back() {
    if (_backlogManager->IsOpen()) {
        _backlogManager->OnBack();
    } else if (_skipWindowManager->IsOpen()) {
        _skipWindowManager->Disable();
    } else {
        _skipWindowManager->Enable();
    }
    Engine::EventSystem::NoteNewFront();
}

}  // namespace Ivra::NovelExtension

REGISTER_COMPONENT(Ivra::NovelExtension::Skip::SkipWindowView)
REGISTER_COMPONENT(Ivra::NovelExtension::Skip::SkipWindowManager)
REGISTER_COMPONENT(Ivra::NovelExtension::NovelOnBackController)
