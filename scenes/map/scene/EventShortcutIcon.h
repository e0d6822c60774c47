#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Map {

// An event to which the map has a shortcut.
struct eventList {
    int32_t id{};
    int32_t chara_id{};  // whose icon stands for it
    int64_t end_ts{};
    int32_t enter_stage_id{};  // below 0: it has no stage of its own, since it runs in all quests
    std::string name;
};

// A small button on the world map with the character of an event. A tap turns the map to the event's stage, or tells of
// the event when it has none.
class EventShortcutIcon : public Engine::Component {
public:
    Engine::Ref<Engine::Button> btn;
    Engine::Ref<Engine::SceneObject> rootObj;
    Engine::Ref<Engine::Image> eventCharaIcon;
    Engine::Ref<Engine::Text> eventName;
    RECORD(EventShortcutIcon, btn, rootObj, eventCharaIcon, eventName)

    // The adventure that runs, once the player's rank opens it, or else the collection of words.
    static std::optional<eventList> Running();

    void init(const std::optional<eventList>& ev);
    void SetEnableEventShortCutIcon(bool isEnabled) { btn->SetInteractable(isEnabled); }

protected:
    void OnCreate() override;

private:
    void OnClick() const;

    std::optional<eventList> evList;
};

}  // namespace Ivra::Scenes::Map
