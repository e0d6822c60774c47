#pragma once

#include "battle/flow/TutorialDialogArgument.h"
#include "engine/ui/Button.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Tutorial.Dialog": a page of a lesson. A tap anywhere closes it, once the player has had time to see it.
// The first showing of an in-game tutorial is reported to the server, too.
namespace Ivra::Scenes::Tutorial::Dialog {

class Model : public Common::Dialog::Model {
public:
    Argument lesson;

    struct Page {
        std::string title, message, picture;  // keys of the text table, and a file's name
    };
    Page GetPage() const;
    // What an enemy of one battle needs to be explained; the server doesn't count it among the lessons.
    bool IsBattleMessage() const { return lesson.tutorial_id > 9999; }
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::Button> closeBtn;              // all over the view
    Engine::Ref<Engine::Text> headerText, bottomText;  // the message alone, or below the picture
    Engine::Ref<Engine::Image> image;
    Engine::Ref<Engine::SceneObject> tapObj;  // the hint that it can be closed now
    DERIVED_RECORD(View, Common::Dialog::View, closeBtn, headerText, bottomText, image, tapObj)

    static View* Create();
    void SetText(const std::string& title, const std::string& msg);
    void SetTextWithImage(const std::string& title, const std::string& msg, const std::string& image_name);
    void SetVisibleTap(bool isDisply);

private:
    using Common::Dialog::View::Setup;
    void Setup();
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void OnBack() override;
    void OnClickClose() override;
    void OnOverrideDestroy() override;

protected:
    void Setup() override;

private:
    Engine::Routine LateSetup();

    bool isCloseDialog = false;  // the player has had time to see it
    std::string image_name;
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Tutorial::Dialog
