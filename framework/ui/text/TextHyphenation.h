#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Text.h"

namespace ZLKIT::GUI {

// Breaks the lines of the text view on the same object by the rules of Japanese: no line begins with punctuation, a
// closing bracket or a small kana, none ends with an opening bracket, and Latin words and numbers stay whole. Mark-up
// between two letters changes nothing. A text of ASCII alone gets capitals at the beginning of its sentences instead.
//
// Whoever sets the text sets it here; the view shows the broken copy.
class TextHyphenation : public Engine::Component {
public:
    // A regular expression for the mark-up and the icons in a text.
    static constexpr const char* RITCH_TEXT =
        R"(</?color(=[a-zA-Z0-9#]+)?>|</?size(=[0-9]+)?>|</?b>|</?i>|\[cus icon=[a-zA-Z0-9_]+\])";

    RECORD(TextHyphenation, text)

    std::string Text() const { return text.value_or(""); }
    void SetText(const std::string& source);
    float Width() const { return transform->Size().x; }
    void SetWidth(float width);
    int Size() const { return View()->Style().size; }
    void SetSize(int size);

    void UpdateText(const std::string& source);
    // The text with a line feed wherever a line ends.
    std::string GetFormatedText(const std::string& source) const;
    // A paragraph, cut wherever a line may end.
    std::vector<std::string> GetWordList(const std::string& paragraph) const;
    float GetTextWidth(const std::string& fragment) const;
    static std::string ToUpperAtInitial(std::string source);
    static bool IsOneByteChar(std::string_view source);

    static bool IsFront(char32_t letter);  // begins no line
    static bool IsBack(char32_t letter);   // ends no line
    static bool IsLatin(char32_t letter);  // two of these side by side stay together
    static bool IsBackEng(char letter) { return letter == '.' || letter == '?' || letter == '!'; }
    static bool IsBackEngSkip(char letter) { return letter == ' ' || letter == '\n'; }

protected:
    void OnResize() override;

private:
    Engine::Text* View() const { return GetComponent<Engine::Text>(); }
    // How the view sets its letters.
    const Engine::TextStyle& Style() const;
    std::string Arrange(const std::string& source) const;

    std::optional<std::string> text;  // none: the view keeps what it shows
};

}  // namespace ZLKIT::GUI
