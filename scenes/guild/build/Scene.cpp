/*
 * Runs the form for founding a guild or changing one, and the argument decides which of the two.
 * Scene passes its life cycle on to Control, whose OnStart has to make the View before
 * StartControl can attach the buttons. Control keeps the chosen policy and join condition, while
 * the name and comment stay in the input fields until a request reads them. Founding goes from
 * OnClickBuild through the price popup to RequestGuildCreate. A change goes straight to
 * RequestGuildConfig, and both end in GoToGuild once the answer carries a guild.
 */
#include "scenes/guild/build/Scene.h"

#include "api/base/Rules.h"
#include "api/guild/Guild.h"
#include "api/master/ItemDef.h"
#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use/Scene.h"
#include "scenes/common/select_dialog/Scene.h"
#include "scenes/guild/Argument.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"

namespace Ivra::Scenes::Guild::Build {

using Ivra::Util::Context;
using Map::MainMenuView;
namespace SelectDialog = Common::SelectDialog;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

namespace {

constexpr int32_t kEmblem = 1;  // there is no choice yet

// A player without an entry for the item counts as having 0, so callers can compare and subtract
// without a test of their own.
int32_t OwnedBells() {
    const auto item = Context::data().GetUserItem(ItemDef::SILVER_IVRA);
    return item ? item->num : 0;
}

}  // namespace

// Fills in what depends on the argument alone. Policy and join condition are left to OnStart,
// because Control holds those numbers.
void View::Setup(const Argument& argument) {
    const bool isNew = argument.buildType == BuildType::Build;
    titleTxt->SetText(TextTable::GetText(isNew ? "guild_build_title" : "guild_manage_title"));
    // Only founding passes through the price popup, so the text is emptied when an existing guild
    // is changed.
    priceTxt->SetText(isNew ? TextTable::GetText("guild_build_price", {Rules::kGuildPrice}) : "");
    btnBuild->txt->SetText(TextTable::GetText(isNew ? "guild_build_decision" : "guild_setting_decision"));
    guildNameInput->onValidateInput = commentInput->onValidateInput = &Util::OnValidate;
    // Without data for the leader's card, the picture stays as the template has it.
    if (const auto leader = Context::data().GetLeaderCardData(Context::data().user->leader_chara_id))
        Util::ShowIcon(imageEmblem, leader->baseId());
    // Tells a new guild by the missing data, which is also how Argument picks the build type. The
    // fields then stay as the template has them.
    if (!argument.guildData) return;
    guildNameInput->SetText(argument.guildData->name);
    commentInput->SetText(argument.guildData->comment);
}

// Sets picture and name together, so that they can't show different policies. It runs at the start
// and after each choice in the dialog.
void View::SetPolicy(int32_t policy) {
    Ivra::Util::ImageResourceManager::LoadFromAB(Util::GetPolicyImagePath(policy), imgPolicy);
    policyTxt->SetText(Util::GetPolicyText(policy));
}

// Both requests take the comment from here, so a field that counts as empty is sent as the default
// text. The field itself is not changed.
std::string View::Comment() const {
    const std::string& typed = commentInput->GetText();
    return Util::IsNullString(typed) ? TextTable::GetText("guild_default_guild_comment") : Util::CheckNewLine(typed);
}

// Reads the argument through the model, so that has to be there first. The test of view_ makes a
// second call do nothing.
void Control::OnStart() {
    if (view_) return;
    MainMenuView::Create()->SetState(MainMenuView::State::Guild);
    Map::PlayerInfoManager::Show(Map::PlayerInfoManager::Type::Simple);
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Guild/guild_build", nullptr, "Guild", "", ZLKIT::GUI::Layer::BG);
    view_->Setup(*model_->arg);
    // An existing guild replaces the defaults of both choices. RequestGuildConfig sends both
    // numbers each time, so without this a mere change of name would reset them.
    if (const GuildPtr& guild = model_->arg->guildData) {
        select_policy = guild->cond_activity;
        select_condition = guild->cond_type;
    }
    // Comes after the block above, because these two lines show whatever numbers have been settled
    // by then.
    view_->SetPolicy(select_policy);
    view_->conditionTxt->SetText(Util::GetJoinText(select_condition));
}

void Control::StartControl() {
    MainMenuView::SetEnableMenus(true);
    SetupUI(true);
}

void Control::StopControl() {
    MainMenuView::SetEnableMenus(false);
    SetupUI(false);
}

// The view is a scene object of its own and has to be destroyed here. It is still empty if OnStart
// has not run.
void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

// Turns the four buttons on or off by setting or dropping their handlers. StartControl and
// StopControl use it, and so do the requests, which keep the buttons dead while they wait for an
// answer.
void Control::SetupUI(bool isEnabled) {
    if (!view_) return;
    view_->btnBack->onClick = view_->btnPolicy->onClick = view_->btnCondition->onClick = view_->btnBuild->onClick =
        nullptr;
    if (!isEnabled) return;
    view_->btnBack->onClick = [] { SceneManager::BackSceneResultNothing(); };
    view_->btnPolicy->onClick = [this] { OnClickPolicy(); };
    view_->btnCondition->onClick = [this] { OnClickCondition(); };
    view_->btnBuild->onClick = [this] { OnClickBuild(); };
}

// The dialog shows the policies as pictures and gives back the path of the chosen one. The number
// is then found by the position of that path in the list.
void Control::OnClickPolicy() {
    std::vector<std::string> icons, names;
    // Policies count from 1, and MAX itself is not one of them. The loop has to start at 1 to
    // match the sum in the callback below.
    for (int32_t policy = 1; policy < static_cast<int32_t>(GuildPolicyType::MAX); ++policy) {
        icons.push_back(Util::GetPolicyImagePath(policy));
        names.push_back(Util::GetPolicyText(policy));
    }
    // The callback runs after this method has returned, so it keeps its own copy of the paths.
    // They are not moved into it, because the dialog's argument below needs them too.
    const auto chosen = [self = Engine::Ref<Control>(this), icons](const SelectDialog::Item& icon) {
        const auto found = std::ranges::find(icons, icon.value_or(""));
        // An answer that is not among the icons leaves the policy as it was, and so does one that
        // comes when this Control is gone.
        if (!self || found == icons.end()) return;
        // Turns a position back into a policy: the third picture is at position 2, which gives
        // policy 3.
        self->select_policy = static_cast<int32_t>(found - icons.begin()) + 1;
        self->view_->SetPolicy(self->select_policy);
    };
    SceneManager::AddScene("Common.SelectDialog",
                           std::make_shared<SelectDialog::Argument>(TextTable::GetText("guild_policy_choice_title"),
                                                                    icons, Util::GetPolicyImagePath(select_policy),
                                                                    SelectDialog::SelectType::Image, chosen, names));
}

// Works like OnClickPolicy, but with two texts, so the answer is told apart by comparing the text
// itself.
void Control::OnClickCondition() {
    constexpr int32_t kFree = 1, kApproval = 2;
    const auto chosen = [self = Engine::Ref<Control>(this)](const SelectDialog::Item& text) {
        // An answer without a text keeps the earlier condition.
        if (!self || !text || text->empty()) return;
        // The approval text gives 2, and any other text gives 1. This needs the two join texts to
        // differ in every language.
        self->select_condition = *text == Util::GetJoinText(kApproval) ? kApproval : kFree;
        self->view_->conditionTxt->SetText(*text);
    };
    SceneManager::AddScene("Common.SelectDialog",
                           std::make_shared<SelectDialog::Argument>(
                               TextTable::GetText("guild_apply_join_choice_title"),
                               std::vector{Util::GetJoinText(kFree), Util::GetJoinText(kApproval)},
                               Util::GetJoinText(select_condition), SelectDialog::SelectType::Text, chosen));
}

// The checks run before anything is sent or any price is shown. The name comes first, since it is
// the one field that must be filled; Comment() stands in for an empty comment.
void Control::OnClickBuild() {
    if (Util::IsNullString(view_->guildNameInput->GetText())) {
        return Util::OpenDialog("guild_caution_no_guild_name_title", "guild_caution_no_guild_name", {}, {},
                                {Common::Dialog::Button::Cancel()});
    }
    // Name and comment are joined so that one call covers both. If it returns false, the tap ends
    // here.
    if (!Util::CheckMarks(view_->guildNameInput->GetText() + view_->commentInput->GetText())) return;
    model_->arg->buildType == BuildType::Setting ? RequestGuildConfig() : OpenPrice();
}

// Needs guild data in the argument. That holds because the build type is Setting only when
// Argument was given a guild.
void Control::RequestGuildConfig() {
    SetupUI(false);
    const auto call =
        Http::Guild::GuildConfigRequest::Create(model_->arg->guildData->guild_id, view_->guildNameInput->GetText(),
                                                select_condition, kEmblem, select_policy, view_->Comment());
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            // The answer may come after the scene has been closed, so self is tested before it is
            // used.
            if (!self) return;
            // Only an answer with a guild leads on. Otherwise the buttons come back, with the
            // input still in place for another try.
            answer && answer->guild_data ? self->GoToGuild(answer->guild_data, false) : self->SetupUI(true);
        });
}

// One popup serves two cases. With enough of the item it asks for consent to pay, and with too
// little it offers a way to the scene "Connection". Nothing is requested until the player presses
// its button.
void Control::OpenPrice() {
    using namespace Common::PopupItemUseCommon;
    // Owning exactly the price is enough.
    const bool hasEnough = OwnedBells() >= Rules::kGuildPrice;
    Use use{.txtUseNum = Rules::kGuildPrice,
            .itemDef = ItemDef::SILVER_IVRA,
            .itemIconPath = Ivra::Util::ItemUtil::GetItemImagePath(ItemDef::SILVER_IVRA)};
    if (hasEnough) {
        use.txtTitle = TextTable::GetText("guild_build_title");
        use.txtConfirm = TextTable::GetText("guild_build_cost", {Rules::kGuildPrice});
        use.txtBtnExecute = TextTable::GetText("guild_build_cost_ok");
        use.execute = [self = Engine::Ref<Control>(this)] {
            if (self) self->RequestGuildCreate();
        };
    } else {
        use.txtTitle = TextTable::GetText("gacha_errdialog.free.title");
        use.txtConfirm = TextTable::GetText("gacha_errdialog.free.msg");
        use.txtBtnExecute = TextTable::GetText("gacha_errdialog.free.ok");
        use.execute = [] { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection"); };
    }
    SceneManager::AddScene("Common.PopupItemUseCommon",
                           std::make_shared<Common::PopupItemUseCommon::Argument>(std::move(use)));
}

void Control::RequestGuildCreate() {
    SetupUI(false);
    const auto call = Http::Guild::GuildCreateRequest::Create(view_->guildNameInput->GetText(), kEmblem,
                                                              select_condition, select_policy, view_->Comment());
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            // Stands before the test of self, so the client's own count is lowered even if the
            // form was closed in the meantime. The count is read anew here, so changes made while
            // waiting are kept.
            if (answer) Context::data().UpdateUserItem(ItemDef::SILVER_IVRA, OwnedBells() - Rules::kGuildPrice);
            if (!self) return;
            answer && answer->guild_data ? self->GoToGuild(answer->guild_data, true) : self->SetupUI(true);
        });
}

// The guild must not be null, which both callers test. The id is stored before the transition, so
// that the next scene already finds it in the context.
void Control::GoToGuild(const GuildPtr& guild, bool isNew) {
    Context::data().UpdateGuildId(guild->guild_id);
    IVKT::Scene::SceneBase::ChangeSceneTransition("Guild",
                                                  std::make_shared<Guild::Argument>(guild, LayoutType::Top, isNew));
}

// The back function and the buttons are switched together, here and in OnStopControl.
void Scene::OnStartControl() {
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

}  // namespace Ivra::Scenes::Guild::Build

// The template is registered under the same path that Control::OnStart passes to Create.
REGISTER_COMPONENT(Ivra::Scenes::Guild::Build::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_build", Ivra::Scenes::Guild::Build::View)
REGISTER_SCENE(Ivra::Scenes::Guild::Build)
