#pragma once

#include "framework/ui/effects/MeshEffect.h"
#include "framework/ui/effects/Ramps.h"

// Lets a text fly in letter by letter, or all at once: moved, turned, scaled and faded along curves. It acts even while
// it is switched off, but then stands still.
class TextEffectMorphVert : public MeshEffect {
public:
    MEMBER_ENUM(PlayType, _Loop, _Default, _PingPong)

    bool _autoMode = true;  // `_fade` advances by itself
    float _Duration = 1;    // seconds; 0 stands still
    PlayType _playType = PlayType::_Loop;
    Engine::Curve _autoModeCurve = SoftRise();
    float _fade = 0;  // how far the effect is, from 0 to 1
    Engine::Curve _fadeCurve = SoftRise();
    bool _fadeAll = false;  // all letters at once
    float _alpha = 1;
    Engine::Curve _AlphaCurve = SoftRise();
    bool _UseFadeRotation = true;
    float _angle = 60;
    Engine::Curve _angleCurve = SoftFall();
    bool _angleRandom = false;
    bool _UseFadePosition = true;
    Engine::Vector2 _pos{0, 256};
    Engine::Curve _posCurve = SoftFall();
    bool _posRandom = false;
    bool _UseFadeSize = true;
    Engine::Vector2 _size{2, 2};
    Engine::Curve ScalerCurve = SoftFall();
    bool _scaleRandom = false;
    Engine::Curve animCurve{{0, 0}, {1, 0}, {2, 1}};  // how the letters follow each other
    int32_t _randomSeed = 246353420;
    RECORD(TextEffectMorphVert, _autoMode, _Duration, _playType, _autoModeCurve, _fade, _fadeCurve, _fadeAll, _alpha,
           _AlphaCurve, _UseFadeRotation, _angle, _angleCurve, _angleRandom, _UseFadePosition, _pos, _posCurve,
           _posRandom, _UseFadeSize, _size, ScalerCurve, _scaleRandom, animCurve, _randomSeed)

    void modify(std::vector<Engine::Vertex>& stream);
    void ModifyVertices(std::vector<Engine::Vertex>& stream) override { modify(stream); }

protected:
    void OnFrame() override;
    bool IsWanted() override { return true; }

private:
    float _time = 0;  // the `_fade` that is shown
};

// Draws a text's outline as six copies around it.
class Outline8 : public ShadowEffect {
public:
    DERIVED_RECORD(Outline8, ShadowEffect)

    void ModifyVertices(std::vector<Engine::Vertex>& verts) override;
};

// Sets the letters of a text along curves of height, width and rotation.
class GuiTextCurve : public MeshEffect {
public:
    Engine::Curve _curve = StraightRamp();
    float _High = 0;
    Engine::Curve _WidthCurve = StraightRamp();
    float _Width = 0;
    Engine::Curve _RotCurve = StraightRamp();
    float _Rotat = 0;  // degrees
    RECORD(GuiTextCurve, _curve, _High, _WidthCurve, _Width, _RotCurve, _Rotat)

    void CurveTarget(std::vector<Engine::Vertex>& target);
    void ModifyVertices(std::vector<Engine::Vertex>& stream) override { CurveTarget(stream); }

private:
    // From one letter to the next on the curves.
    float getTextValue() const;
};

// Letters grow and tilt the more transparent they are.
class GUITextFadeAnimation : public MeshEffect {
public:
    float _Rot = 0;   // degrees
    float _Size = 1;  // how much a letter has grown when it is gone
    RECORD(GUITextFadeAnimation, _Rot, _Size)

    void ModifyVertices(std::vector<Engine::Vertex>& vertexList) override;
};
