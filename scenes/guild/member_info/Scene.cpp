/*
 * Shows one guild member and lets the player change that member's position or remove them. A
 * change of position goes from Ask through a question to RequestGuildMemberPositionChange, then
 * through a closing message to OnClickClose. Removal is left to the scene "Guild.Banish", which
 * reports back whether it happened. Both ways set is_update, which OnOverrideDestroy hands to the
 * opener's callback.
 */
#include "scenes/guild/member_info/Scene.h"

#include <algorithm>

#include "api/guild/Guild.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/banish/Argument.h"

namespace Ivra::Scenes::Guild::MemberInfo {

using TextTable = ZLKIT::Text::Manager;

// One change of position with its texts. The title serves both the question before the request and
// the message after it.
struct Control::Change {
    MemberPositionChangeType type;
    const char *title, *question, *done;
};

// Ask needs an entry here for each type it is called with. The entries are static, so callbacks
// may keep references to them while dialogs and requests are under way.
const Control::Change Control::kChanges[] = {
    {MemberPositionChangeType::DismisSubMaster, "guild_confirm_dismiss_subleader_title",
     "guild_confirm_dismiss_subleader", "guild_dismiss_subleader_complete"},
    {MemberPositionChangeType::AppointSubMaster, "guild_confirm_appoint_subleader_title",
     "guild_confirm_appoint_subleader", "guild_appoint_subleader_complete"},
    {MemberPositionChangeType::TransferMaster, "guild_confirm_transfer_leader_title", "guild_confirm_transfer_leader",
     "guild_transfer_leader_complete"},
};

void View::SetContents(const Http::Guild::Member& member) {
    using Ivra::Util::Static;
    Setup(TextTable::GetText("guild_member_manage_title"), "", {}, Dialog::Size::Default, false, {});
    userName->SetText(member.name);
    userLevel->SetText(std::to_string(member.rank));
    Ivra::Util::Context::data().UserLevelTierRepository().SetEmblemSprite(member.rank, danFrameImg);
    // The time since the last login, by the client's clock.
    const int64_t away = ZLKIT::Common::Time::Manager::clientTime() - member.last_login_ts;
    lastLogin->SetText(Static::TimeToString(away, Static::TimeFormat::JPLast));
    Util::ShowIcon(iconImg, member.card_id);
    // Has to agree with OnClickAppoint: a deputy can be dismissed, a plain member appointed.
    appointBtn->txt->SetText(TextTable::GetText(member.position == Position::Deputy
                                                    ? "guild_member_manage_dismiss_subleader"
                                                    : "guild_member_manage_appoint_subleader"));
    transBtn->txt->SetText(TextTable::GetText("guild_member_manage_transfer_leader"));
    banishBtn->txt->SetText(TextTable::GetText("guild_member_manage_banish"));
    backBtn->txt->SetText(TextTable::GetText("common_close"));
}

// Refers to the member inside the argument and makes no copy, so the argument must have been set.
const Http::Guild::Member& Control::Member() const { return *Own<Model>().argument->member; }

void Control::OnStart() {
    if (view_) return;
    // The function passed in fills the view with the member's data as part of its creation.
    view_ = View::CreateReady<View>(
        "Prefabs/Guild/guild_member_info", [this](View& view) { view.SetContents(Member()); }, "Guild");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupUI(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupUI(false);
}

// The callback runs here and not at the close button, so the opener hears of every way in which
// the dialog ends. It gets false if nothing was changed.
void Control::OnOverrideDestroy() {
    if (const auto& callback = Own<Model>().argument->callback) callback(is_update);
    DestroyView();
}

// Drops all handlers before setting any, so a disabled dialog ignores taps. Without a view it does
// nothing.
void Control::SetupUI(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->appointBtn->onClick = view->transBtn->onClick = view->banishBtn->onClick = view->backBtn->onClick = nullptr;
    if (!isEnabled) return;
    view->appointBtn->onClick = [this] { OnClickAppoint(); };
    view->transBtn->onClick = [this] { Ask(MemberPositionChangeType::TransferMaster); };
    view->banishBtn->onClick = [this] { OnClickBanish(); };
    view->backBtn->onClick = [this] { OnClickClose(); };
}

// The position decides the direction of the change. For anyone who is neither deputy nor plain
// member, the button does nothing.
void Control::OnClickAppoint() {
    if (Member().position == Position::Deputy) Ask(MemberPositionChangeType::DismisSubMaster);
    if (Member().position == Position::Member) Ask(MemberPositionChangeType::AppointSubMaster);
}

void Control::Ask(MemberPositionChangeType type) {
    // The result of the search is used without a test, so a type missing from kChanges must not be
    // passed.
    const Change& change = *std::ranges::find(kChanges, type, &Change::type);
    Util::OpenDialog(
        change.title, change.question, {Member().name},
        [self = Engine::Ref<Control>(this), &change](int32_t button) {
            // Only button 1 goes on to the request; any other answer leaves the member as they
            // were.
            if (self && button == 1) self->RequestGuildMemberPositionChange(change);
        },
        Dialog::Button::OkCancel());
}

void Control::RequestGuildMemberPositionChange(const Change& change) {
    SetupUI(false);
    const auto call =
        Http::Guild::GuildMemberPositionChangeRequest::Create(Member().user_id, static_cast<int32_t>(change.type));
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this), &change](const auto& answer, int32_t, const std::string&) {
            if (!self) return;
            // After a failure the buttons return for another try. After a success they stay off,
            // because the dialog is about to close.
            self->SetupUI(!answer);
            if (!answer) return;
            // Set before the message opens, so the opener is told of the change however the dialog
            // then ends.
            self->is_update = true;
            Util::OpenDialog(change.title, change.done, {self->Member().name}, [self](int32_t) {
                if (self) self->OnClickClose();
            });
        });
}

void Control::OnClickBanish() {
    // If the member was not removed, this dialog stays open and nothing is marked as changed.
    const auto closed = [self = Engine::Ref<Control>(this)](bool isRemoved) {
        if (!self || !isRemoved) return;
        self->is_update = true;
        self->OnClickClose();
    };
    ZLKIT::Scene::Manager::AddScene("Guild.Banish",
                                    std::make_shared<Banish::Argument>(Own<Model>().argument->member, closed));
}

}  // namespace Ivra::Scenes::Guild::MemberInfo

// The template's path is the one that OnStart passes to CreateReady.
REGISTER_COMPONENT(Ivra::Scenes::Guild::MemberInfo::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_member_info", Ivra::Scenes::Guild::MemberInfo::View)
REGISTER_SCENE(Ivra::Scenes::Guild::MemberInfo)
