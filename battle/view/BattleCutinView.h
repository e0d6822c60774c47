#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Common {
class Bone2DModel;
class EquipData;
}  // namespace Ivra::Scenes::Common

namespace Ivra::Scenes::Battle {

struct AttackParam;

// One panel of the cut-in view: a character and what it is about to do.
class SkillCutinView : public Engine::Component {
public:
    bool isPlayEnd = false;
    bool isWaitSkip = false;  // the battle may go on

    void Open();
    void SetElement(int32_t element);
    void SetTexts(const AttackParam& attacker);
    void SetCharaImage(const Engine::TextureAsset& picture);

protected:
    void OnCreate() override;

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::OptionalRef<Engine::Image> backgroundImage_, skillNamePlate_;
    Engine::OptionalRef<Engine::RawImage> charaImage_;
    std::vector<Engine::Ref<Engine::RawImage>> charaImageSub_;
    Engine::Ref<Engine::Text> skillNameText_;
    Engine::OptionalRef<Engine::Text> skillNameTextShadow_, skillText_, skillAffectText_, wordText_;
    std::vector<Engine::SpriteAsset> backgrounds, skillNamePlates;  // by element, fire first

public:
    RECORD(SkillCutinView, animator, eventReceiver, backgroundImage_, skillNamePlate_, charaImage_, charaImageSub_,
           skillNameText_, skillNameTextShadow_, skillText_, skillAffectText_, wordText_, backgrounds, skillNamePlates)
};

// The panel of a piece of equipment.
class EquipCutinView : public Engine::Component {
public:
    // Ends with the panel.
    Engine::Routine Play(std::shared_ptr<Common::EquipData> equip);

protected:
    std::vector<Engine::Ref<Engine::Image>> itemImages = std::vector<Engine::Ref<Engine::Image>>(1);
    Engine::Ref<Engine::Text> itemName;
    Engine::Ref<Engine::Animator> animator;

public:
    RECORD(EquipCutinView, itemImages, itemName, animator)
};

// Shows who uses a skill before it takes effect, with the character's voice. A few super skills have a panel of their
// own, and lower quality has plainer ones.
class BattleCutinView : public Engine::Component {
public:
    Engine::Routine SetupAsync();
    // Ends as soon as the battle may go on. `hasMetamorphose` tells that the card can turn into another one,
    // `isMetamorphose` that it does now.
    Engine::Routine ShowCutIn(std::shared_ptr<AttackParam> attacker, bool isMetamorphose, bool hasMetamorphose);
    Engine::Routine ShowEquipCutin(std::shared_ptr<Common::EquipData> equip);

protected:
    Engine::Ref<Engine::Transform> skillCutin;  // where the panels lie

public:
    RECORD(BattleCutinView, skillCutin)

private:
    static bool IsUniqueCutin(const AttackParam& attacker, bool isMetamorphose, bool hasMetamorphose);
    Engine::Routine LoadUniquePanel(std::string name, bool isMetamorphose);
    static Engine::Routine PlayVoice(std::shared_ptr<AttackParam> attacker, Engine::Ref<Common::Bone2DModel> figure);
    Engine::Routine HideAtEnd(Engine::Ref<SkillCutinView> panel, Engine::Ref<Common::Bone2DModel> figure);
    SkillCutinView* Make(const char* path);

    Engine::Ref<SkillCutinView> skillCutinViewSrc;
    Engine::Ref<SkillCutinView> superSkillCutinViewSrc;
    Engine::Ref<SkillCutinView> uniquePanel_;
    Engine::Ref<SkillCutinView> showCutinView_;
    Engine::Ref<EquipCutinView> equipCutinView;
};

}  // namespace Ivra::Scenes::Battle
