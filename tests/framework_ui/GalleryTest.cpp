/*
 * Plays each gallery scene step by step and fails when a letter leaves its view, a graphic is
 * rebuilt without need or an error is logged. A picture of the scene's last state is saved as
 * well. The log listener is in place before anything is prepared and stays until after shutdown,
 * so errors from both ends count too.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>

#include "devtools/gallery/Stage.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Text.h"

using Engine::Runtime;

namespace {

void Watch(float seconds) {
    for (float time = 0; time < seconds; time += 1 / 30.f) {
        // Loading is finished before each frame, so what is seen doesn't depend on the speed of
        // the disk. With 0 seconds no frame runs at all.
        Engine::Resources::FinishLoading();
        Runtime::Instance().Step(1 / 30.f);
    }
}

// The letters that leave their view's rectangle, where no effect has moved them.
std::string LettersOutside(const Engine::SceneObject& scene) {
    // Up to 4 units beyond an edge are let through: with the right edge at 100, a corner at 103
    // passes and one at 105 is reported.
    constexpr float kSlack = 4;
    std::string outside;
    for (Engine::Text* text : scene.GetComponentsInChildren<Engine::Text>()) {
        const Engine::Rect room = text->transform->GetRect();
        const auto& vertices = text->BuiltMesh().Vertices();
        const bool leaves = std::any_of(vertices.begin(), vertices.end(), [&](const Engine::Vertex& v) {
            return v.position.x < room.x - kSlack || v.position.x > room.Right() + kSlack ||
                   v.position.y < room.y - kSlack || v.position.y > room.Top() + kSlack;
        });
        if (leaves && !text->GetComponent<Engine::MeshModifier>()) outside += text->GetText() + "\n";
    }
    return outside;
}

// Notes when the mesh of its object is built.
class Witness : public Engine::Component, public Engine::MeshModifier {
public:
    bool hasSeen = false;
    void ModifyMesh(Engine::MeshBuffer&) override { hasSeen = true; }
};

// The graphics that are built anew in a frame in which nothing changes.
std::string RebuiltAtRest(const Engine::SceneObject& scene) {
    std::vector<Witness*> witnesses;
    for (Engine::Graphic* graphic : scene.GetComponentsInChildren<Engine::Graphic>()) {
        // Adding a witness must not cause a rebuild itself, or every graphic would be listed. A
        // witness is also a MeshModifier, so LettersOutside skips texts that have one and must be
        // called before this.
        witnesses.push_back(graphic->gameObject->AddComponent<Witness>());
    }
    Watch(0.1f);
    std::string rebuilt;
    for (const Witness* witness : witnesses) {
        if (witness->hasSeen) rebuilt += witness->gameObject->name + " ";
    }
    return rebuilt;
}

class GalleryTest : public testing::TestWithParam<std::string> {};

TEST_P(GalleryTest, EveryStepWorksAndIsReadable) {
    std::string faults;
    Engine::Log::SetListener([&faults](Engine::Log::Level level, std::string_view text) {
        if (level >= Engine::Log::Level::Error) faults += std::string(text) + "\n";
    });
    Engine::Files::SetContentFolder(SOURCE_DIR "/content");
    Gallery::Prepare();
    {
        Gallery::Stage stage(GetParam());
        Watch(0.5f);
        for (const auto& step : stage.Steps()) {
            SCOPED_TRACE(step.name);
            step.run();
            Watch(step.seconds);
            EXPECT_EQ(LettersOutside(*stage.Sheet()->gameObject), "");
        }
        Watch(2);
        if (!stage.isRestless) {
            EXPECT_EQ(RebuiltAtRest(*stage.Sheet()->gameObject), "");
        }
        const std::filesystem::path picture = BINARY_DIR "/gallery/" + GetParam() + ".png";
        std::filesystem::create_directories(picture.parent_path());
        EXPECT_TRUE(Engine::Screen::SavePicture(picture));
    }
    Runtime::Instance().Shutdown();
    // The listener holds a reference to the local string and must not outlive it.
    Engine::Log::SetListener(nullptr);
    EXPECT_EQ(faults, "");
}

// The names are asked for while tests are registered, before the content folder is set. They also
// become test names, so they may hold only letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(Scenes, GalleryTest, testing::ValuesIn(Gallery::Stage::Names()),
                         [](const auto& scene) { return scene.param; });

}  // namespace
