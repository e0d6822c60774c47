/*
 * Builds the bonus page of the word collection window: a title cell for each run of missions of
 * one type, and below it an item cell for each mission. The control's start creates the view,
 * loads the master data, adds the cells in the order of the missions and passes the event to the
 * inherited Open, which sets up the tabs. Progress is counted in points here.
 */
#include "scenes/events/collect/Scene.h"

#include <string>

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CollectWordData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/result/collect/Rows.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Map::EventDetail::EventCollectDialog {

using TextTable = ZLKIT::Text::Manager;
using Type = CollectWordType;

void CollectBonusTitleCell::Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent) {
    auto* const cell =
        ZLKIT::GUI::Manager::Create<CollectBonusTitleCell>("Prefabs/Map/EventDetail/collect_bonus_title_cell", parent);
    // One key made from the mission type picks both texts, so a type that gets a title needs an
    // entry under each of the two prefixes.
    const std::string key = Result::Collect::KeyOf(static_cast<Type>(mission.master->mission_type));
    cell->txtTitle->SetText(TextTable::GetText("collect_word_bonus_title_" + key));
    cell->txtCaption->SetText(TextTable::GetText("collect_word_bonus_caption_" + key));
}

void CollectBonusItemCell::Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent) {
    auto* const cell =
        ZLKIT::GUI::Manager::Create<CollectBonusItemCell>("Prefabs/Map/EventDetail/collect_bonus_item_cell", parent);
    auto* const icon = Result::Collect::ShowMission(*mission.master, *cell->txtItem, *cell->imgIcon, cell->charaPos);
    // ShowMission may return no icon, and then there is nothing to tap. The handler reads the card
    // from the tapped icon and so holds no reference to the mission.
    if (icon) {
        icon->onClick = [](const Common::CharaIconView& tapped) { AddCharadetail(tapped.cardData()->Family()); };
    }
    cell->txtNums->SetText(
        TextTable::GetText("collect_word_bonus_cell_text", {mission.master->point, mission.master->num_max}));
}

void Control::OnStart() {
    if (view_) return;
    view_ = Dialog::View::CreateReady<View>("Prefabs/_Common/UI/event_collect_window", [](View&) {});
    const Common::CollectWordMasterData collection;
    if (!collection.collect) return OnClickClose();
    Engine::Transform* const content = OwnView<View>()->contentBonus;
    int32_t shown = 0;
    for (const auto& mission : collection.missions) {
        const int32_t type = mission->master->mission_type;
        // Missions of the quest kind are skipped before the type is noted, so they neither get a
        // title nor count as a bonus.
        if (Result::Collect::IsOfQuest(static_cast<Type>(type))) continue;
        // The exchange notes the new type and returns the old one. Types 2, 2, 5 give titles
        // before the first and the third mission. This relies on missions of one type standing
        // together: 2, 5, 2 would repeat the title of 2.
        if (std::exchange(shown, type) != type) CollectBonusTitleCell::Create(*mission, content);
        CollectBonusItemCell::Create(*mission, content);
    }
    const int32_t id = collection.collect->master->id;
    // If no mission was listed, shown is still 0 and the bonus tab is hidden.
    Open({event_detail_type::COLLECT, id, "collect_word_" + std::to_string(id), shown != 0,
          collection.collect->master->is_ranking});
}

std::string Control::ProgressText(int32_t progress) const {
    return TextTable::GetText("event_detail_points", {progress});
}

}  // namespace Ivra::Scenes::Map::EventDetail::EventCollectDialog

REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventCollectDialog::CollectBonusTitleCell)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventCollectDialog::CollectBonusItemCell)
REGISTER_COMPONENT(Ivra::Scenes::Map::EventDetail::EventCollectDialog::View)
VIEW_TEMPLATE("Prefabs/_Common/UI/event_collect_window", Ivra::Scenes::Map::EventDetail::EventCollectDialog::View)
VIEW_TEMPLATE("Prefabs/Map/EventDetail/collect_bonus_title_cell",
              Ivra::Scenes::Map::EventDetail::EventCollectDialog::CollectBonusTitleCell)
VIEW_TEMPLATE("Prefabs/Map/EventDetail/collect_bonus_item_cell",
              Ivra::Scenes::Map::EventDetail::EventCollectDialog::CollectBonusItemCell)
REGISTER_SCENE(Ivra::Scenes::Map::EventDetail::EventCollectDialog)
