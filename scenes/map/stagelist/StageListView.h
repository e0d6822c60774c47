/*
 * Declares the list of a map's quests and the cell that shows one of them. StageListView makes its
 * cells from the stage_cell template and owns them until ResetStageList destroys them. A cell
 * keeps a copy of its stage's data, from which its private steps set texts, pictures and lock, and
 * which it hands back on a click.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/common/requests/EntryRules.h"
#include "scenes/map/scene/Model.h"

namespace Ivra::Scenes::Common {
// Declared here without its definition, which is enough for the reference that GetQuestId takes.
// The source file includes the full type.
struct QuestSelect;
}

namespace Ivra::Scenes::Map {

// One quest in the list of stages: its name and element, what it costs, whether it is cleared and with which stars, and
// what it takes to enter it.
class StageCellView : public Engine::Component {
public:
    using OnClick = std::function<void(const StageButtonData&)>;

    // Used as two pairs: bgGreen with objNew for a quest not yet cleared, bgBrown with objClear
    // for a cleared one. Under a visible lock both marks are hidden and just the background
    // remains.
    struct BG {
        Engine::Ref<Engine::SceneObject> bgGreen, bgBrown, objNew, objClear;
        RECORD(BG, bgGreen, bgBrown, objNew, objClear)
    };
    // Lies over a quest that can't be entered yet.
    struct QuestLock {
        Engine::Ref<Engine::SceneObject> panel, objQuestion;
        Engine::Ref<Engine::Button> btnQuestion;
        Engine::Ref<Engine::Text> txtCondition;
        Engine::Ref<Engine::Button> btnMask;
        // The condition can be hidden while the panel stays up, which is how a quest with too
        // little luck is shown.
        Engine::Ref<Engine::SceneObject> panelCondition;
        RECORD(QuestLock, panel, objQuestion, btnQuestion, txtCondition, btnMask, panelCondition)

        void SetActive(bool active) { panel->SetActive(active); }
        void SetActiveCondition(bool active) { panelCondition->SetActive(active); }
        // The question mark stands for a condition that names no quest.
        void SetActiveHindObj(bool active) { objQuestion->SetActive(active); }
    };

    Engine::Ref<Engine::Button> button;
    BG bg;
    // The two names share one string: a quest with a picture shows it in textBossQuestName, any
    // other in textQuestName, and the unused text is switched off.
    Engine::Ref<Engine::Text> textQuestName, textBossQuestName, costNum;
    Engine::Ref<Engine::Image> costIcon, badgeApBonus, questImage, elementImage;
    Engine::Ref<Engine::SceneObject> objBossIcon;
    QuestLock questLock;
    Engine::Ref<Engine::SceneObject> objFreeText;
    Engine::Ref<Engine::Text> textFree;
    Engine::Ref<Engine::SceneObject> objStoryIcon;
    Engine::Ref<Engine::SceneObject> starRoot;
    // Its size sets how many stars can be shown; the entries beyond the quest's own stars are
    // switched off.
    std::vector<Engine::Ref<Engine::SceneObject>> starObj;
    RECORD(StageCellView, button, bg, textQuestName, textBossQuestName, costNum, costIcon, badgeApBonus, questImage,
           elementImage, objBossIcon, questLock, objFreeText, textFree, objStoryIcon, starRoot, starObj)

    void Setup(const StageButtonData& data, OnClick callback);

    // False while questData is null, so a true result also means that questData can be followed.
    bool IsMaxLuckLimit() const { return questData && Common::EntryRules::HasTooLittleLuck(*questData); }

private:
    void SetNameAndPicture();
    void SetElement();
    void SetStars();
    void SetCost();
    void SetBackground();
    void SetLock();
    void OnClickStage();

    // Called without a check once a click passes the lock and luck tests, so Setup must be given a
    // callback that isn't empty.
    OnClick onClickStage;
    StageButtonData stageButtonData;
    std::shared_ptr<Common::QuestData> questData;  // as the data store has it
};

// The quests of a map, the newest first.
class StageListView : public Engine::Component {
public:
    // May be set after Setup, because the cells' handlers look it up at the click.
    std::function<void(const StageButtonData&)> onClickStage;

    Engine::Ref<Engine::Transform> root_scroll_content;
    Engine::TemplateOf<StageCellView> stage_cell;
    RECORD(StageListView, root_scroll_content, stage_cell)

    void Setup(std::vector<StageButtonData> stages);
    // Setup calls this itself, so refilling the list doesn't need a separate call.
    void ResetStageList();
    static int32_t GetQuestId(const Common::QuestSelect& select);  // 0 for none

private:
    std::vector<Engine::Ref<StageCellView>> stageCellViews;
};

}  // namespace Ivra::Scenes::Map
