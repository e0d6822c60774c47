#pragma once

#include "scenes/common/dialog/Scene.h"
#include "scenes/guild/member_info/Argument.h"

// The scene "Guild.MemberInfo": what a guild's master may do about one of its members: make him a deputy or a plain
// member, hand the guild over to him, or remove him.
namespace Ivra::Scenes::Guild::MemberInfo {

namespace Dialog = Common::Dialog;

class Model : public Dialog::Model {
public:
    std::shared_ptr<Argument> argument;
};

class View : public Dialog::View {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> appointBtn, transBtn, banishBtn, backBtn;
    Engine::Ref<Engine::Text> userName, userLevel, lastLogin;
    Engine::Ref<Engine::Image> danFrameImg, iconImg;  // the emblem of his level, his leader
    DERIVED_RECORD(View, Dialog::View, appointBtn, transBtn, banishBtn, backBtn, userName, userLevel, lastLogin,
                   danFrameImg, iconImg)

    void SetContents(const Http::Guild::Member& member);
};

class Control : public Dialog::Control {
public:
    // The member's new position.
    enum class MemberPositionChangeType : int32_t { DismisSubMaster = 2, AppointSubMaster, TransferMaster };

    void OnStart() override;
    void StartControl() override;
    void StopControl() override;
    void OnOverrideDestroy() override;

private:
    struct Change;
    static const Change kChanges[];

    const Http::Guild::Member& Member() const;
    void SetupUI(bool isEnabled);
    void OnClickAppoint();
    void OnClickBanish();
    void Ask(MemberPositionChangeType type);
    void RequestGuildMemberPositionChange(const Change& change);

    bool is_update = false;
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
        Own<Model>().argument = std::move(argument);
    }
};

}  // namespace Ivra::Scenes::Guild::MemberInfo
