#pragma once

#include <filesystem>
#include <memory>

#include "assets/bundles/Initializer.h"
#include "assets/bundles/Manager.h"
#include "engine/base/Files.h"

// Puts the bundles that the build has packed onto the test's device, as if a player had downloaded them all. No server
// is asked, and nothing is copied. Call it after Files::SetRoot, for each client anew; the test program depends on the
// target `bundles`.
inline void InstallPackedBundles() {
    using ZLKIT::Ab::Manager;
    namespace fs = std::filesystem;
    const fs::path version = *fs::directory_iterator(fs::absolute(BINARY_DIR "/bundles/Android"));
    const fs::path storage = Manager::AssetPath();
    fs::create_directories(storage);
    if (!fs::exists(storage / "assets")) fs::create_directory_symlink(version / "ja/assets", storage / "assets");

    auto manifest = std::make_shared<ZLKIT::Ab::Data>();
    manifest->bytes = std::make_shared<const std::string>(Engine::Files::ReadWhole(version / "ja/ab_list.txt").value());
    Manager::UnloadAll(true);
    Manager::Index().Clear();
    Manager::Initialize("", version.filename(), ZLKIT::Ab::Define::Language::ja);
    std::make_shared<ZLKIT::Ab::Initializer>()->Parse(manifest, false, false);
    for (const auto& data : Manager::DataList()) data->state = ZLKIT::Ab::Data::State::Exists;
}
