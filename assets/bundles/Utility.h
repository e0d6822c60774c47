#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "assets/bundles/Data.h"

namespace ZLKIT::Ab {

// Tells what a download would fetch, before it begins.
class Utility {
public:
    struct DownloadInfo {
        int64_t totalSize = 0;            // bytes to download
        std::vector<DataPtr> datas;       // those asked for that need something, themselves or what they depend on
        std::vector<DataPtr> totalDatas;  // everything to download, once each
    };

    static DownloadInfo GetDownloadInfo(const std::vector<std::string>& names);
    static DownloadInfo GetDownloadInfo(const std::vector<DataPtr>& datas);
    static int64_t GetDownloadedFileSize(const std::vector<DataPtr>& datas);
};

}  // namespace ZLKIT::Ab
