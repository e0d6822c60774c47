#include "scenes/events/library/Rows.h"

#include "api/account/Loading.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/events/library/Reservations.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary {

using Util::ImageResourceManager;
using Util::ItemUtil;

void LibraryCellView::UpdateContent(const LibraryData& row, int) {
    const auto& trials = row.trialLibraryDatas;
    panelTitle->SetActive(!row.titleText.empty());
    txtTitle->SetText(row.titleText);
    txtLibraryPoint->SetText(std::to_string(row.useLibraryPoint));
    txtLast->SetText(row.lastText);
    cardsPanel->SetActive(!trials.empty());
    const Util::IDataRepository& store = Util::Context::data();
    for (size_t i = 0; i < questPanels.size(); ++i) {
        const QuestPanel& slot = questPanels[i];
        slot.panel->SetActive(i < trials.size());
        slot.button->onClick.Clear();
        if (i >= trials.size()) continue;
        const Http::Event::EventBase& event = *trials[i]->eventData->master;
        const bool isOpen = store.GetTrialData(event.event_id, 0) != nullptr;
        ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(event.card_id), slot.cardImage);
        slot.openObject->SetActive(isOpen);
        slot.releaseObject->SetActive(!isOpen && trials[i]->trialData);
        slot.objLimited->SetActive(Util::Context::data().TrialEventRepository().IsLimitedEventId(event.event_id));
        slot.button->onClick.AddListener(this, [this, trial = trials[i]] { onClickCard(trial); });
    }
}

void Schedule::ScheduleCellView::UpdateContent(const ScheduleData& row, int) {
    panelTitle->SetActive(!row.titleText.empty());
    txtTitle->SetText(row.titleText);
    txtLast->SetText(row.titleLast);
    cardsPanel->SetActive(!row.loadingEvents.empty());
    for (size_t i = 0; i < schedulePanels.size(); ++i) {
        const SchedulePanel& slot = schedulePanels[i];
        slot.panel->SetActive(i < row.loadingEvents.size());
        slot.button->onClick = slot.button->onLongClick = nullptr;
        if (i >= row.loadingEvents.size()) continue;
        const auto& start = row.loadingEvents[i];
        const auto clock = [](int64_t time) { return Util::DateTimeExtension::FromUnixTime(time).ToString("H:mm"); };
        slot.timeText->SetText(clock(start->start_ts) + "-" + clock(start->end_ts));
        ImageResourceManager::LoadFromAB(ItemUtil::GetCharaIconPath(start->card_id), slot.cardImage);
        slot.appointmentObject->SetActive(reserved->Contains(*start));
        slot.button->LongClickThresholdTime = 0.5f;
        slot.button->onClick = [this, start] { onClickCard(*start); };
        slot.button->onLongClick = [this, start] { onLongClickCard(*start); };
    }
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::LibraryCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::LibraryList)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::Schedule::ScheduleCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::Schedule::ScheduleList)
