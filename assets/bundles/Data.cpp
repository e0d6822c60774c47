#include "assets/bundles/Data.h"

#include <charconv>

#include "assets/bundles/Manager.h"

namespace ZLKIT::Ab {

std::string Data::StorageFullPath() const {
    return isStreamingAssets ? Manager::StreamingAssetsPath(language) + DownloadPath()
                             : Manager::AssetPath() + FullPath();
}

int32_t Data::DownloadedSize() const {
    switch (state) {
        case State::Unknown:
        case State::NotExists:
            return 0;
        case State::Downloading:
            return static_cast<int32_t>(downloadProgress * static_cast<float>(size));
        default:
            return size;
    }
}

bool Data::SetType(const std::string& text) { return Define::Read(text, type); }

void Data::SetSave(const std::string& text) {
    int32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error == std::errc() && end == text.data() + text.size()) save = value != 0;
}

}  // namespace ZLKIT::Ab
