/*
 * Colours the meshes of figures built from child objects, through sprite colours, materials or
 * vertices. The components look up the child meshes and then pass their own colours, or the alphas
 * of bones, on to them. Sprite meshes are skinned meshes too, so the first two components take
 * them out of the skinned list and treat each kind in its own way. Work that touches every vertex
 * is done only when a colour or an alpha has changed.
 */
#include "framework/ui/effects/FigureColors.h"

#include <algorithm>

#include "engine/object/ClassRegistry.h"
#include "framework/core/state/Verbose.h"

using Engine::Color;
using Engine::Material;
using Engine::MaterialAsset;
using Engine::Vertex;

namespace {

template <class T>
std::vector<Engine::Ref<T>> MeshesOf(const Engine::SceneObject& figure) {
    const auto found = figure.GetComponentsInChildren<T>();
    return {found.begin(), found.end()};
}

bool IsSpriteMesh(const SkinnedMesh* mesh) { return dynamic_cast<const SpriteMesh*>(mesh); }

// The same picture and colour with another shader; the old material when there is no such shader.
MaterialAsset WithShader(const MaterialAsset& material, const std::string& shader) {
    // Only _Color and _MainTex are carried over; other settings of the old material are lost.
    // Without an old material the new one stays as the shader made it.
    MaterialAsset changed = Material::FromShader(shader);
    if (!changed) return material;
    if (material) {
        changed->SetColor("_Color", material->GetColor("_Color"));
        changed->SetTexture("_MainTex", material->GetTexture("_MainTex"));
    }
    return changed;
}

}  // namespace

void A2D_SpriteMeshColor::GetRenderers() {
    spriteMeshInstances = MeshesOf<SpriteMesh>(*gameObject);
    _combineRenderer = MeshesOf<SkinnedMesh>(*gameObject);
    // Sprite meshes get their colour directly, and materials with other shaders are left alone.
    // The test for a missing material must come before its shader is asked for.
    std::erase_if(_combineRenderer, [](const SkinnedMesh* mesh) {
        return IsSpriteMesh(mesh) || !mesh->material || mesh->material->Shader() != "Ivra/A2d/Sprites-Default";
    });
    isCollected_ = true;
}

void A2D_SpriteMeshColor::OnFrame() {
    // The first frame only collects; colours are applied from the next one on.
    if (!isCollected_) {
        GetRenderers();
        return;
    }
    // The added colour counts tenfold, so 0.05 of red adds 0.5. Its alpha is set to 0 so that
    // _Color alone decides the transparency.
    const Color color = _Color + (_AddColor * 10).WithAlpha(0);
    for (SpriteMesh* mesh : spriteMeshInstances) {
        if (mesh) mesh->color = color;
    }
    for (SkinnedMesh* mesh : _combineRenderer) {
        if (mesh) mesh->OwnMaterial().SetColor("_Color", color);
    }
}

void A2D_VertexColor::OnFirstFrame() {
    SMR = MeshesOf<SkinnedMesh>(*gameObject);
    SMI = MeshesOf<SpriteMesh>(*gameObject);
    if (UseSpangle) {
        // SMR still holds the sprite meshes here, so they get the spangle shader too, until the
        // loop below gives them the ready material if one is set.
        for (SkinnedMesh* mesh : SMR) {
            if (mesh && !SET_A2d_Sprites_Spangle.empty())
                mesh->material = WithShader(mesh->material, SET_A2d_Sprites_Spangle);
        }
        for (SpriteMesh* mesh : SMI) {
            if (mesh && SET_sprite_default_spangle) mesh->material = SET_sprite_default_spangle;
        }
    }
    // Has to come after the spangle step and before SetShaders, since from here on the two lists
    // decide which meshes get the new shader and the colour.
    std::erase_if(SMR, [](const SkinnedMesh* mesh) { return !mesh || IsSpriteMesh(mesh); });
    if (!SelectSpriteMeshInstance) SMI.clear();
    if (SetMaterial) SetShaders();
    UpdateVertexColor();
}

void A2D_VertexColor::SetShaders() {
    if (shd.empty()) {
        DEBUG_LOG(Engine::Log::Info("マテリアルがセットされていない為、マテリアル差し替えの実行を行いませんでした",
                                    gameObject));
        return;
    }
    for (SkinnedMesh* mesh : SMR) {
        if (mesh) mesh->material = WithShader(mesh->material, shd);
    }
    for (SpriteMesh* mesh : SMI) {
        if (mesh) mesh->material = WithShader(mesh->material, shd);
    }
}

void A2D_VertexColor::UpdateVertexColor() {
    // Rewriting all vertices is costly, so a colour equal to the last one applied ends here.
    if (col == colCheck) return;
    colCheck = col;
    for (SkinnedMesh* mesh : SMR) {
        if (!mesh) continue;
        for (Vertex& vertex : mesh->EditMesh().Vertices()) vertex.color = col;
    }
    for (SpriteMesh* mesh : SMI) {
        if (mesh) mesh->color = col;
    }
}

void A2D_SyncroBoneColorToVert::OnFirstFrame() {
    // Meshes that were set beforehand take precedence; the search only fills an empty list.
    if (skin.empty()) {
        const auto found = gameObject->GetComponentsInChildren<SkinnedMesh>();
        skin.assign(found.begin(), found.end());
    }
    for (SkinnedMesh* mesh : skin) {
        if (!mesh) continue;
        for (Vertex& vertex : mesh->EditMesh().Vertices()) vertex.color = {};
    }
    // Only the last mesh is followed later. Its alphas start at 0, so the first frame in which a
    // bone has another alpha counts as a change.
    if (!skin.empty() && skin.back()) _bonesCheck.assign(skin.back()->bones.size(), 0.f);
}

void A2D_SyncroBoneColorToVert::OnFrame() {
    SkinnedMesh* mesh = skin.empty() ? nullptr : skin.back().Get();
    if (!mesh) return;
    bool isChanged = false;
    // Goes through all bones even after a change is found, because the vertices below need every
    // stored alpha up to date. A missing bone counts as alpha 0.
    for (size_t i = 0; i < std::min(_bonesCheck.size(), mesh->bones.size()); ++i) {
        const float alpha = mesh->bones[i] ? mesh->bones[i]->color.a : 0;
        isChanged |= _bonesCheck[i] != alpha;
        _bonesCheck[i] = alpha;
    }
    if (!isChanged) return;
    std::vector<Vertex>& vertices = mesh->EditMesh().Vertices();
    for (size_t i = 0; i < vertices.size(); ++i) {
        const SkinnedMesh::Hold* hold = mesh->HoldOf(i);
        // A vertex takes the product of its two bones' alphas: 0.5 and 0.5 give 0.25, and one
        // hidden bone hides it. A vertex without a hold keeps its colour.
        if (hold) vertices[i].color = Color{}.WithAlpha(_bonesCheck[hold->first] * _bonesCheck[hold->second]);
    }
}

void A2D_FadeAlphaEdgeLight::MaterialSet() {
    if (!_MatSource) return;
    // All sprite meshes share this one copy, so OnFrame reaches them with a single call for each
    // number and the source stays unchanged.
    _MatHide = std::make_shared<Material>(*_MatSource);
    for (SpriteMesh* mesh : gameObject->GetComponentsInChildren<SpriteMesh>()) mesh->material = _MatHide;
}

void A2D_FadeAlphaEdgeLight::OnFrame() {
    const bool isEdgeLight = _MatSource && _MatSource->Shader() == "Ivra/A2D/EdgeLightCutout";
    if (!isEdgeLight || !_ShadeCheck) {
        MaterialSet();  // anew in every frame for other shaders, so that changes to the source show at once
        // Switching to the edge light shader thus makes one last copy, and the numbers follow from
        // the next frame. Any other shader clears the flag, so that a later return copies the
        // source again.
        _ShadeCheck = isEdgeLight;
        return;
    }
    // _MatHide exists here, because the flag is set only after MaterialSet has copied a source.
    _MatHide->SetColor("_Color", _Color);
    _MatHide->SetColor("_SubCol", _SubCol);
    _MatHide->SetFloat("_Range", _Range);
    _MatHide->SetFloat("_RangePow", _RangePow);
}

REGISTER_COMPONENT(A2D_SpriteMeshColor)
REGISTER_COMPONENT(A2D_VertexColor)
REGISTER_COMPONENT(A2D_SyncroBoneColorToVert)
REGISTER_COMPONENT(A2D_FadeAlphaEdgeLight)
