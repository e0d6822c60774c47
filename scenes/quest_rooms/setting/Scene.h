/*
 * Declares the dialog in which a player sets the conditions of a new room. The quest comes in with
 * the Argument, is kept in the Model, and goes on from there when the room is opened. The View
 * only sets widgets and knows no rules; the Control listens to them, writes the choices down and
 * decides what is masked.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/Scene.h"

namespace Ivra::Scenes::Common {
struct QuestSelect;
}

// The scene "Map.Quest.Multi.Room.Setting": whom the player wants in the room that he is about to open. The choices
// stay for the rest of the run. The room opens above this dialog.
namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting {

struct Argument : Engine::Boxed {
    explicit Argument(std::shared_ptr<Common::QuestSelect> quest) : quest_select(std::move(quest)) {}
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class Model : public Common::Dialog::Model {
public:
    std::shared_ptr<Common::QuestSelect> quest_select;
};

class View : public Common::Dialog::View {
public:
    using Toggle = Engine::Ref<IVKT::GUI::CustomToggle>;
    Toggle LevelBtn01, LevelBtn02, LevelBtn03, LevelBtn04;  // by RoomLevel
    Engine::Ref<Engine::ToggleGroup> levels;
    Toggle WeekBtn, PassBtn, GuildBtn, NearBtn;
    Engine::Ref<Engine::InputField> iFieldPass;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCreate;
    DERIVED_RECORD(View, Common::Dialog::View, LevelBtn01, LevelBtn02, LevelBtn03, LevelBtn04, levels, WeekBtn, PassBtn,
                   GuildBtn, NearBtn, iFieldPass, btnCreate)

    static View* Create();
    // The place in this list is the level that the setting stores, so the order must not change.
    std::vector<Toggle> Levels() const { return {LevelBtn01, LevelBtn02, LevelBtn03, LevelBtn04}; }
    void InitLevelToggle(int32_t level);
    void SetInputPassword(const std::string& password) { iFieldPass->SetText(password); }
    // These setters are silent because ShowConditions calls them from within the toggles' own
    // listeners; a change that was announced would lead back into it.
    void SetPassBtnIsOn(bool isOn) { PassBtn->SetOnSilently(isOn); }
    void SetGuildBtnIsOn(bool isOn) { GuildBtn->SetOnSilently(isOn); }
    void SetNearBtnIsOn(bool isOn) { NearBtn->SetOnSilently(isOn); }
    // A mask is the reverse of Enable: true makes the toggle unusable and leaves its value as it
    // is.
    void SetEnablePassBtnMask(bool isMasked) { PassBtn->Enable(!isMasked); }
    void SetEnableGuildBtnMask(bool isMasked) { GuildBtn->Enable(!isMasked); }
    void SetEnableNearBtnMask(bool isMasked) { NearBtn->Enable(!isMasked); }
    void SetEnableBtnCreate(bool isEnabled) { btnCreate->EnableButton(isEnabled); }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;
    void Setup() override;

private:
    bool IsForNeighbours() const;  // the quest allows nobody else
    void OnLocated(bool isFound);
    bool HasGuild() const;
    // To be called after each change to isPass, isGuild or passWord, since the masks and the
    // create button depend on all three.
    void ShowConditions();
    void OnChangePlayerLevel(int32_t level);
    void OnWeek(bool isOn);
    void OnPass(bool isOn);
    void OnGuild(bool isOn);
    void OnNear(bool isOn);
    void OnEditEndPass(const std::string& text);
    void OnClickCreate();
    // Dereferences the view, so it is only for the time while there is one; late answers check
    // view_ first.
    View& Shown() const { return *OwnView<View>(); }
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting
