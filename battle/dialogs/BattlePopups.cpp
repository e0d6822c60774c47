#include "battle/dialogs/BattlePopups.h"

#include "data/context/ScreenServices.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/ButtonCommon.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::AfkWarningPopup)
REGISTER_COMPONENT(Ivra::Scenes::Battle::SyncLostPopup)
REGISTER_COMPONENT(Ivra::Scenes::Battle::ContinueThinkingPopup)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_afk_warning", Ivra::Scenes::Battle::AfkWarningPopup)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_sync_lost", Ivra::Scenes::Battle::SyncLostPopup)
VIEW_TEMPLATE("Prefabs/Battle/btl_popup_continueThinking", Ivra::Scenes::Battle::ContinueThinkingPopup)

namespace Ivra::Scenes::Battle {

BattlePopup* BattlePopup::Create(const char* path, Engine::Transform* parent) {
    auto* popup = ZLKIT::GUI::Manager::Create<BattlePopup>(path, parent);
    popup->receiver->onEvent = [popup](int32_t id) {
        if (id != 0) return;
        if (const auto callback = popup->closeEvent) callback();
        Engine::SceneObject::Destroy(popup->gameObject);
    };
    popup->animator->SetTrigger("entry");
    popup->wall->StartAnime();
    return popup;
}

void BattlePopup::Close() {
    animator->SetTrigger("out");
    wall->StartOut();
}

AfkWarningPopup* AfkWarningPopup::Create(Engine::Transform* parent, std::function<void()> closeCallback) {
    auto* popup = static_cast<AfkWarningPopup*>(BattlePopup::Create("Prefabs/Battle/btl_popup_afk_warning", parent));
    if (!popup->closeButton) return popup;
    popup->closeButton->onClick.Add([popup, closeCallback = std::move(closeCallback)] {
        closeCallback();
        popup->BattlePopup::Close();
    });
    return popup;
}

SyncLostPopup* SyncLostPopup::Create(Engine::Transform* parent) {
    auto* popup = static_cast<SyncLostPopup*>(BattlePopup::Create("Prefabs/Battle/btl_popup_sync_lost", parent));
    if (popup->closeButton) popup->closeButton->onClick.Add([popup] { popup->BattlePopup::Close(); });
    return popup;
}

ContinueThinkingPopup* ContinueThinkingPopup::Create(Engine::Transform* parent, std::function<void()> retire) {
    auto* popup =
        static_cast<ContinueThinkingPopup*>(BattlePopup::Create("Prefabs/Battle/btl_popup_continueThinking", parent));
    if (popup->closeButton) popup->StartRoutine(popup->OfferToRetire(std::move(retire)));
    return popup;
}

Engine::Routine ContinueThinkingPopup::OfferToRetire(std::function<void()> retire) {
    auto* const button = closeButton->gameObject->GetComponent<IVKT::Scene::UI::ButtonCommon>();
    button->EnableButton(false);
    co_await Engine::Seconds{20};
    button->EnableButton(true);
    closeButton->onClick.Add([this, retire = std::move(retire)] {
        BattlePopup::Close();
        retire();
    });
}

void ContinueThinkingPopup::Close(bool isHostContinue, std::function<void(int32_t)> callback) {
    using ZLKIT::Text::Manager;
    if (!isHostContinue) {
        closeEvent = [callback = std::move(callback)] {
            Util::ScreenServices::Dialog dialog;
            dialog.title = Manager::GetText("battle_popup_continue_confirm_header");
            dialog.msg = Manager::GetText("battle_popup_continue_owner_retire");
            dialog.buttons = {{Manager::GetText("common_close")}};
            dialog.size = Util::ScreenServices::Dialog::MediumSize;
            dialog.closed = callback;
            Util::ScreenServices::current.openDialog(dialog);
        };
    }
    BattlePopup::Close();
}

}  // namespace Ivra::Scenes::Battle
