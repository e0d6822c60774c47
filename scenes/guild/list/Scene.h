/*
 * Declares the scene's parts: Scene puts the argument into the Model, and Control builds the
 * View's rows from it. The rows keep no guild of their own but are filled by index, so the
 * argument has to stay in place as long as the list is shown. Scene and Control must hold the same
 * Model.
 */
#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/guild/list/Argument.h"

// The scene "Guild.GuildList": the guilds that a search has found. A tap shows one of them; closing the list leads back
// to the search.
namespace Ivra::Scenes::Guild::GuildList {

class Model : public IVKT::Scene::ModelBase {
public:
    // Set by ReceiveArgument, and read without a test from OnStart on.
    std::shared_ptr<Argument> arg;
};

// One guild in the list.
class GuildItemView : public Engine::Component {
public:
    Engine::Ref<Engine::Image> iconImg, policyImg;
    Engine::Ref<Engine::Text> guildNameTxt, leaderNameTxt, joinTxt, memberNumTxt;
    Engine::Ref<Engine::Button> guildBtn;
    RECORD(GuildItemView, iconImg, policyImg, guildNameTxt, leaderNameTxt, joinTxt, memberNumTxt, guildBtn)

    void SetContents(const Http::Guild::GuildData& guild);
};

class View : public IVKT::Scene::ViewBase {
public:
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnClose;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> reuseScroll;
    // The pattern from which the scroll list makes its rows.
    Engine::TemplateOf<GuildItemView> item;
    RECORD(View, btnClose, reuseScroll, item)
};

class Control : public IVKT::Scene::ControlBase {
public:
    std::shared_ptr<Model> model_;

    void OnStart();
    // The handlers are attached once in OnStart, so this flag alone decides whether a tap has an
    // effect.
    void StartControl() { isEnabled_ = true; }
    void StopControl() { isEnabled_ = false; }
    void OnOverrideDestroy();

private:
    void OnClickGuildItem(size_t index);
    void OnClickClose();

    // Empty until OnStart; the test there keeps the list from being built twice.
    Engine::Ref<View> view_;
    bool isEnabled_ = false;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;
    std::shared_ptr<Model> model_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnOverrideDestroyScene() override { control_->OnOverrideDestroy(); }

    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) { model_->arg = std::move(argument); }
};

}  // namespace Ivra::Scenes::Guild::GuildList
