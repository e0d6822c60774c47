/*
 * Passes values from components on to materials, animators and objects below or beside them. The
 * stage tint gathers its materials in the first frame after enabling and then writes the colour in
 * each frame while isColorUpdate is set.
 */
#include "framework/ui/effects/StageControls.h"

#include <algorithm>

#include "engine/draw/MeshRenderer.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/object/ClassRegistry.h"

void StageColorCntrl::ReloadMat() {
    isCollected_ = true;
    materials.clear();
    const auto collect = [this](const auto& renderers) {
        for (const Engine::Renderer* renderer : renderers) {
            const Engine::MaterialAsset& material = renderer->material;
            if (!material || !material->Shader().starts_with("Ivra/Stage/")) continue;
            // Renderers may share a material; each is listed once, so ten renderers with one
            // material cost one SetColor a frame.
            if (std::find(materials.begin(), materials.end(), material) == materials.end())
                materials.push_back(material);
        }
    };
    collect(gameObject->GetComponentsInChildren<Engine::MeshRenderer>());
    collect(gameObject->GetComponentsInChildren<Engine::ParticleSystem>());
}

void StageColorCntrl::Destroy() {
    // isCollected_ is left alone, so a list that was already gathered stays empty until the next
    // enabling or a call of ReloadMat.
    materials.clear();
    matColor = {};
}

void StageColorCntrl::OnFrame() {
    if (!isCollected_) ReloadMat();
    if (!isColorUpdate) return;
    for (const auto& material : materials) material->SetColor("_Color", matColor);
}

void ArtAnimatorController::OnFrame() {
    for (Engine::Animator* animator : _anim) {
        if (animator) animator->SetInteger(_ParamName, _ParamValue);
    }
}

Engine::Routine DisableCrystal::PutAway() {
    // The wait starts in the component's first frame. Links are checked after it, as objects may
    // have gone in the meantime.
    co_await Engine::Seconds{startTime};
    for (Engine::SceneObject* object : objs) {
        if (object) object->SetActive(false);
    }
}

REGISTER_COMPONENT(StageColorCntrl)
REGISTER_COMPONENT(ArtAnimatorController)
REGISTER_COMPONENT(DisableCrystal)
REGISTER_COMPONENT(GUI_FontDitherSharpness)
