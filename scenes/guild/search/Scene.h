#pragma once

#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/search/Argument.h"

namespace Ivra::Http::Guild {
struct GuildSearchResponse;
}

// The scene "Guild.GuildSearch": what the guild should be like. The guilds that fit come in the scene
// "Guild.GuildList", from which the player gets back here with all that he has chosen.
namespace Ivra::Scenes::Guild::GuildSearch {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> arg;
};

// One policy, wanted or not.
class PolicyIcon : public Engine::Component {
public:
    Engine::Ref<Engine::Image> policyImage;
    Engine::Ref<Engine::Toggle> button;
    Engine::Ref<Engine::Text> policyTxt;
    RECORD(PolicyIcon, policyImage, button, policyTxt)

    void Setup(int32_t policy, bool isOn);
    bool IsOn() const { return button->IsOn(); }
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnBack, btnSeach;
    Engine::Ref<Engine::InputField> guildNameInput, guildIdInput;
    std::vector<Engine::Ref<PolicyIcon>> policies;  // in the order of GuildPolicyType
    Engine::Ref<Engine::Toggle> toggle1, toggle2;   // open to all, by approval
    DERIVED_RECORD(View, Dialog::View, btnBack, btnSeach, guildNameInput, guildIdInput, policies, toggle1, toggle2)

    using Dialog::View::Setup;
    void Setup(const Pack& pack);
    Pack SearchPackage() const;

private:
    // Both as a Pack holds them.
    void SetPolicies(int32_t mask);
    int32_t SelectPolicy() const;
    void SetConditions(int32_t condition);
    int32_t SelectCondition() const { return (toggle1->IsOn() ? 1 : 0) + (toggle2->IsOn() ? 2 : 0); }
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void SetupUI(bool isEnabled);
    void OnClickSearch();
    void CallbackGuildSearchRequest(const Http::Guild::GuildSearchResponse& answer);
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().arg = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Guild::GuildSearch
