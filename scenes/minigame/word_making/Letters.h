#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvent.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

// One place of the word on the board, empty while its letter is missing.
class WordCharacter : public Engine::Component {
public:
    Engine::Ref<Engine::Image> image;
    Engine::Ref<Engine::Text> character;
    RECORD(WordCharacter, image, character)

    bool IsConfirmed() const { return !Character().empty(); }
    const std::string& Character() const { return character->GetText(); }
    void SetCharacter(Engine::SpriteAsset picture, const std::string& letter);
};

// A letter that is offered for a missing one. It goes into its place as soon as a finger touches it, and can't be taken
// back.
class CandidateCharacter : public Engine::Component, public Engine::PointerDownHandler {
public:
    Engine::Ref<Engine::Image> image;
    Engine::Ref<Engine::Text> character;
    std::vector<Engine::SpriteAsset> sprites;  // by stage level
    RECORD(CandidateCharacter, image, character, sprites)

    Engine::Event<> onTouch;
    Engine::Ref<WordCharacter> wordCharacter;  // where it goes
    bool IsDisabled = false;

    const std::string& Character() const { return character->GetText(); }
    bool IsPlaced() const { return !gameObject->IsActiveSelf(); }
    void SetCharacter(int32_t level, const std::string& letter);
    void SetDisabled();
    void Place();
    void OnPointerDown(Engine::PointerEvent&) override { onTouch.Invoke(); }
};

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game
