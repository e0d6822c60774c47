#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "scenes/common/dialog/Scene.h"
#include "scenes/map/entry/View.h"
#include "scenes/result/Arguments.h"

namespace Ivra::Scenes::Common {
class BattleData;
class QuestProgress;
struct QuestSelect;
struct ResultData;
}  // namespace Ivra::Scenes::Common

// The overlay "Result.Retry": offers to fight the same battle again; after one with others, to open a room for it.
// Where nothing is to be offered it goes at once.
namespace Ivra::Scenes::Result::Retry {

// Opens it over that screen, if it is still there by then. `declined` comes when the player goes on to something else.
void Offer(Engine::Component& screen, std::function<void()> declined);

class Model : public Common::Dialog::Model {
public:
    bool CanRetry() const;
    static bool CheckAnyOpened(const Common::ResultData& result, const Common::QuestProgress& progress);
    static bool CheckEventType(const Common::BattleData& battle);
    static bool CheckLimit(const Common::BattleData& battle);
    static bool CheckMulti(const Common::ResultData& result, const Common::BattleData& battle,
                           const Common::QuestProgress& progress);
};

struct ContinueData {
    std::shared_ptr<Common::QuestSelect> quest_select;
    bool is_multi = false;
    int32_t is_win = 0;

    bool AsksForRoom() const { return is_multi && is_win != 0; }
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickRetry, onClickCancel;

    Map::Quest::Entry::View::EntryButton btnRetry;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<Engine::Text> textMsg, okBtnTxt, cancelBtnTxt;
    Engine::Ref<Engine::Text> txtLuck;
    Engine::Ref<Engine::SceneObject> objLuck;  // how lucky the card is that this trial can bring
    DERIVED_RECORD(View, Common::Dialog::View, btnRetry, btnClose, textMsg, okBtnTxt, cancelBtnTxt, txtLuck, objLuck)

    static View* Create();
    void SetupUI(const ContinueData& data);

protected:
    void OnAnimetionEvent(int32_t param) override;

private:
    void ShowLuck(const Common::QuestSelect& quest);
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    void OnClickRetry();
    void BattleEntry();
    void BattleEntrySingle();
    void ContinueBattleSingle();
    void BattleEntryMulti();

    ContinueData continue_data;
    bool isEntering_ = false;  // a tap has been taken; another one counts only when the dialog is on top again
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::Retry
