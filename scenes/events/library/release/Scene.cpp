/*
 * Shows one closed trial with its rewards, character and price, and lets the player open it for
 * points. Control::OnStart creates the view and fills it from the trial in the model. A tap on the
 * open button leads either to a refill or to a confirmation, then to the request, a message and at
 * last GoToTrials, which leaves for another scene. Points are read from Context each time and not
 * kept here. Callbacks that outlive a call hold an Engine::Ref and test it, as the overlay may be
 * gone by then.
 */
#include "scenes/events/library/release/Scene.h"

#include <algorithm>

#include "api/base/Game.h"
#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/ItemData.h"
#include "data/cards/QuestData.h"
#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Settings.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/http/ResCode.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/common/popup_item_use_stamina/Scene.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/detail/Argument.h"
#include "scenes/events/library/Connect.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

constexpr int32_t kMaterial = Server::Define::Game::EVENT_TYPE_MATERIAL_QUEST;

// The first of the hardest; nullptr for an event without quests.
std::shared_ptr<Common::QuestData> HardestQuestOf(int32_t eventId) {
    const auto& quests = Context::data().GetQuestDataListByEventId(eventId);
    // On a tie max_element keeps the earliest: difficulties 3, 5, 5 give the second quest.
    const auto hardest =
        std::ranges::max_element(quests, {}, [](const auto& quest) { return quest->master->difficulty; });
    return hardest == quests.end() ? nullptr : *hardest;
}

// Counts a missing user or missing point info as 0, so a trial that costs anything then leads to
// the refill.
int32_t PointsOf() {
    const auto& user = Context::data().user;
    return user && user->library_point_info ? user->library_point_info->library_point : 0;
}

}  // namespace

View* View::Create() {
    // Nothing is filled in here, because the view needs the event; Control::Setup passes it to
    // SetupTrialData.
    return CreateReady<View>("Prefabs/Map/EventList/trial_library_open", [](View&) {});
}

void View::SetupTrialData(const Http::Event::EventBase& event) {
    Setup(event.event_name, "", nullptr, Dialog::Size::Default, Dialog::Buttons());
    Util::ImageResourceManager::LoadFromAB(event.popup_image + ".png", imageTrialBanner);
    const auto quest = HardestQuestOf(event.event_id);
    txtQuestDesc->SetText(quest ? quest->master->quest_desc : "");
    if (quest) SetupQuestRewordList(quest->master->quest_id);
    // Events of type kMaterial are shown without a character: stats, luck and story are hidden,
    // the banner cannot be tapped, and the card data is not filled in.
    cardInfo.objStat->SetActive(event.event_type != kMaterial);
    objLuckInfo->SetActive(event.event_type != kMaterial);
    btnBanner->SetInteractable(event.event_type != kMaterial);
    // The key must be the one OnClickTrialStory opens, for example "trial_story_12" for event 12.
    // Without an entry for it there is no button.
    const bool hasStory = !Context::data().GetWebViewURLBase("trial_story_" + std::to_string(event.event_id)).empty();
    btnStory->gameObject->SetActive(hasStory && event.event_type != kMaterial);
    if (event.event_type != kMaterial) SetupTrialCardData(event);
    UpdateLibraryPointInfo();
    SetupLibraryOpenButton(event);
}

void View::SetupLibraryOpenButton(const Http::Event::EventBase& event) {
    // Seconds become minutes: 3600 gives 60.
    btnOpen->txt->SetText(TextTable::GetText("trial_library_release_btn", {event.key_long_open_sec / 60}));
    txtCostNum->SetText(std::to_string(event.library_point));
}

// The character at his best, with the rarity of the form in which he is won.
void View::SetupTrialCardData(const Http::Event::EventBase& event) {
    const auto first = Quest::Select::TrialBossInfo::CardOf(event);
    const auto best = first && first->master() ? Common::CardData::GetMaxCard(first->Family()) : nullptr;
    // Falls back to the first form if no best one is found. SetRarity has to follow, so that the
    // rarity of the first form is what remains.
    cardInfo.setCharaDara(best ? best : first);
    if (!first || !first->master()) return;
    cardInfo.SetRarity(first->master()->rarity);
    const auto owned = Context::data().GetCardDataByEvolveId(first->Family());
    // The luck of the player's own card of this family, or 0 if he has none.
    txtLuck->SetText(std::to_string(owned && owned->individual ? owned->individual->luk : 0));
}

void View::SetupQuestRewordList(int32_t questId) {
    std::vector<Common::RewardData> rewards;
    for (const auto& reward : Context::data().GetQuestClearRewardListAll(questId))
        rewards.emplace_back(reward->master->item_type, reward->master->item_id, reward->master->num);
    Common::DropItemPart::Fill(gridDropItems, rewards, &Common::DropItemTool::OnClickItem);
}

// Used when the view is filled and again after a refill. Without point info it shows "0/0".
void View::UpdateLibraryPointInfo() {
    const auto& user = Context::data().user;
    const int32_t most = user && user->library_point_info ? user->library_point_info->library_point_max : 0;
    txtTriapPoint->SetText(std::to_string(PointsOf()) + "/" + std::to_string(most));
}

// Needs the trial in the model, so the argument must have arrived before OnStart. The reference
// points into the model's data and is not to be kept beyond it.
const Http::Event::EventBase& Control::Event() const { return *Own<Model>().trial_library_data->eventData->master; }

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    view.SetupTrialData(Event());
    // Plays the sound before the action. The action is moved into the listener, which lives on
    // after Setup has returned.
    const auto bind = [this](Engine::Button& button, std::function<void()> action) {
        button.onClick.AddListener(this, [action = std::move(action)] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            action();
        });
    };
    bind(*view.btnBanner, [this] { OnClickBanner(); });
    bind(*view.btnStory, [this] { OnClickTrialStory(); });
    view.btnOpen->onClick = [this] { OnClickOpenTrial(); };
}

void Control::OnClickBanner() {
    SceneManager::AddScene("Common.Charadetail",
                           std::make_shared<Common::Charadetail::Argument>(
                               Common::Charadetail::Options{.card = repository->GetCardDataByBaseId(Event().card_id),
                                                            .isSampleChara = true,
                                                            .enableInfoButton = true}));
}

void Control::OnClickTrialStory() {
    Common::WebViewDialog::OpenHelp("trial_story_" + std::to_string(Event().event_id));
}

void Control::OnClickOpenTrial() {
    const auto self = Engine::Ref<Control>(this);
    // Having exactly the price is enough: 5 points for a cost of 5 go on to the confirmation.
    if (PointsOf() < Event().library_point) {
        const auto refilled = [self] {
            if (self) self->CallbackRecoveryLibraryPoint();
        };
        SceneManager::AddScene("Common.PopupItemUseStamina", std::make_shared<Common::PopupItemUseStamina::Argument>(
                                                                 RecoveryType::TrialPoint, refilled));
        // The refill only updates the number shown. The player has to tap the button again to open
        // the trial.
        return;
    }
    using namespace Common::PopupItemUseCommon;
    Use use;
    use.txtTitle = TextTable::GetText("trial_library_release_item_use_title");
    use.txtConfirm =
        TextTable::GetText("trial_library_release_item_use_msg", {TextTable::GetText("common_manyou_point")});
    use.txtUseNum = Event().library_point;
    use.txtBtnExecute = TextTable::GetText("trial_library_release_item_use_btn");
    use.itemDef = -1;
    use.resourceType = UseResourceType::TrialPoint;
    // Nothing is sent until the confirmation runs this.
    use.execute = [self] {
        if (self) self->RequestLibraryOpen();
    };
    SceneManager::AddScene("Common.PopupItemUseCommon", std::make_shared<Common::PopupItemUseCommon::Argument>(use));
}

void Control::CallbackRecoveryLibraryPoint() {
    if (view_) OwnView<View>()->UpdateLibraryPointInfo();
}

void Control::RequestLibraryOpen() {
    // The exchange sets the flag and returns its old value, so a second call while an answer is
    // pending sends nothing and points are not asked for twice.
    if (std::exchange(isAsking_, true)) return;
    Connect::RequestLibraryOpen(Event().event_id,
                                [self = Engine::Ref<Control>(this)](const auto& answer, int32_t code) {
                                    if (self) self->CallbackRequestLibraryOpen(answer != nullptr, code);
                                });
}

void Control::CallbackRequestLibraryOpen(bool isOpen, int32_t code) {
    // Cleared before any return, so that the player can try again after a failure.
    isAsking_ = false;
    // Tested before isOpen, since this code counts as reaching the goal even without an answer. It
    // skips the message and goes on to the trials.
    if (code == ResCode::TRIAL_TERM_ALREADY_OPEN) return GoToTrials();
    if (!isOpen) return;
    // The scene changes only once the message has been closed.
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        if (self) self->GoToTrials();
    };
    SceneManager::AddScene("Common.Dialog", std::make_shared<Dialog::Argument>(
                                                TextTable::GetText("trial_library_update_map_title"),
                                                TextTable::GetText("trial_library_update_map_msg"), closed,
                                                Dialog::Size::Medium, Dialog::Buttons{Dialog::Button::Close()}));
}

void Control::GoToTrials() {
    PlayerInfoManager::Close();
    // Only a player on the event map has progress to move. He is taken off the adventure map, his
    // stage is set to AdvEnterStageID, and the settings are flushed before the scene is left.
    if (const auto* const menu = MainMenuView::GetInstance(); menu && menu->isEventMap) {
        Common::QuestProgress& progress = *repository->GetQuestProgress();
        progress.eventProgress->setAdventureMap(false);
        progress.updateStageID(MapElement::Event, progress.AdvEnterStageID());
        Engine::Settings::Flush();
    }
    // Set before OnNextScene, so that the status is already in the repository when the change of
    // scene begins.
    repository->SaveMapStatus = Util::IDataRepository::MAP_STATUS::TRIAL;
    scene_->OnNextScene("Connection", {});
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen

// The path below has to stay equal to the one in View::Create.
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen::View)
VIEW_TEMPLATE("Prefabs/Map/EventList/trial_library_open",
              Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen::View)
REGISTER_SCENE(Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialLibraryOpen)
