#pragma once

#include <functional>
#include <memory>

#include "engine/object/Routine.h"
#include "scenes/hub/scenario/engine/Chapter.h"

namespace Ivra::Novel {

class NovelEngine;

// What a file of a story scene is.
enum class FileKind { Texture, Sound, Object };
struct FileName {
    FileKind kind;
    std::string name;
};

// What a row of a scene does.
class Command {
public:
    explicit Command(Row row) : row(std::move(row)) {}
    virtual ~Command() = default;

    virtual void DoCommand(NovelEngine& engine) {}
    // For those that take time.
    virtual Engine::Routine Play(NovelEngine* engine) {
        DoCommand(*engine);
        co_return;
    }
    // Loaded before the scene begins.
    virtual std::vector<FileName> Files() const { return {}; }
    // What is wrong with the row; empty when nothing is.
    virtual std::string Fault() const { return ""; }

    const Row row;
};
using CommandPtr = std::shared_ptr<Command>;

// By the row's command; nullptr when it isn't known. Case matters.
CommandPtr MakeCommand(const Row& row);
// Commands that a game adds are asked first.
extern std::function<CommandPtr(const Row& row)> makeCustomCommand;

}  // namespace Ivra::Novel
