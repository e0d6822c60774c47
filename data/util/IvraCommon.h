#pragma once

#include <cstdint>
#include <string>

#include "data/cards/CardElement.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"

namespace Engine {
class Image;
}
namespace Ivra::Http::Event {
struct EventInfo;
}

namespace Ivra {

// Whether a trial can be entered.
enum class OpenStatus : int32_t {
    NotDefined,
    InProgress,
    InProgressUnplayable,  // to come
    HasLibrary,            // over, but it can be opened from the library of trials
};

enum class TextureSize : int32_t { S, M, L };

}  // namespace Ivra

namespace Ivra::Util {

// Small things that many screens share.
class IvraCommon {
public:
    // Forgets the interrupted battle, at once also on disk.
    static void DeleteBattlePrefs();
    // Rebuilds the shared list of card icons after the player's cards have changed.
    static void SetCollectionData();

    // Keys of the text table and names of pictures; empty for anything that is none.
    static std::string GetElementTextKey(CardElement elem);
    static std::string GetSpeciesTextKey(CardRace species);
    static std::string GetElementIconName(CardElement elem);
    static std::string GetSpeciesIconName(CardRace species, TextureSize size);

    // With a space before the last three digits, as the counts of paid currency are written.
    static std::string MakeFormatedStringByNum(int32_t num);
    // The same for numbers within a text: without the blank that small ones have in front.
    static std::string GroupedNumber(int32_t num);
    static bool isEvolvePartsChara(int32_t cardId) { return cardId < 2'000'000; }

    // Routines for the caller to start; an image's alpha changes by `fadeSpeed` a second.
    static Engine::Routine StartImageFadeIn(Engine::Ref<Engine::Image> fadeImg, float fadeSpeed);
    static Engine::Routine StartImageFadeOut(Engine::Ref<Engine::Image> fadeImg, float fadeSpeed);

    // Cuts a text with mark-up to so many visible letters and closes the colours that are open then.
    static std::string FormatText(const std::string& descText, int32_t maxLength);
    // When the server's event begins, on the device's clock.
    static std::string GetStartTimeText(int64_t startTs);
    static OpenStatus GetEventOpenStatus(const Http::Event::EventInfo* trialData);
    // Turns the server's marks for a line break into line breaks.
    static std::string ReplaceNewLine(std::string msg);
    // "5.1.0.2" becomes 510.2; 0 for anything with less than three parts.
    static double ConvertVersionToNumeric(const std::string& versionString);
};

}  // namespace Ivra::Util
