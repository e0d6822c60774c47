/*
 * Fills one scrolling list with either members or applicants and sends a tap on a row to the
 * dialog that fits the list's type. OnStart must build the view before SetMembers can fill it, and
 * the rows find their player by index in the sorted vector. Answers from dialogs and requests come
 * back later through callbacks that first test their reference to the control. Each change the
 * server accepts sets a flag, which Close reads to decide whether the guild's screen is refreshed.
 */
#include "scenes/guild/members/Scene.h"

#include <algorithm>

#include "api/guild/Guild.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/Static.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/net/time/Manager.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/Guild.h"
#include "scenes/guild/Util.h"
#include "scenes/guild/member_info/Argument.h"

namespace Ivra::Scenes::Guild::MemberList {

using Ivra::Util::Context;
namespace Dialog = Common::Dialog;
using SceneManager = ZLKIT::Scene::Manager;
using TextTable = ZLKIT::Text::Manager;

namespace {

bool IsPlayer(const Http::Guild::Member& member) { return member.user_id == Context::data().user->user_id; }

}  // namespace

void GuildMemberItemView::SetContents(const Http::Guild::Member& member) {
    using Ivra::Util::Static;
    // Rows are reused for different players, so every field and both marks are set each time,
    // including those that are to be hidden.
    Util::ShowIcon(iconImg, member.card_id);
    nameTxt->SetText(member.name);
    // The text tells how long ago the login was, not its date: with a clock of 1000 and a login at
    // 400, 600 is formatted.
    const int64_t away = ZLKIT::Common::Time::Manager::clientTime() - member.last_login_ts;
    loginDateTxt->SetText(Static::TimeToString(away, Static::TimeFormat::JPLast));
    Context::data().UserLevelTierRepository().SetEmblemSprite(member.rank, rankImg);
    rankTxt->SetText(TextTable::GetText("guild_member_level", {member.rank}));
    masterObj->SetActive(member.position == Position::Master);
    subMasterObj->SetActive(member.position == Position::Deputy);
}

void Control::OnStart() {
    // A repeated start keeps the existing view, and with it the list as it stands.
    if (view_) return;
    view_ = ZLKIT::GUI::Manager::Create<View>("Prefabs/Guild/guild_member_list", nullptr, "Guild");
    const bool areMembers = model_->arg->listType == ListType::Friend;
    view_->title->SetText(TextTable::GetText(areMembers ? "guild_member_list" : "guild_request_member_list"));
    view_->btnClose->Setup(TextTable::GetText("common_close"), [this] { OnClickClose(); });
    ZLKIT::GUI::ReuseScroll& list = *view_->reuseScroll;
    // One function serves both a new row and a recycled one. It reads the members vector at the
    // moment of the call, so the row count given to the scroll must match that vector.
    list.onStartItem = list.onUpdateItem = [this](int index, Engine::SceneObject* object) {
        auto* const row = object->GetComponent<GuildMemberItemView>();
        const MemberPtr& member = members[static_cast<size_t>(index)];
        row->SetContents(*member);
        // The old listener has to go first, or a recycled row would also open the player it showed
        // before. The new one holds its own pointer to the member, so it doesn't depend on the
        // index after a re-sort.
        row->memberBtn->onClick.RemoveListeners(this);
        row->memberBtn->onClick.AddListener(this, [this, member] { OnClickMemberItem(member); });
    };
    SetMembers(model_->arg->members);
}

void Control::StartControl() {
    isEnabled_ = true;
    view_->wall->StartAnime();
}

void Control::StopControl() {
    isEnabled_ = false;
    // The control can be stopped without a view, so this is tested here; StartControl relies on
    // OnStart having made one.
    if (view_) view_->wall->StartOut();
}

void Control::SetMembers(std::vector<MemberPtr> shown) {
    members = std::move(shown);
    // Both keys descend: the greater position comes first, and the later login decides only
    // between equals. Position 3 with login 50 stands before position 2 with login 900. Full ties
    // keep the order in which they came.
    std::ranges::stable_sort(members, [](const MemberPtr& a, const MemberPtr& b) {
        return std::pair(a->position, a->last_login_ts) > std::pair(b->position, b->last_login_ts);
    });
    // The rows are bound by index, so the list is rebuilt from scratch whenever the vector is
    // replaced.
    view_->reuseScroll->Clear();
    view_->reuseScroll->Setup(static_cast<int>(members.size()), view_->item, 0);
}

void Control::OnClickMemberItem(const MemberPtr& member) {
    // A tap counts only while this scene has control, and the player's own row does nothing in
    // either list.
    if (!isEnabled_ || IsPlayer(*member)) return;
    model_->arg->listType == ListType::Friend ? OnClickGuildMemberList(member) : OnClickRequestMemberList(member);
}

// Only the master does anything about members.
void Control::OnClickGuildMemberList(const MemberPtr& member) {
    // The master is looked up in the list itself, so after a handover and a reload the right to
    // manage follows the new data. Without a master in the list, nobody can open the dialog.
    const auto master = std::ranges::find(members, Position::Master, &Http::Guild::Member::position);
    if (master == members.end() || !IsPlayer(**master)) return;
    SceneManager::AddScene("Guild.MemberInfo", std::make_shared<MemberInfo::Argument>(
                                                   member, [self = Engine::Ref<Control>(this)](bool isChanged) {
                                                       if (self && isChanged) self->CallbackGuildMemberInfo();
                                                   }));
}

void Control::CallbackGuildMemberInfo() {
    // Set before the reload, so that the guild's screen is refreshed on closing even if the new
    // list doesn't arrive.
    is_update_guild_data = true;
    const auto call = Http::Guild::GuildMemberListRequest::Create(model_->arg->guildData->guild_id);
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            // Without an answer the old rows stay.
            if (self && answer) self->SetMembers(answer->member_list);
        });
}

void Control::OnClickRequestMemberList(const MemberPtr& applicant) {
    using Button = Dialog::Button;
    // These follow the order of the buttons passed to the dialog below: reject is first, accept
    // second. Whoever reorders the buttons must change these too; other results leave the
    // applicant waiting.
    constexpr int32_t kReject = 0, kAccept = 1;
    const auto closed = [self = Engine::Ref<Control>(this), applicant](int32_t button) {
        if (!self) return;
        const int32_t guild = self->model_->arg->guildData->guild_id, user = applicant->user_id;
        if (button == kAccept) {
            self->Answer(Http::Guild::GuildJoinAcceptRequest::Create(guild, user), applicant, 70009,
                         "guild_approved_complete");
        } else if (button == kReject) {
            self->Answer(Http::Guild::GuildJoinRejectRequest::Create(guild, user), applicant, 70019,
                         "guild_rejectd_complete");
        }
    };
    Util::OpenDialog("guild_confirm_join_request_title", "guild_confirm_approved_join_request", {applicant->name},
                     closed,
                     {{.color = Button::Color::Red, .text = TextTable::GetText("guild_reject_join_request")},
                      {.color = Button::Color::Blue, .text = TextTable::GetText("guild_approved_join_request")}});
}

// `goneCode` says that the applicant has gone meanwhile.
template <class Call>
void Control::Answer(const std::shared_ptr<Call>& call, const MemberPtr& applicant, int32_t goneCode,
                     const char* message) {
    IVKT::Common::Connect::Request(call, [self = Engine::Ref<Control>(this), applicant, goneCode, message](
                                             const auto& answer, int32_t code, const std::string&) {
        if (!self) return;
        // The applicant can no longer be answered, so his row goes at once, without a message and
        // without marking the guild as changed. Other failures leave the row for another try.
        if (!answer && code == goneCode) self->UpdateMemberList(applicant);
        if (!answer) return;
        self->is_update_guild_data = true;
        // The row stays until the message is closed, because removing the last applicant also
        // closes this scene.
        Util::OpenDialog("guild_confirm_join_request_title", message, {}, [self, applicant](int32_t) {
            if (self) self->UpdateMemberList(applicant);
        });
    });
}

void Control::UpdateMemberList(const MemberPtr& gone) {
    std::vector<MemberPtr> rest = members;
    // Pointers are compared, not user ids. This works because the applicants' list is never
    // reloaded here, so the pointer held since the tap is still the one in the list.
    std::erase(rest, gone);
    SetMembers(std::move(rest));
    // With no applicants left there is nothing to do here, so the scene closes by itself.
    if (members.empty()) Close();
}

void Control::OnClickClose() {
    if (isEnabled_) Close();
}

void Control::Close() {
    // Cleared first, so a second tap on the close button cannot go back twice.
    isEnabled_ = false;
    SceneManager::BackSceneResultNothing();
    // Comes after the step back and only after a change, so merely looking at the list costs no
    // refresh.
    if (is_update_guild_data) Guild::View::Refresh();
}

void Control::OnOverrideDestroy() {
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
}

}  // namespace Ivra::Scenes::Guild::MemberList

REGISTER_COMPONENT(Ivra::Scenes::Guild::MemberList::GuildMemberItemView)
REGISTER_COMPONENT(Ivra::Scenes::Guild::MemberList::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_member_list", Ivra::Scenes::Guild::MemberList::View)
REGISTER_SCENE(Ivra::Scenes::Guild::MemberList)
