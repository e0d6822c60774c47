#include "assets/bundles/StoredFiles.h"

#include <filesystem>
#include <optional>
#include <string>

#include "assets/archive/Archive.h"
#include "assets/bundles/Manager.h"
#include "engine/assets/Resources.h"
#include "engine/base/Files.h"

namespace ZLKIT::Ab {

namespace {

// A bundle is named after the file in it. Empty when the file is of no kind that bundles have.
std::string BundleOf(const std::string& file) {
    constexpr struct {
        const char* folder;
        const char* ending;
    } kKinds[] = {{"pictures/", ".png"}, {"templates/", ".prefab"}, {"texts/", ".txt"}};
    for (const auto& kind : kKinds) {
        if (file.starts_with(kind.folder)) return std::filesystem::path(file).stem().string() + kind.ending;
    }
    return "";
}

// Called on any thread.
std::optional<std::string> Read(const std::string& file) {
    const std::string name = BundleOf(file);
    if (name.empty()) return std::nullopt;
    const std::string path = Manager::AssetPath() + "assets/" + name;
    auto bytes = Engine::Files::ReadWhole(path);
    if (!bytes) return std::nullopt;
    if (const auto archive = Archive::Open(std::move(*bytes))) return archive->Read(file);
    std::error_code ignored;
    std::filesystem::remove(path, ignored);  // it is damaged: the next start fetches it again
    return std::nullopt;
}

}  // namespace

void StoredFiles::Offer() {
    static const int source = Engine::Resources::AddSource(&Read);
    (void)source;
}

}  // namespace ZLKIT::Ab
