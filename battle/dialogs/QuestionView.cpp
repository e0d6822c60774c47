/*
 * Shows a quiz question in one of two windows, chosen by whether a picture path comes with it.
 * ShowQuestion settles the type and the path first, because ShowWindow and LoadQuestionImage read
 * them; the two buttons later call these same methods again.
 */
#include "battle/dialogs/QuestionView.h"

#include "data/resources/ImageResourceManager.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::Quiz::QuestionView)

namespace Ivra::Scenes::Battle::Quiz {

void QuestionView::OnCreate() {
    btnQuestionDisp->onClick.Add([this] { ShowWindow(!imgClose->IsEnabled()); });
    btnImageReload->onClick.Add([this] { LoadQuestionImage(); });
}

void QuestionView::ShowQuestion(const std::string& question, const std::string& path) {
    type = path.empty() ? Text : Image;
    if (type == Image) {
        imagePath = path;
        LoadQuestionImage();
    }
    questions[type]->SetText(question);
    gameObject->SetActive(true);
    ShowWindow(true);
}

// What couldn't be loaded can be tried again.
void QuestionView::LoadQuestionImage() {
    // The callback holds a Ref and tests it, since the view can be gone by the time loading ends.
    Util::ImageResourceManager::LoadFromAB(imagePath, imgQuestion, [self = Engine::Ref<QuestionView>(this)] {
        if (self) self->btnImageReload->gameObject->SetActive(!self->imgQuestion->IsEnabled());
    });
}

void QuestionView::ShowWindow(bool isOn) {
    // With isOn false no index passes the test, so both windows are hidden. The enabled state of
    // imgClose doubles as the record that the question is unfolded, which the button's handler
    // reads.
    for (int32_t i = 0; i < Max; ++i) windows[i]->SetActive(isOn && i == type);
    imgClose->SetEnabled(isOn);
    imgOpen->SetEnabled(!isOn);
}

}  // namespace Ivra::Scenes::Battle::Quiz
