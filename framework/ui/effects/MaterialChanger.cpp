/*
 * Swaps the materials of graphics for others while a component is enabled, and stretches a graphic
 * over the screen. The material pairs are copied once at creation. Enabling and disabling then run
 * the same search in opposite directions, each followed by a new run of the alpha mask.
 */
#include "framework/ui/effects/MaterialChanger.h"

#include "engine/object/ClassRegistry.h"

namespace ZLKIT::Art::GUI {

using Engine::Graphic;
using Engine::MaterialAsset;
using Engine::Vector3;
using Engine::Vertex;

namespace {

constexpr const char* kPlainShader = "UI/Default";  // of graphics without a material

std::string Without(std::string text, std::string_view part) {
    // `part` must not be empty: it would be found for ever.
    for (size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, part.size());
    return text;
}

}  // namespace

MaterialAsset MaterialChanger::GetNewMaterial(const MaterialAsset& mat) {
    if (!mat) return nullptr;
    auto copy = std::make_shared<Engine::Material>(*mat);
    copy->name = Without(copy->name, "(Clone)");
    return copy;
}

void MaterialChanger::MaterialInstantiate() {
    for (MaterialPair& pair : materials) {
        // Colouring a copy leaves the shared asset as it was. The original is a copy too, and it
        // is this copy that graphics get back.
        pair.original = GetNewMaterial(pair.original);
        pair.replacement = GetNewMaterial(pair.replacement);
        if (pair.replacement) pair.replacement->SetColor("_Color", color);
    }
}

void MaterialChanger::OnEnable() {
    ReplaceMaterials(true);
    RefreshAlphaMask();
}

void MaterialChanger::OnDisable() {
    ReplaceMaterials(false);
    RefreshAlphaMask();
}

std::string MaterialChanger::KeyOf(const MaterialAsset& material) const {
    if (mode == Mode::ReplaceByMaterialName) return Without(material ? material->name : kPlainShader, "(Clone)");
    return Without(material ? material->Shader() : kPlainShader, "Hidden/");  // masked ones are hidden variants
}

void MaterialChanger::ReplaceMaterials(bool useReplacement) {
    for (Graphic* graphic : gameObject->GetComponentsInChildren<Graphic>(true)) {
        if (graphic->GetComponent<DisabledChangeMaterial>()) continue;
        // Read once before the pairs are tried, so pairs A to B and B to C do not carry a graphic
        // from A to C. If several pairs match, the last one wins.
        const std::string key = KeyOf(graphic->GetMaterial());
        for (const MaterialPair& pair : materials) {
            // On the way back, an empty replacement would match the graphics that have the plain
            // shader.
            if (!pair.replacement) continue;
            const MaterialAsset& from = useReplacement ? pair.original : pair.replacement;
            if (KeyOf(from) == key) graphic->SetMaterial(useReplacement ? pair.replacement : pair.original);
        }
    }
}

void MaterialChanger::RefreshAlphaMask() {
    if (!alphaMask) alphaMask = gameObject->GetComponentInParent<ZLKIT::GUI::AlphaMask>();
    if (alphaMask && gameObject->IsActive()) alphaMask->Apply(*gameObject);
}

void Stretch::ModifyVertices(std::vector<Vertex>& vList) {
    auto* canvas = gameObject->GetComponentInParent<Engine::Canvas>(true);
    if (!canvas || vList.empty()) return;
    Vector3 centre;
    for (const Vertex& vertex : vList) centre += vertex.position;
    centre = centre / static_cast<float>(vList.size());
    const Engine::Transform& screen = *canvas->RootCanvas()->transform;
    const Engine::Rect rect = screen.GetRect();
    for (Vertex& vertex : vList) {
        // Corners at x 10 and 30 have their centre at 20, so they go to the left and right edges
        // of the screen. One exactly on the centre goes right or up.
        const Vector3 corner{vertex.position.x < centre.x ? rect.x : rect.Right(),
                             vertex.position.y < centre.y ? rect.y : rect.Top()};
        const float z = vertex.position.z;
        vertex.position = transform->ToLocalPoint(screen.ToWorldPoint(corner));
        vertex.position.z = z;
    }
}

}  // namespace ZLKIT::Art::GUI

REGISTER_COMPONENT(ZLKIT::Art::GUI::DisabledChangeMaterial)
REGISTER_COMPONENT(ZLKIT::Art::GUI::MaterialChanger)
REGISTER_COMPONENT(ZLKIT::Art::GUI::Stretch)
