/*
 * Walks through the developers' tools in one scene, from the menu to the log, the items and the
 * servers. The steps rely on their order, since some close what an earlier one opened.
 */
#include "devtools/Tools.h"

#include "devtools/gallery/Stage.h"
#include "devtools/log/DevGuiCtrl.h"
#include "devtools/screens/DebugItemEditView.h"
#include "devtools/servers/DebugServerSelect.h"

using DevTools::AppLog;
using DevTools::DevGuiCtrl;

// What developers open within the game with the keys M and D.
GALLERY_SCENE(Tools) {
    DevTools::Tools::Start();
    stage.Step("menu", &DevTools::Tools::ToggleMenu);
    stage.Step("log", [] {
        // The second toggle closes the menu opened by the step before; run alone, it would open
        // it.
        DevTools::Tools::ToggleMenu();
        AppLog::GetInstance().Set("今日もよい天気", false, AppLog::TYPE::INFO);
        AppLog::GetInstance().Set("紙がたりない", false, AppLog::TYPE::WARNING);
        AppLog::GetInstance().Set("紙がやぶれた", false, AppLog::TYPE::ERROR);
        DevGuiCtrl::SetVisible(true);
        // Moves on only from NONE, so a mode already chosen stays.
        if (DevGuiCtrl::isMode(DevGuiCtrl::Mode::NONE)) DevGuiCtrl::nextMode();
    });
    stage.Step("items", [] {
        DevGuiCtrl::SetVisible(false);
        Ivra::Scenes::Debug::Item::DebugItemEditView::Create();
    });
    stage.Step("servers", [] { Ivra::Scenes::DebugServerSelect::View::Create(""); });
    stage.Step("away",
               [] { Engine::SceneObject::Destroy(Ivra::Scenes::DebugServerSelect::View::instance->gameObject); });
}
