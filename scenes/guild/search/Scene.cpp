/*
 * Turns the player's choices into a search request and hands the guilds found to the next scene.
 * The view translates between its widgets and a Pack in both directions, so a Pack that comes back
 * from the results restores the form. The control wires the buttons while it has control and
 * unwires them during a request, then either reports that nothing was found or moves on.
 */
#include "scenes/guild/search/Scene.h"

#include "api/guild/Guild.h"
#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/list/Argument.h"

namespace Ivra::Scenes::Guild::GuildSearch {

using TextTable = ZLKIT::Text::Manager;

void PolicyIcon::Setup(int32_t policy, bool isOn) {
    Ivra::Util::ImageResourceManager::LoadFromAB(Util::GetPolicyImagePath(policy), policyImage);
    policyTxt->SetText(Util::GetPolicyText(policy));
    // Set silently, since this fills in the form and isn't a choice by the player.
    button->SetOnSilently(isOn);
}

void View::Setup(const Pack& pack) {
    // The arguments pick the inherited Setup, which the using-declaration in the class keeps
    // visible beside this overload.
    Setup(TextTable::GetText("guild_search_title"), "", {}, Dialog::Size::Default, false, {});
    btnBack->txt->SetText(TextTable::GetText("guild_back"));
    btnSeach->txt->SetText(TextTable::GetText("guild_search"));
    guildNameInput->onValidateInput = &Util::OnValidate;
    guildNameInput->SetText(pack.selectName);
    guildIdInput->SetText(pack.selectId);
    SetPolicies(pack.selectPolicy);
    SetConditions(pack.selectCondition);
}

void View::SetPolicies(int32_t mask) {
    int32_t number = 0;
    for (const auto& policy : policies) {
        // Counted up before use, so the first icon is policy 1 and reads bit 1; bit 0 belongs to
        // no icon. A mask of 5 (binary 101) switches on the second icon only.
        ++number;
        policy->Setup(number, mask >> number & 1);
    }
}

int32_t View::SelectPolicy() const {
    int32_t mask = 1, number = 0;
    // The number advances for icons that are off too, so each keeps its own bit. With the first
    // and third on, the mask is 1 + 2 + 8 = 11; with none on it stays 1.
    for (const auto& policy : policies) mask |= (policy->IsOn() ? 1 : 0) << ++number;
    return mask;
}

void View::SetConditions(int32_t condition) {
    // The bits are independent: 3 switches both on, 0 neither.
    toggle1->SetOnSilently(condition & 1);
    toggle2->SetOnSilently(condition & 2);
}

Pack View::SearchPackage() const {
    return {.selectName = guildNameInput->GetText(),
            .selectPolicy = SelectPolicy(),
            .selectCondition = SelectCondition(),
            .selectId = guildIdInput->GetText()};
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Guild/guild_search", [this](View& view) { view.Setup(Own<Model>().arg->dataPack); }, "Guild");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupUI(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupUI(false);
}

void Control::SetupUI(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    // Cleared first, so that disabling leaves no handler behind and the early return below is
    // enough.
    view->btnBack->onClick = view->btnSeach->onClick = nullptr;
    if (!isEnabled) return;
    view->btnBack->onClick = [this] { OnClickClose(); };
    view->btnSeach->onClick = [this] { OnClickSearch(); };
}

void Control::OnClickSearch() {
    // No choice means no restriction: a policy mask of 1, with only bit 0, is sent as 63, which is
    // bits 0 to 5. Both conditions ticked are sent as 0, the same as none ticked.
    constexpr int32_t kNoPolicy = 1, kAnyPolicy = 63, kAnyCondition = 3;
    // Keeps a second tap from sending another search while this one is under way.
    SetupUI(false);
    const Pack pack = OwnView<View>()->SearchPackage();
    const auto call = Http::Guild::GuildSearchRequest::Create(
        pack.selectId, pack.selectCondition == kAnyCondition ? 0 : pack.selectCondition,
        pack.selectPolicy == kNoPolicy ? kAnyPolicy : pack.selectPolicy, pack.selectName);
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            if (!self) return;
            // Comes before the answer is looked at, so the player can try again after a failure
            // too.
            self->SetupUI(true);
            if (answer) self->CallbackGuildSearchRequest(*answer);
        });
}

void Control::CallbackGuildSearchRequest(const Http::Guild::GuildSearchResponse& answer) {
    if (answer.guild_list.empty()) return Util::OpenDialog("guild_cant_find_guild_title", "guild_cant_find_guild");
    // The buttons go dead again before the results open, so no further search starts on the way.
    SetupUI(false);
    // The form is read anew instead of passing on what was sent: with both conditions ticked the
    // request held 0, but the Pack holds 3 and brings both ticks back.
    scene_->OnNextScene("Guild.GuildList",
                        std::make_shared<GuildList::Argument>(answer.guild_list, OwnView<View>()->SearchPackage()));
}

}  // namespace Ivra::Scenes::Guild::GuildSearch

REGISTER_COMPONENT(Ivra::Scenes::Guild::GuildSearch::PolicyIcon)
REGISTER_COMPONENT(Ivra::Scenes::Guild::GuildSearch::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_search", Ivra::Scenes::Guild::GuildSearch::View)
REGISTER_SCENE(Ivra::Scenes::Guild::GuildSearch)
