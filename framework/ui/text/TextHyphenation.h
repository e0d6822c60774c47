#pragma once

#include <string>
#include <vector>

#include "engine/ui/Text.h"
#include "framework/ui/text/TextFitHeight.h"

namespace ZLKIT::GUI {

// Breaks the lines of the text view on the same object by the rules of Japanese: no line begins with punctuation, a
// closing bracket or a small kana, none ends with an opening bracket, and Latin words and numbers stay whole. A text of
// ASCII alone gets capitals at the beginning of its sentences instead.
//
// Give it the text (SetText); the view shows the broken copy.
class TextHyphenation : public Engine::Component {
public:
    RECORD(TextHyphenation, text)

    const std::string& Text() const { return text; }
    void SetText(const std::string& source);
    float Width() const { return transform->Size().x; }
    void SetWidth(float width);
    int Size() const { return View()->Style().size; }
    void SetSize(int size);

    void UpdateText(const std::string& source);
    // The text with a line feed at each break.
    std::string GetFormatedText(const std::string& source) const;
    // One paragraph, cut wherever a line may end.
    static std::vector<std::string> GetWordList(const std::string& paragraph);
    float GetTextWidth(const std::string& fragment) const;
    static std::string ToUpperAtInitial(std::string source);

    // What the rules say of a letter.
    static bool IsFront(char32_t letter);  // begins no line
    static bool IsBack(char32_t letter);   // ends no line
    static bool IsLatin(char32_t letter);  // keeps to others of its kind

protected:
    void OnCreate() override;
    void OnResize() override;

private:
    Engine::Text* View() const;

    std::string text;
    mutable Engine::Ref<Engine::Text> txtComp;
};

}  // namespace ZLKIT::GUI
