#pragma once

#include "engine/ui/Toggle.h"
#include "framework/ui/text/TextHyphenation.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/deck/Arguments.h"

// The overlay "Common.EquipList.Detail": all that a piece of equipment does, and what it asks for.
namespace Ivra::Scenes::Common::EquipList::Detail {

class Model : public Dialog::Model {
public:
    std::shared_ptr<EquipData> equipData;
    bool isCondition = false;
};

class View : public Dialog::View {
public:
    Engine::Ref<ZLKIT::GUI::TextHyphenation> txtDetailHyphenation, txtCondtionHyphenation;
    Engine::Ref<Engine::Toggle> abilityDetailToggle, equipConditonToggle;
    DERIVED_RECORD(View, Dialog::View, txtDetailHyphenation, txtCondtionHyphenation, abilityDetailToggle,
                   equipConditonToggle)

    static View* Create();
    void Show(const EquipData& equipment, bool isCondition);

private:
    void ShowPage(bool isCondition);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::EquipList::Detail
