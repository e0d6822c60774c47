#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/ui/Image.h"
#include "framework/core/state/Verbose.h"
#include "framework/ui/text/Icon.h"
#include "framework/ui/text/TextWithIcon.h"
#include "framework/ui/text/TextWithRawImage.h"

namespace ZLKIT::GUI {

struct Verbose : Common::Verbose<Verbose> {};

// Shows texts with icons and named colours: "[cus icon=coin]" stands for a picture of the icon table, and
// "[cus color=warn]" up to "[cus color=end]" for a colour of the colour table.
//
//   TextManager::SetText(txtMessage, "quest_cleared", {questName});
//   TextManager::SetTextRaw(txtMessage, finishedText);
//
// A text view takes no pictures of its own: this makes them, hidden, below the view, which then puts each one over its
// placeholder in the text.
class TextManager {
public:
    struct Color {
        std::string key;
        Engine::Color value;
        RECORD(Color, key, value)
    };

    static void Initialize(std::vector<Icon> sprArray, std::vector<Color> clrArray);
    static void Terminate() { isStarted_ = false; }

    // A text of the text table.
    static void SetText(TextWithIcon* view, const std::string& key, const Engine::FormatArguments& args = {});
    static void SetText(TextWithRawImage* view, const std::string& key, const Engine::FormatArguments& args = {});
    // A finished text: only its tags are replaced, braces are shown.
    static void SetTextRaw(TextWithIcon* view, const std::string& txt);
    static void SetTextRaw(TextWithRawImage* view, const std::string& txt);
    static void AddTextRaw(TextWithIcon* view, const std::string& txt);
    static void AddTextRaw(TextWithRawImage* view, const std::string& txt);

    static bool ContainsIcon(const std::string& name) { return FindIcon(name) != nullptr; }
    static bool ContainsIcon(const Engine::SpriteAsset& sprite);

    // Called for each new picture, and each time that the view has placed one. Nothing else gives raw images their
    // texture.
    static inline std::function<void(TextWithIcon&, Engine::Image&, const Icon&)> onCreateImage;
    static inline std::function<void(TextWithRawImage&, Engine::RawImage&, const std::string& name)> onCreateRawImage;
    static inline std::function<void(TextWithIcon&, Engine::Image&)> onUpdateImage;
    static inline std::function<void(TextWithRawImage&, Engine::RawImage&)> onUpdateRawImage;

private:
    template <class View, class MakeText>
    static void Show(View* view, const MakeText& makeText, bool isAppended = false);
    static std::string OnCustomKeyword(const std::string& body, size_t index, size_t length, const std::string& tag,
                                       const std::string& key);
    static const Icon* FindIcon(const std::string& name);
    static void CreateImage(const Icon* icon, TextWithIcon& view);
    static void CreateRawImage(const std::string& name, TextWithRawImage& view);

    static inline bool isStarted_ = false;
    static inline std::vector<Icon> iconArray;
    static inline std::vector<Color> colorArray;
    static inline std::vector<std::string> iconList;  // named by the text that is being set
};

}  // namespace ZLKIT::GUI
