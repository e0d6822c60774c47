/*
 * Declares a component that keeps its windows and texts in parallel arrays, indexed by the
 * question's type, so that folding and unfolding need no more than the stored type.
 */
#pragma once

#include <array>
#include <string>

#include "engine/object/Component.h"
#include "engine/reflect/Record.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Battle::Quiz {

// A quiz battle's question, in words alone or with a picture. It folds away on a tap.
class QuestionView : public Engine::Component {
public:
    void ShowQuestion(const std::string& question, const std::string& imagePath);
    void ShowWindow(bool isOn);
    void HideQuestion() { gameObject->SetActive(false); }

protected:
    void OnCreate() override;

    // The values index both arrays and Max is their size: a new type goes before Max and needs an
    // entry in each array.
    enum QuestionType { Text, Image, Max };
    std::array<Engine::Ref<Engine::SceneObject>, Max> windows;
    std::array<Engine::Ref<Engine::Text>, Max> questions;
    Engine::Ref<Engine::Button> btnQuestionDisp;
    Engine::Ref<Engine::Image> imgOpen;
    Engine::Ref<Engine::Image> imgClose;
    Engine::Ref<Engine::Image> imgQuestion;
    Engine::Ref<Engine::Button> btnImageReload;

public:
    RECORD(QuestionView, windows, questions, btnQuestionDisp, imgOpen, imgClose, imgQuestion, btnImageReload)

private:
    void LoadQuestionImage();

    QuestionType type = Text;
    // Kept so that the reload button can ask for the same picture again. A question without a
    // picture leaves the former path here.
    std::string imagePath;
};

}  // namespace Ivra::Scenes::Battle::Quiz
