#pragma once

#include <memory>
#include <string>

namespace Ivra::Scenes::Common {
struct AbilityAffect;
class AbilityData;
class CharaData;
struct SkillAffect;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

class CardView;

// Marks everyone whom the field favours, and knows whom it does.
class FieldUtil {
public:
    static void UpdateFieldButton(bool isActive);

    // Everyone's marks anew: hands, placed cards, enemies.
    static void SetFieldBuffIcon();
    static void SetFieldBuffIcon(Common::CharaData* chara, bool isEffect);
    static void SetFieldBuff(Common::CharaData& chara, const Common::AbilityData* fieldAbility, bool isEffect);
    static void SetBuffHands(const Common::AbilityData* fieldAbility);
    static void SetBuffWords(const Common::AbilityData* fieldAbility);
    static void SetBuffEnemy(const Common::AbilityData* fieldAbility);
    static void UpdateCardViewBuffIcon(CardView& cardView);

    static bool CheckFieldAbilityTarget(const Common::CharaData& chara, const Common::AbilityData* fieldAbility);
    static bool CheckAbilityAffectTarget(const Common::AbilityAffect& affect, const Common::CharaData& chara);
    static bool CheckTargetText(const Common::CharaData& chara, const std::string& text);

    // The field that a skill spreads; 0 when it spreads none.
    static int32_t GetSkillAffectFieldId(const Common::SkillAffect& affect);
    static bool IsAlrasdySameFieldExpanded(const Common::SkillAffect& affect);
    static bool IsAlrasdySameFieldExpanded(int32_t fieldId);
};

}  // namespace Ivra::Scenes::Battle
