/*
 * Splits the form into four parts. Scene receives the argument into the Model and forwards
 * life-cycle calls to Control, which creates the View and sends the requests. Scene writes the
 * argument through its own model_ and Control reads it through another, so both have to point to
 * the same Model.
 */
#pragma once

#include "engine/ui/InputField.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/build/Argument.h"

// The scene "Guild.Build": the form by which a player founds a guild, and its master changes it later.
namespace Ivra::Scenes::Guild::Build {

using GuildPtr = std::shared_ptr<Http::Guild::GuildData>;

class Model : public IVKT::Scene::ModelBase {
public:
    // Has to be set before OnStart, which reads it without a test.
    std::shared_ptr<Argument> arg;
};

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::Text> titleTxt, priceTxt, policyTxt, conditionTxt;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnBack, btnPolicy, btnCondition;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBuild;
    Engine::Ref<Engine::InputField> guildNameInput, commentInput;
    Engine::Ref<Engine::Image> imageEmblem, imgPolicy;  // the first is the leader's picture
    RECORD(View, titleTxt, priceTxt, policyTxt, conditionTxt, btnBack, btnPolicy, btnCondition, btnBuild,
           guildNameInput, commentInput, imageEmblem, imgPolicy)

    void Setup(const Argument& argument);
    // Only shows the policy; the number that will be sent is Control's select_policy.
    void SetPolicy(int32_t policy);
    // As it is sent: with a text of its own when the player has written none.
    std::string Comment() const;
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();
    void StartControl();
    void StopControl();
    void OnOverrideDestroy();

private:
    void SetupUI(bool isEnabled);
    void OnClickPolicy();
    void OnClickCondition();
    void OnClickBuild();
    void RequestGuildConfig();
    void OpenPrice();
    void RequestGuildCreate();
    void GoToGuild(const GuildPtr& guild, bool isNew);

    // Empty until OnStart has run, which is why SetupUI and OnOverrideDestroy test it.
    Engine::Ref<View> view_;
    // The start value for a new guild. OnStart replaces it, like the condition below, with the
    // guild's own.
    int32_t select_policy = static_cast<int32_t>(GuildPolicyType::BEGINNER);
    // 1 means free entry and 2 entry by approval, as in OnClickCondition.
    int32_t select_condition = 1;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { model_->arg = std::move(argument); }
};

}  // namespace Ivra::Scenes::Guild::Build
