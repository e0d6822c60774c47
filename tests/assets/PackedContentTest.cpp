/*
 * Packs the repository's content with the real packing script and checks that the client's bundle
 * manager can use the result. The manifest is parsed into the manager, the packed assets are moved
 * to where it looks for them, and then a picture, a view and a voice are taken from the bundles.
 * Sound must be initialized while the source content folder is still set, because the folder set
 * afterwards holds no loose content.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>

#include "assets/bundles/Initializer.h"
#include "assets/bundles/Manager.h"
#include "assets/sound/SoundManager.h"
#include "assets/sound/SoundResource.h"
#include "assets/sound/VoicePlayer.h"
#include "engine/base/Files.h"
#include "engine/frame/Runtime.h"

using ZLKIT::Ab::Data;
using ZLKIT::Ab::Manager;
namespace fs = std::filesystem;

// What the build packs is what the client understands: every bundle is whole, and its contents are found in it.
TEST(PackedContentTest, IsUnderstoodByTheClient) {
    const fs::path root = fs::temp_directory_path() / ("orikotoba-packed-test-" + std::to_string(getpid()));
    fs::remove_all(root);
    Engine::Files::SetRoot(root);
    Engine::Files::SetContentFolder(SOURCE_DIR "/content");
    IVKT::Sound::SoundManager::Initialize();
    Engine::Files::SetContentFolder(root);  // from here on only bundles have anything
    const std::string command = "python3 " SOURCE_DIR "/tools/bundles/pack.py " SOURCE_DIR "/content " + root.string() +
                                " --version 1 > /dev/null";
    ASSERT_EQ(std::system(command.c_str()), 0);

    const fs::path server = root / "Android/1/ja";
    auto manifest = std::make_shared<Data>();
    manifest->bytes = std::make_shared<const std::string>(Engine::Files::ReadWhole(server / "ab_list.txt").value());
    Manager::Initialize("", "1", ZLKIT::Ab::Define::Language::ja);
    std::make_shared<ZLKIT::Ab::Initializer>()->Parse(manifest, false, false);
    ASSERT_GT(Manager::DataMax(), 100u);
    fs::create_directories(Manager::AssetPath());
    // The rename doesn't create parent folders, so they are made first; the manager then finds the
    // bundles as if they had been downloaded.
    fs::rename(server / "assets", Manager::AssetPath() + "assets");
    for (const auto& data : Manager::DataList()) EXPECT_TRUE(Manager::Exists(data)) << data->name;

    const auto picture = Manager::GetData("spr_badge_multi_0.png"), view = Manager::GetData("Card.prefab");
    ASSERT_TRUE(picture && view);
    EXPECT_FALSE(Manager::GetDependencyData(view).empty()) << "its pictures";
    Manager::Load(std::vector{picture, view}, {}, false);
    const auto voice = IVKT::Sound::SoundResource::Request("cv_2010001");
    // Bundles and the voice sheet load over frames, so nothing may be asked of them before these
    // steps, 0.1 s of game time in all.
    for (int i = 0; i < 10; ++i) {
        Engine::Runtime::Instance().Step(0.01f);
        IVKT::Sound::SoundManager::Update();
    }
    EXPECT_TRUE(Manager::LoadAsset<Engine::TextureAsset>(picture));
    EXPECT_TRUE(Manager::LoadAsset<Engine::TemplateAsset>(view));
    EXPECT_TRUE(Ivra::VoicePlayer::Play("cv_2010001", 0)->IsValid());
    // An unknown cue gives a handle that isn't valid, not a null pointer.
    EXPECT_FALSE(Ivra::VoicePlayer::Play("cv_unknown", 0)->IsValid());

    voice->Dispose();
    Manager::UnloadAll(true);
    Manager::Clear();
    fs::remove_all(root);
}
