#pragma once

#include <memory>
#include <string>

#include "engine/assets/Template.h"
#include "engine/draw/Texture.h"
#include "engine/object/Routine.h"
#include "scenes/hub/scenario/engine/Command.h"

// Where the files of story scenes come from: the game's own bundles.
namespace Ivra::NovelExtension {

// The bundle of a file: in small letters, without folders, and with the ending where that is missing.
std::string BundleOf(const std::string& file, const std::string& ending = "");

class AssetFile {
public:
    explicit AssetFile(std::string name) : name(std::move(name)) {}
    virtual ~AssetFile() = default;
    // What can't be had is loaded, too: as nothing.
    virtual Engine::Routine LoadAsync() = 0;

    Engine::TextureAsset texture;
    Engine::TemplateAsset object;

protected:
    const std::string name;
};

class AbTexture2DFile : public AssetFile {
public:
    using AssetFile::AssetFile;
    Engine::Routine LoadAsync() override;
};

// A view template, such as an effect.
class AbParticleFile : public AssetFile {
public:
    using AssetFile::AssetFile;
    Engine::Routine LoadAsync() override;
};

// Only fetches the sound's banks onto the device. It is played by its name.
class SoundFile : public AssetFile {
public:
    using AssetFile::AssetFile;
    Engine::Routine LoadAsync() override;
};

class CustomFileFactory {
public:
    static std::shared_ptr<AssetFile> Create(const Novel::FileName& file);
};

}  // namespace Ivra::NovelExtension
