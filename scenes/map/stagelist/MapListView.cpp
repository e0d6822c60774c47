/*
 * Fills a scroll list with one cell for each area and passes clicks on to the list's owner. A
 * click runs from the cell's button through the handler given to its Setup into onClickMap. The
 * cell keeps the area's data, which later decides whether its lock plays the opening animation.
 */
#include "scenes/map/stagelist/MapListView.h"

#include <utility>

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Map {

void MapCellView::Setup(const AreaButtonData& data, OnClick onClick) {
    data_ = data;
    // The handler holds its own copy of the data, so a click reports the area as it stood at
    // Setup.
    button->onClick.Add([data, onClick = std::move(onClick)] { onClick(data); });
    SetMapBg(data.imagePath);
    clearObj->SetActive(data.buttonStatus == BUTTON_STATUS::CLEAR);
    newOpenObj->SetActive(false);
    // RELEASE still counts as locked, since the lock has to be visible for PlayReleaseAnim to open
    // it.
    const bool isLocked = data.buttonStatus == BUTTON_STATUS::RELEASE || data.buttonStatus == BUTTON_STATUS::LOCK;
    lockAnim->gameObject->SetActive(isLocked);
}

void MapCellView::SetMapBg(const std::string& path) {
    Util::ImageResourceManager::LoadFromAB(path, bgImage);
    Util::ImageResourceManager::AddRemoveRequestLoadedIcon(path);
}

void MapCellView::PlayReleaseAnim() {
    if (data_.buttonStatus == BUTTON_STATUS::RELEASE) lockAnim->SetTrigger("release");
}

void MapListView::Setup(const std::vector<AreaButtonData>& areas) {
    mapCellViews.clear();
    for (const AreaButtonData& area : areas) {
        auto* const cell = ZLKIT::GUI::Manager::Create<MapCellView>(map_cell.Get(), root_scroll_content);
        // An area whose cell can't be made is left out, so a cell's index need not match that of
        // its area.
        if (!cell) continue;
        cell->Setup(area, [this](const AreaButtonData& data) {
            if (onClickMap) onClickMap(data);
        });
        mapCellViews.emplace_back(cell);
    }
}

}  // namespace Ivra::Scenes::Map

REGISTER_COMPONENT(Ivra::Scenes::Map::MapCellView)
REGISTER_COMPONENT(Ivra::Scenes::Map::MapListView)
