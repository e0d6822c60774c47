#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "data/cards/AbilityData.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// A short guide to the abilities of one card of the hand, beside the card while the skill window is open: an icon for
// each of them, and a line for those that count something or were added during the battle.
class CardAbilityNavi : public Engine::Component {
public:
    using Chara = std::shared_ptr<Common::CharaData>;

    // Shows a card's abilities; nothing changes for the card that is shown already.
    void SetCondition(const Chara& chara);

    struct IconData {
        std::shared_ptr<Common::AbilityAffect> abilityAffect;
        std::string iconPath;
    };
    // Of several effects against one gimmick only the strongest is shown.
    static std::vector<IconData> CheckWithoutDuplicationAntiGimmick(const std::vector<IconData>& icons);
    // How far an ability has counted; empty for one that doesn't count.
    static std::string ChangeText(const Common::CharaData& chara, const Common::AbilityData& ability);

protected:
    struct AbilityTexts {
        Engine::Ref<Engine::SceneObject> root;
        Engine::Ref<Engine::Text> names;
        Engine::Ref<Engine::Image> icon;
        RECORD(AbilityTexts, root, names, icon)
    };

    Engine::Ref<Engine::SceneObject> separator;
    std::vector<AbilityTexts> texts;
    Engine::Ref<Engine::Transform> gridRoot;
    Engine::TemplateAsset iconPrefab;

public:
    RECORD(CardAbilityNavi, separator, texts, gridRoot, iconPrefab)

private:
    static constexpr const char* AdditionalAbilityIconName = "spr_icon_ability_add_ability.png";

    bool HasChange(const Chara& chara) const;
    static std::vector<IconData> GetIconDataList(const Common::AbilityDatas& abilities);
    void ShowIcons(const Common::AbilityDatas& abilities);
    // Nothing when there is no room for another line.
    void AddLine(const std::string& text, const std::string& iconPath);

    Chara dispChara;
    bool isAddedAbility = false;
    std::vector<Engine::Ref<Engine::SceneObject>> icons_;
    size_t lines_ = 0;
};

}  // namespace Ivra::Scenes::Battle
