#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/effects/Ramps.h"
#include "framework/ui/widgets/GraphicCast.h"

// Shows pictures one after the other on the image of its object; a curve says which one is due.
class GUISpritAnimation : public Engine::Component {
public:
    Engine::Curve AA = StraightRamp();  // over the run: 0 is the first picture, 1 is past the last
    float delay = 0.5f;                 // seconds before the first run
    float LTime = 2;                    // seconds of a run; 0 shows nothing
    bool Loop = true;
    bool ResetCountOnEnable = false;
    std::vector<Engine::SpriteAsset> _image;
    RECORD(GUISpritAnimation, AA, delay, LTime, Loop, ResetCountOnEnable, _image)

protected:
    void OnEnable() override;
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Engine::Ref<Engine::Image> m_image;
    float WTime = 0;  // 0 to 1 in a run, negative before the first one
};

// Takes touches in its rectangle and draws nothing.
class GraphicCast : public ZLKIT::GUI::GraphicCast {
public:
    DERIVED_RECORD(GraphicCast, Engine::Graphic)
};

// Makes the area in which its object takes touches larger, from the object's creation on.
class UICollisionEx : public Engine::Component {
public:
    Engine::Vector2 scale{1, 1};
    Engine::Vector2 area;    // how much wider and higher
    Engine::Vector2 offset;  // kept in templates; the area stays around the object's middle
    float rotate = 0;        // degrees
    RECORD(UICollisionEx, scale, area, offset, rotate)

protected:
    void OnCreate() override;
};

// Hands its numbers to the material of its object's graphic in every frame, so that animations reach them.
class GuiShCntrlEdgeLight : public Engine::Component {
public:
    float _Range = 0;
    Engine::Color _SubCol;
    float _RangePow = 0;
    RECORD(GuiShCntrlEdgeLight, _Range, _SubCol, _RangePow)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Engine::MaterialAsset mat;
};

class GuiShCntrlRadialBlur : public Engine::Component {
public:
    float _BlurPow = 0, _BlurWidth = 0;
    Engine::Vector2 _uvPos;
    RECORD(GuiShCntrlRadialBlur, _BlurPow, _BlurWidth, _uvPos)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    Engine::MaterialAsset mat;
};
