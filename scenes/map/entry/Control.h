#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "scenes/common/dialog/Scene.h"
#include "scenes/common/requests/EntryRules.h"
#include "scenes/map/entry/Model.h"
#include "scenes/map/entry/View.h"

namespace Ivra::Http::Battle {
struct BattleEntryResponse;
}

namespace Ivra::Scenes::Map::Quest::Entry {

enum class EntryMode : int32_t { None, Single, Multi };
using Common::EntryError;

// Runs the sortie. A start goes through a chain: is the party fit, is the player sure, are all pictures and sounds
// there, does the server agree. Its buttons are dead meanwhile, whatever dialogs open and close above it.
class Control : public Common::Dialog::Control {
public:
    STATES(State, None, EntryCheck, AssetCheck, EntryRequest, EntryError, Term)

    void OnStart() override;
    void Setup() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;

protected:
    void OnCreate() override;

private:
    Model& EntryModel() const { return Own<Model>(); }
    View* EntryView() const { return OwnView<View>(); }
    bool IsIdle() const;

    void None_Init();
    void EntryCheck_Init();
    void AssetCheck_Init();
    void EntryRequest_Init();
    void EntryError_Init();
    void Term_Init();

    void SetupButton(bool on);
    void RefreshEntryButtons();
    // True when a tutorial runs the dialog now.
    bool CheckTutorial();
    bool CheckMainTutorial();
    bool CheckIngameTutorial();

    void StartBattleEntry(bool isMulti);
    void CheckDeckBattleEntry();
    Entry::EntryError FindEntryError() const;
    void Proceed();
    void EntryFinalConfrom();
    void OpenQuestMultiDialog();
    void ReturnToNone();
    void GoToBattle();
    void CallbackRequestBattleEntry(const std::shared_ptr<Http::Battle::BattleEntryResponse>& answer, int32_t code);

    void OnClickDeckEditor();
    void OnClickEquipChange();
    void OnClickRecommendTop();
    void OnClickMissionConditions();
    void OnClickField();
    void AddCharadetail(const Common::DeckCardData& card);
    void SetActiveCharacterIcon();

    // What the quest can bring.
    void RewardGrouping();

    EntryMode entry_mode = EntryMode::None;
    Entry::EntryError entry_error = Entry::EntryError::None;
    int32_t ingameTutorialId = 0;
    int32_t oddType = 0;
    bool is_entry = false;  // the battle was entered
    std::string nextSceneId_;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Map::Quest::Entry
