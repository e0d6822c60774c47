#pragma once

#include <string_view>
#include <vector>

#include "engine/ui/Text.h"

namespace Engine {

// Sets a text: reads its mark-up, breaks it into lines and finds each letter's place. Measuring a text does no more
// than this. One instance is used again and again, so that it needs no new memory.
class TextLayout {
public:
    struct Letter {
        char32_t code;  // 0 for mark-up
        uint8_t units;  // of UTF-16
        bool isBold, isItalic;
        uint16_t size;
        bool hasColor;
        Color32 color;  // when the mark-up gives one
        float x;        // of the pen, from the line's beginning

        bool IsShown() const { return code != 0 && code != '\n'; }
    };
    struct Line {
        size_t begin, end;  // letters
        float width;
        float ascent, height;
    };

    // What web pages keep to as well, where lines end.
    static bool IsPausing(char32_t letter);  // a reader rests after it
    static bool IsClosing(char32_t letter);  // begins no line
    static bool IsOpening(char32_t letter);  // ends no line

    // `width` 0 or less never breaks a line.
    void Set(std::string_view text, const TextStyle& style, int size, float width);

    const std::vector<Letter>& Letters() const { return letters_; }
    const std::vector<Line>& Lines() const { return lines_; }
    // Some line was too long.
    bool IsBroken() const { return isBroken_; }
    float Width() const;
    float Height() const;

private:
    void Read(std::string_view text, const TextStyle& style, int size);
    bool ReadTag(std::string_view text, size_t& at);
    enum class Keep { Words, Phrases };  // whole, where a line ends
    bool BreakLines(Font& font, const TextStyle& style, float width, Keep kept);
    void EndLine(size_t end, float width, Font& font, const TextStyle& style, int size);

    // What the mark-up says at one place; each opened tag adds one.
    struct Span {
        enum Kind : uint8_t { Plain, Colour, Size, Bold, Italic } kind;
        Letter letter;
    };

    bool isBroken_ = false;
    std::vector<Letter> letters_;
    std::vector<Line> lines_;
    std::vector<Span> spans_;
};

}  // namespace Engine
