#pragma once

#include "devtools/battle/DebugMenuView.h"

// Changes the running battle: hit points, buffs, letters, the cards that come next. Not with others in the room, whose
// battles would go another way.
namespace Ivra::Scenes::Battle::DebugMenu {

void Open();

// Does what the view's controls are named for. Those for which the battle has no handle are left out of the view.
class Control : public Engine::Component {
public:
    Engine::Ref<View> view_;

    void Setup();

protected:
    void OnFrame() override;
    void OnDestroy() override;

private:
    void SetupGeneral();
    void SetupPlayer();
    void SetupEnemies();
    void SetupWaitCards();
    void ShowWaitCards();
    void ShowCard(const Common::CharaData& card);
    void ShowHitPoints();

    int32_t badState_ = 1;  // a BadStateType
    float scale_ = 1;       // of the battle's time, as it was
};

}  // namespace Ivra::Scenes::Battle::DebugMenu
