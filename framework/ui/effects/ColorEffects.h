#pragma once

#include "framework/ui/effects/MeshEffect.h"

namespace UiEffect {

// Fades a graphic out along gradients. Only the gradients' alpha above a threshold counts, and the contrast makes the
// edge hard.
class FadeAlpha : public MeshEffect {
public:
    MEMBER_ENUM(DIRECTION, Vertical, Horizontal, Both)

    DIRECTION direction = DIRECTION::Both;
    Engine::Color colorTop, colorBottom, colorLeft, colorRight{1, 1, 1, 0};
    float _AlphaFadeH = 0, _AlphaFadeHContrast = 16;
    float _AlphaFadeV = 0, _AlphaFadeVContrast = 16;
    RECORD(FadeAlpha, direction, colorTop, colorBottom, colorLeft, colorRight, _AlphaFadeH, _AlphaFadeHContrast,
           _AlphaFadeV, _AlphaFadeVContrast)

    void ModifyVertices(std::vector<Engine::Vertex>& vList) override;
};

// Multiplies a graphic by a gradient of up to four colours.
class GradientColor : public MeshEffect {
public:
    MEMBER_ENUM(DIRECTION, Vertical, Horizontal, Both)
    MEMBER_ENUM(Area, All, Solo)

    DIRECTION direction = DIRECTION::Both;
    Area area = Area::All;  // Solo repeats the gradient on every letter
    Engine::Color colorTop, colorBottom{0, 0, 0, 1}, colorLeft{1, 0, 0, 1}, colorRight{0, 0, 1, 1};
    RECORD(GradientColor, direction, area, colorTop, colorBottom, colorLeft, colorRight)

    void ModifyVertices(std::vector<Engine::Vertex>& vList) override;

private:
    void ColorEachQuad(std::vector<Engine::Vertex>& vList) const;
};

}  // namespace UiEffect
