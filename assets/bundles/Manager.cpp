#include "assets/bundles/Manager.h"

#include <algorithm>
#include <filesystem>
#include <sstream>

#include "assets/bundles/CRC32.h"
#include "assets/bundles/Initializer.h"
#include "assets/bundles/StoredFiles.h"
#include "engine/base/Files.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(ZLKIT::Ab::Manager)

namespace ZLKIT::Ab {

namespace fs = std::filesystem;
using State = Data::State;

namespace {

std::string WithSlash(std::string path) {
    if (!path.ends_with('/')) path += '/';
    return path;
}

bool IsFile(const std::string& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

std::vector<DataPtr> Gather(const std::map<std::string, std::vector<DataPtr>>& table,
                            const std::vector<std::string>& keys) {
    std::vector<DataPtr> datas;
    for (const std::string& key : keys) {
        const auto found = table.find(key);
        if (found != table.end()) datas.insert(datas.end(), found->second.begin(), found->second.end());
    }
    return datas;
}

}  // namespace

// Settings and manifest

void Manager::Initialize(const std::string& url, const std::string& version, Define::Language wanted) {
    hostUrl = url;
    dataVersion = version;
    language = wanted;
    StoredFiles::Offer();
}

void Manager::LoadInitializeData(bool redownload, bool isStreamingAssets, Completed completed, Failed error) {
    const auto initializer = std::make_shared<Initializer>();
    initializer->onCompleted = std::move(completed);
    initializer->onError = std::move(error);
    initializer->Load(language, redownload, isStreamingAssets);
    ReadHashFile();
    initialized = true;
}

void Manager::Clear() {
    SaveHashFile();
    packData.Clear();
    initialized = false;
}

// Entries

DataPtr Manager::GetData(const std::string& name) {
    const auto found = packData.dataDic.find(name);
    return found == packData.dataDic.end() ? nullptr : found->second;
}

std::vector<DataPtr> Manager::GetData(const std::vector<std::string>& names) {
    std::vector<DataPtr> datas;
    for (const std::string& name : names) {
        if (auto data = GetData(name)) datas.push_back(std::move(data));
    }
    return datas;
}

std::vector<DataPtr> Manager::GetDataCategory(const std::vector<std::string>& categories) {
    return Gather(packData.categoryDic, categories);
}

std::vector<DataPtr> Manager::GetDataTag(const std::vector<std::string>& tags) { return Gather(packData.tagDic, tags); }

std::vector<DataPtr> Manager::GetDataCategoryTag(const std::string& category, const std::string& tag) {
    std::vector<DataPtr> datas = GetDataTag({tag});
    std::erase_if(datas, [&](const DataPtr& data) { return data->category != category; });
    return datas;
}

std::vector<DataPtr> Manager::GetDependencyData(const DataPtr& data) {
    std::vector<DataPtr> datas;
    if (!data) return datas;
    for (const int32_t index : data->dependencies) datas.push_back(packData.dataList.at(static_cast<size_t>(index)));
    return datas;
}

std::vector<DataPtr> Manager::StorageSaveDataList() {
    std::vector<DataPtr> datas;
    std::copy_if(packData.dataList.begin(), packData.dataList.end(), std::back_inserter(datas),
                 [](const DataPtr& data) { return data->save; });
    return datas;
}

bool Manager::Exists(const DataPtr& data) {
    if (!data) return false;
    CheckState(data);
    return data->IsExists() || data->IsLoading() || data->IsLoaded();
}

void Manager::CheckState(const DataPtr& data) {
    if (!data || !data->IsUnknown()) return;
    if (data->asset || data->bytes) {
        data->state = State::Loaded;
    } else if (data->isStreamingAssets) {
        data->state = State::Exists;
    } else if (!IsFile(data->StorageFullPath())) {
        data->state = State::NotExists;
    } else {
        data->state = State::Exists;
        if (data->isHashCheck && HashOfFile(*data) != data->hash) RemoveCacheFile(data);
    }
}

// Reads the file only when nothing is known about it, or its size tells that something has happened to it.
uint32_t Manager::HashOfFile(const Data& data) {
    const std::string path = data.StorageFullPath();
    std::error_code error;
    const bool isSizeRight = fs::file_size(path, error) == static_cast<uintmax_t>(data.size);
    const auto known = packData.hashDic.find(data.name);
    if (known != packData.hashDic.end() && isSizeRight) return known->second;
    return packData.hashDic[data.name] = CRC32::GetFileHashUint(path);
}

void Manager::CheckState(const std::vector<DataPtr>& datas) {
    for (const DataPtr& data : datas) CheckState(data);
}

// Loads

Manager* Manager::Owner() {
    if (!Instance()) Engine::SceneObject::Create("AssetBundleManager")->AddComponent<Manager>();
    return Instance();
}

Loader* Manager::GetLoader() {
    std::erase_if(loaderList, [](const Engine::Ref<Loader>& loader) { return !loader; });
    for (const auto& loader : loaderList) {
        if (!loader->IsBusy()) return loader;
    }
    const Manager* owner = Owner();
    Loader* loader = Loader::Create(owner->transform, owner->downloadTimeout, owner->downloadRetryNum);
    loader->onFinished.Add([] {
        if (IsDone()) onLoadFinished.Invoke();
    });
    loader->onError.Add([loader](const std::string& path, const DataPtr& data, const Exception& error) {
        loader->Exit();
        onLoadError.Invoke(path, data, error);
    });
    loader->onFailedWrite.Add([loader](const std::string& path, const DataPtr& data, const Exception& error) {
        loader->Exit();
        onFailedWrite.Invoke(path, data, error);
    });
    loaderList.emplace_back(loader);
    return loader;
}

Engine::Ref<Loader> Manager::Load(const DataPtr& data, Loader::Loaded callback, bool async) {
    Loader* loader = GetLoader();
    loader->Request(data, std::move(callback), false, async);
    return loader;
}

Engine::Ref<Loader> Manager::Load(const std::vector<DataPtr>& datas, Loader::Loaded callback, bool async) {
    Loader* loader = GetLoader();
    loader->Request(datas, callback, false, async);
    return loader;
}

Engine::Ref<Loader> Manager::Download(const DataPtr& data, Loader::Loaded callback) {
    Loader* loader = GetLoader();
    loader->Request(data, std::move(callback), true);
    return loader;
}

Engine::Ref<Loader> Manager::Download(const std::vector<DataPtr>& datas, Loader::Loaded callback) {
    Loader* loader = GetLoader();
    loader->Request(datas, callback, true);
    return loader;
}

void Manager::Abort() {
    for (const auto& loader : loaderList) Abort(loader);
}
void Manager::Retry() {
    for (const auto& loader : loaderList) Retry(loader);
}
void Manager::Exit() { Abort(); }
void Manager::Abort(Loader* loader) {
    if (loader) loader->Abort();
}
void Manager::Retry(Loader* loader) {
    if (loader) loader->Retry();
}
void Manager::Exit(Loader* loader) { Abort(loader); }

size_t Manager::LoadDataNum() {
    size_t count = 0;
    for (const auto& loader : loaderList) count += loader ? loader->DataNum() : 0;
    return count;
}

float Manager::LoadProgress() {
    float sum = 0;
    int count = 0;
    for (const auto& loader : loaderList) {
        if (!loader || !loader->IsBusy()) continue;
        sum += loader->Progress();
        ++count;
    }
    return count ? sum / static_cast<float>(count) : 0;
}

bool Manager::IsDone() {
    return std::all_of(loaderList.begin(), loaderList.end(),
                       [](const auto& loader) { return !loader || loader->IsDone(); });
}

void Manager::Release(const DataPtr& data) {
    if (!data || data->refcount == 0) return;
    --data->refcount;
    CloseUnused(*data);
}

void Manager::CloseUnused(Data& data) {
    if (data.refcount > 0) return;
    data.asset = nullptr;
    data.bytes = nullptr;
    if (!data.IsLoaded()) return;
    data.state = data.isStreamingAssets || IsFile(data.StorageFullPath()) ? State::Exists : State::NotExists;
}

void Manager::Unload(const DataPtr& data, bool) {
    if (!data || data->refcount == 0) return;
    for (const DataPtr& dependency : GetDependencyData(data)) Release(dependency);
    Release(data);
}

void Manager::Unload(const std::vector<DataPtr>& datas, bool unloadAllLoadedObjects) {
    for (const DataPtr& data : datas) Unload(data, unloadAllLoadedObjects);
}

void Manager::Unload(const std::string& name, bool unloadAllLoadedObjects) {
    Unload(GetData(name), unloadAllLoadedObjects);
}

void Manager::UnloadAll(bool) {
    for (const DataPtr& data : packData.dataList) {
        data->refcount = 0;
        CloseUnused(*data);
    }
}

std::string Manager::PathIn(const DataPtr& data, Bundle::Kind kind, const std::string& assetName) {
    return data && data->asset ? data->asset->Find(kind, assetName) : "";
}

std::vector<std::string> Manager::PathsIn(const DataPtr& data, Bundle::Kind kind) {
    return data && data->asset ? data->asset->All(kind) : std::vector<std::string>();
}

// The cache

// The list tells the CRC-32 of the files as they were when it was written; a newer file is looked at itself.
void Manager::ReadHashFile() {
    const std::string path = AssetPath() + HASH_FILE;
    const auto text = Engine::Files::ReadWhole(path);
    std::error_code error;
    const auto writtenAt = fs::last_write_time(path, error);
    if (!text || error) return;
    std::istringstream lines(*text);
    for (std::string line; std::getline(lines, line);) {
        const size_t colon = line.find(':');
        if (colon == std::string::npos || line.find(':', colon + 1) != std::string::npos) continue;
        const std::string name = line.substr(0, colon);
        char* end = nullptr;
        const char* digits = line.c_str() + colon + 1;
        const auto hash = static_cast<uint32_t>(std::strtoul(digits, &end, 16));
        if (end == digits || std::string_view(end).find_first_not_of(" \t\r") != std::string_view::npos) continue;
        const auto changedAt = fs::last_write_time(AssetPath() + "assets/" + name, error);
        if (!error && changedAt <= writtenAt) packData.hashDic.try_emplace(name, hash);
    }
}

void Manager::SaveHashFile() {
    if (!initialized) return;
    std::ostringstream text;
    text << std::uppercase << std::hex;
    for (const auto& [name, hash] : packData.hashDic) text << name << ':' << hash << '\n';
    const std::string path = AssetPath() + HASH_FILE;
    if (!Engine::Files::WriteWhole(path, text.str())) {
        onFailedWrite.Invoke(path, nullptr, Exception("The file can't be written", Exception::Code::FileIO));
    }
}

void Manager::RemoveCacheFile(const DataPtr& data) {
    if (!data) return;
    std::error_code error;
    fs::remove(AssetPath() + data->FullPath(), error);
    if (error) onCachesError.Invoke(Exception(error.message(), Exception::Code::FileIO));
    if (!data->IsLoaded() && !data->isStreamingAssets) data->state = State::NotExists;
    RemoveHash(data);
}

void Manager::RemoveCacheFile(const std::vector<DataPtr>& datas) {
    for (const DataPtr& data : datas) RemoveCacheFile(data);
}

void Manager::RemoveCaches() {
    std::error_code error;
    fs::remove_all(AssetPath(), error);
    if (error) onCachesError.Invoke(Exception(error.message(), Exception::Code::FileIO));
    for (const DataPtr& data : packData.dataList) {
        if (!data->IsLoaded() && !data->isStreamingAssets) data->state = State::NotExists;
    }
    packData.hashDic.clear();
}

std::string Manager::AssetPath() { return (Engine::Files::CacheFolder() / "AssetBundle" / "").string(); }

std::string Manager::DownloadUrl(Define::Language wanted) {
    return WithSlash(WithSlash(WithSlash(hostUrl) + PlatformString()) + dataVersion) + Engine::EnumName(wanted) + "/";
}

std::string Manager::StreamingAssetsPath(Define::Language wanted) {
    const fs::path folder = Engine::Files::ContentFolder() / "contents" / PlatformString();
    return (folder / Define::STREAMING_ASSETS_VERSION / Engine::EnumName(wanted) / "").string();
}

void Manager::OnSingletonDestroy() {
    UnloadAll(true);
    Clear();
}

void Manager::OnPause(bool isPaused) {
    if (isPaused) SaveHashFile();
}

void Manager::OnQuit() {
    SaveHashFile();
    UnloadAll(true);
}

}  // namespace ZLKIT::Ab
