/*
 * Builds the popup from one of two prefabs and lets the events of its animations carry it from
 * opening to closing. Create fills in the view, then Setup starts "entry"; event 2 leads to
 * AllowClosing, which unlocks the button after a second. Close then plays "out", and event 0
 * destroys the object and runs the callback.
 */
#include "scenes/common/TutorialPopup.h"

#include <utility>

#include "engine/assets/Template.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

TutorialPopup* TutorialPopup::Create(Engine::Transform* parent, const std::string& title, const std::string& bottomMsg,
                                     Engine::SpriteAsset sprite, std::function<void()> callback,
                                     const std::string& headerMsg, PopupSize size) {
    const char* path = size == PopupSize::Large ? "Prefabs/_Common/Dialog/tutorial_dialog"
                                                : "Prefabs/_Common/Dialog/tutorial_dialog_s";
    auto* popup = ZLKIT::GUI::Manager::Create<TutorialPopup>(path, parent);
    if (!popup) return nullptr;
    instance = popup;
    popup->titleText->SetText(title);
    popup->bottomText->SetText(bottomMsg);
    if (popup->image) popup->image->SetSprite(std::move(sprite));
    if (popup->headerText) popup->headerText->SetText(headerMsg);
    popup->closeEvent = std::move(callback);
    popup->Setup();
    return popup;
}

void TutorialPopup::Setup() {
    tapObj->SetActive(false);
    closeBtn->onClick.AddListener(this, [this] { Close(); });
    wall->onClick = [this] { Close(); };
    // This is also the lock that Close checks. The wall calls Close directly, so a tap there is
    // held back by the same flag.
    closeBtn->SetInteractable(false);
    receiver->onEvent = [this](int32_t param) { OnAnimetionEvent(param); };
    animator->SetTrigger("entry");
    wall->StartAnime();
}

void TutorialPopup::Close() {
    // Locked again right after this, so a second tap during "out" doesn't trigger it twice.
    if (!closeBtn->IsInteractable()) return;
    closeBtn->SetInteractable(false);
    animator->SetTrigger("out");
}

void TutorialPopup::OnAnimetionEvent(int32_t param) {
    if (param == 2) StartRoutine(AllowClosing());
    if (param != 0) return;
    instance = nullptr;
    Engine::SceneObject::Destroy(gameObject);
    // The instance is cleared before this call, so a callback that creates the next popup keeps
    // that one's instance. Emptying closeEvent first lets it run once at most.
    if (const auto callback = std::exchange(closeEvent, nullptr)) callback();
}

Engine::Routine TutorialPopup::AllowClosing() {
    co_await Engine::Seconds{1};
    closeBtn->SetInteractable(true);
    tapObj->SetActive(true);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::TutorialPopup)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/tutorial_dialog", Ivra::Scenes::Common::TutorialPopup)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/tutorial_dialog_s", Ivra::Scenes::Common::TutorialPopup)
