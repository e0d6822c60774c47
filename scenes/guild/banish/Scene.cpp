#include "scenes/guild/banish/Scene.h"

#include "api/guild/Guild.h"
#include "api/user/User.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/text/Manager.h"
#include "scenes/guild/Util.h"

namespace Ivra::Scenes::Guild::Banish {

using TextTable = ZLKIT::Text::Manager;

void View::SetContents(Type type, const std::string& kickMsg) {
    const bool isInput = type == Type::Input;
    Setup(TextTable::GetText(isInput ? "guild_banish_comment_title" : "guild_confirm_banished_title"),
          TextTable::GetText(isInput ? "guild_banish_comment_caution" : "guild_confirm_banished"), {},
          Dialog::Size::Default, false, isInput, {});
    btnBack->txt->SetText(TextTable::GetText("guild_back"));
    btnSend->txt->SetText(TextTable::GetText("guild_banish_send"));
    btnOk->txt->SetText(TextTable::GetText("common_ok"));
    btnBack->gameObject->SetActive(isInput);
    btnSend->gameObject->SetActive(isInput);
    btnOk->gameObject->SetActive(!isInput);
    commentInput->onValidateInput = &Util::OnValidate;
    commentInput->gameObject->SetActive(isInput);
    scroll->gameObject->SetActive(!isInput);
    commentTxt->SetText(kickMsg);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Guild/guild_banish",
        [this](View& view) {
            const Argument& argument = *Own<Model>().argument;
            view.SetContents(argument.type, argument.kickMsg);
        },
        "Guild");
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupUI(true);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupUI(false);
}

void Control::OnOverrideDestroy() {
    if (const auto& callback = Own<Model>().argument->callback) callback(isRemove);
    DestroyView();
}

void Control::SetupUI(bool isEnabled) {
    View* const view = OwnView<View>();
    if (!view) return;
    view->btnBack->onClick = view->btnOk->onClick = view->btnSend->onClick = nullptr;
    if (!isEnabled) return;
    view->btnBack->onClick = view->btnOk->onClick = [this] { OnClickClose(); };
    view->btnSend->onClick = [this] { OnClickSend(); };
}

void Control::OnClickSend() {
    if (!Util::CheckMarks(OwnView<View>()->commentInput->GetText())) return;
    SetupUI(false);
    const auto call = Http::Guild::GuildMemberRemoveRequest::Create(Ivra::Util::Context::data().user->guild_id,
                                                                    Own<Model>().argument->member->user_id,
                                                                    OwnView<View>()->commentInput->GetText());
    IVKT::Common::Connect::Request(
        call, [self = Engine::Ref<Control>(this)](const auto& answer, int32_t, const std::string&) {
            if (!self) return;
            self->SetupUI(!answer);
            if (!answer) return;
            self->isRemove = true;
            Util::OpenDialog("guild_detailed_banish_member", "guild_banish_member_complete",
                             {self->Own<Model>().argument->member->name}, [self](int32_t) {
                                 if (self) self->OnClickClose();
                             });
        });
}

}  // namespace Ivra::Scenes::Guild::Banish

REGISTER_COMPONENT(Ivra::Scenes::Guild::Banish::View)
VIEW_TEMPLATE("Prefabs/Guild/guild_banish", Ivra::Scenes::Guild::Banish::View)
REGISTER_SCENE(Ivra::Scenes::Guild::Banish)
