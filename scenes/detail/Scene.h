#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <vector>

#include "battle/view/CharaAuraView.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/detail/Argument.h"
#include "widgets/AbilityPart.h"
#include "widgets/CharacterParamView.h"
#include "widgets/SkillPart.h"

// The overlay "Common.Charadetail": one card with all that it can do.
namespace Ivra::Scenes::Common::Charadetail {

class Model : public Dialog::Model {
public:
    Options options;
};

class View : public Dialog::View {
public:
    std::function<void(int32_t abilityId, bool isLeader)> onClickAbility;
    std::function<void()> onClickSkill1Info, onClickSkill2Info;

    Engine::Ref<CharacterParamView> character;
    Engine::Ref<Engine::SceneObject> auraRoot;
    Engine::Ref<Engine::Text> txtLevel, txtHp, txtAtk, txtCharaNo, txtFukidashi;
    Engine::Ref<Engine::Text> txtCautionStatement;  // this isn't the player's own card
    Engine::Ref<SkillPart> NomalSkillView, SuperSkillView;
    Engine::Ref<AbilityPart> leaderAbilityView;
    std::vector<Engine::Ref<AbilityPart>> abilityViewList;
    DERIVED_RECORD(View, Dialog::View, character, auraRoot, txtLevel, txtHp, txtAtk, txtCharaNo, txtFukidashi,
                   txtCautionStatement, NomalSkillView, SuperSkillView, leaderAbilityView, abilityViewList)

    static View* Create();
    void SetCardData(const std::shared_ptr<CardData>& card, const std::string& caution);

private:
    Battle::CharaAuraView* aura_ = nullptr;

    void ShowParameters(const CardData& card);
    void ShowSkills(const CardData& card);
    void ShowAbilities(const CardData& card);
    void ShowAbility(AbilityPart& row, const std::shared_ptr<AbilityData>& ability, bool isLeader,
                     const CardData& card);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnBack() override;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::Charadetail
