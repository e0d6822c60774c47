/*
 * Shows letters on the board and among those offered, and moves an offered one by copying its
 * picture and text into its place and hiding it. Whether a place is filled or an offered letter is
 * used up is read from the text and the active state.
 */
#include "scenes/minigame/word_making/Letters.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Game {

namespace {

// Small letters are drawn smaller, and to the right of the middle.
void Write(Engine::Text& text, const std::string& letter, int size, int smallSize) {
    // An empty string is found in any string, so without the first test a cleared place would
    // count as small.
    const bool isSmall = !letter.empty() && std::string("ぁぃぅぇぉっゃゅょ").find(letter) != std::string::npos;
    Engine::TextStyle style = text.Style();
    style.size = isSmall ? smallSize : size;
    text.SetStyle(style);
    text.SetText(letter);
    text.transform->SetAnchoredPosition({isSmall ? 5.f : 0.f, 5});
}

}  // namespace

void WordCharacter::SetCharacter(Engine::SpriteAsset picture, const std::string& letter) {
    image->SetSprite(picture);
    image->SetAlpha(picture ? 1.f : 0.f);
    Write(*character, letter, 52, 42);
}

void CandidateCharacter::SetCharacter(int32_t level, const std::string& letter) {
    // A negative level becomes a huge size_t, so this one test stops it too; the old picture then
    // stays.
    if (static_cast<size_t>(level) < sprites.size()) image->SetSprite(sprites[static_cast<size_t>(level)]);
    Write(*character, letter, 50, 40);
}

void CandidateCharacter::SetDisabled() {
    IsDisabled = true;
    image->SetColor({0.75f, 0.75f, 0.75f, 1});
    character->SetAlpha(0.9f);
}

void CandidateCharacter::Place() {
    wordCharacter->SetCharacter(image->GetSprite(), Character());
    gameObject->SetActive(false);
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Game

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::WordMaking::Game::WordCharacter)
REGISTER_COMPONENT(Ivra::Scenes::MiniGame::WordMaking::Game::CandidateCharacter)
