/*
 * Resets a letter before setting it, so that a character outside the kana table leaves an empty
 * one without an element, and writes it as UTF-8.
 */
#include "words/kana/Kana.h"

#include "engine/base/Utf.h"

namespace Ivra {

void Kana::Set(char16_t letter, int32_t newElement) {
    SetEmpty();
    id = KanaConfig::ToId(letter);
    if (id == KanaConfig::EmptyId) return;
    c = letter;
    option = KanaConfig::ToOption(letter);
    element = newElement;
}

std::string Kana::String() const { return Empty() ? std::string() : Engine::ToUtf8({&c, 1}); }

}  // namespace Ivra
