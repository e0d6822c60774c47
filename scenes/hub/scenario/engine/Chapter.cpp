/*
 * Turns the text of a chapter into scenes made of rows, line by line. The first character decides
 * what a line is: a remark, a scene's name, a command or speech. Faults are collected and don't
 * stop the reading, so one pass can report several.
 */
#include "scenes/hub/scenario/engine/Chapter.h"

#include <algorithm>
#include <charconv>
#include <sstream>

namespace Ivra::Novel {

namespace {

constexpr std::string_view kOpening = "「", kClosing = "」";

std::string Unescaped(std::string_view text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        // Only a backslash followed by an n becomes a line feed; other backslashes stay.
        const bool isLineFeed = text.substr(i, 2) == "\\n";
        plain += isLineFeed ? '\n' : text[i];
        if (isLineFeed) ++i;
    }
    return plain;
}

Row ReadCommand(const std::string& line) {
    Row row;
    std::istringstream words(line.substr(1));
    words >> row.command;
    // For "@Bg story_tree" the command has 2 letters, so the search starts at 3 and finds the text
    // at 4. Only this text is unescaped; the args keep their words as written.
    if (const size_t behind = line.find_first_not_of(' ', 1 + row.command.size()); behind != std::string::npos)
        row.text = Unescaped(std::string_view(line).substr(behind));
    for (std::string word; words >> word;) row.args.push_back(word);
    return row;
}

Row ReadSpeech(const std::string& line) {
    Row row;
    const size_t opening = line.find(kOpening);
    // A speaker needs a name before the opening bracket and a closing one at the end of the line.
    // The brackets stay in the text. Otherwise the whole line is text without a speaker.
    const bool isSpoken = opening != std::string::npos && opening > 0 && line.ends_with(kClosing);
    if (isSpoken) row.speaker = line.substr(0, opening);
    row.text = Unescaped(isSpoken ? std::string_view(line).substr(opening) : line);
    return row;
}

}  // namespace

float Row::Number(size_t place, float otherwise) const {
    const std::string text = Arg(place);
    float number = 0;
    // The whole argument has to be a number: "0.5" is read, while "0.5s" gives the other value.
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return text.empty() || error != std::errc() || end != text.data() + text.size() ? otherwise : number;
}

Chapter Chapter::Parse(std::string_view text, const std::string& name, std::vector<std::string>& faults) {
    Chapter chapter{name, {}};
    std::istringstream lines{std::string(text)};
    int32_t number = 0;
    const auto fault = [&](const std::string& what) {
        faults.push_back(name + ":" + std::to_string(number) + ": " + what);
    };
    for (std::string line; std::getline(lines, line);) {
        ++number;
        // In a blank line nothing is found, and npos + 1 is 0, so all of it is erased. Spaces at
        // the front stay: " @Bg" is read as speech.
        line.erase(line.find_last_not_of(" \r\t") + 1);
        if (line.empty() || line.front() == '#') continue;
        if (line.front() == '*') {
            const std::string label = line.substr(1);
            if (label.empty()) fault("a scene needs a name");
            if (std::ranges::find(chapter.scenes, label, &SceneText::label) != chapter.scenes.end())
                fault("there is a scene \"" + label + "\" already");
            // Added even after a fault, so that the rows below don't end up in the scene before.
            chapter.scenes.push_back({label, {}});
            continue;
        }
        if (chapter.scenes.empty()) {
            fault("this stands before the first scene");
            continue;
        }
        Row row = line.front() == '@' ? ReadCommand(line) : ReadSpeech(line);
        if (line.front() != '@' && row.speaker.empty() && line.find(kOpening) != std::string::npos &&
            !line.ends_with(kClosing))
            fault("what is said here has no end");
        row.line = number;
        chapter.scenes.back().rows.push_back(std::move(row));
    }
    return chapter;
}

}  // namespace Ivra::Novel
