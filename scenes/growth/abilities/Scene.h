#pragma once

#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/growth/Arguments.h"
#include "widgets/AbilityPart.h"

// Two overlays that list abilities of a card beyond its own ones; a tap on one tells more about it.
namespace Ivra::Scenes::BringUp::AbilityList {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    CardPtr card;
    bool isSampleChara = false;
};

class View : public Dialog::View {
public:
    std::vector<Engine::Ref<Common::AbilityPart>> abilityParts;
    Engine::OptionalRef<Engine::Text> txtNotice;  // this isn't the player's own card
    DERIVED_RECORD(View, Dialog::View, abilityParts, txtNotice)

    struct Row {
        int32_t abilityId;
        bool isEnabled;
    };
    static View* Create(const char* path, const char* title);
    void SetAbilities(const std::vector<Row>& rows, const CardPtr& card);
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(LimitBonusTop::LbDetailDialog::Argument, AmuletDetailDialog::Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<LimitBonusTop::LbDetailDialog::Argument> argument);
    void ReceiveArgument(const std::string&, std::shared_ptr<AmuletDetailDialog::Argument> argument);
};

}  // namespace Ivra::Scenes::BringUp::AbilityList

// The abilities that a card can buy, greyed out until it has them.
namespace Ivra::Scenes::BringUp::LimitBonusTop::LbDetailDialog {

using AbilityList::Model;
using AbilityList::Scene;
class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop::LbDetailDialog

// The abilities of the amulets that a card wears.
namespace Ivra::Scenes::BringUp::AmuletDetailDialog {

using AbilityList::Model;
using AbilityList::Scene;
class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
};

}  // namespace Ivra::Scenes::BringUp::AmuletDetailDialog
