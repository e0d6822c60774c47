/*
 * Declares a dialog whose Control takes its view from a shared instance, so that opening it again
 * while the view lives does not build a second panel.
 */
#pragma once

#include "scenes/common/dialog/Scene.h"

// The overlay "PerformanceCheck.PerformanceDialog": tells which graphics options were chosen.
namespace Ivra::Scenes::PerformanceCheck::PerformanceDialog {

using Common::Dialog::Model;

class View : public Common::Dialog::View {
public:
    static View* Create();

protected:
    // SetUp dereferences each of these without a test, so the prefab has to supply them all.
    Engine::Ref<Engine::Text> txtResolution, txtMapPerformance, txtBattleMySide, txtBattleCutIn, txtBattleEnemy,
        txtBattleEffect, txtStage;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;

public:
    DERIVED_RECORD(View, Common::Dialog::View, txtResolution, txtMapPerformance, txtBattleMySide, txtBattleCutIn,
                   txtBattleEnemy, txtBattleEffect, txtStage, btnClose)

private:
    void SetUp();

    // Does not own a fresh view per opening: Create tests it and builds one only when it is empty.
    static inline Engine::Ref<View> instance;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override { view_ = View::Create(); }
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Ivra::Scenes::PerformanceCheck::PerformanceDialog
