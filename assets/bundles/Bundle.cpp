#include "assets/bundles/Bundle.h"

#include <algorithm>
#include <filesystem>
#include <mutex>
#include <unordered_map>

#include "engine/assets/Resources.h"

namespace ZLKIT::Ab {

namespace {

struct Folder {
    std::string name;
    std::string ending;  // of the files that are assets; others lie beside them
};

const Folder& FolderOf(Bundle::Kind kind) {
    static const Folder folders[] = {{"pictures/", ".png"}, {"templates/", ".json"}, {"texts/", ""}};
    return folders[static_cast<size_t>(kind)];
}

// The files of all open bundles. Resources ask on any thread.
struct Files {
    std::mutex lock;
    std::unordered_map<std::string, std::vector<std::shared_ptr<const Archive>>>
        archives;  // by file; the last one answers

    Files() {
        Engine::Resources::AddSource([this](const std::string& file) -> std::optional<std::string> {
            std::shared_ptr<const Archive> archive;
            {
                const std::lock_guard guard(lock);
                const auto found = archives.find(file);
                if (found == archives.end()) return std::nullopt;
                archive = found->second.back();
            }
            return archive->Read(file);
        });
    }
};

Files& OpenFiles() {
    static auto* files = new Files;  // never destroyed: a loading thread may still ask while the program ends
    return *files;
}

std::string WithoutEnding(const std::string& name) { return std::filesystem::path(name).stem().string(); }

}  // namespace

std::shared_ptr<const Bundle> Bundle::Open(std::string bytes) {
    auto archive = Archive::Open(std::move(bytes));
    return archive ? std::shared_ptr<const Bundle>(new Bundle(std::move(archive))) : nullptr;
}

Bundle::Bundle(std::shared_ptr<const Archive> archive) : archive_(std::move(archive)) {
    Files& files = OpenFiles();
    const std::lock_guard guard(files.lock);
    for (const std::string& name : archive_->Names()) files.archives[name].push_back(archive_);
}

Bundle::~Bundle() {
    Files& files = OpenFiles();
    const std::lock_guard guard(files.lock);
    for (const std::string& name : archive_->Names()) {
        const auto found = files.archives.find(name);
        if (found == files.archives.end()) continue;
        std::erase(found->second, archive_);
        if (found->second.empty()) files.archives.erase(found);
    }
}

std::vector<std::string> Bundle::All(Kind kind) const {
    const Folder& folder = FolderOf(kind);
    std::vector<std::string> paths;
    for (const std::string& file : archive_->Names()) {
        if (!file.starts_with(folder.name) || !file.ends_with(folder.ending)) continue;
        const std::filesystem::path path = file.substr(folder.name.size());
        paths.push_back((path.parent_path() / path.stem()).generic_string());
    }
    return paths;
}

std::string Bundle::Find(Kind kind, const std::string& name) const {
    const std::vector<std::string> paths = All(kind);
    const std::string wanted = WithoutEnding(name);
    const auto found = std::find_if(paths.begin(), paths.end(), [&](const std::string& path) {
        return std::filesystem::path(path).filename() == wanted;
    });
    return found == paths.end() ? "" : *found;
}

}  // namespace ZLKIT::Ab
