// Buttons and windows around the battle, and what the other members of the room have to say.

#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/dialogs/Arguments.h"
#include "battle/dialogs/BattlePopups.h"
#include "battle/dialogs/StampWindowView.h"
#include "battle/flow/BattleServices.h"
#include "battle/flow/Control.h"
#include "battle/flow/Room.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/view/BattleForeView.h"
#include "battle/view/WaveScenarioFacade.h"
#include "data/cards/BattleData.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "framework/core/scene/Manager.h"

namespace Ivra::Scenes::Battle {

using SceneManager = ZLKIT::Scene::Manager;
using Setting::PrefsManager;

namespace {

bool ShowsStamps() {
    return PrefsManager::GetBool(PrefsManager::OptionPrefs::CHAT_STAMP, PrefsManager::OptionPrefs::DEFAULT_CHAT_STAMP,
                                 true);
}

}  // namespace

void Control::OnBackKey() {
    if (!GameManager::Instance() || Game().IsTutorial) return;
    const bool hasStory = repository->selectedBattleData->startScenario ||
                          (_waveScenarioFacade && _waveScenarioFacade->HasReadableScenario());
    const auto story = hasStory ? BattleServices::current.scenarioExecutor() : nullptr;
    story && story->IsPlaying() ? story->OnBack() : OnClickMenu();
}

void Control::OnClickMenu() {
    GameManager& game = Game();
    if (!isSet_ || game.DisableBackKey || !game.battleUIManager ||
        (game.isMultiplay && !game.battleUIManager->ActivePlayer))
        return;
    game.OpenMenuWindow = game.DisableSkillWindow = game.DisableDeckWindow = true;
    view_->foreView->CloseDetailWindow();
    view_->foreView->DeckView->CloseWindow();
    SceneManager::AddScene(
        "Battle.Menu", std::make_shared<Menu::Argument>([self = Engine::Ref<Control>(this)](int32_t) {
            if (GameManager* battle = GameManager::Instance()) {
                battle->OpenMenuWindow = battle->DisableSkillWindow = battle->DisableDeckWindow = false;
                if (auto* timer = battle->battleUIManager->TimerController.Get()) timer->ResumeTimer();
            }
            // A menu that goes with the whole battle has nothing to go back to.
            const auto& scene = SceneManager::CurrentScene();
            if (scene && scene->sceneId.name == "Battle.Menu") SceneManager::BackScene({});
        }));
}

void Control::OnClickHandsWindow() {
    if (!Game().DisableDeckWindow) view_->foreView->DeckView->ClickButton();
}

void Control::OnClickStampWindow() {
    view_->stampWindowView->OnClickStampWindowBtn(static_cast<int32_t>(CurrentState()));
}

void Control::RpcDisplayStamp(int32_t id, int32_t hostplayerId, bool isGreeting, bool isThanks) {
    if (!ShowsStamps() || !HasParty() || !Room::MaySpeakFor(Party().GetPlayer(hostplayerId))) return;
    Stamp::StampWindowView& stamps = *view_->stampWindowView;
    if (isGreeting)
        stamps.GreetingStamp(hostplayerId);
    else if (isThanks)
        stamps.ThanksStamp(hostplayerId);
    else
        stamps.DisplayStamp(id, hostplayerId);
}

void Control::RpcDisplayStampChangeTarget(int32_t hostplayerId) {
    if (!ShowsStamps() || !HasParty() || !Room::MaySpeakFor(Party().GetPlayer(hostplayerId))) return;
    view_->stampWindowView->DisplayStampChangeTarget(hostplayerId);
}

void Control::RpcContinue(bool isHostContinue) {
    if (!HasParty() || Party().IsAlive() || Game().IsWin || !Room::IsHostSpeaking()) return;
    isContinue = isHostContinue ? IsContinue::Yes : IsContinue::No;
    if (isPopupDisp) GuestContinue(isHostContinue);
}

void Control::GuestContinue(bool isHostContinue) {
    const Engine::Ref<ContinueThinkingPopup> popup = std::exchange(continueThinkingPopup, nullptr);
    isPopupDisp = false;
    if (isHostContinue) {
        if (popup) popup->Close(true, {});
        Game().RestartContinue();
    } else {
        RetireAfter(popup);
    }
}

// The popup tells him, and may go with the battle.
void Control::RetireAfter(const Engine::Ref<ContinueThinkingPopup>& popup) {
    if (!popup) return RequestRetire(true);
    popup->Close(false, [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->RequestRetire(true);
    });
}

void Control::OpenAfkPopup() {
    isAfkPopupOpened = true;
    afkPopup_ = AfkWarningPopup::Create(view_->transform, [this] { isAfkPopupOpened = false; });
    view_->foreView->CloseDetailWindow();
    view_->foreView->DeckView->CloseWindow();
}

void Control::CloseAllWindows() {
    view_->foreView->CloseDetailWindow();
    view_->foreView->DeckView->CloseWindow();
    CloseMenuWindowIfOpened();
}

void Control::CloseMenuWindowIfOpened() {
    const auto& scene = SceneManager::CurrentScene();
    if (!scene) return;
    const std::string name = scene->sceneName();
    if (name == "Ivra.Scenes.Battle.Menu.Scene") {
        SceneManager::BackSceneResultNothing();
    } else if (name == "Ivra.Scenes.Battle.SkillWindow.Scene" || name == "Ivra.Scenes.Battle.Retire.Scene") {
        // They were opened from the menu.
        SceneManager::BackSceneResultNothing();
        SceneManager::BackSceneResultNothing();
    }
}

}  // namespace Ivra::Scenes::Battle
