#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "assets/bundles/Define.h"

namespace ZLKIT::Ab {

class Bundle;

// One bundle of the manifest, from its download to its contents in memory. The index, the loaders and everyone who
// asked for it share the record.
class Data {
public:
    enum class State {
        Unknown = -1,  // not looked at yet
        NotExists,     // must be downloaded
        Downloading,
        Exists,  // lies whole on the device
        Loading,
        Loaded,  // `asset` or `bytes` is there
    };

    Define::EntryType type = Define::EntryType::Asset;
    std::string path;   // the folder of the name
    std::string name;   // the key of the entry everywhere
    bool save = false;  // kept on the device; otherwise downloaded anew for each load
    std::string category;
    std::vector<std::string> tags;
    uint32_t hash = 0;                  // CRC-32 of the file
    bool isHashCheck = false;           // the manifest has told the CRC-32
    std::vector<int32_t> dependencies;  // indexes of the entries that this one needs
    std::shared_ptr<const Bundle> asset;
    std::shared_ptr<const std::string> bytes;
    State state = State::Unknown;
    int32_t refcount = 0;  // loads that were not given back yet
    int32_t size = 0;      // bytes
    float downloadProgress = 0;
    bool isStreamingAssets = false;  // was delivered with the client
    int32_t index = 0;               // in the manifest's list
    Define::Language language = Define::Language::ja;

    bool IsUnknown() const { return state == State::Unknown; }
    bool IsNeedDownload() const { return state == State::NotExists; }
    bool IsDownloading() const { return state == State::Downloading; }
    bool IsExists() const { return state == State::Exists; }
    bool IsLoading() const { return state == State::Loading; }
    bool IsLoaded() const { return state == State::Loaded; }
    // A bundle of assets; everything else is held as raw bytes.
    bool IsAsset() const { return type == Define::EntryType::Asset || type == Define::EntryType::Pack; }

    std::string FullPath() const { return path + name; }
    std::string DownloadPath() const { return FullPath(); }
    // Where the file lies on the device.
    std::string StorageFullPath() const;
    int32_t DownloadedSize() const;

    // From the manifest's text. False, and no change, when it names no kind.
    bool SetType(const std::string& text);
    // Any number but 0 means yes; what is no number changes nothing.
    void SetSave(const std::string& text);
};
using DataPtr = std::shared_ptr<Data>;

}  // namespace ZLKIT::Ab
