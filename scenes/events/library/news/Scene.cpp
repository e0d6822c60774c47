/*
 * Fills the overlay with one row for each event in the repository's NotificationEventList.
 * View::Setup reads that list once while the view is being created, and each row then looks up its
 * own event in Context by id. Changes to the list after that do not reach an open overlay.
 */
#include "scenes/events/library/news/Scene.h"

#include "api/event/EventCalls.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear {

using Util::Context;

// An event that is not in the store hides its row, and the early return keeps the code below from
// reading its master data.
void TrialAppearIQuestView::Setup(int32_t eventId) {
    const auto event = Context::data().GetEventData(eventId);
    gameObject->SetActive(event != nullptr);
    if (!event) return;
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetCharaIconPath(event->master->card_id), charaIcon);
    txtQuestName->SetText(event->master->event_name);
    // Set both ways, so the mark does not depend on how the prefab was saved.
    objInfoLimited->SetActive(Context::data().TrialEventRepository().IsLimitedEventId(eventId));
}

View* View::Create() {
    return CreateReady<View>("Prefabs/Map/EventList/library_apper_quest_window", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Setup(ZLKIT::Text::Manager::GetText("trial_library_news"), "", nullptr, Dialog::Size::Default, false,
          Dialog::Buttons());
    // Rows are placed under rootQuestButtonPos in the order of the list.
    for (const auto& trial : Context::data().TrialEventRepository().NotificationEventList) {
        auto* const row = ZLKIT::GUI::Manager::Create<TrialAppearIQuestView>(
            "Prefabs/Map/EventList/library_apper_quest_window_item", rootQuestButtonPos);
        // Create may yield no row; that event is then left out and the others still appear.
        if (row) row->Setup(trial->event_id);
    }
}

}  // namespace Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear

REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear::TrialAppearIQuestView)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear::View)
VIEW_TEMPLATE("Prefabs/Map/EventList/library_apper_quest_window",
              Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear::View)
VIEW_TEMPLATE("Prefabs/Map/EventList/library_apper_quest_window_item",
              Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear::TrialAppearIQuestView)
REGISTER_SCENE(Ivra::Scenes::Map::EventListDialog::TrialLibrary::TrialPointAppear)
