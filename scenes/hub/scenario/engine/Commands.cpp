// The commands that every story knows:
//
//   @Bg PICTURE                      the scenery, from content/pictures
//   @Chara NAME PICTURE [left|center|right]    who is there already only changes his picture
//   @CharaOff [NAME]                 without a name, all leave
//   @Bgm MUSIC [SECONDS]             by its sheet; SECONDS is how long it fades in
//   @BgmStop [SECONDS]
//   @Se SOUND                        by its cue
//   @Effect TEMPLATE                 from content/templates/Effects
//   @Wait SECONDS

#include <algorithm>
#include <array>

#include "scenes/hub/scenario/engine/Command.h"
#include "scenes/hub/scenario/engine/NovelEngine.h"

namespace Ivra::Novel {

std::function<CommandPtr(const Row& row)> makeCustomCommand;

namespace {

constexpr std::array<const char*, 3> kPlaces = {"left", "center", "right"};

struct SpeechCommand : Command {
    using Command::Command;
    Engine::Routine Play(NovelEngine* engine) override { return engine->Say(row.speaker, row.text); }
};

struct SceneryCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.ShowScenery(row.Arg(0)); }
    std::vector<FileName> Files() const override { return {{FileKind::Texture, row.Arg(0)}}; }
    std::string Fault() const override { return row.args.empty() ? "which scenery?" : ""; }
};

struct FigureCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override {
        engine.ShowFigure(row.Arg(0), row.Arg(1));
        const auto place = std::ranges::find(kPlaces, row.Arg(2)) - kPlaces.begin();
        if (row.args.size() > 2) engine.PlaceFigure(row.Arg(0), static_cast<int32_t>(place) - 1);
    }
    std::vector<FileName> Files() const override { return {{FileKind::Texture, row.Arg(1)}}; }
    std::string Fault() const override {
        const bool isPlaced = row.args.size() < 3 || std::ranges::find(kPlaces, row.Arg(2)) != kPlaces.end();
        return row.args.size() < 2 || !isPlaced ? "who comes, with which picture, and where?" : "";
    }
};

struct FigureOffCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.HideFigure(row.Arg(0)); }
};

struct MusicCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.sounds().Play("Bgm", row.Arg(0), row.Number(1, 0.5f)); }
    std::vector<FileName> Files() const override { return {{FileKind::Sound, row.Arg(0)}}; }
    std::string Fault() const override { return row.args.empty() ? "which music?" : ""; }
};

struct MusicStopCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override { engine.sounds().Stop("Bgm", row.Number(0, 0.5f)); }
};

struct SoundCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override {
        if (!engine.IsSkipping()) engine.sounds().Play("Se", row.Arg(0), 0);
    }
    std::string Fault() const override { return row.args.empty() ? "which sound?" : ""; }
};

struct EffectCommand : Command {
    using Command::Command;
    void DoCommand(NovelEngine& engine) override {
        if (!engine.IsSkipping()) engine.ShowEffect(row.Arg(0));
    }
    std::vector<FileName> Files() const override { return {{FileKind::Object, row.Arg(0)}}; }
    std::string Fault() const override { return row.args.empty() ? "which effect?" : ""; }
};

struct WaitCommand : Command {
    using Command::Command;
    Engine::Routine Play(NovelEngine* engine) override { return engine->Wait(row.Number(0, 0)); }
    std::string Fault() const override { return row.Number(0, -1) < 0 ? "how long?" : ""; }
};

template <class T>
CommandPtr Make(const Row& row) {
    return std::make_shared<T>(row);
}

constexpr std::pair<const char*, CommandPtr (*)(const Row&)> kCommands[] = {
    {"", &Make<SpeechCommand>},      {"Bg", &Make<SceneryCommand>},
    {"Chara", &Make<FigureCommand>}, {"CharaOff", &Make<FigureOffCommand>},
    {"Bgm", &Make<MusicCommand>},    {"BgmStop", &Make<MusicStopCommand>},
    {"Se", &Make<SoundCommand>},     {"Effect", &Make<EffectCommand>},
    {"Wait", &Make<WaitCommand>},
};

}  // namespace

CommandPtr MakeCommand(const Row& row) {
    if (auto custom = makeCustomCommand ? makeCustomCommand(row) : nullptr) return custom;
    const auto* const known =
        std::ranges::find(kCommands, row.command, [](const auto& one) { return std::string(one.first); });
    return known == std::end(kCommands) ? nullptr : known->second(row);
}

}  // namespace Ivra::Novel
