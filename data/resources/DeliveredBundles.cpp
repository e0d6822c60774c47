/*
 * Offers the delivered files as if they were asset bundles. The content folder is searched once
 * and yields a table from bundle name to data, which GetData looks up. Load starts a routine that
 * reads the bundles one after another, notes the outcome in each one's state and reports those
 * that loaded. LoadAsset then fetches the resource by the path in the data.
 */
#include "data/resources/DeliveredBundles.h"

#include <filesystem>
#include <map>

#include "data/resources/RoutineHostObj.h"
#include "engine/base/Files.h"

namespace Ivra::Util::DeliveredBundles {

namespace fs = std::filesystem;

namespace {

// A kind of resource: its folder, how its files end, and how its bundles end.
struct Kind {
    const char* folder;
    const char* fileEnding;
    // Differs from the file's ending where screens ask by another one: a template "x.json" is
    // known as "x.prefab".
    const char* bundleEnding;
};
constexpr Kind kKinds[] = {{"pictures", ".png", ".png"}, {"templates", ".json", ".prefab"}, {"texts", ".json", ".txt"}};

using Bundles = std::map<std::string, DataPtr>;

// In "pictures", the file "icon/icon_s_0001001.png" gets the name "icon_s_0001001.png" and the
// path "icon/icon_s_0001001". Subfolders aren't part of the name, so of two files with the same
// name the first one found stays.
Bundles FindBundles(const fs::path& content) {
    Bundles bundles;
    std::error_code error;
    for (const Kind& kind : kKinds) {
        // With the error code, a kind whose folder is missing adds nothing instead of throwing.
        for (const auto& file : fs::recursive_directory_iterator(content / kind.folder, error)) {
            if (file.path().extension() != kind.fileEnding) continue;
            auto data = std::make_shared<Data>();
            data->name = file.path().stem().string() + kind.bundleEnding;
            data->path = file.path().lexically_relative(content / kind.folder).replace_extension().generic_string();
            bundles.emplace(data->name, data);
        }
    }
    return bundles;
}

// Searches at the first use and again when the content folder has changed. Data handed out before
// stays alive with its holders, but is no longer what the table gives.
Bundles& AllBundles() {
    static fs::path content;
    static Bundles bundles;
    if (content != Engine::Files::ContentFolder()) {
        content = Engine::Files::ContentFolder();
        bundles = FindBundles(content);
    }
    return bundles;
}

// Asks once a frame. The handle is held by value, so it lasts as long as the wait; an empty result
// marks the bundle as not existing.
template <class T>
Engine::Routine Read(DataPtr data, Engine::LoadingHandle<T> loading) {
    while (!loading->isDone) co_await Engine::NextFrame{};
    data->state = loading->result ? Data::State::Loaded : Data::State::NotExists;
}

// Chooses the reader by the bundle's ending, so it has to agree with kKinds: whatever is neither
// picture nor template is read as text.
Engine::Routine Read(DataPtr data) {
    if (data->name.ends_with(".png")) return Read(data, Engine::Resources::LoadTextureAsync(data->path));
    if (data->name.ends_with(".prefab")) return Read(data, Engine::Resources::LoadTemplateAsync(data->path));
    return Read(data, Engine::Resources::LoadTextAsync(data->path));
}

Engine::Routine Work(std::shared_ptr<Loader> loader, std::vector<DataPtr> datas, Manager::Loaded callback) {
    for (const DataPtr& data : datas) {
        co_await Read(data);
        if (callback && data->state == Data::State::Loaded) callback(data);
    }
    // Comes after the last callback, so whoever waits for IsRunning to turn false has been given
    // everything. The routine shares the loader, which may therefore be dropped by the caller.
    loader->isRunning = false;
}

}  // namespace

DataPtr Manager::GetData(const std::string& name) {
    const auto found = AllBundles().find(name);
    return found == AllBundles().end() ? nullptr : found->second;
}

// Keeps the order of the names, and a name given twice appears twice.
std::vector<DataPtr> Manager::GetData(const std::vector<std::string>& names) {
    std::vector<DataPtr> datas;
    for (const std::string& name : names) {
        if (auto data = GetData(name)) datas.push_back(std::move(data));
    }
    return datas;
}

std::shared_ptr<Loader> Manager::Load(std::vector<DataPtr> datas, Loaded callback, bool async) {
    auto loader = std::make_shared<Loader>();
    // The routine looks into each entry without a test, so empty ones must go first.
    std::erase(datas, nullptr);
    RoutineHostObj::GetRoutineHost()->StartRoutine(Work(loader, std::move(datas), std::move(callback)));
    return loader;
}

template <>
Engine::TextureAsset Manager::LoadAsset(const DataPtr& data) {
    return Engine::Resources::LoadTexture(data->path);
}

template <>
Engine::TemplateAsset Manager::LoadAsset(const DataPtr& data) {
    return Engine::Resources::LoadTemplate(data->path);
}

template <>
Engine::TextAsset Manager::LoadAsset(const DataPtr& data) {
    return Engine::Resources::LoadText(data->path);
}

template <>
std::vector<Engine::SpriteAsset> Manager::LoadAssetWithSubAssets(const DataPtr& data) {
    std::vector<Engine::SpriteAsset> sprites = Engine::Resources::LoadSheet(data->path);
    // The sprites of the sheet come first; the whole picture, if there is one, is always the last.
    if (auto whole = Engine::Resources::LoadSprite(data->path)) sprites.push_back(std::move(whole));
    return sprites;
}

}  // namespace Ivra::Util::DeliveredBundles
