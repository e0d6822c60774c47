#include "devtools/gallery/Stage.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/CameraPictures.h"
#include "framework/ui/effects/ColorEffects.h"
#include "framework/ui/effects/FigureColors.h"
#include "framework/ui/effects/GUITextUniqLayout.h"
#include "framework/ui/effects/ImageMesh.h"
#include "framework/ui/effects/ParticleModifiers.h"
#include "framework/ui/effects/SpriteControls.h"
#include "framework/ui/effects/StageControls.h"
#include "framework/ui/effects/TextEffects.h"
#include "framework/ui/effects/Tweens.h"
#include "framework/ui/effects/VertexEffects.h"

GALLERY_SCENE(ImageMeshes) {
    stage.Caption("One picture, mirrored, turned, along a curve", 400);
    stage.Make(R"({ "at": [-140, 250], "size": [200, 200], "components": {
        "GuiImageFlip": { "_spr": "ui/crane_0", "_FlipMode": "MultipleSym" } } })");
    stage.Make(R"({ "at": [140, 250], "size": [200, 200], "components": {
        "GuiImageFlip": { "_spr": "ui/crane_0", "_FlipMode": "MirrorMulti" } } })");
    stage.Make(R"({ "at": [0, 20], "size": [480, 80], "components": { "GuiImageCurvedTile": {
        "_spr": "ui/star", "_ResoLution": 6, "_High": 60, "_curve": [[0, 0, 0, 4], [0.5, 1, 0, 0], [1, 0, -4, 0]] } } })");
    stage.Make(R"({ "at": [0, -240], "size": [440, 240], "components": {
        "GuiImageInverseSlice": { "_spr": "ui/button_call" } } })");
}

GALLERY_SCENE(TextEffectMorphVert) {
    stage.isRestless = true;
    stage.Make(R"({ "at": [0, 100], "size": [480, 96], "components": {
        "Text": { "text": "おりことば", "color": "#2B2A33", "style": { "size": 64 } },
        "TextEffectMorphVert": { "_playType": "_PingPong", "_pos": [0, 120] } } })");
    auto* byHand = stage.Make<TextEffectMorphVert>(R"({ "at": [0, -120], "size": [480, 96], "components": {
        "Text": { "text": "ゆっくり", "color": "#2F7FC1", "style": { "size": 64 } },
        "TextEffectMorphVert": { "_autoMode": false, "_pos": [0, 80] } } })");
    stage.Step("half", [byHand] { byHand->_fade = 0.5f; });
    stage.Step("all", [byHand] { byHand->_fade = 1; });
}

GALLERY_SCENE(TextShapes) {
    stage.Make(R"({ "at": [0, 280], "size": [480, 96], "components": {
        "Text": { "text": "ふちどり", "color": "#FFFDF8", "style": { "size": 64, "isBold": true } },
        "Outline8": { "effectColor": "#E2574C", "effectDistance": [3, 3] } } })");
    stage.Make(R"({ "at": [0, 80], "size": [480, 96], "components": {
        "Text": { "text": "やまをこえる", "color": "#3E9B5F", "style": { "size": 56, "isBold": true } },
        "GuiTextCurve": { "_High": 60, "_curve": [[0, 0, 0, 4], [0.5, 1, 0, 0], [1, 0, -4, 0]] } } })");
    auto* fading = stage.Make<Engine::Text>(R"({ "at": [0, -140], "size": [480, 96], "components": {
        "Text": { "text": "きえる", "color": "#2B2A33", "style": { "size": 56, "isBold": true } },
        "GUITextFadeAnimation": { "_Rot": 10, "_Size": 0.4 } } })");
    stage.Step("fade", [fading] { fading->SetAlpha(0.4f); });
}

GALLERY_SCENE(GUITextUniqLayout) {
    auto* text = stage.Make<Engine::Text>(R"({ "size": [480, 96], "components": {
        "Text": { "text": "お", "color": "#2B2A33", "style": { "size": 64, "isBold": true } },
        "GUIDesHelper.GUITextUniqLayout": { "_AddTextFade": true, "_time": 0.5, "_TextValue": [
            { "_TextOffset": [{}] },
            { "_TextOffset": [{ "_pos": [0, 12], "_rot": 8 }, { "_pos": [0, -12], "_rot": -8 }] },
            { "_TextOffset": [{ "_pos": [0, -12], "_rot": 12 }, { "_pos": [0, 20], "_scale": [1.3, 1.3] },
                              { "_pos": [0, -12], "_rot": -12 }] } ] } } })");
    stage.Step(
        "two letters", [text] { text->SetText("おり"); }, 1);
    stage.Step(
        "three letters", [text] { text->SetText("おりば"); }, 1);
}

GALLERY_SCENE(Shadows) {
    stage.Make(R"({ "at": [0, 220], "size": [200, 200], "components": { "Image": { "sprite": "ui/crane_0" },
        "GuiSoftShadow": { "effectColor": [0, 0, 0, 0.06], "effectDistance": [8, -12], "_BlurResolution": 4 } } })");
    stage.Make(R"({ "at": [0, -100], "size": [480, 96], "components": {
        "Text": { "text": "はやい", "color": "#2B2A33", "style": { "size": 64, "isBold": true } },
        "GuiSimpleBlur": { "effectColor": [0.17, 0.16, 0.2, 0.4], "effectDistance": [12, 0] } } })");
}

GALLERY_SCENE(Corners) {
    auto* image = stage.Make<GuiVertexMove>(R"({ "at": [0, 180], "size": [240, 240], "components": {
        "Image": { "sprite": "ui/washi", "color": "#E2574C" }, "GuiVertexMove": {} } })");
    auto* text = stage.Make<GuiVertexReposition>(R"({ "at": [0, -120], "size": [480, 96], "components": {
        "Text": { "text": "かたむく", "color": "#2B2A33", "style": { "size": 64 } }, "GuiVertexReposition": {} } })");
    stage.Step("pull", [image, text] {
        image->VertPosRT = {60, 40};
        text->VertPosLT = text->VertPosRT = {24, 0};
        image->Refresh();
        text->Refresh();
    });
}

GALLERY_SCENE(Gradients) {
    stage.Make(R"({ "at": [0, 260], "size": [480, 96], "components": {
        "Text": { "text": "いろどり", "color": "#FFFFFF", "style": { "size": 80, "isBold": true } },
        "UiEffect.GradientColor": { "area": "Solo", "direction": "Vertical", "colorTop": "#E0A92E", "colorBottom": "#D9483B" } } })");
    auto* image = stage.Make<UiEffect::GradientColor>(R"({ "at": [0, 40], "size": [400, 160], "components": {
        "Image": { "sprite": "ui/washi" }, "UiEffect.GradientColor": { "direction": "Horizontal", "colorLeft": "#2F7FC1", "colorRight": "#3E9B5F" } } })");
    stage.Make(R"({ "at": [0, -200], "size": [480, 96], "components": {
        "Text": { "text": "とおくへきえていく", "color": "#2B2A33", "style": { "size": 48 } },
        "UiEffect.FadeAlpha": { "_AlphaFadeHContrast": 2 } } })");
    stage.Step("darken", [image] {
        image->direction = UiEffect::GradientColor::DIRECTION::Both;
        image->colorTop = {0.3f, 0.3f, 0.3f, 1};
        image->colorBottom = {};
        image->Refresh();
    });
}

GALLERY_SCENE(Mosaic) {
    auto* mosaic = stage.Make<Ivra::Art::MosicShaderCntrl>(R"({ "size": [400, 400], "components": {
        "Image": { "sprite": "ui/crane_0" }, "Ivra.Art.MosicShaderCntrl": {} } })");
    stage.Step("coarse", [mosaic] { mosaic->_value = 0.2f; });
    stage.Step("off", [mosaic] { mosaic->_play = false; });
}

GALLERY_SCENE(CaptureScreen) {
    stage.Caption("What the screen shows, on a picture", 400);
    stage.Make(R"({ "at": [0, 200], "size": [300, 300], "components": { "Image": { "sprite": "ui/crane_0" } } })");
    auto* capture = stage.Make<CaptureScreen>(R"({ "at": [0, -180], "size": [216, 384], "components": {
        "RawImage": {}, "CaptureScreen": { "ComponentType": "GUI_RawImage" } } })");
    stage.Step("take", [capture] { capture->CaptureImage = true; });
}

GALLERY_SCENE(DisableCrystal) {
    stage.Make(R"({ "components": { "DisableCrystal": { "startTime": 0.5, "objs": ["crane"] } }, "children": [
        { "name": "crane", "at": [-150, 0], "size": [240, 240], "components": { "Image": { "sprite": "ui/crane_0" } } },
        { "at": [150, 0], "size": [240, 240], "components": { "Image": { "sprite": "ui/crane_1" } } } ] })");
    stage.Step(
        "later", [] {}, 1);
}

GALLERY_SCENE(Tweens) {
    stage.isRestless = true;
    const std::string star = R"("size": [96, 96], "components": { "Image": { "sprite": "ui/star" }, )";
    stage.Make(R"({ "at": [-180, 240], )" + star + R"("GUITweenRotation": { "_To": [0, 0, 180] } } })");
    stage.Make(R"({ "at": [0, 240], )" + star + R"("GUITweenScale": { "_To": [1.6, 1.6, 1] } } })");
    stage.Make(R"({ "at": [180, 240], )" + star + R"("GUITweenColor": { "_To": "#D9483B" } } })");
    stage.Make(R"({ )" + star +
               R"("GUITweenPosition": { "_From": [-200, 60, 0], "_To": [200, 60, 0], "_Duration": 2 } } })");
    auto* group = stage.Make<GUITweenAlphaCanvasGroup>(R"({ "at": [0, -160], "size": [400, 96], "components": {
        "CanvasGroup": { "alpha": 0 }, "GUITweenAlphaCanvasGroup": {} }, "children": [ { "name": "text", "anchor": "stretch", "components": {
            "Text": { "text": "arrived", "color": "#3E9B5F" } } } ] })");
    stage.Step("fade in", [group] { group->Restart(1, 0.3f, GUITween::PlayType::_Default, nullptr); });
}

GALLERY_SCENE(GUISpritAnimation) {
    stage.isRestless = true;
    stage.Make(R"({ "size": [300, 300], "components": { "Image": {}, "GUISpritAnimation": {
        "delay": 0, "LTime": 0.6, "_image": ["ui/crane_0", "ui/crane_1"] } } })");
}

GALLERY_SCENE(ParticleModifiers) {
    stage.isRestless = true;
    stage.Caption("On a grid, on a sphere, in a whirl", 380);
    // Sparks that stand still unless a modifier moves them.
    const auto make = [&stage](const std::string& place, const std::string& modifier) {
        return stage.Make(R"({ )" + place + R"(, "components": { "ParticleSystem": { "sprite": "ui/star",
            "main": { "startSpeed": 0, "startSize": 16, "startLifetime": 2, "maxParticles": 200 },
            "shape": { "type": "Circle", "radius": 80 }, "emission": { "rateOverTime": 80 } }, )" +
                          modifier + " } }");
    };
    make(R"("at": [-140, 220])",
         R"("ZLKIT.Art.Particle.PlaceToGrid": { "min": [-100, -100, 0], "max": [100, 100, 0], "step": [25, 25, 0] })");
    make(R"("at": [140, 220])", R"("ZLKIT.Art.Particle.PlaceToSphere": { "radius": 100, "thetaScale": 8 })");
    make(R"("at": [0, -120])", R"("ZLKIT.Art.Particle.Tornado": { "rotateVector": [0, 0, 1], "velocityScale": 180 })");
}

GALLERY_SCENE(FigureColors) {
    stage.isRestless = true;
    auto* color =
        stage.Make<A2D_SpriteMeshColor>(R"({ "size": [0, 0], "components": { "A2D_SpriteMeshColor": {} }, "children": [
        { "name": "left", "size": [0, 0], "components": { "SpriteMesh": { "facets": [{ "color": "#2F7FC1", "points": [[-140, 0], [0, 160], [0, -160]] }] } } },
        { "name": "right", "size": [0, 0], "components": { "SpriteMesh": { "facets": [{ "color": "#1F5F9A", "points": [[0, 160], [140, 0], [0, -160]] }] } } } ] })");
    stage.Step("glow", [color] { color->_AddColor = {0.1f, 0.05f, 0, 1}; });
}

namespace {

// Something outside the stage that goes with it.
class Guest : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> object;

protected:
    void OnDestroy() override { Engine::SceneObject::Destroy(object); }
};

}  // namespace

GALLERY_SCENE(CamEffectRadial) {
    stage.Caption("The picture of a camera, drawn out from its middle", 300);
    stage.Make(R"({ "size": [300, 300], "components": { "Image": { "sprite": "ui/crane_0" } } })");
    auto* camera = Engine::SceneObject::Create("radial camera")->AddComponent<Engine::Camera>();
    stage.Sheet()->gameObject->AddComponent<Guest>()->object = camera->gameObject;
    stage.Sheet()->gameObject->GetComponentInParent<Engine::Canvas>(true)->camera = camera;
    auto* radial = stage.Make(R"({ "size": [0, 0] })")->AddComponent<CamEffectRadialCntrl>();
    radial->SetUp(camera);
    stage.Step("rush", [radial] {
        radial->_Width = 0.3f;
        radial->_BlurPower = 8;
    });
}
