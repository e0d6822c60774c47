/*
 * Swaps the materials of graphics for variants that also read the mask's texture. Initialize turns
 * the mask's rectangle in the world into a texture offset and scale, which
 * ReplaceShaderToAlphaMask writes into each material it makes and keeps in matList for reuse.
 * Apply initializes the mask on first use and then goes through the graphics; an AlphaMaskItem
 * calls it for its own object on its first frame.
 */
#include "framework/ui/widgets/AlphaMask.h"

#include <algorithm>
#include <set>

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::GUI {

using Engine::Material;
using Engine::MaterialAsset;
using Engine::Vector2;

namespace {

// The masking variant of a shader. Nothing when there is none, which the log says only once.
MaterialAsset MakeMasked(const std::string& shader) {
    static std::set<std::string> withoutVariant;
    constexpr const char* kVariant = "Hidden/";
    // A shader that already has the prefix gets no second one, so applying a mask again leaves a
    // masked graphic's material as it is.
    if (shader.starts_with(kVariant) || withoutVariant.contains(shader)) return nullptr;
    MaterialAsset masked = Material::FromShader(kVariant + shader);
    if (!masked) withoutVariant.insert(shader);
    return masked;
}

bool IsSameColor(const Engine::Color& a, const Engine::Color& b) {
    const Engine::Color d = a - b;
    // This is a squared distance: colours count as equal when they lie less than 0.00001 apart.
    return d.r * d.r + d.g * d.g + d.b * d.b + d.a * d.a < 1e-10f;
}

}  // namespace

void AlphaMask::Initialize() {
    Engine::Canvas::ForceUpdate();
    const Engine::Rect rect = transform->GetRect();
    const Vector2 corner = transform->ToWorldPoint({rect.x, rect.y});
    const Vector2 size = Vector2(transform->ToWorldPoint({rect.Right(), rect.Top()})) - corner;
    // Places in the world map to 0 to 1 across the mask. With a corner at x = 2 and a width of 4,
    // scale is 0.25 and offset -0.5, so x = 4 gives 0.5, the middle. An empty side gets scale 0
    // instead of a division by zero.
    scale = {size.x != 0 ? 1 / size.x : 0, size.y != 0 ? 1 / size.y : 0};
    offset = {-corner.x * scale.x, -corner.y * scale.y};
    // The kept materials carry the former offset and scale, so they must not be handed out again.
    matList.clear();
    initialized = true;
}

MaterialAsset AlphaMask::ReplaceShaderToAlphaMask(const MaterialAsset& material) {
    // A graphic without a material is treated as one with the default shader and a default colour.
    const std::string shader = material ? material->Shader() : "UI/Default";
    const Engine::Color color = material ? material->GetColor("_Color") : Engine::Color{};
    const auto known = std::find_if(matList.begin(), matList.end(), [&](const MaterialAsset& made) {
        return made->Shader() == "Hidden/" + shader && IsSameColor(made->GetColor("_Color"), color);
    });
    if (known != matList.end()) return *known;

    const MaterialAsset masked = MakeMasked(shader);
    if (!masked) return material;
    if (material) {
        masked->SetColor("_Color", color);
        masked->SetTexture("_MainTex", material->GetTexture("_MainTex"));
        masked->SetTextureOffset("_MainTex", material->GetTextureOffset("_MainTex"));
        masked->SetTextureScale("_MainTex", material->GetTextureScale("_MainTex"));
    }
    masked->SetTexture("_AlphaTex", texture);
    masked->SetTextureOffset("_AlphaTex", offset);
    masked->SetTextureScale("_AlphaTex", scale);
    return matList.emplace_back(masked);
}

void AlphaMask::Apply(Engine::SceneObject& item) {
    if (!initialized) Initialize();
    for (Engine::Graphic* graphic : item.GetComponentsInChildren<Engine::Graphic>(true)) {
        const MaterialAsset masked = ReplaceShaderToAlphaMask(graphic->GetMaterial());
        if (masked != graphic->GetMaterial()) graphic->SetMaterial(masked);
    }
}

void AlphaMaskItem::OnFirstFrame() {
    // A mask set beforehand wins over the search. If neither gives one, Apply does nothing.
    if (!alphaMask) alphaMask = gameObject->GetComponentInParent<AlphaMask>();
    Apply();
}

void AlphaMaskItem::Apply() {
    if (alphaMask) alphaMask->Apply(*gameObject);
}

}  // namespace ZLKIT::GUI

REGISTER_COMPONENT(ZLKIT::GUI::AlphaMask)
REGISTER_COMPONENT(ZLKIT::GUI::AlphaMaskItem)
