#include "scenes/common/ReviewPopup.h"

#include "data/settings/PrefsManager.h"
#include "framework/core/scene/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/CommonServices.h"
#include "scenes/common/dialog/Model.h"

namespace Ivra::Scenes::Common {

namespace {

std::string TextOf(const char* key) { return key[0] ? ZLKIT::Text::Manager::GetText(key) : ""; }

struct Question {
    const char* title;
    std::string msg;
    const char* left;
    const char* right;
    const char* scene = "Common.Dialog";
    Dialog::Size size = Dialog::Size::MediumLarge;
};

void Open(const Question& question, Dialog::Closed closed) {
    auto buttons = Dialog::Button::OkCancel();
    buttons[0].text = TextOf(question.left);
    buttons[1].text = TextOf(question.right);
    ZLKIT::Scene::Manager::AddScene(
        question.scene, std::make_shared<Dialog::Argument>(TextOf(question.title), question.msg, std::move(closed),
                                                           question.size, true, false, std::move(buttons)));
}

// The right button leads to the contact page: no store has a page for the game yet. Then, whichever it was, the game
// goes on.
Dialog::Closed LeadingToContact(std::function<void()> callback) {
    return [callback = std::move(callback)](int32_t index) {
        if (index == 1) return CommonServices::current.openContactPage(callback);
        if (callback) callback();
    };
}

}  // namespace

void ReviewPopup::CreateReviewPopUp(std::function<void()> callback, bool isRare, bool isPurchase) {
    using Prefs = Setting::PrefsManager;
    if (!Prefs::GetBool(Prefs::OptionPrefs::REVIEW, Prefs::OptionPrefs::DEFAULT_REVIEW, true)) {
        if (callback) callback();
        return;
    }
    if (isPurchase) {
        ThankForPurchase(std::move(callback));
    } else {
        Ask(std::move(callback));
    }
    if (isRare) Prefs::SetBool(Prefs::OptionPrefs::REVIEW, false);
}

void ReviewPopup::Ask(std::function<void()> callback) {
    Open({.title = "review_asking_title",
          .msg = TextOf("review_asking_msg_upper") + "\n\n" + TextOf("review_asking_msg_lower"),
          .left = "review_asking_btn_no",
          .right = "review_asking_btn_yes"},
         [callback = std::move(callback)](int32_t index) {
             if (index == 0) return AskForOpinion(callback);
             if (index == 1) return AskForReview(callback);
             if (callback) callback();
         });
}

void ReviewPopup::AskForOpinion(std::function<void()> callback) {
    Open({.title = "review_wanted_opinions_title",
          .msg = TextOf("review_wanted_opinions_msg"),
          .left = "common_stop",
          .right = "review_wanted_opinions_btn_contact"},
         LeadingToContact(std::move(callback)));
}

void ReviewPopup::AskForReview(std::function<void()> callback) {
    Open({.title = "review_request_title",
          .msg = TextOf("review_request_msg_upper") + "\n\n" + TextOf("review_request_msg_lower"),
          .left = "common_stop",
          .right = "review_request_btn_review"},
         LeadingToContact(std::move(callback)));
}

void ReviewPopup::ThankForPurchase(std::function<void()> callback) {
    Open({.title = "",
          .msg = TextOf("review_request_purchased_msg"),
          .left = "review_request_purchased_btn_no",
          .right = "review_request_purchased_btn_yes",
          .scene = "Shop.CPShop.PurchaseThanks",
          .size = Dialog::Size::Default},
         LeadingToContact(std::move(callback)));
}

}  // namespace Ivra::Scenes::Common
