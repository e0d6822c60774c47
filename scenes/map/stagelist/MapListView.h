/*
 * Declares the list of maps and its cell, two components that share AreaButtonData. The list makes
 * its cells from the map_cell template under root_scroll_content, and the owner hears of clicks
 * through onClickMap. MapStageListView also reads the cells to find the first map or to learn that
 * there is none.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "scenes/map/scene/Model.h"

namespace Ivra::Scenes::Map {

// One map, or one area of a story map, in the list of maps.
class MapCellView : public Engine::Component {
public:
    using BUTTON_STATUS = AreaButtonData::BUTTON_STATUS;
    using OnClick = std::function<void(const AreaButtonData&)>;

    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::Image> bgImage;
    Engine::Ref<Engine::SceneObject> clearObj, newOpenObj;
    Engine::Ref<Engine::Animator> lockAnim;  // the lock, which "release" opens
    RECORD(MapCellView, button, bgImage, clearObj, newOpenObj, lockAnim)

    int32_t Id() const { return data_.mapId; }
    int32_t StoryAreaId() const { return data_.storyAreaId; }
    BUTTON_STATUS ButtonStatus() const { return data_.buttonStatus; }

    void Setup(const AreaButtonData& data, OnClick onClick);
    void SetMapBg(const std::string& path);
    // Only for what has just been released.
    void PlayReleaseAnim();

private:
    // The cell's own copy, set by Setup. The getters and PlayReleaseAnim read it, so call Setup
    // before them.
    AreaButtonData data_;
};

class MapListView : public Engine::Component {
public:
    // Looked up at the click, so it may be set before or after Setup. While it is empty, clicks do
    // nothing.
    std::function<void(const AreaButtonData&)> onClickMap;

    Engine::Ref<Engine::Transform> root_scroll_content;
    Engine::TemplateOf<MapCellView> map_cell;
    RECORD(MapListView, root_scroll_content, map_cell)

    void Setup(const std::vector<AreaButtonData>& areas);
    // Refers to the live list, which Setup empties and fills again, so don't keep iterators into
    // it across that call.
    const std::vector<Engine::Ref<MapCellView>>& MapCellViews() const { return mapCellViews; }

private:
    std::vector<Engine::Ref<MapCellView>> mapCellViews;
};

}  // namespace Ivra::Scenes::Map
