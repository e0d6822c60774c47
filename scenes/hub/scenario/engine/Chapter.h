#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

// Story scenes. Their writers keep them in content/texts/stories, a file for each chapter:
//
//   # a remark
//   *opening                                    a scene begins; all up to the next one belongs to it
//   @Summary おりがみの国に、だれかが来た。     what the player reads before he skips it
//   @Bg story_tree                              a command and what it needs; they stand in Commands.cpp
//   @Chara うたどり 2010004 left
//   うたどり「やあ。\nまっていたよ！」          somebody speaks
//   風が、紙を めくった。                       nobody does
namespace Ivra::Novel {

struct Row {
    int32_t line = 0;
    std::string command;  // empty for a line of speech
    std::vector<std::string> args;
    std::string text;  // all behind the command, or what is said
    std::string speaker;

    // By their place, from 0 on; what isn't there is empty, or the other value.
    std::string Arg(size_t place) const { return place < args.size() ? args[place] : ""; }
    float Number(size_t place, float otherwise) const;
};

struct SceneText {
    std::string label;
    std::vector<Row> rows;
};

struct Chapter {
    std::string name;
    std::vector<SceneText> scenes;

    // Reads what can be read. `faults` gets a sentence for everything else, with the number of its line.
    static Chapter Parse(std::string_view text, const std::string& name, std::vector<std::string>& faults);
    std::string Place(const Row& row) const { return name + ":" + std::to_string(row.line) + ": "; }
};

}  // namespace Ivra::Novel
