// Beside the server's steps, the client keeps a number of its own for where a new player stands in the first screens.
// It moves with the quests that he taps, and tells the world's screens where to point.

#include "data/cards/QuestProgress.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Settings.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/hub/events/MapCamera.h"
#include "scenes/hub/events/RoadPaint.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Tutorial {

using Connection::EventManager;
using Connection::MapCameraControl;
using Connection::WorldMap;
using Engine::Settings;
using Setting::PrefsManager;

namespace {

// These keys name stored values. Under a changed key a player's record would read as missing, and
// doTutorial would start over at A_00.
constexpr const char* CURRENT_SCENE_ID = "CURRENT_SCENE_ID";
constexpr const char* IS_TUTORIAL = "IS_TUTORIAL";
constexpr const char* DISP_TUTORIAL = "DISP_TUTORIAL_END";

// Four rows of scenes: the first three battles, and what is free after them.
enum SCENE_IDS : int32_t {
    // The numbers themselves are stored, so a new entry within a row would shift the meaning of
    // the later ones for players already under way.
    A_00 = 100,
    A_01,
    A_02,
    A_RESULT,
    B_00 = 200,
    B_01,
    B_02,
    B_03,
    B_04,
    B_05,
    B_06,
    B_07,
    B_08,
    B_09,
    C_00 = 300,
    C_01,
    C_02,
    C_03,
    C_04,
    C_05,
    C_06,
    D_00 = 400,
    D_01,
    D_02,
    D_03,
    D_04,
    D_05,
    // The free entries take 406 to 409, so D_06 is 410 and not 406.
    D_FREE_ENTRY,
    D_FREE_ENTRY2,
    D_FREE_ENTRY3,
    D_FREE_ENTRY4,
    D_06,
    D_07,
    D_08,
    D_09,
    D_10,
    D_11,
    D_12,
    D_13,
    D_14,
    D_15,
    D_16,
    D_17,
    D_END,
};

void SetSceneState(int32_t scene_ids) { Settings::SetInt(CURRENT_SCENE_ID, scene_ids); }

void LookAtMap(float seconds) {
    MapCameraControl::CameraMove(EventManager::Event_State::First, WorldMap::Current().DefaultPosition(), seconds);
}

void roadPaint() {
    EventManager::instance().AddEventComponent<Connection::EventRoadPaint>(EventManager::Event_State::Last);
}

}  // namespace

void TutorialManager::TutorialStart() { PrefsManager::SetBool(IS_TUTORIAL, true); }

// Three values in two stores. doTutorial has no case for D_END, so later taps leave the record
// there.
void TutorialManager::TutorialEnd() {
    PrefsManager::SetBool(IS_TUTORIAL, false);
    SetSceneState(D_END);
    Settings::SetInt(DISP_TUTORIAL, 1);
}

bool TutorialManager::IsTutorial() {
    // Without the local flag the answer is no, whatever the server's step is. With it, the
    // server's step decides, and a finished tutorial clears the flag for the next time.
    if (!PrefsManager::GetBool(IS_TUTORIAL, false, true)) return false;
    const bool goesOn = !IsTutorialMainComplete();
    if (!goesOn) PrefsManager::SetBool(IS_TUTORIAL, false);
    return goesOn;
}

// 0 stands for no record; no scene has that number.
int32_t TutorialManager::GetCurrentSCENE() { return Settings::GetInt(CURRENT_SCENE_ID, 0); }

bool TutorialManager::IsFreePlay() {
    const int32_t state = GetCurrentSCENE();
    return state == D_12 || state == D_15;
}

// One tap moves the record by one transition, and states without a case stay as they are. The path
// doesn't follow the numbers: A_01 (101) leads to A_RESULT (103), then back to A_02 (102) and on
// to B_00 (200).
void TutorialManager::doTutorial() {
    // The first tap merely creates the record.
    if (!Settings::Has(CURRENT_SCENE_ID)) return SetSceneState(A_00);
    switch (GetCurrentSCENE()) {
        case A_01:
            return SetSceneState(A_RESULT);
        case A_02:
            return SetSceneState(B_00);
        case A_RESULT:
            Util::Context::data().GetQuestProgress()->updateStageID(MapElement::Tree, 1);
            roadPaint();
            return SetSceneState(A_02);
        case B_00:
        case B_01:
            return SetSceneState(B_02);
        case B_02:
            return SetSceneState(B_03);
        case B_03:
            // The taps that leave B_03 and B_06 also take the mask away; DestroyMask does nothing
            // if there is none.
            SetSceneState(B_05);
            return DestroyMask();
        case B_05:
            return SetSceneState(B_06);
        case B_06:
            SetSceneState(B_07);
            return DestroyMask();
        case B_07:
            LookAtMap(0);
            return SetSceneState(B_08);
        case B_08:
        case C_00:
            return SetSceneState(C_01);
        case C_01:
            return SetSceneState(C_05);
        case C_05:
            return SetSceneState(C_06);
        case C_06:
            return SetSceneState(D_00);
        case D_00:
            return SetSceneState(D_01);
        case D_01:
            LookAtMap(0);
            roadPaint();
            // Jumps from 401 to 413. The states between aren't reached by this method.
            return SetSceneState(D_09);
        case D_14:
            return SetSceneState(D_15);
    }
}

void TutorialManager::doRecommend_Dpart() {
    // Checked before the mask is touched, so in another state a mask on the screen stays.
    if (GetCurrentSCENE() != D_05) return;
    DestroyMask();
    SetSceneState(D_FREE_ENTRY);
}

void TutorialManager::CreateMask(const Engine::Vector3& center_pos, MaskView::Size size,
                                 MaskView::FingerDerection fingerDirection) {
    // `mask` remembers a single object. Without this, the former mask would stay on the screen
    // with nothing left to remove it.
    DestroyMask();
    mask = ZLKIT::GUI::Manager::Create<MaskView>("Prefabs/Tutorial/mask");
    if (mask) mask->Init(center_pos, size, fingerDirection);
}

void TutorialManager::DestroyMask() {
    if (mask) Engine::SceneObject::Destroy(mask->gameObject);
    mask = nullptr;
}

}  // namespace Ivra::Scenes::Tutorial
