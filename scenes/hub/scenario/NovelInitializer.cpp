/*
 * Loads chapter texts, parses them and boots the engine with them, one after another. isLoadStart
 * works as a lock between callers of InitializeAsync, and the loaded list keeps a chapter from
 * being booted twice. A load error stays set until the next load begins.
 */
#include "scenes/hub/scenario/NovelInitializer.h"

#include <algorithm>

#include "assets/requests/AssetManager.h"
#include "engine/base/Log.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/hub/scenario/Files.h"

namespace Ivra::NovelExtension {

Engine::Routine NovelInitializer::InitializeAsync(NovelInitializeParameter parameter) {
    // The component can be destroyed during a wait, so self is checked after each one before a
    // member is touched.
    const Engine::Ref<NovelInitializer> self(this);
    while (self && self->isLoadStart) co_await Engine::NextFrame{};
    if (!self) co_return;
    isLoadStart = true;
    isLoadError = false;
    for (const std::string& chapter : parameter.ChapterFileNames) {
        const std::string name = BundleOf(chapter);
        if (std::ranges::find(loaded, name) == loaded.end()) co_await LoadChapterAsync(name);
        if (!self) co_return;
    }
    isLoadStart = false;
    isInitialized = !isLoadError;
}

Engine::Routine NovelInitializer::LoadChapterAsync(std::string chapterName) {
    const Engine::Ref<NovelInitializer> self(this);
    if (!ZLKIT::Ab::Manager::GetData(chapterName)) {
        // An unknown chapter is no load error, so isInitialized can still become true.
        Engine::Log::Warning("there is no chapter " + chapterName);
        co_return;
    }
    const auto request = IVKT::Asset::AssetManager::LoadAssetAsync<Engine::TextAsset>(chapterName);
    co_await request->Wait();
    if (!self) co_return;
    const Engine::TextAsset text = request->GetAsset();
    if (!text) {
        // The chapter isn't added to loaded, so the next call tries it again.
        isLoadError = true;
        co_return;
    }
    std::vector<std::string> faults;
    engine->Boot(Novel::Chapter::Parse(*text, chapterName, faults));
    for (const std::string& fault : faults) Engine::Log::Error(fault);
    loaded.push_back(chapterName);
}

}  // namespace Ivra::NovelExtension

REGISTER_COMPONENT(Ivra::NovelExtension::NovelInitializer)
