#include "scenes/map/select/event/Scene.h"

#include "api/card/Card.h"
#include "api/event/Event.h"
#include "api/master/Card.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/dialog_error/Model.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/detail/Argument.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"

namespace Ivra::Scenes::Map::Quest::SelectEvent {

using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;
using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

// Of the events whose headers differ.
enum TrialType : int32_t {
    Character = 1,
    Growth = 6,
    Material = 7,
    Sudden = 8,
    Amulets = 9,
    Intruder = 11,
    Story = 12
};

// The last of the player's cards of this family counts.
int32_t LuckOf(const Common::CardData& card) {
    int32_t luck = 0;
    for (const auto& form : Common::CardData::GetCardListByEvolveId(card.master()->evolve_base_id)) {
        const auto owned = form ? Context::data().GetUserCardByBaseId(form->master()->base_id) : nullptr;
        if (owned) luck = owned->luk;
    }
    return luck;
}

}  // namespace

void TrailView::Show(const Http::Event::EventInfo& trial, const Http::Event::EventBase& event) {
    for (const auto& group : {objStat, objLuck, objKey, objStory}) group->SetActive(false);
    const int32_t keyId = [&trial] {
        const auto first = Context::data().GetQuestData(trial.quest_list.front()->quest_id);
        return first ? first->master->ap_item_id : 0;
    }();
    const bool hasEnd = trial.event_end_ts > 0;
    objTime->SetActive(hasEnd);
    if (hasEnd) txtRemainingTime->SetText(Util::Static::GetRemainModelTransfer(trial.event_end_ts));
    button->SetEnabled(false);
    switch (event.event_type) {
        case Growth:
            if (!hasEnd) ShowKey(keyId);
            break;
        case Material:
        case Amulets:
        case Story:
            break;
        case Sudden:
            ShowKey(keyId);
            ShowStory(event.event_id);
            break;
        default:
            ShowCard(event);
            ShowStory(event.event_id);
    }
}

void TrailView::ShowCard(const Http::Event::EventBase& event) {
    const auto card = TrialBossInfo::CardOf(event);
    setCharaDara(card);
    if (!card) return;
    objLuck->SetActive(true);
    txtLuck->SetText(std::to_string(LuckOf(*card)));
    button->SetEnabled(true);
    button->onClick.Add([shown = Context::data().GetCardDataByBaseId(event.card_id)] {
        SceneManager::AddScene("Common.Charadetail",
                               std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                                   .card = shown, .isSampleChara = true, .enableInfoButton = true}));
    });
}

void TrailView::ShowKey(int32_t itemId) {
    objKey->SetActive(itemId > 0);
    if (itemId <= 0) return;
    ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(itemId), keyImg);
    keyNum->SetText(std::to_string(ItemUtil::GetItemPossessionNum(itemId)));
}

void TrailView::ShowStory(int32_t eventId) {
    const std::string key = "trial_story_" + std::to_string(eventId);
    const bool hasStory = !Context::data().GetWebViewURLBase(key).empty();
    objStory->SetActive(hasStory);
    if (hasStory) buttonStory->onClick.Add([key] { Common::WebViewDialog::OpenHelp(key); });
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Map/quest_select_event", [](View& view) { view.Setup("quest_select.title"); }, "QuestSelectEvent");
}

void View::SetupQuestData(const Common::QuestSelect& quest_select) {
    const auto& trial = quest_select.GetTrialData();
    if (const auto& stage = quest_select.GetStageData()) SetTitle(*stage);
    SetupTrailData(*trial);
    for (const auto& info : trial->quest_list) {
        const auto known = Context::data().GetQuestData(info->quest_id);
        if (!known) continue;
        const auto select = std::make_shared<Common::QuestSelect>();
        select->SetStageData(quest_select.GetStageData());
        select->SetTrialData(trial);
        select->SetQuestData(std::make_shared<Common::QuestData>(info, known->master));  // as it is in this trial
        AddButton(select);
    }
}

void View::SetupTrailData(const Http::Event::EventInfo& trial) {
    const auto event = Context::data().GetEventData(trial.event_id);
    if (!event) return;
    const Http::Event::EventBase& row = *event->master;
    trialView.Show(trial, row);
    ImageResourceManager::LoadFromAB(row.popup_image + ".png", trialView.bannerImage);
    if (row.event_type == Character || row.event_type == Sudden || row.event_type == Intruder) {
        txtMapName->SetText(row.event_name);
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    const auto& select = *Own<Model>().quest_select;
    if (!select.GetTrialData() || select.GetTrialData()->quest_list.empty()) return SayEmpty();
    OwnView<View>()->SetupQuestData(select);
}

// The client knows a trial that the server has emptied: its data are old, and only a new start fetches others.
void Control::SayEmpty() {
    const auto restart = [](int32_t) {
        MainMenuView::Close();
        PlayerInfoManager::Close();
        SceneManager::StartAnew("Boot");
        IVKT::Scene::UI::Indicator::Stop(true);
    };
    SceneManager::AddScene("Common.DialogError",
                           std::make_shared<Common::DialogError::Argument>(
                               TextTable::GetText("error_common_title"), TextTable::GetText("error_getdata_msg"),
                               nullptr, restart, -5, Common::Dialog::Size::Medium, Common::Dialog::Button::ReStart()));
}

void Control::EntryQuestSelect(QuestBtnView& button) {
    repository->selectedBattleQuestId = button.questSelect->GetQuestData()->master->quest_id;
    repository->SaveMapStatus = Own<Model>().mapStatus;
    OpenSortie(button);
}

}  // namespace Ivra::Scenes::Map::Quest::SelectEvent

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::SelectEvent::View)
VIEW_TEMPLATE("Prefabs/Map/quest_select_event", Ivra::Scenes::Map::Quest::SelectEvent::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::SelectEvent)
