/*
 * Adds up what a set of entries would cost to download and how much of it has arrived. Names are
 * turned into entries first; then each entry and its dependencies are checked against the device,
 * and the sizes of those missing are summed.
 */
#include "assets/bundles/Utility.h"

#include <numeric>
#include <set>

#include "assets/bundles/Manager.h"

namespace ZLKIT::Ab {

Utility::DownloadInfo Utility::GetDownloadInfo(const std::vector<std::string>& names) {
    return GetDownloadInfo(Manager::GetData(names));
}

Utility::DownloadInfo Utility::GetDownloadInfo(const std::vector<DataPtr>& datas) {
    DownloadInfo info;
    std::set<DataPtr> counted;
    // True when the entry must be downloaded, whoever needs it.
    const auto count = [&](const DataPtr& data) {
        Manager::CheckState(data);
        if (!data->IsNeedDownload()) return false;
        // Suppose A (100 bytes) and B both need C (50 bytes), and only B is on the device. C is
        // counted once, so totalSize is 150 and totalDatas is A, C; but both A and B land in
        // datas.
        if (counted.insert(data).second) {
            info.totalDatas.push_back(data);
            info.totalSize += data->size;
        }
        return true;
    };
    std::set<DataPtr> seen;
    for (const DataPtr& data : datas) {
        if (!data || !seen.insert(data).second) continue;
        bool isNeedy = count(data);
        // count() must stand first: behind a true isNeedy it would be skipped, and the
        // dependency's size would be missing.
        for (const DataPtr& dependency : Manager::GetDependencyData(data)) isNeedy = count(dependency) || isNeedy;
        if (isNeedy) info.datas.push_back(data);
    }
    return info;
}

int64_t Utility::GetDownloadedFileSize(const std::vector<DataPtr>& datas) {
    // The int64_t start value makes the whole sum 64 bits wide; a plain 0 would add up in int.
    return std::accumulate(datas.begin(), datas.end(), int64_t{0},
                           [](int64_t sum, const DataPtr& data) { return sum + (data ? data->DownloadedSize() : 0); });
}

}  // namespace ZLKIT::Ab
