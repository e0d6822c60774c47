/*
 * Keeps a material's properties by name and takes its blend from a table of shader names. Setters
 * make an entry when the name is new; getters go through Find and answer with a default without
 * making one. One entry holds colour, texture, offset and scale together, and a setter leaves the
 * other parts alone.
 */
#include "engine/draw/Material.h"

#include "engine/base/Log.h"

namespace Engine {

namespace {

// Names have to match exactly, upper and lower case included. The blend is all that is looked up
// here.
const std::unordered_map<std::string, Material::Blend>& Shaders() {
    using enum Material::Blend;
    static const std::unordered_map<std::string, Material::Blend> shaders = {
        {"UI/Default", Normal},
        {"Hidden/UI/Default", Normal},
        {"Sprites/Default", Normal},
        {"Hidden/Sprites/Default", Normal},
        {"Particles/Normal", Normal},
        {"Particles/Additive", Add},
        {"Particles/Multiply", Multiply},
        {"Particles/Screen", Screen},
        {"Ivra/Stage/Default", Normal},
        {"Ivra/Stage/Additive", Add},
        {"Ivra/A2d/Sprites-Default", Normal},
        {"Ivra/A2D/EdgeLightCutout", Normal},
        {"hidden/IvraPostEffectGacha", Normal},
    };
    return shaders;
}

}  // namespace

std::shared_ptr<Material> Material::FromShader(const std::string& name) {
    const auto found = Shaders().find(name);
    // An unknown name is no fatal error, but the caller gets null and has to check for it.
    if (found == Shaders().end()) {
        Log::Warning("No shader is named \"" + name + "\"");
        return nullptr;
    }
    auto material = std::make_shared<Material>(name);
    material->name = name;
    material->blend = found->second;
    return material;
}

const Material::Property* Material::Find(const std::string& property) const {
    const auto found = properties_.find(property);
    return found == properties_.end() ? nullptr : &found->second;
}

float Material::GetFloat(const std::string& property) const {
    const Property* found = Find(property);
    return found ? found->value.r : 0;
}

// A float shares its place with red: after SetColor with a red of 0.2, GetFloat of the same name
// gives 0.2, and SetFloat changes that colour's red.
void Material::SetFloat(const std::string& property, float value) { properties_[property].value.r = value; }

Color Material::GetColor(const std::string& property) const {
    const Property* found = Find(property);
    return found ? found->value : Color{};
}

void Material::SetColor(const std::string& property, const Color& value) { properties_[property].value = value; }

TextureAsset Material::GetTexture(const std::string& property) const {
    const Property* found = Find(property);
    return found ? found->texture : nullptr;
}

void Material::SetTexture(const std::string& property, TextureAsset texture) {
    // Setting null keeps the entry, so its offset and scale outlast the texture.
    properties_[property].texture = std::move(texture);
}

Vector2 Material::GetTextureOffset(const std::string& property) const {
    const Property* found = Find(property);
    return found ? found->offset : Vector2{};
}

void Material::SetTextureOffset(const std::string& property, Vector2 offset) { properties_[property].offset = offset; }

Vector2 Material::GetTextureScale(const std::string& property) const {
    const Property* found = Find(property);
    // The default is 1 and not 0, as in a new entry, so that a mesh whose material sets no scale
    // shows the whole texture.
    return found ? found->scale : Vector2{1, 1};
}

void Material::SetTextureScale(const std::string& property, Vector2 scale) { properties_[property].scale = scale; }

// A material file names nothing but a shader so far, so the shader's name is the path.
bool AssetLoader<MaterialAsset>::Load(MaterialAsset& material, const std::string& path) {
    // Each load makes a material of its own, so properties set on one do not show in another. On
    // failure `material` becomes null.
    material = Material::FromShader(path);
    return material != nullptr;
}

}  // namespace Engine
