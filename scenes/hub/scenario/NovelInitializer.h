#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/object/Component.h"
#include "scenes/hub/scenario/engine/Chapter.h"
#include "scenes/hub/scenario/engine/NovelEngine.h"

namespace Ivra::NovelExtension {

// Which chapters a scene needs: the one that all may use, and its own.
struct NovelInitializeParameter {
    explicit NovelInitializeParameter(const std::string& loadChapterName)
        : ChapterFileNames{ToChapterFileName("Common"), ToChapterFileName(loadChapterName)} {}

    static std::string ToChapterFileName(const std::string& chapterName) { return chapterName + ".chapter.asset"; }

    std::array<std::string, 2> ChapterFileNames;
};

// Loads chapters into the engine, each once. Whoever asks while others are being loaded waits for his own.
class NovelInitializer : public Engine::Component {
public:
    Engine::Ref<Novel::NovelEngine> engine;
    RECORD(NovelInitializer, engine)

    Engine::Routine InitializeAsync(NovelInitializeParameter parameter);
    bool IsInitialized() const { return isInitialized; }
    bool IsLoadStart() const { return isLoadStart; }
    bool IsLoadError() const { return isLoadError; }

private:
    Engine::Routine LoadChapterAsync(std::string chapterName);

    std::vector<std::string> loaded;
    bool isInitialized = false, isLoadStart = false, isLoadError = false;
};

}  // namespace Ivra::NovelExtension
