#pragma once

#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/Math.h"
#include "engine/draw/Texture.h"

namespace Engine {

// How a mesh is put on the screen. Components set properties by name; of these the drawing itself knows "_Color" (a
// tint), "_MainTex" (its offset and scale; its picture where the mesh brings none) and, in the shaders named
// "Hidden/...",
// "_AlphaTex" (a mask laid over the world). All others are there for those who read them back.
class Material {
public:
    enum class Blend { Normal, Add, Multiply, Screen };

    explicit Material(std::string shader) : shader_(std::move(shader)) {}
    // Nothing when no shader has the name.
    static std::shared_ptr<Material> FromShader(const std::string& name);

    const std::string& Shader() const { return shader_; }
    std::string name;
    Blend blend = Blend::Normal;

    float GetFloat(const std::string& property) const;
    void SetFloat(const std::string& property, float value);
    Color GetColor(const std::string& property) const;
    void SetColor(const std::string& property, const Color& value);
    TextureAsset GetTexture(const std::string& property) const;
    void SetTexture(const std::string& property, TextureAsset texture);
    // Where in the texture the mesh's coordinates begin, and how much of it they span.
    Vector2 GetTextureOffset(const std::string& property) const;
    void SetTextureOffset(const std::string& property, Vector2 offset);
    Vector2 GetTextureScale(const std::string& property) const;
    void SetTextureScale(const std::string& property, Vector2 scale);

private:
    struct Property {
        Color value;  // a float lies in `r`
        TextureAsset texture;
        Vector2 offset, scale{1, 1};
    };
    const Property* Find(const std::string& property) const;

    std::string shader_;
    std::unordered_map<std::string, Property> properties_;
};

using MaterialAsset = std::shared_ptr<Material>;

template <>
struct AssetLoader<MaterialAsset> {
    static bool Load(MaterialAsset& material, const std::string& path);
};

}  // namespace Engine
