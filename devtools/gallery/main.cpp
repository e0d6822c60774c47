#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>

#include "devtools/gallery/Stage.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/frame/Window.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/widgets/ButtonCommon.h"

namespace Gallery {

namespace {

constexpr const char* kHelp =
    "orikotoba-gallery [name]               opens the scene of a widget or effect\n"
    "orikotoba-gallery --pictures FOLDER [name]   writes a picture of each step instead\n"
    "\n"
    "Scenes:";

constexpr float kFrame = 1 / 30.f;

// The buttons around the stage: the scene before and after, and the next step.
class Visitor {
public:
    explicit Visitor(const std::string& name) {
        const auto& names = Stage::Names();
        scene_ = static_cast<size_t>(std::find(names.begin(), names.end(), name) - names.begin());
        Engine::SceneObject* canvas = Engine::SceneObject::Create("buttons");
        canvas->AddComponent<Engine::Canvas>()->sortingOrder = 1000;
        AddButton(canvas, ButtonCommon::Size::Small, "‹", -236, [this] { Go(-1); });
        AddButton(canvas, ButtonCommon::Size::Small, "›", 236, [this] { Go(1); });
        step_ = AddButton(canvas, ButtonCommon::Size::Large, "", 0, [this] {
            const auto& steps = stage_->Steps();
            steps[next_].run();
            next_ = (next_ + 1) % steps.size();
            NameStep();
        });
        step_->transform->SetSizeDelta({304, 80});
        Go(0);
    }

private:
    using ButtonCommon = IVKT::Scene::UI::ButtonCommon;

    ButtonCommon* AddButton(Engine::SceneObject* canvas, ButtonCommon::Size size, const std::string& label, float x,
                            std::function<void()> click) {
        const auto color = size == ButtonCommon::Size::Large ? ButtonCommon::Color::Red : ButtonCommon::Color::Brown;
        ButtonCommon* button = ButtonCommon::Create(size, color, label, std::move(click), canvas->transform);
        button->transform->SetAnchoredPosition({x, -500});
        return button;
    }
    void Go(int way) {
        const size_t count = Stage::Names().size();
        scene_ = (scene_ + count + way) % count;
        stage_.reset();
        stage_ = std::make_unique<Stage>(Stage::Names()[scene_]);
        next_ = 0;
        NameStep();
    }
    void NameStep() {
        const auto& steps = stage_->Steps();
        step_->gameObject->SetActive(!steps.empty());
        if (!steps.empty()) step_->txt->SetText(steps[next_].name);
    }

    size_t scene_ = 0;
    std::unique_ptr<Stage> stage_;
    size_t next_ = 0;
    ButtonCommon* step_ = nullptr;
};

void Watch(float seconds) {
    for (float time = 0; time < seconds; time += kFrame) {
        Engine::Resources::FinishLoading();
        Engine::Runtime::Instance().Step(kFrame);
    }
}

void SavePictures(const std::string& name, const std::filesystem::path& folder) {
    Stage stage(name);
    const auto save = [&](const std::string& step) {
        const std::filesystem::path file = folder / (name + "-" + step + ".png");
        std::puts(Engine::Screen::SavePicture(file) ? file.c_str() : "could not be written");
    };
    Watch(0.5f);
    save("0");
    int count = 0;
    for (const Stage::Action& step : stage.Steps()) {
        step.run();
        Watch(step.seconds);
        save(std::to_string(++count));
    }
}

int Run(int count, char** words) {
    const bool hasPictures = count > 2 && std::string_view(words[1]) == "--pictures";
    const std::string name = hasPictures ? (count > 3 ? words[3] : "") : count > 1 ? words[1] : "";
    const auto& names = Stage::Names();
    if (!name.empty() && std::find(names.begin(), names.end(), name) == names.end()) {
        std::puts(kHelp);
        for (const std::string& known : names) std::printf("  %s\n", known.c_str());
        return name == "--help" ? 0 : 1;
    }

    Engine::Files::SetContentFolder(DEFAULT_CONTENT);
    Prepare();
    if (hasPictures) {
        std::filesystem::create_directories(words[2]);
        for (const std::string& scene : names) {
            if (name.empty() || name == scene) SavePictures(scene, words[2]);
        }
        return 0;
    }
    try {
        if (!Engine::Window::Open("Orikotoba Gallery")) throw std::runtime_error("There is no display.");
    } catch (const std::runtime_error& error) {
        std::fprintf(stderr, "%s\n--pictures works without one.\n", error.what());
        return 1;
    }
    const Visitor visitor(name.empty() ? names.front() : name);
    Engine::Window::Run();
    return 0;
}

}  // namespace

}  // namespace Gallery

int main(int count, char** words) { return Gallery::Run(count, words); }
