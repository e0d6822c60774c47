#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "battle/dialogs/CardAbilityNavi.h"
#include "widgets/CharaIconView.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/Wall.h"

namespace Ivra::Scenes::Common {
class AbilityData;
class CharaData;
class SkillData;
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
    void ResetCharaData() { charaData = nullptr; }

    // Some enemy or some gimmick that is there makes it count.
    static bool IsAbilityValid(const Common::AbilityData& ability);

protected:
    struct SkillRow {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Image> icon;
        Engine::Ref<Engine::Text> name, text, trigger;
        Engine::Ref<Engine::SceneObject> lock;
        RECORD(SkillRow, root, icon, name, text, trigger, lock)
    };
    struct AbilityRow {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Image> icon;
        Engine::Ref<Engine::Text> name, text;
        Engine::Ref<Engine::SceneObject> valid;
        RECORD(AbilityRow, root, icon, name, text, valid)
    };
    struct BonusIcon {
        Engine::Ref<Engine::Image> icon;
        Engine::Ref<Engine::SceneObject> lockIcon, valid;
        RECORD(BonusIcon, icon, lockIcon, valid)
    };

    Engine::Ref<Engine::Transform> charaIconPos;
    Engine::Ref<Engine::Text> txtName, txtHp, txtAtk, groupNames;
    Engine::Ref<Engine::SceneObject> rootHp;
    std::array<SkillRow, 2> skillView;  // the normal skill, the super skill
    std::array<AbilityRow, 4> abilityParts;
    std::array<BonusIcon, 6> limitBonusIcons;
    Engine::Ref<Engine::SceneObject> noLimitBonusText;
    Engine::Ref<Engine::SceneObject> amuletRoot, amuletValid;
    std::array<Engine::Ref<Engine::Image>, 3> amuletIcons;
    Engine::Ref<Engine::SceneObject> mutationAnimObject;
    Engine::OptionalRef<IVKT::Scene::UI::Wall> wall;
    std::array<Engine::Ref<CardAbilityNavi>, 5> abilityNavies;  // by the place in the hand, the assist card's last

public:
    RECORD(SkillWindowView, charaIconPos, txtName, txtHp, txtAtk, groupNames, rootHp, skillView, abilityParts,
           limitBonusIcons, noLimitBonusText, amuletRoot, amuletValid, amuletIcons, mutationAnimObject, wall, abilityNavies)

private:
    static bool CanOpen();
    void SetCharaData(const Chara& chara);
    void SetCardStatus();
    void ShowHandAbilities();
    void SetSkills();
    static void SetSkill(SkillRow& row, const Common::SkillData* skill, const std::string& triggers, bool isLocked);
    void SetAbilities();
    void SetLimitBonus();
    void SetAmulets();

    Engine::Ref<Common::CharaIconView> icon;
    int32_t selectIndex = -1;  // the place in the hand, if it was opened for one
    Chara charaData;
};

}  // namespace Ivra::Scenes::Battle
