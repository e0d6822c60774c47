#include "devtools/Keys.h"

#include <SDL_events.h>

#include <string>
#include <utility>

#include "engine/frame/Runtime.h"
#include "engine/frame/Window.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/InputField.h"

namespace Keys {

namespace {

std::string pressed;       // in the frame that runs
std::string pressedSince;  // it began

bool IsTextEdited() {
    for (const Engine::Transform* root : Engine::SceneObject::Roots()) {
        for (const auto* field : root->gameObject->GetComponentsInChildren<Engine::InputField>()) {
            if (field->IsEditing()) return true;
        }
    }
    return false;
}

}  // namespace

void Listen() {
    [[maybe_unused]] static const bool isListening = [] {
        Engine::Window::AddListener([](const SDL_Event& event) {
            const SDL_Keycode code = event.key.keysym.sym;
            if (event.type == SDL_KEYDOWN && !event.key.repeat && code >= SDLK_a && code <= SDLK_z)
                Press(static_cast<char>(code));
        });
        Engine::Runtime::Instance().AddStep(Engine::Runtime::Phase::Input,
                                            [] { pressed = std::exchange(pressedSince, ""); });
        return true;
    }();
}

bool IsPressed(char letter) { return pressed.find(letter) != pressed.npos; }

void Press(char letter) {
    if (!IsTextEdited()) pressedSince += letter;
}

}  // namespace Keys
