#pragma once

#include "framework/ui/widgets/CustomToggle.h"
#include "scenes/common/popup_item_use/Scene.h"

// The scene "Gacha.Multi.PopupItemDialogSolo": asks whether to draw a common lottery alone. Drawing together brings
// more, so the player has to say that he knows it.
namespace Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo {

using Common::PopupItemUseCommon::Argument;
using Common::PopupItemUseCommon::Model;
using Common::PopupItemUseCommon::Scene;

class View : public Common::PopupItemUseCommon::View {
public:
    Engine::Ref<Engine::Text> txtCaution;
    Engine::Ref<IVKT::GUI::CustomToggle> toggleConfirmCheck;
    DERIVED_RECORD(View, Common::PopupItemUseCommon::View, txtCaution, toggleConfirmCheck)

    static View* Create();
    void SetupUI(const Common::PopupItemUseCommon::Use& use);
};

class Control : public Common::PopupItemUseCommon::Control {
public:
    void OnStart() override;
};

}  // namespace Ivra::Scenes::Gacha::Multi::PopupItemDialogSolo
