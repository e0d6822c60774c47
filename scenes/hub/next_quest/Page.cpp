/*
 * Builds a page with the player's data and the first quest, and starts its battle from there.
 * Scene creates the page through Control::OnStart, and StartControl then switches the mode from
 * Wait to EventManager, where the queued events run until the manager reports their end. Back in
 * Wait, the tutorial gets its chance to go on. The play button stores the choice in the shared
 * repository, asks the server for entry, downloads what is missing and changes to the battle.
 */
#include "scenes/hub/next_quest/Page.h"

#include <algorithm>

#include "api/master/Quest.h"
#include "api/user/User.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/store/model/DeckData.h"
#include "data/util/SceneReserver.h"
#include "engine/assets/Resources.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/requests/BattleAssets.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/hub/events/EventManager.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Connection::NextQuest {

using TextTable = ZLKIT::Text::Manager;
using Tutorial::TutorialManager;
using Util::Context;
using Util::IDataRepository;

void View::ShowPlayer(const IDataRepository& store) {
    if (!store.user) return;
    txtName->SetText(store.user->name.empty() ? Context::UserName() : store.user->name);
    txtRank->SetText(TextTable::GetText("hub_rank", {store.user->rank}));
    if (const auto& stamina = store.user->ap_info) {
        // Brings the points up to the current time first, so that the text and the gauge below
        // show the same fresh value.
        stamina->Recover(ZLKIT::Common::Time::Manager::clientTime());
        txtStamina->SetText(std::to_string(stamina->ap) + " / " + std::to_string(stamina->ap_max));
        // With 15 of 20 points the gauge is filled to 0.75. A maximum of 0 gives an empty gauge
        // instead of a division by zero.
        gaugeStamina->SetFillAmount(
            stamina->ap_max > 0 ? static_cast<float>(stamina->ap) / static_cast<float>(stamina->ap_max) : 0);
    }
    const auto deck = store.selectedUserDeck();
    // The first card of the selected deck is the leader. With no deck, an empty one or an empty
    // first place the picture is hidden.
    const auto leader = deck && !deck->cards.empty() ? deck->cards.front() : nullptr;
    imgLeader->gameObject->SetActive(leader != nullptr);
    if (leader) imgLeader->SetTexture(Engine::Resources::LoadTexture("chara/" + std::to_string(leader->modelId())));
}

void View::ShowQuest(int32_t questId) {
    const auto quest = Context::data().GetQuestData(questId);
    // For an unknown quest the texts stay as they are.
    if (!quest) return;
    txtQuestName->SetText(quest->master->quest_name);
    txtQuestDesc->SetText(quest->master->quest_desc);
    txtQuestCost->SetText(TextTable::GetText("hub_quest_cost", {quest->master->ap}));
}

// The mode exists from here on, before the view does, which is why Wait_Init checks for the view.
void Control::OnCreate() {
    mode_ = ZLKIT::Common::Mode::create<State>(this);
    mode_->set(State::Wait);
}

void Control::OnStart() {
    // A second start keeps the existing page and its handlers.
    if (view_) return;
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Connection/next_quest", nullptr, "Connection.NextQuest");
    view_->btnPlay->onClick = [this] { OnClickPlay(); };
    view_->btnMap->gameObject->SetActive(Util::SceneManagerExtension::Exists("Map"));
    view_->btnMap->onClick = [] {
        // EventStageOpen collects areas only in the normal or adventure state, so this is set
        // before the scene changes.
        Context::data().SaveMapStatus = IDataRepository::MAP_STATUS::NORMAL;
        IVKT::Scene::SceneBase::ChangeSceneTransition("Connection");
    };
    view_->contents->SetActive(TutorialManager::IsTutorialMainComplete());
    view_->ShowPlayer(Context::data());
    view_->ShowQuest(FirstQuest);
    // The clouds lie there before the player sees the world.
    TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_CONVERSATION_1, TutorialManager::Step0);
}

void Control::EventManager_Init() {
    Connection::EventManager::instance().Init();
    Connection::EventManager::instance().Exec();
}

void Control::EventManager_Proc() {
    // Asked again on each frame until the events are over. The return to Wait is what lets the
    // tutorial steps be tried after them.
    if (Connection::EventManager::instance().GetEnd()) mode_->set(State::Wait);
}

// The tutorial's steps that belong to the world map.
void Control::Wait_Init() {
    constexpr std::pair<int32_t, int32_t> kSteps[] = {{TutorialDef::TUTORIAL_CONVERSATION_1, TutorialManager::Step1},
                                                      {TutorialDef::TUTORIAL_EVOLVED, TutorialManager::Step1},
                                                      {TutorialDef::TUTORIAL_DECK_UPDATE, TutorialManager::Step0}};
    // Steps are tried only with a page to show and while the main tutorial is unfinished.
    if (!view_ || TutorialManager::IsTutorialMainComplete()) return;
    for (const auto& [definition, step] : kSteps) TutorialManager::CheckStartTutorialMain(definition, step);
}

void Control::OnClickPlay() {
    IDataRepository& store = Context::data();
    const auto quest = store.GetQuestData(FirstQuest);
    if (!quest) return;
    // Disabled before the request goes out, so a second tap cannot send another. It comes back
    // only if the request brings no answer.
    view_->btnPlay->EnableButton(false);
    store.selectedBattleQuestId = FirstQuest;
    store.selectedBattleData = std::make_shared<Common::BattleData>(quest);
    // If the remembered deck cannot be selected, the first one takes its place, and the request
    // below then carries that number.
    if (!store.SelectUserDeck(store.selectedDeckNo())) store.SetSelectedDeckNo(store.allUserDecks().front()->deckNo);
    // The reply can arrive after the page has gone, so the callback holds a reference it can test
    // instead of a bare pointer. The quest is captured because its assets are looked up then.
    const auto answered = [self = Engine::Ref<Control>(this), quest](const auto& answer, int32_t, const std::string&) {
        if (!self) return;
        if (!answer) return self->view_->btnPlay->EnableButton(true);
        // The scene changes only from the download's callback, so the battle does not begin before
        // its assets are there.
        Util::SceneResourceContainer::DownloadNotExistAsset(Common::BattleAssets(*quest), [] {
            IVKT::Scene::SceneBase::ChangeSceneTransition("Battle", nullptr, nullptr, {}, true);
        });
    };
    Common::Connect::RequestBattleEntry({.quest_id = FirstQuest, .deck_no = store.selectedDeckNo()}, answered);
}

void Scene::OnStartControl() {
    // OnStopControl takes this back, so the back key works only while the page has control.
    enableBack = true;
    control_->StartControl();
}

void Scene::OnBackScene() {
    // This page has nothing behind it, so going back leaves the game. During the main tutorial the
    // key does nothing.
    if (TutorialManager::IsTutorialMainComplete()) Context::ApplicationQuit({});
}

}  // namespace Ivra::Scenes::Connection::NextQuest

REGISTER_COMPONENT(Ivra::Scenes::Connection::NextQuest::View)
VIEW_TEMPLATE("Prefabs/Connection/next_quest", Ivra::Scenes::Connection::NextQuest::View)
REGISTER_SCENE(Ivra::Scenes::Connection::NextQuest)
