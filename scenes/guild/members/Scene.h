#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "framework/ui/widgets/Wall.h"
#include "scenes/guild/members/Argument.h"

// The overlay "Guild.MemberList": the members of a guild, whom its master may manage from here; or those who want to
// join, to be let in or turned away. After any change the guild's screen below is brought up to date.
namespace Ivra::Scenes::Guild::MemberList {

class Model : public IVKT::Scene::ModelBase {
public:
    std::shared_ptr<Argument> arg;
};

// One player in the list.
class GuildMemberItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> iconImg, rankImg;
    Engine::Ref<Engine::Text> nameTxt, loginDateTxt, rankTxt;
    Engine::Ref<Engine::Button> memberBtn;
    Engine::Ref<Engine::SceneObject> masterObj, subMasterObj;  // their marks
    RECORD(GuildMemberItemView, iconImg, rankImg, nameTxt, loginDateTxt, rankTxt, memberBtn, masterObj, subMasterObj)

    void SetContents(const Http::Guild::Member& member);
};

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<Engine::Text> title;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnClose;
    Engine::Ref<IVKT::Scene::UI::Wall> wall;  // dark while nothing lies above the list
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    Engine::TemplateOf<GuildMemberItemView> item;
    RECORD(View, title, btnClose, wall, reuseScroll, item)
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();
    void StartControl();
    void StopControl();
    void OnOverrideDestroy();

private:
    void OnClickClose();
    void Close();
    // Sorted: the master, his deputies, the others, each by their latest login.
    void SetMembers(std::vector<MemberPtr> members);
    void OnClickMemberItem(const MemberPtr& member);
    void OnClickGuildMemberList(const MemberPtr& member);
    void OnClickRequestMemberList(const MemberPtr& member);
    void CallbackGuildMemberInfo();
    template <class Call>
    void Answer(const std::shared_ptr<Call>& call, const MemberPtr& applicant, int32_t goneCode, const char* message);
    void UpdateMemberList(const MemberPtr& gone);

    Engine::Ref<View> view_;
    std::vector<MemberPtr> members;
    bool isEnabled_ = false;
    bool is_update_guild_data = false;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override { control_->StartControl(); }
    void OnStopControl() override { control_->StopControl(); }
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { model_->arg = std::move(argument); }
};

}  // namespace Ivra::Scenes::Guild::MemberList
