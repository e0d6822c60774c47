#pragma once

#include "api/multigacha/MultiGacha.h"
#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Gacha.Multi.TypeSelect": from which lineup does the player want his character? The draw waits for the
// answer, so there is no way around it.
namespace Ivra::Scenes::Gacha::Multi::TypeSelect {

using Lineup = std::shared_ptr<Http::MultiGacha::MultiGachaLineup>;

struct Argument : Engine::Boxed {
    Argument(std::vector<Lineup> lineups, std::function<void(int32_t lineupId)> callback)
        : _lineups(std::move(lineups)), _callback(std::move(callback)) {}

    std::vector<Lineup> _lineups;
    std::function<void(int32_t lineupId)> _callback;
};

class Model : public Common::Dialog::Model {
public:
    std::vector<Lineup> MultiGachaLineups;
    std::function<void(int32_t lineupId)> Callback;
    int32_t SelectLineupId = 0;  // 0: none yet

    Lineup GetSelectMultiGachaLineup() const;
};

class TypeSelectButton : public Engine::Component {
public:
    std::function<void(int32_t lineupId)> onValueChanged;  // it has been switched on

    Engine::Ref<Engine::Image> imgIcon;
    Engine::Ref<IVKT::GUI::CustomToggle> _toggle;
    RECORD(TypeSelectButton, imgIcon, _toggle)

    void Setup(const Http::MultiGacha::MultiGachaLineup& lineup);
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickSelect;
    std::function<void(int32_t lineupId)> onValueChanged;

    Engine::Ref<Engine::Text> _txtExplain;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> _btnSelect;
    Engine::Ref<Engine::ToggleGroup> types;
    std::vector<Engine::Ref<TypeSelectButton>> _typeSelectButtons;
    DERIVED_RECORD(View, Common::Dialog::View, _txtExplain, _btnSelect, types, _typeSelectButtons)

    static View* Create();
    void SetupUI(const std::vector<Lineup>& lineups);
    void ShowSelectButton(bool isShow) { _btnSelect->EnableButton(isShow); }
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void OnValueChanged(int32_t lineupId);
    void OnClickSelect();
    void CallbackDecisionTypeSelect() { isDecided_ = true; }  // he has confirmed it

    bool isDecided_ = false;
};

class Scene : public Common::Dialog::Scene {
public:
    void OnBackScene() override {}

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().MultiGachaLineups = argument->_lineups;
        Own<Model>().Callback = argument->_callback;
    }
};

}  // namespace Ivra::Scenes::Gacha::Multi::TypeSelect
