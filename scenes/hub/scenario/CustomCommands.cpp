// The commands that the game adds to those of every story:
//
//   @Summary TEXT                    what happens, for whoever skips the scene
//   @BgmReset [SECONDS]              the music that played before the scene
//   @CharacterHighlight NAME,NAME    these are never in the shade
//   @CharacterHighlightOff
//   @NameWindowOn, @NameWindowOff    whether the speaker's name is shown

#include "scenes/hub/scenario/CustomCommands.h"

#include <sstream>

#include "scenes/hub/scenario/SkipWindow.h"
#include "scenes/hub/scenario/engine/NovelEngine.h"

namespace Ivra::NovelExtension {

using Novel::Command;
using Novel::CommandPtr;
using Novel::NovelEngine;
using Novel::Row;

namespace {

struct BgmResetCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override {
        engine.sounds().Play("Bgm", engine.MusicBefore(), row.Number(0, 0));
    }
};

struct CharacterHighlightCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override {
        engine.noGrayOutCharacters.clear();
        std::istringstream names(row.Arg(0));
        for (std::string name; std::getline(names, name, ',');) engine.noGrayOutCharacters.push_back(name);
    }
};

struct NameWindowActiveCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.nameWindow->SetActive(row.command == "NameWindowOn"); }
};

struct SkipWindowAddSummaryCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.skipWindow->SetUpSummaryText(row.text); }
    std::string Fault() const override { return row.text.empty() ? "the summary is missing" : ""; }
};

}  // namespace

CommandPtr CreateCustomCommand(const Row& row) {
    const std::string& id = row.command;
    if (id == "Summary") return std::make_shared<SkipWindowAddSummaryCommand>(row);
    if (id == "BgmReset") return std::make_shared<BgmResetCommand>(row);
    if (id == "CharacterHighlight" || id == "CharacterHighlightOff")
        return std::make_shared<CharacterHighlightCommand>(row);
    if (id == "NameWindowOn" || id == "NameWindowOff") return std::make_shared<NameWindowActiveCommand>(row);
    return nullptr;
}

}  // namespace Ivra::NovelExtension
