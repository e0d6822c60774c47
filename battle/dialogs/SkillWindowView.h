#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/dialogs/CardAbilityNavi.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/Wall.h"
#include "widgets/AbilityPart.h"
#include "widgets/CharaIconView.h"
#include "widgets/SkillView.h"

namespace Ivra::Scenes::Common {
class AbilityData;
class CharaData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

// All about one card: what it is, its skills with what sets them off, and its abilities, of which those are marked that
// work against what stands there now. Tutorials and quizzes without a fight keep it closed.
class SkillWindowView : public Engine::Component {
public:
    using Chara = std::shared_ptr<Common::CharaData>;

    void Setup();
    void OpenWindow(const Chara& chara, bool isWallActive);
    void OpenWindow(int32_t handIndex);
    void CloseWindow();
    bool IsOpenSelectWindow(int32_t handIndex) const { return gameObject->IsActive() && selectIndex == handIndex; }
    // The next turn's numbers are new, also those of the cards that stay.
    void ResetCharaData();

    // Some enemy or some gimmick that is there makes it count.
    static bool IsAbilityValid(const Common::AbilityData& ability);

protected:
    struct LimitBonusIcon {
        Engine::Ref<Engine::Image> icon;
        Engine::Ref<Engine::SceneObject> lockIcon, valid;
        RECORD(LimitBonusIcon, icon, lockIcon, valid)
    };

    Engine::Ref<Engine::Transform> charaIconPos;
    Engine::Ref<Engine::Text> txtName, txtHp, txtAtk, groupNames;
    Engine::Ref<Engine::SceneObject> rootHp;
    std::array<Engine::Ref<Common::Charadetail::SkillView>, 2> skillView;  // the normal skill, the super skill
    static constexpr size_t AbilityNum = 4;
    Engine::Ref<Engine::GridLayout> abilityGrid;
    std::array<Engine::Ref<Common::AbilityPart>, AbilityNum> abilityParts;
    std::array<Engine::Ref<Engine::SceneObject>, AbilityNum> abilityValids;
    std::array<LimitBonusIcon, 6> limitBonusIcons;
    Engine::Ref<Engine::SceneObject> noLimitBonusText;
    Engine::Ref<Engine::SceneObject> amuletRoot, amuletValid;
    std::array<Engine::Ref<Engine::Image>, 3> amuletIcons;
    Engine::Ref<Engine::SceneObject> mutationAnimObject;
    Engine::OptionalRef<IVKT::Scene::UI::Wall> wall;
    std::array<Engine::Ref<CardAbilityNavi>, 5> abilityNavies;  // by the place in the hand, the assist card's last

public:
    RECORD(SkillWindowView, charaIconPos, txtName, txtHp, txtAtk, groupNames, rootHp, skillView, abilityGrid,
           abilityParts, abilityValids, limitBonusIcons, noLimitBonusText, amuletRoot, amuletValid, amuletIcons,
           mutationAnimObject, wall, abilityNavies)

private:
    static bool CanOpen();
    void SetCharaData(const Chara& chara);
    void SetCardStatus();
    void SetGroups(const std::vector<int32_t>& groups);
    void SetSkills();
    void SetAbility();
    void SetLimitBonus();
    void SetAmulet();
    void ShowHandAbilities();

    Engine::Ref<Common::CharaIconView> icon;
    int32_t selectIndex = -1;  // the place in the hand, if it was opened for one
    Chara charaData;
};

}  // namespace Ivra::Scenes::Battle
