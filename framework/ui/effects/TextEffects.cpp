/*
 * Reshapes text by editing its vertices, mostly a letter at a time as a quad of kCorners; an
 * incomplete quad at the end is left alone. The morph effect splits its work: OnFrame moves _fade
 * and calls Refresh, and modify turns _fade into angle, offset, size and alpha for each letter.
 * The other effects work from their settings and the vertices or text they are given.
 */
#include "framework/ui/effects/TextEffects.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/GUILocalRandom.h"

using Engine::Lerp;
using Engine::Vector2;
using Engine::Vertex;

void TextEffectMorphVert::OnFrame() {
    if (_autoMode) {
        if (_Duration <= 0) return;
        const float step = Engine::Time::Delta() / _Duration;
        switch (_playType) {
            case PlayType::_PingPong: {
                const auto turn = static_cast<float>(std::fmod(Engine::Time::Now() / _Duration, 2));
                // Rises during one duration and falls during the next: with a duration of 2 and
                // the time at 3, turn is 1.5 and _fade is 0.5.
                _fade = 1 - std::abs(1 - turn);
                break;
            }
            case PlayType::_Loop:
                // Keeps only the fraction, so 0.95 plus a step of 0.1 goes on at 0.05 and loses no
                // time.
                _fade = _fade + step - std::floor(_fade + step);
                break;
            default:
                _fade += step;
        }
    } else if (_time == _fade) {
        // Without auto mode, an unchanged _fade needs no new vertices.
        return;
    }
    _time = _fade;
    Refresh();
}

void TextEffectMorphVert::modify(std::vector<Vertex>& stream) {
    // Starting from the same seed on each call gives a letter the same random numbers again, so it
    // doesn't jitter between frames. That holds only while the number of draws before it stays the
    // same.
    GUILocalRandom random(static_cast<uint32_t>(_randomSeed));
    const auto count = static_cast<float>(stream.size());
    float faded = _fadeCurve(_fade);
    if (_autoMode || _fadeAll) faded = _autoModeCurve(faded);
    for (size_t i = 0; i + QuadEffect::kCorners <= stream.size(); i += QuadEffect::kCorners) {
        const float chance = random.Range(-1.f, 1.f);
        // Letters run one after the other. Of four letters with faded at 0, the first reads the
        // curve at 1 and the last at 0.25; with faded at 0.5 they read it at 2 and 1.25.
        const float t = _fadeAll ? faded : animCurve(1 - static_cast<float>(i) / count + 2 * faded);
        float angle = 0;
        // A random angle shrinks to 0 as t reaches 1, while the other way follows its own curve.
        if (_UseFadeRotation) angle = _angleRandom ? Lerp(chance * _angle, 0.f, t) : _angleCurve(t) * _angle;
        // The way is shortened by its curve twice: letters leave it early and settle slowly.
        Vector2 offset;
        if (_UseFadePosition) {
            offset = _pos * _posCurve(t) * _posCurve(t);
            if (_posRandom) {
                offset.x *= random.Range(-2 * chance, 2 * chance);
                offset.y *= random.Range(-2 * chance, 2 * chance);
            }
        }
        Vector2 scale{1, 1};
        if (_UseFadeSize) {
            const float grown = ScalerCurve(t);
            scale.x = Lerp(1.f, _size.x * (_scaleRandom ? random.Range(-2.f, 2.f) : 1), grown);
            scale.y = Lerp(1.f, _size.y * (_scaleRandom ? random.Range(-2.f, 2.f) : 1), grown);
        }
        QuadEffect(&stream[i]).Place(angle, scale, offset);
        const float alpha = _AlphaCurve(t) * _alpha;
        for (size_t j = i; j < i + QuadEffect::kCorners; ++j) {
            // _alpha may be above 1, and a float beyond 255 must not be cast to a byte, hence the
            // clamp first.
            stream[j].color.a = static_cast<uint8_t>(std::clamp(stream[j].color.a * alpha, 0.f, 255.f));
        }
    }
}

void Outline8::ModifyVertices(std::vector<Vertex>& verts) {
    const size_t count = verts.size();
    // Room for the letters and six shifted copies. Each pass starts at the last `count` vertices,
    // so it works on one set and not on all those gathered so far.
    verts.reserve(7 * count);
    const auto [x, y] = effectDistance;
    for (const Vector2 offset : {Vector2{x, y}, {x, -y}, {-x, y}, {-x, -y}, {x, 0}, {-x, 0}}) {
        ApplyShadow(verts, effectColor, verts.size() - count, offset);
    }
}

float GuiTextCurve::getTextValue() const {
    const auto* text = GetComponent<Engine::Text>();
    const size_t length = text ? Engine::Utf16Length(text->GetText()) : 0;
    // Spreads the letters from 0 to 1 along the curves: five units of text give steps of 0.25. A
    // single one would divide by zero, so it gets 0 and stays at the start.
    return length > 1 ? 1 / static_cast<float>(length - 1) : 0;
}

void GuiTextCurve::CurveTarget(std::vector<Vertex>& target) {
    const float step = getTextValue();
    float t = 0;
    for (size_t i = 0; i + QuadEffect::kCorners <= target.size(); i += QuadEffect::kCorners) {
        const Vector2 offset{_WidthCurve(t) * _Width, _curve(t) * _High};
        t += step;
        QuadEffect(&target[i]).Place(_RotCurve(t) * _Rotat, {1, 1}, offset);  // leans as the next letter is due to
    }
}

void GUITextFadeAnimation::ModifyVertices(std::vector<Vertex>& vertexList) {
    for (size_t i = 0; i + QuadEffect::kCorners <= vertexList.size(); i += QuadEffect::kCorners) {
        // The fainter a letter, the larger it is: with _Size 2, full alpha gives 1, alpha 51 gives
        // 2.6 and alpha 0 gives 3. The first corner's alpha decides for the whole letter.
        const float size = _Size + 1 - _Size * vertexList[i].color.a / 255;
        QuadEffect(&vertexList[i]).Place(_Rot, {size, size}, {});
    }
}

REGISTER_COMPONENT(TextEffectMorphVert)
REGISTER_COMPONENT(Outline8)
REGISTER_COMPONENT(GuiTextCurve)
REGISTER_COMPONENT(GUITextFadeAnimation)
