#pragma once

#include <map>

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/hub/scenario/Files.h"
#include "scenes/hub/scenario/Sounds.h"
#include "scenes/hub/scenario/engine/Backlog.h"
#include "scenes/hub/scenario/engine/Command.h"

namespace Ivra::NovelExtension {
class NovelOnBackController;
namespace Skip {
class SkipWindowManager;
}
}  // namespace Ivra::NovelExtension

namespace Ivra::Novel {

// Somebody on the stage.
struct Figure {
    std::string name;
    Engine::Ref<Engine::RawImage> image;
};

// Plays story scenes: figures before a scenery, and what they say. It knows the chapters that it was booted with, and
// stays hidden until it jumps to a scene.
class NovelEngine : public Engine::Component {
public:
    Engine::Ref<Engine::Canvas> canvas;
    Engine::Ref<Engine::SceneObject> stage;  // all that is seen of a scene
    Engine::Ref<Engine::RawImage> scenery;
    Engine::Ref<Engine::Transform> figures, effects;
    Engine::Ref<Engine::RawImage> figure;  // the others are made like this one
    Engine::Ref<Engine::SceneObject> messageWindow, nameWindow, nextMark;
    Engine::Ref<Engine::Text> nameText, messageText;
    Engine::Ref<BacklogManager> backlog;
    Engine::Ref<Engine::Button> backlogButton, skipButton;
    Engine::Ref<NovelExtension::Skip::SkipWindowManager> skipWindow;
    Engine::Ref<NovelExtension::NovelOnBackController> backController;
    RECORD(NovelEngine, canvas, stage, scenery, figures, effects, figure, messageWindow, nameWindow, nextMark, nameText,
           messageText, backlog, backlogButton, skipButton, skipWindow, backController)

    // Those who aren't in the shade while somebody else speaks.
    std::vector<std::string> noGrayOutCharacters;

    // Adds the chapter's scenes to those that it knows. What can't be played is logged with its line.
    void Boot(const Chapter& chapter);
    // In the order of the chapters.
    std::vector<std::string> Labels() const;
    // False when there is no such scene.
    bool JumpScenario(const std::string& label);
    bool IsEndScenario() const { return !playing.IsRunning(); }
    // A tap: the rest of the line, or the next one.
    void OnInput() { hasInput = true; }
    // Runs through the rest of the scene.
    void Skip() { isSkipping = true; }
    bool IsSkipping() const { return isSkipping; }

    // What the commands do.
    Engine::Routine Say(std::string speaker, std::string text);
    Engine::Routine Wait(float seconds);
    void ShowScenery(const std::string& picture);
    void ShowFigure(const std::string& name, const std::string& picture);
    void PlaceFigure(const std::string& name, int32_t place);  // -1 left, 0 in the middle, 1 right
    void HideFigure(const std::string& name);
    void ShowEffect(const std::string& name);
    NovelExtension::CustomSoundManagerSystem& sounds() { return sounds_; }
    // What played when the scene began.
    const std::string& MusicBefore() const { return musicBefore; }

protected:
    void OnCreate() override;

private:
    struct Scenario {
        std::string label;
        std::vector<CommandPtr> commands;
    };

    Engine::Routine Play(std::vector<CommandPtr> commands);
    Engine::Routine LoadFiles(std::vector<CommandPtr> commands);
    void Clear();
    void GrayOut(const std::string& speaker);
    Engine::TextureAsset TextureOf(const std::string& picture) const;

    std::vector<Scenario> scenarios;
    std::vector<Figure> cast;
    std::map<std::string, std::shared_ptr<NovelExtension::AssetFile>> files;  // of the scene that plays
    NovelExtension::CustomSoundManagerSystem sounds_;
    Engine::RoutineHandle playing;
    std::string musicBefore;
    bool hasInput = false, isSkipping = false;
};

}  // namespace Ivra::Novel
