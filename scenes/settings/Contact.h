#pragma once

#include "scenes/common/dialog/Scene.h"

// Three small dialogs of the settings menu: where the community meets, how to reach the game's makers, and how much of
// the paid currency the player holds.
namespace Ivra::Scenes::Setting {

namespace Community {

class View : public Common::Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnTwitter, btnSite;
    DERIVED_RECORD(View, Common::Dialog::View, btnTwitter, btnSite)
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Community

namespace Contact {

// Tells the player's public number, which answers may ask for.
class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Text> txtUserId;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCopyUserId, btnContact;
    DERIVED_RECORD(View, Common::Dialog::View, txtUserId, btnCopyUserId, btnContact)
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {};

}  // namespace Contact

namespace CP {

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Text> txtChargeNum, txtFreeNum;  // bought, and given
    DERIVED_RECORD(View, Common::Dialog::View, txtChargeNum, txtFreeNum)
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

class Scene : public Common::Dialog::Scene {};

}  // namespace CP

}  // namespace Ivra::Scenes::Setting
