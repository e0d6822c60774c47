#include "scenes/quest_rooms/join/filter/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Map::Quest::Multi::Join::Filter {

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Multi/multi_room_filter",
        [](View& view) {
            view.Setup(ZLKIT::Text::Manager::GetText("multi_room_filter_title"), "", {}, Common::Dialog::Size::Default,
                       false, {});
        },
        "Multi.Dialog");
}

void View::SetContents(int32_t levels, bool isWeak) {
    for (const Toggle& toggle : LevelToggles()) {
        toggle->SetOnSilently((levels & 1) != 0);
        levels >>= 1;
    }
    toggleWeak->SetOnSilently(isWeak);
}

int32_t View::Levels() const {
    int32_t levels = 0, bit = 1;
    for (const Toggle& toggle : LevelToggles()) {
        if (toggle->IsOn()) levels |= bit;
        bit <<= 1;
    }
    return levels;
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    const Argument& argument = *Own<Model>().argument;
    OwnView<View>()->SetContents(argument.selectRoomCondition, argument.weakFlag);
}

void Control::StartControl() {
    Common::Dialog::Control::StartControl();
    OwnView<View>()->btnDecide->onClick = [this] { OnClickClose(); };
    OwnView<View>()->btnClear->onClick = [this] { OwnView<View>()->SetContents(0, false); };
}

void Control::StopControl() {
    Common::Dialog::Control::StopControl();
    OwnView<View>()->btnDecide->onClick = OwnView<View>()->btnClear->onClick = nullptr;
}

void Control::OnOverrideDestroy() {
    const View& view = *OwnView<View>();
    Own<Model>().argument->close(view.Levels(), view.toggleWeak->IsOn());
    Common::Dialog::Control::OnOverrideDestroy();
}

}  // namespace Ivra::Scenes::Map::Quest::Multi::Join::Filter

REGISTER_COMPONENT(Ivra::Scenes::Map::Quest::Multi::Join::Filter::View)
VIEW_TEMPLATE("Prefabs/Multi/multi_room_filter", Ivra::Scenes::Map::Quest::Multi::Join::Filter::View)
REGISTER_SCENE(Ivra::Scenes::Map::Quest::Multi::Join::Filter)
