/*
 * Drives images and materials from component fields. The picture animation keeps its progress in
 * WTime as a share of the run, sets it back by the delay in the first frame and then picks a
 * picture in each frame. The material controls fetch their material once, in the first frame, and
 * do nothing without one.
 */
#include "framework/ui/effects/SpriteControls.h"

#include <algorithm>

#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"

void GUISpritAnimation::OnEnable() {
    if (ResetCountOnEnable) WTime = 0;
}

void GUISpritAnimation::OnFirstFrame() {
    if (LTime <= 0) {
        SetEnabled(false);
        return;
    }
    m_image = GetComponent<Engine::Image>();
    if (!m_image) m_image = gameObject->AddComponent<Engine::Image>();
    // The delay becomes a negative start: 0.5 seconds of a 2 second run give -0.25. A later reset
    // in OnEnable goes to 0, so the delay is not repeated.
    WTime -= delay / LTime;
}

void GUISpritAnimation::OnFrame() {
    if (LTime <= 0 || _image.empty() || !m_image) return;
    WTime += Engine::Time::Delta() / LTime;
    if (WTime >= 1 && Loop) WTime = 0;
    const float place = std::clamp(AA(WTime), 0.f, 1.f) * static_cast<float>(_image.size());
    const auto index = static_cast<size_t>(place);
    // Four pictures at 0.5 give index 2. A curve value of 1 gives index 4, which falls back to
    // picture 0.
    m_image->SetSprite(_image[index < _image.size() ? index : 0]);
}

void UICollisionEx::OnCreate() {
    auto* cast = Engine::SceneObject::Create("GraphicCast", transform);
    cast->transform->SetAnchors({0, 0}, {1, 1});
    // Half of the area goes to each side: 20 more in width is 10 left and 10 right.
    cast->transform->SetOffsets(area / -2, area / 2);
    cast->transform->SetLocalScale({scale.x, scale.y, 0});
    cast->transform->SetLocalAngles({0, 0, rotate});
    cast->AddComponent<GraphicCast>();
}

void GuiShCntrlEdgeLight::OnFirstFrame() {
    if (const auto* image = GetComponent<Engine::RawImage>()) mat = image->GetMaterial();
}

void GuiShCntrlEdgeLight::OnFrame() {
    if (!mat) return;
    mat->SetFloat("_Range", _Range);
    mat->SetFloat("_RangePow", _RangePow);
    mat->SetColor("_SubCol", _SubCol);
}

void GuiShCntrlRadialBlur::OnFirstFrame() {
    if (const auto* image = GetComponent<Engine::Image>()) mat = image->GetMaterial();
}

void GuiShCntrlRadialBlur::OnFrame() {
    if (!mat) return;
    mat->SetFloat("_BlurPow", _BlurPow);
    mat->SetFloat("_BlurWidth", _BlurWidth);
    mat->SetColor("_uvPos", {_uvPos.x, _uvPos.y, 0, 0});
}

REGISTER_COMPONENT(GUISpritAnimation)
REGISTER_COMPONENT(GraphicCast)
REGISTER_COMPONENT(UICollisionEx)
REGISTER_COMPONENT(GuiShCntrlEdgeLight)
REGISTER_COMPONENT(GuiShCntrlRadialBlur)
