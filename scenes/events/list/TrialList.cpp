#include "scenes/events/list/TrialList.h"

#include <algorithm>

#include "api/event/Event.h"
#include "api/master/Banner.h"
#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/QuestData.h"
#include "data/cards/Rarity.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/core/scene/Manager.h"
#include "framework/net/time/Manager.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/events/library/Argument.h"
#include "scenes/events/list/TrialCell.h"
#include "scenes/shell/Entrance.h"

namespace Ivra::Scenes::Map::EventListDialog {

using Util::Context;
using TrialPtr = std::shared_ptr<Http::Event::EventInfo>;

void TrialList::SetupTrialList(OnClickTrial clicked, bool listsUnplayable) {
    onClickTrial = std::move(clicked);
    listUnplayableTrials = listsUnplayable;
    const auto choose = [this] { OnFilterValueChanged(); };
    elementToggles.ShowElements(Context::data().IsDispMei(), Context::data().IsDispHeaven());
    elementToggles.Init(this, choose);
    rarityToggles.Init(this, choose);
    btnLibrary->onClick.AddListener(this, &TrialList::OnClickLibrary);
    SetupBanner();
    onCreate = [this](ZLKIT::GUI::TableViewCell<TrialData>& cell, int) {
        static_cast<TrialCell&>(cell).onClickTrial = onClickTrial;
    };
    UpdateTrial();
    Focus(GetForcusIndex());
}

void TrialList::OnFilterValueChanged() {
    SetScrollPos(1);
    UpdateTrial();
}

void TrialList::OnClickLibrary() {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Entrance::Open("Map.EventListDialog.TrialLibrary",
                   std::make_shared<TrialLibrary::Argument>(TrialLibrary::TabStatus::SCHEDULE_LIST));
}

void TrialList::UpdateTrial() {
    Clear();
    tableData = GetTrialDatas();
    UpdateContents();
    txtNoTrial->SetActive(tableData.empty());
}

std::vector<TrialData> TrialList::GetTrialDatas() const {
    const Util::IDataRepository& store = Context::data();
    std::vector<TrialData> rows;
    const auto add = [&](const std::vector<TrialPtr>& trials, auto categoryOf) {
        for (const TrialPtr& trial : trials) {
            if (CheckElementFilter(*trial) && CheckRarityFilter(*trial)) rows.push_back({trial, categoryOf(*trial)});
        }
    };
    if (listUnplayableTrials) {
        add(store.GetSortedTrialDataList(), [](const auto&) { return CategoryType::Playable; });
        add(store.GetSortedUnplayableTrialDataList(), [](const auto&) { return CategoryType::Unplayable; });
    } else {
        add(store.GetSortedTrialDataList(), [this](const auto& trial) { return GetCategoryType(trial); });
    }
    InsertCategoryTitle(rows);
    return rows;
}

bool TrialList::CheckElementFilter(const Http::Event::EventInfo& trial) const {
    const auto event = Context::data().GetEventData(trial.event_id);
    const auto card = event ? Context::data().GetCardDataByBaseId(event->master->card_id) : nullptr;
    return elementToggles.Passes(card && card->master() ? card->master()->element : -1);
}

bool TrialList::CheckRarityFilter(const Http::Event::EventInfo& trial) const {
    const auto event = Context::data().GetEventData(trial.event_id);
    return rarityToggles.Passes(event ? event->master->trial_rarity : -1);
}

CategoryType TrialList::GetCategoryType(const Http::Event::EventInfo& trial) const {
    const Util::IDataRepository& store = Context::data();
    if (store.IsBeginnerTrial(trial)) return CategoryType::Beginner;
    if (store.IsAttentionTrial(trial) > 0 || store.IsLibraryTrial(trial) || store.IsExtraEncountTrial(trial))
        return CategoryType::Attention;
    const int32_t rarity = store.GetTrialRarity(trial);
    return rarity == RARITY_SSR  ? CategoryType::Rarity5
           : rarity == RARITY_SR ? CategoryType::Rarity4
                                 : CategoryType::None;
}

void TrialList::InsertCategoryTitle(std::vector<TrialData>& list) {
    for (auto category = static_cast<int32_t>(CategoryType::Attention);
         category < static_cast<int32_t>(CategoryType::Max); ++category) {
        const auto first = std::ranges::find(list, static_cast<CategoryType>(category), &TrialData::categoryType);
        if (first != list.end()) list.insert(first, {nullptr, static_cast<CategoryType>(category)});
    }
}

float TrialList::CellSizeAtIndex(int index) {
    return tableData[static_cast<size_t>(index)].eventData ? trialCellSize : categoryCellSize;
}

void TrialList::SetupBanner() {
    const int64_t now = ZLKIT::Common::Time::Manager::clientTime();
    const auto banners = Context::data().GetBannerBase(GetDisplayID());
    auto banner =
        std::ranges::find_if(banners, [now](const auto& row) { return row->start_ts <= now && now <= row->end_ts; });
    if (banner == banners.end())
        banner = std::ranges::find_if(banners, [](const auto& row) { return row->start_ts == 0 && row->end_ts == 0; });
    if (banner == banners.end()) return;
    Util::ImageResourceManager::LoadFromAB((*banner)->banner_img, bannerImage);
    bannerButton->onClick.AddListener(this, [key = (*banner)->url] { Common::WebViewDialog::OpenHelp(key); });
}

// By how far the player has come with the panels of missions.
int32_t TrialList::GetDisplayID() {
    const auto progress = static_cast<int32_t>(Context::data().PanelProgress);
    return progress >= 1 && progress <= 4 ? 15 + progress : 0;
}

int TrialList::GetForcusIndex() const {
    Util::IDataRepository& store = Context::data();
    const int32_t questId = std::exchange(store.selectedBattleQuestId, 0);
    const auto quest = questId > 0 ? store.GetQuestData(questId) : nullptr;
    const int32_t intruder = store.selectedBattleData ? store.selectedBattleData->extraEncountQuestId : 0;
    const int32_t wanted = intruder > 0 ? intruder : quest ? quest->master->event_id : 0;
    const auto row = std::ranges::find_if(
        tableData, [wanted](const auto& data) { return data.eventData && data.eventData->event_id == wanted; });
    return row == tableData.end() ? 0 : static_cast<int>(row - tableData.begin());
}

void TrialList::Focus(int index) {
    constexpr float kLead = 10;  // of the row above can still be seen
    const float hidden = CachedScrollRect()->content->Size().y - transform->Size().y;
    if (hidden <= 0) return SetScrollPos(1);
    if (index > 0 && !tableData[static_cast<size_t>(index) - 1].eventData) --index;  // with its heading
    float start = 0;
    for (int i = 0; i < index && i < ItemCount(); ++i) start += CellSizeAtIndex(i) + (i > 0 ? spacing : 0);
    if (start > 0) start -= kLead;
    SetScrollPos(std::clamp((hidden - start) / hidden, 0.f, 1.f));
}

}  // namespace Ivra::Scenes::Map::EventListDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialList)
