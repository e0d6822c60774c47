#pragma once

#include <string>
#include <unordered_map>

#include "engine/draw/Texture.h"

namespace Ivra::Util {

// Textures by the names under which they were loaded.
class TextureCache {
public:
    // The first texture of a name stays.
    void SaveTexture(const Engine::TextureAsset& texture, const std::string& name) {
        if (texture) textureCache.emplace(name, texture);
    }
    Engine::TextureAsset GetTexture(const std::string& path) const {
        const auto found = textureCache.find(path);
        return found == textureCache.end() ? nullptr : found->second;
    }
    // A new sprite of the whole texture.
    Engine::SpriteAsset GetSprite(const std::string& path) const { return WholeSprite(GetTexture(path)); }
    void Remove(const std::string& path) { textureCache.erase(path); }
    void RemoveAll() { textureCache.clear(); }

    // A sprite of the whole texture with its pivot in the middle; nothing without one.
    static Engine::SpriteAsset WholeSprite(const Engine::TextureAsset& texture);

private:
    std::unordered_map<std::string, Engine::TextureAsset> textureCache;
};

}  // namespace Ivra::Util
