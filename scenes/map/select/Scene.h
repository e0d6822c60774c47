#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/map/select/Argument.h"
#include "scenes/map/select/QuestBtnView.h"

// The overlay "Map.Quest.Select": the trials and quests of one stage. A quest leads to the sortie, "Map.Quest.Entry"; a
// trial to the list of its own quests, "Map.Quest.SelectEvent", which is made of the same classes, as is that of the
// tower's floors, "Map.Quest.SelectTower".
namespace Ivra::Scenes::Map::Quest::Select {

class Model : public Common::Dialog::Model {
public:
    MAP_STATUS mapStatus{};
    std::shared_ptr<Common::QuestSelect> quest_select;
    std::function<void()> onClickHelp;
    Argument::Callback callback;
};

// A list of quest buttons below a title.
class View : public Common::Dialog::View {
public:
    std::function<void(QuestBtnView&)> onClickQuestBtn;
    std::function<void()> onClickHelp;

    Engine::Ref<Engine::Transform> content;
    Engine::Ref<Engine::Text> txtMapName;
    Engine::OptionalRef<Engine::Button> btnHelp;
    DERIVED_RECORD(View, Common::Dialog::View, content, txtMapName, btnHelp)

    static View* Create();
    using Common::Dialog::View::Setup;
    void Setup(const char* titleKey, const char* messageKey = nullptr);
    void SetTitle(const Common::StageData& stage);
    void SetBtnHelpActive(bool active);
    // One more below the others, or below `root`.
    void AddButton(std::shared_ptr<Common::QuestSelect> select, Engine::Transform* root = nullptr);
    const std::vector<Engine::Ref<QuestBtnView>>& QuestButtons() const { return questButtons; }
    // Only a list that is longer than its window can be dragged.
    void FitScroll();

private:
    std::vector<Engine::Ref<QuestBtnView>> questButtons;
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnClickClose() override;
    void Setup() override;

protected:
    // What a quest that can be entered leads to.
    virtual void EntryQuestSelect(QuestBtnView& button);
    virtual void OnClickHelp();
    static void OpenSortie(QuestBtnView& button);

private:
    enum class StateStageData { None, Error, Success };

    void CheckStageData();
    void SetupUI(bool active);
    void OnClickQuestBtn(QuestBtnView& button);
    void ResetMapStatus();
    Engine::Routine CloseAfterError();

    StateStageData check_data_state = StateStageData::None;
    bool hasToldError_ = false;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Select
