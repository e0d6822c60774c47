/*
 * Redraws camera pictures through materials, attaches such effects to cameras, shows screen
 * captures on objects and picks the camera of a canvas. The radial effect keeps its numbers in its
 * material: the controller writes them there when they change, and ChangesPicture and
 * ChangePicture read them back. A canvas setting settles its camera first, copied or not, and then
 * hands it to the radial controller, so that the effect lands on the camera that the canvas uses.
 */
#include "framework/ui/effects/CameraPictures.h"

#include <algorithm>
#include <utility>

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"
#include "framework/core/state/Verbose.h"

using Engine::Painter;
using Engine::SceneObject;
using Engine::TextureAsset;

// The limits themselves still belong to the better quality: 1024 gives High, 2048 gives Middle,
// 2049 gives Low.
PostEffectColorGrading::ImageEffectQuality PostEffectColorGrading::QualityFor(int height) {
    return height > 2048   ? ImageEffectQuality::Low
           : height > 1024 ? ImageEffectQuality::Middle
                           : ImageEffectQuality::High;
}

void PostEffectColorGrading::ChangePicture(const TextureAsset& picture, const TextureAsset& result) {
    Painter& painter = Painter::Instance();
    const auto quality = AutoResize ? QualityFor(picture->Height() * Painter::kTargetDetail) : _QualityType;
    // The quality's number is the count of halvings, so High draws straight to the result. The
    // array's size caps it, as each pass needs a target of its own.
    const auto passes = std::min(static_cast<size_t>(quality), _renderTextures.size());
    if (passes == 0) {
        painter.DrawPicture(*picture, *result, _material.get());
        return;
    }
    TextureAsset current = picture;
    auto width = static_cast<float>(picture->Width()), height = static_cast<float>(picture->Height());
    for (size_t i = 0; i < passes; ++i) {
        width /= 2;
        height /= 2;
        // Stops before a side falls below 2 pixels: a height of 6 allows a target of 3, but none
        // of 1.5.
        if (width < 2 || height < 2) break;
        TextureAsset& half = _renderTextures[i];
        const int columns = static_cast<int>(width), rows = static_cast<int>(height);
        // A target is made anew only when its size no longer fits, for instance after the
        // picture's size has changed; otherwise the one from the last picture is drawn over.
        if (!half || half->Width() != columns || half->Height() != rows) {
            half = Engine::Texture::MakeTarget(columns, rows);
            half->isSmooth = false;
        }
        // The material works in every halving, so Low applies it twice. The closing draw to the
        // result only enlarges.
        painter.DrawPicture(*current, *half, _material.get());
        current = half;
    }
    painter.DrawPicture(*current, *result);
}

void PostEffectColorGradingAddTargetCamera::OnFirstFrame() {
    GetCam();
    // A camera that already has the effect keeps it together with its material.
    if (!cam || !mat || cam->GetComponent<PostEffectColorGrading>()) return;
    cam->AddComponent<PostEffectColorGrading>()->_material = mat;
}

// Runs on disabling and again on destruction, so it must cope with finding no camera or no effect.
void PostEffectColorGradingAddTargetCamera::DeleteEffect() {
    if (!cam) return;
    if (auto* effect = cam->GetComponent<PostEffectColorGrading>()) SceneObject::Destroy(effect);
}

void CamEffectRadial::OnFirstFrame() {
    // A controller may have called SetUp before this frame. A second call would replace the
    // material and lose the numbers that the controller takes as sent.
    if (!_matInstance) SetUp();
}

void CamEffectRadial::SetUp() {
    _matInstance = Engine::Material::FromShader(_shader.empty() ? "hidden/IvraPostEffectGacha" : _shader);
    // Has to follow the creation of the material, since materiSetter does nothing without one. The
    // neutral numbers make ChangesPicture false until others arrive.
    Reset();
}

void CamEffectRadial::materiSetter(float width, int32_t blurPower, float inverse, const Engine::Color& color,
                                   float shake) {
    if (!_matInstance) return;
    _matInstance->SetFloat("_Width", width);
    _matInstance->SetFloat("_BlurPower", static_cast<float>(blurPower));
    _matInstance->SetColor("_Color", color);
    _matInstance->SetFloat("_Inverse", inverse);
    _matInstance->SetFloat("_Shake", shake);
}

// The blur power is not asked about: without a width, ChangePicture draws no extra copies whatever
// its value.
bool CamEffectRadial::ChangesPicture() const {
    return _matInstance && (_matInstance->GetFloat("_Width") != 0 || _matInstance->GetFloat("_Shake") != 0 ||
                            _matInstance->GetColor("_Color") != kGrey);
}

// Needs _matInstance; without it ChangesPicture says false. Up to 17 draws go into the result: the
// picture itself and at most 16 enlarged copies.
void CamEffectRadial::ChangePicture(const TextureAsset& picture, const TextureAsset& result) {
    constexpr int kMostCopies = 16;
    const float width = std::clamp(_matInstance->GetFloat("_Width"), 0.f, 1.f),
                shake = _matInstance->GetFloat("_Shake");
    const int copies =
        width > 0 ? std::clamp(static_cast<int>(_matInstance->GetFloat("_BlurPower")), 1, kMostCopies) : 0;
    // Doubling turns the neutral grey of 0.5 into a factor of 1; brighter colours lighten the
    // picture and darker ones dim it.
    const Engine::Color tint = _matInstance->GetColor("_Color") * 2;
    // A separate material, because the loop overwrites _Color, which ChangesPicture and the next
    // picture read from _matInstance.
    Engine::Material copy(_matInstance->Shader());
    // With a width of 0.5 and 4 copies, the parts shown are 1, 0.9375, 0.875, 0.8125 and 0.75.
    for (int i = 0; i <= copies; ++i) {
        // Each copy shows less of the picture's edges; in the end all of them count the same.
        const float shown = copies > 0 ? 1 - width / 2 * static_cast<float>(i) / static_cast<float>(copies) : 1;
        copy.SetTextureScale("_MainTex", {shown, shown});
        // Centres the part: when 0.75 is shown, it starts at 0.125. The shake is added sideways
        // only.
        copy.SetTextureOffset("_MainTex", {(1 - shown) / 2 + shake, (1 - shown) / 2});
        // A running average: the third draw has alpha 1/3 and leaves the first two with 2/3 of
        // their 1/2, which is 1/3 each.
        copy.SetColor("_Color", tint.WithAlpha(1 / static_cast<float>(i + 1)));
        Painter::Instance().DrawPicture(*picture, *result, &copy, i > 0);
    }
}

void CamEffectRadialCntrl::SetUp(Engine::Camera* camera) {
    // The camera is remembered, so that OnCreate and a canvas's call may come in either order: an
    // OnCreate that runs later passes on the camera the canvas gave.
    _cam = camera ? camera : Engine::Camera::Main();
    if (!_cam) {
        DEBUG_LOG(Engine::Log::Warning("カメラが設定せれていません", gameObject));
        return;
    }
    _RBC = _cam->GetComponent<CamEffectRadial>();
    if (!_RBC) _RBC = _cam->gameObject->AddComponent<CamEffectRadial>();
    // Also resets an effect that was already on the camera.
    _RBC->SetUp();
}

void CamEffectRadialCntrl::Reset() {
    if (_RBC) _RBC->Reset();
}

void CamEffectRadialCntrl::OnFrame() {
    const Numbers now{_Width, _BlurPower, _Inverse, _col, _Shake};
    // The material is written only when a number differs from those last sent.
    if (!_RBC || now == sent_) return;
    _RBC->materiSetter(_Width, _BlurPower, _Inverse, _col, _Shake);
    sent_ = now;
}

void CaptureScreen::OnFrame() {
    // Stores the new state while comparing the old, so each switch takes one picture, in either
    // direction. A CaptureImage that is on from the start counts as a switch in the first frame.
    if (std::exchange(CaptureImageCheck, CaptureImage) == CaptureImage) return;
    if (!target) target = gameObject;
    if (!Show(Engine::Screen::TakePicture())) Engine::Log::Warning("マテリアルが取得できませんでした。", gameObject);
}

// False means that the target lacks the component that ComponentType asks for, or that its mesh
// has no material.
bool CaptureScreen::Show(const TextureAsset& picture) const {
    if (ComponentType == RenderType::GUI_RawImage) {
        auto* const image = target->GetComponent<Engine::RawImage>();
        if (!image) return false;
        image->SetTexture(picture);
        image->SetUvRect({0, 0, Scale, Scale});
    } else if (ComponentType == RenderType::GUI_Image) {
        auto* const image = target->GetComponent<Engine::Image>();
        if (!image) return false;
        // A sprite's part is given in pixels, unlike the raw image's fractions: a Scale of 0.5 on
        // 1920 by 1080 gives 960 by 540.
        const Engine::Rect part{0, 0, static_cast<float>(picture->Width()) * Scale,
                                static_cast<float>(picture->Height()) * Scale};
        image->SetSprite(std::make_shared<Engine::Sprite>(
            Engine::Sprite{.name = "CaptureScreen-Image", .texture = picture, .rect = part}));
    } else {
        const auto* const mesh = target->GetComponent<Engine::MeshRenderer>();
        if (!mesh || !mesh->material) return false;
        mesh->material->SetTexture("_MainTex", picture);
        mesh->material->SetTextureScale("_MainTex", {Scale, Scale});
    }
    return true;
}

void GUICanvasCameraSetting::OnCreate() {
    auto* canvas = GetComponent<Engine::Canvas>();
    if (!canvas) {
        DEBUG_LOG(
            Engine::Log::Warning("このコンポーネントを使用するオブジェクトがCanvasである必要があります。", gameObject));
        return;
    }
    if (const SceneObject* named = CameraName.empty() ? nullptr : SceneObject::Find(CameraName)) {
        // A named object replaces the camera set beforehand, even if it carries none; then cam is
        // empty and the main camera can step in below.
        cam = named->GetComponent<Engine::Camera>();
    }
    if (useMainCamera && !cam) cam = Engine::Camera::Main();
    if (!cam) {
        DEBUG_LOG(Engine::Log::Warning("シーン内にカメラが見つかりませんでした。", gameObject));
        return;
    }
    // A camera that carries this canvas is used itself: its copy would carry another one that copies it again.
    if (CameraInstance && !transform->IsChildOf(cam->transform)) {
        const std::string name = cam->gameObject->name;
        DupulicateCam = SceneObject::Instantiate(*cam->gameObject);
        DupulicateCam->name = name + "_Dupulicate";
        // From here on cam is the copy, so depth, culling mask and radial effect leave the
        // original as it was.
        cam = DupulicateCam->GetComponent<Engine::Camera>();
        cam->depth += static_cast<float>(DepthAddition);
    }
    // Layer 0 counts as none. The remainder keeps the shift within 32 bits; layer 5 sets bit 5.
    if (_AddCullingMask && _AddLayerID > 0) cam->cullingMask |= 1u << (_AddLayerID % 32);
    if (RadialCameraController) RadialCameraController->SetUp(cam);
    canvas->camera = cam;
}

void GUICanvasCameraSetting::OnDestroy() {
    // Empty when the camera was used itself, so only a copy made here is destroyed.
    if (DupulicateCam) SceneObject::Destroy(DupulicateCam);
}

REGISTER_COMPONENT(PostEffectColorGrading)
REGISTER_COMPONENT(PostEffectColorGradingAddTargetCamera)
REGISTER_COMPONENT(CamEffectRadial)
REGISTER_COMPONENT(CamEffectRadialCntrl)
REGISTER_COMPONENT(CaptureScreen)
REGISTER_COMPONENT(GUICanvasCameraSetting)
