/*
 * Lets the player pick a letter from a table that shows one form at a time. Create builds the
 * window once through Setup and opens it anew on each call. The toggles lead to ChangeDispMode,
 * which rewrites the letter behind each button, and a tap passes that letter to the callback
 * through CloseWith; cancelling takes the same way with nullptr. Opening moves the battle's
 * countdown aside and closing returns it, so the two moves have to stay paired.
 */
#include "battle/dialogs/QuizSelectKanaView.h"

#include "battle/damage/Surroundings.h"
#include "battle/view/DispTimerController.h"
#include "engine/assets/Resources.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Quiz::QuizSelectKanaView)
VIEW_TEMPLATE("Prefabs/Battle/Quiz/quiz_select_kana", Ivra::Scenes::Battle::Quiz::QuizSelectKanaView)

namespace Ivra::Scenes::Battle::Quiz {

namespace {

constexpr int32_t Gap = 50;  // of the table; the window leaves it out

}  // namespace

QuizSelectKanaView* QuizSelectKanaView::Create(Closed callback) {
    if (!instance) {
        instance =
            ZLKIT::GUI::Manager::Create<QuizSelectKanaView>("Prefabs/Battle/Quiz/quiz_select_kana", nullptr, "Battle");
        instance->Setup();
    }
    instance->Open(std::move(callback));
    return instance;
}

void QuizSelectKanaView::Setup() {
    const std::array<std::pair<Engine::Toggle*, int32_t>, 4> forms{{{tglNormal, KanaConfig::Non},
                                                                    {tglLittleDashes, KanaConfig::Dakuten},
                                                                    {tglLittleCircle, KanaConfig::Handakuten},
                                                                    {tglLittleWord, KanaConfig::Lower}}};
    for (const auto& [toggle, option] : forms) {
        toggle->onValueChanged.Add([this, option](bool isOn) {
            // A toggle that goes off reports too; only the one that goes on decides the form.
            if (isOn) ChangeDispMode(option);
        });
    }
    btnClose->onClick.Add([this] { CloseWith(nullptr); });
    btnWall->onClick.Add([this] { CloseWith(nullptr); });

    const auto item = Engine::Resources::LoadTemplate("Prefabs/Battle/Quiz/quiz_select_kana_item");
    // Ids start at 1, so entry 0 of btns stays without a button. If the template is missing, the
    // loop ends at once and the window has no letters.
    for (int32_t id = 1; item && id < KanaConfig::Count; ++id) {
        if (id == Gap) continue;
        Engine::SceneObject* made = item->Instantiate(trsKanaItemRoot);
        // Unlike Gap, an id without a letter still gets its item, with the content hidden, so it
        // keeps its place among the others. It receives no btnWord, which is how ChangeDispMode
        // knows to pass it over.
        if (KanaConfig::ToChar(id, KanaConfig::Non) == KanaConfig::Empty) {
            made->transform->Child(0)->gameObject->SetActive(false);
            continue;
        }
        BtnChar& button = btns[id];
        button.txtWord = made->GetComponentInChildren<Engine::Text>();
        button.btnWord = made->GetComponentInChildren<Engine::Button>();
        // The reference stays valid because btns is a fixed array inside the view. The letter is
        // read at the tap, so one handler serves all forms.
        button.btnWord->onClick.Add([this, &button] {
            if (button.letter == KanaConfig::Empty) return;
            // This kana lives only for the duration of the call; a callback that wants to keep it
            // has to copy it.
            const Kana kana(button.letter, 0);
            CloseWith(&kana);
        });
    }
}

void QuizSelectKanaView::Open(Closed callback) {
    closed = std::move(callback);
    // Set silently so that the handlers don't run for each toggle; the table is drawn once, by the
    // explicit call below.
    tglNormal->SetOnSilently(true);
    for (Engine::Toggle* toggle : {tglLittleDashes.Get(), tglLittleCircle.Get(), tglLittleWord.Get()}) {
        toggle->SetOnSilently(false);
    }
    ChangeDispMode(KanaConfig::Non);
    // When the window is open already, the countdown goes back first. Otherwise the moved place
    // would be saved as the original: from x 100 with an offset of 30, a second opening would save
    // 130 and move on to 160.
    if (gameObject->IsActive()) MoveTimerPosition(false);
    gameObject->SetActive(true);
    MoveTimerPosition(true);
}

void QuizSelectKanaView::ChangeDispMode(int32_t option) {
    for (int32_t id = 1; id < KanaConfig::Count; ++id) {
        BtnChar& button = btns[id];
        if (!button.btnWord) continue;
        button.letter = KanaConfig::ToChar(id, option);
        const bool hasForm = button.letter != KanaConfig::Empty;
        // A letter that lacks the form stays visible in its plain form, so the table has no holes,
        // but its button can't be pressed.
        const char16_t shown = hasForm ? button.letter : KanaConfig::ToChar(id, KanaConfig::Non);
        button.txtWord->SetText(Engine::ToUtf8(std::u16string(1, shown)));
        button.btnWord->SetInteractable(hasForm);
    }
}

void QuizSelectKanaView::CloseWith(const Kana* kana) {
    // Has to come before the window is hidden, because MoveTimerPosition does nothing for an
    // inactive one. Open activates the window first for the same reason.
    MoveTimerPosition(false);
    gameObject->SetActive(false);
    if (const Closed callback = closed) callback(kana);
}

void QuizSelectKanaView::Close() {
    // The test for an active window keeps the callback from running again after the window has
    // closed.
    if (instance && instance->gameObject->IsActive()) instance->CloseWith(nullptr);
}

void QuizSelectKanaView::MoveTimer() {
    if (instance) instance->MoveTimerPosition(true);
}

void QuizSelectKanaView::MoveTimerPosition(bool isOpen) {
    Engine::SceneObject* countdown = Game().battleUIManager->TimerController->CountDownGo();
    if (!countdown || !gameObject->IsActive()) return;
    Engine::Transform& place = *countdown->transform;
    if (isOpen) {
        // The present place becomes the one to return to, so the countdown must not be standing
        // aside already when this runs.
        timerPosition_ = place.LocalPosition();
        timerPosition_.z = 0;
        const Engine::Vector3 aside = trsTimer->LocalPosition();
        place.SetLocalPosition({timerPosition_.x + aside.x, timerPosition_.y + aside.y, 0});
    } else {
        place.SetLocalPosition(timerPosition_);
    }
}

}  // namespace Ivra::Scenes::Battle::Quiz
