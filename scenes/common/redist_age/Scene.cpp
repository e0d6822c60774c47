/*
 * Asks the player for his year and month of birth in a dialog and sends them to the server once he
 * has confirmed them. The view keeps the two input fields readable as numbers and enables its
 * button only for a month that has begun. On a press the control checks the fields again, then
 * goes through a confirmation, the request and a closing message. Those steps answer later, when
 * the control may be gone, so their callbacks hold it in a Ref and test it first. isAsking_ keeps
 * the button unbound in the meantime, and isDone_ closes the dialog at its next start.
 */
#include "scenes/common/redist_age/Scene.h"

#include <charconv>
#include <ctime>

#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/common/CommonServices.h"

namespace Ivra::Scenes::Common::RedistAge {

using IVKT::Scene::UI::Indicator;

namespace {

std::string TextOf(const char* key, const Engine::FormatArguments& arguments = {}) {
    return ZLKIT::Text::Manager::GetText(key, arguments);
}

// 0 for a text that is no number.
int32_t NumberIn(const std::string& text) {
    int32_t number = 0;
    // Only leading digits count, so "12a" gives 12. On a failure or an overflow from_chars leaves
    // the 0 untouched.
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

void OpenDialog(const char* title, std::string msg, Dialog::Closed closed, Dialog::Size size, bool hasDeco,
                Dialog::Buttons buttons) {
    const auto argument = std::make_shared<Dialog::Argument>(TextOf(title), std::move(msg), std::move(closed), size,
                                                             hasDeco, std::move(buttons));
    argument->anchor = Dialog::Anchor::MiddleCenter;
    ZLKIT::Scene::Manager::AddScene("Common.Dialog", argument);
}

}  // namespace

Month Month::Now() {
    const std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    // tm_year counts from 1900 and tm_mon from 0, so 124 and 0 become January 2024.
    return {local.tm_year + 1900, local.tm_mon + 1};
}

bool Month::IsPast(const Month& now) const {
    if (year <= 0 || month < 1 || month > 12) return false;
    // The current month counts as past. With now at 2024/5, 2024/5 and 2023/12 pass, 2024/6
    // doesn't.
    return year < now.year || (year == now.year && month <= now.month);
}

View* View::Create() {
    return CreateReady<View>("Prefabs/_Common/Dialog/redist_age", [](View& view) { view.Setup(); });
}

void View::Setup() {
    Setup(TextOf("shop_regist_age_year_title"), "", {}, Dialog::Size::Medium, {});
    btnRedist->onClick = [this] {
        // Calls a copy, because OnClickRedist unbinds the button and so replaces onClickRedist
        // while it is still running.
        if (const auto callback = onClickRedist) callback();
    };
    for (Engine::InputField* field : {input_year.Get(), input_month.Get()}) {
        field->onValueChanged.AddListener(this, [field](const std::string& text) {
            // A lone minus sign is removed while typing; everything else waits for the end of the
            // edit.
            if (text == "-") field->SetText("");
        });
        field->onEndEdit.AddListener(this, [this](const std::string&) { CheckInput(); });
    }
    input_year->SetText("1900");
    input_month->SetText("1");
    CheckInput();
}

int32_t View::GetInputYearValue() const { return NumberIn(input_year->GetText()); }
int32_t View::GetInputMonthValue() const { return NumberIn(input_month->GetText()); }

void View::CheckInput() {
    const Month birth{GetInputYearValue(), GetInputMonthValue()};
    const Month now = Month::Now();
    bool isUsable = birth.IsPast(now);
    // A year such as "85" is too short and becomes "1900". "0000" or month 13 stay as typed and
    // only disable the button. A replaced text also disables it for this pass, and the month is
    // looked at only when the year needed no replacing.
    if (input_year->GetText().size() < 4 || birth.year < 0) {
        input_year->SetText("1900");
        isUsable = false;
    } else if (birth.year != 0 && birth.year <= now.year && (input_month->GetText().empty() || birth.month < 0)) {
        input_month->SetText("1");
        isUsable = false;
    }
    btnRedist->EnableButton(isUsable, false, true);
}

void Control::OnStart() {
    if (!view_) view_ = View::Create();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    // The confirmation's refusal only clears isAsking_ and leaves binding the button to this call.
    BindButton(!isAsking_);
    if (isDone_) view_->Close(0);
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    BindButton(false);
}

void Control::BindButton(bool on) {
    OwnView<View>()->onClickRedist = on ? std::function<void()>([this] { OnClickRedist(); }) : nullptr;
}

void Control::OnClickRedist() {
    const Month birth{OwnView<View>()->GetInputYearValue(), OwnView<View>()->GetInputMonthValue()};
    // The button's state dates from the last finished edit, so the values are checked anew.
    if (!birth.IsPast(Month::Now())) {
        return OpenDialog("shop_regist_age_year_confirm_title", TextOf("shop_regist_age_year_error"), {},
                          Dialog::Size::Medium, false, {Dialog::Button::Cancel()});
    }
    isAsking_ = true;
    BindButton(false);
    const auto answered = [self = Engine::Ref<Control>(this), birth](int32_t index) {
        if (!self) return;
        if (index == 1) return self->Register(birth);
        self->isAsking_ = false;
    };
    OpenDialog("shop_regist_age_year_confirm_title", TextOf("shop_regist_age_year_confirm", {birth.year, birth.month}),
               answered, Dialog::Size::MediumLarge, true, Dialog::Button::OkCancel());
}

void Control::Register(const Month& birth) {
    Indicator::Start();
    const auto answered = [self = Engine::Ref<Control>(this)](bool done, int32_t, int32_t) {
        // Stops before the test of self, so that the indicator also ends when the control is gone.
        Indicator::Stop();
        if (!self) return;
        if (done) return self->TellDone();
        self->isAsking_ = false;
        self->BindButton(true);
    };
    CommonServices::current.setAgeRestriction(birth.year, birth.month, 1, answered);
}

void Control::TellDone() {
    const auto closed = [self = Engine::Ref<Control>(this)](int32_t) {
        // Noted even when the control no longer exists, since the server has already accepted the
        // age.
        Util::Context::SetIsRedistAge(true);
        if (!self) return;
        self->isDone_ = true;  // closes as soon as it is on top again
        if (const auto callback = self->model_->closed) callback(1);
    };
    OpenDialog("shop_regist_age_done_title", TextOf("shop_regist_age_done_context"), closed, Dialog::Size::MediumLarge,
               false, {Dialog::Button::Cancel()});
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    model_->closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::RedistAge

REGISTER_COMPONENT(Ivra::Scenes::Common::RedistAge::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/redist_age", Ivra::Scenes::Common::RedistAge::View)
REGISTER_SCENE(Ivra::Scenes::Common::RedistAge)
