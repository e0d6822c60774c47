#include "scenes/events/list/EventCellView.h"

#include <algorithm>

#include "api/adventure/Adventure.h"
#include "api/card/Card.h"
#include "api/collectword/CollectWord.h"
#include "api/event/Event.h"
#include "api/master/Banner.h"
#include "api/master/Card.h"
#include "api/tower/Tower.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Model.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/list/Scene.h"
#include "scenes/events/tower/Argument.h"
#include "scenes/home/Home.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Map::EventListDialog {

namespace Dialog = Common::Dialog;
using TextTable = ZLKIT::Text::Manager;
using Util::Context;

namespace {

std::shared_ptr<const Http::BannerBase> FindBanner(int32_t place, int32_t id) {
    const auto banners = Context::data().GetBannerBase(place);
    const auto banner = std::ranges::find_if(banners, [id](const auto& row) { return row->banner_id == id; });
    return banner == banners.end() ? nullptr : *banner;
}

}  // namespace

EventCellView* EventCellView::Create(std::shared_ptr<Http::Event::Display> display, Engine::Transform* root) {
    auto* const cell = ZLKIT::GUI::Manager::Create<EventCellView>("Prefabs/Map/EventList/special_event_cell", root);
    if (!cell) return nullptr;
    cell->disply = std::move(display);
    cell->Setup();
    return cell;
}

void EventCellView::Setup() {
    constexpr int32_t kPictures = 9, kButtons = 10;
    const Banner picture = FindBanner(kPictures, disply->banner_id),
                 below = FindBanner(kButtons, disply->under_banner_id);
    eventPanel.panel->SetActive(picture && below);
    if (!picture || !below) return;
    eventPanel.txtDetail->SetText(below->caption1);
    Util::ImageResourceManager::LoadFromAB(picture->banner_img, eventPanel.bannerImage);
    eventPanel.limit->SetActive(disply->end_ts != 0);
    eventPanel.txtLimit->SetText(disply->end_ts != 0 ? Util::Static::GetRemainModelTransfer(disply->end_ts) : "");
    for (const auto& panel : {eventPanel.panelEvent, eventPanel.panelCollectWord, eventPanel.panelTower})
        panel->SetActive(false);
    const EventType type = GetupEventType(below->jump_param, below->url);
    eventPanel.txtButton->SetText(
        TextTable::GetText(type == EventType::WebView ? "event_list_detail" : "trial_cycle_go"));
    if (type == EventType::Adventure) SetupEvent();
    if (type == EventType::CollectWord) SetupCollectWord();
    if (type == EventType::Tower) SetupTower();
    BindButtons(type, picture, below);
}

EventCellView::EventType EventCellView::GetupEventType(int32_t id, const std::string& url) {
    if (!url.empty()) return EventType::WebView;
    const Util::IDataRepository& store = Context::data();
    adventureBaseData = store.GetAdventureBaseData(id);
    collectWordData = store.GetCollectWordData(id);
    towerBaseData = store.GetTowerBaseDataById(id);
    eventData = store.GetEventData(id);
    return adventureBaseData ? EventType::Adventure
           : collectWordData ? EventType::CollectWord
           : towerBaseData   ? EventType::Tower
           : eventData       ? EventType::Trial
                             : EventType::None;
}

void EventCellView::SetupEvent() {
    const Http::Adventure::AdventureBase& adventure = *adventureBaseData->master;
    const auto card = Context::data().GetCardDataByBaseId(adventure.chara_id);
    if (!card || !card->master()) return;
    const auto owned = Context::data().GetCardDataByEvolveId(card->Family());
    const auto state = Context::data().AdventureDataRepository().GetAdventureData(adventure.event_id);
    const bool isRanked = adventure.is_ranking && state && state->master->ranking > 0;
    eventPanel.panelEvent->SetActive(true);
    eventPanel.panelEventRank->SetActive(isRanked);
    eventPanel.txtEventRank->SetText(isRanked ? TextTable::GetText("common_rank", {state->master->ranking}) : "");
    eventPanel.txtChara->SetText(card->master()->name);
    eventPanel.txtLuck->SetText(std::to_string(owned && owned->individual ? owned->individual->luk : 0));
}

void EventCellView::SetupCollectWord() {
    eventPanel.panelCollectWord->SetActive(true);
    const Http::CollectWord::CollectWordBase& collection = *collectWordData->master;
    const auto state = Context::data().GetCollectWordEventData(collection.id);
    const bool isRanked = collection.is_ranking && state && state->master->ranking > 0;
    eventPanel.panelCollectWordRank->SetActive(isRanked);
    eventPanel.txtRush->SetText(state ? TextTable::GetText("collect_word_result_cell_point", {state->master->gold_ivra})
                                      : "");
    eventPanel.txtRushRank->SetText(isRanked ? TextTable::GetText("common_rank", {state->master->ranking}) : "");
}

void EventCellView::SetupTower() {
    const Http::Tower::TowerBase& tower = *towerBaseData->master;
    const auto climb = Context::data().GetTowerDataById(tower.id);
    eventPanel.panelTower->SetActive(true);
    eventPanel.txtTower->SetText(
        climb ? TextTable::GetText("event_list_cell_floor", {climb->master->floor, tower.max_floor}) : "");
}

void EventCellView::BindButtons(EventType type, const Banner& picture, const Banner& below) {
    const auto bind = [this](Engine::Button& button, std::function<void()> action) {
        button.onClick.AddListener(this, [action = std::move(action)] {
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            action();
        });
    };
    const auto explain = [](const char* scene) {
        return [scene] { Entrance::Open(scene, std::make_shared<Dialog::Argument>()); };
    };
    Engine::Button &top = *eventPanel.buttonBanner, &bottom = *eventPanel.button;
    switch (type) {
        case EventType::Adventure:
            bind(top, explain("Map.EventDetail.EventAdventureDialog"));
            return bind(bottom, &Home::Control::ChangeAdventureMap);
        case EventType::CollectWord:
            bind(top, explain("Map.EventDetail.EventCollectDialog"));
            return bind(bottom, [this] {
                if (const auto callback = onClickTrial) callback(eventData);
            });
        case EventType::Tower:
            bind(top, [this] { OnClickBannerTower(); });
            return bind(bottom, [this] {
                if (const auto callback = onClickTower) callback();
            });
        case EventType::Trial:
            bind(top,
                 [this, key = picture->url] { key.empty() ? OnClickTrial() : Common::WebViewDialog::OpenHelp(key); });
            return bind(bottom, [this] { OnClickTrial(); });
        case EventType::WebView:
            bind(top,
                 [key = picture->url.empty() ? below->url : picture->url] { Common::WebViewDialog::OpenHelp(key); });
            return bind(bottom, [key = below->url] { Common::WebViewDialog::OpenHelp(key); });
        case EventType::None:
            return;
    }
}

void EventCellView::OnClickBannerTower() const {
    const Http::Tower::TowerBase& tower = *towerBaseData->master;
    const auto climb = Context::data().GetTowerDataById(tower.id);
    Entrance::Open("Map.EventDetail.EventTowerDialog",
                   std::make_shared<EventDetail::EventTowerDialog::Argument>(tower.id, climb ? climb->master->floor : 0,
                                                                             tower.max_floor, tower.end_ts, false));
}

void EventCellView::OnClickTrial() const {
    const auto trial = Context::data().GetTrialData(eventData->master->event_id, 0);
    if (trial && !trial->quest_list.empty()) return Control::OnClickTrial(trial);
    ZLKIT::Scene::Manager::AddScene(
        "Common.Dialog", std::make_shared<Dialog::Argument>(
                             TextTable::GetText("quest_cannot_entry_title"), TextTable::GetText("event_list_no_event"),
                             nullptr, Dialog::Size::Default, Dialog::Buttons{Dialog::Button::Close()}));
}

}  // namespace Ivra::Scenes::Map::EventListDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::EventCellView)
VIEW_TEMPLATE("Prefabs/Map/EventList/special_event_cell", Ivra::Scenes::Map::EventListDialog::EventCellView)
