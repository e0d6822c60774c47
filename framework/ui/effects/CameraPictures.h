#pragma once

#include <array>

#include "engine/draw/Camera.h"
#include "engine/draw/Material.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Canvas.h"

// Puts the picture of the camera on its object through a material, on tall screens at a part of the resolution.
class PostEffectColorGrading : public Engine::Component, public Engine::CameraEffect {
public:
    MEMBER_ENUM(ImageEffectQuality, High, Middle, Low, Lowest)  // how often the picture is halved

    Engine::MaterialAsset _material;
    ImageEffectQuality _QualityType = ImageEffectQuality::Middle;
    bool AutoResize = true;  // chooses by the picture's height instead
    RECORD(PostEffectColorGrading, _material, _QualityType, AutoResize)

    static ImageEffectQuality QualityFor(int height);

    bool ChangesPicture() const override { return _material != nullptr; }
    void ChangePicture(const Engine::TextureAsset& picture, const Engine::TextureAsset& result) override;

private:
    std::array<Engine::TextureAsset, 4> _renderTextures;  // kept from picture to picture
};

// Adds the colour grading to a camera elsewhere in the scene, for as long as this object is active.
class PostEffectColorGradingAddTargetCamera : public Engine::Component {
public:
    std::string CameraName = "Cam-Name";
    Engine::MaterialAsset mat;
    RECORD(PostEffectColorGradingAddTargetCamera, CameraName, mat)

    void GetCam() { cam = Engine::SceneObject::Find(CameraName); }

protected:
    void OnFirstFrame() override;
    void OnDisable() override { DeleteEffect(); }
    void OnDestroy() override { DeleteEffect(); }

private:
    void DeleteEffect();

    Engine::Ref<Engine::SceneObject> cam;
};

// Draws the picture of the camera on its object out from its middle, as if the viewer rushed forward.
class CamEffectRadial : public Engine::Component, public Engine::CameraEffect {
public:
    std::string _shader;  // its name; none means the usual one
    RECORD(CamEffectRadial, _shader)

    void SetUp();
    // `blurPower` copies of the picture, the largest `width` larger than the picture itself; grey leaves the colours as
    // they are; `shake` moves the picture by a part of its size.
    void materiSetter(float width, int32_t blurPower, float inverse, const Engine::Color& color, float shake);
    void Reset() { materiSetter(0, 1, 0, kGrey, 0); }

    bool ChangesPicture() const override;
    void ChangePicture(const Engine::TextureAsset& picture, const Engine::TextureAsset& result) override;

    static constexpr Engine::Color kGrey{0.5f, 0.5f, 0.5f, 1};

protected:
    void OnFirstFrame() override;

private:
    Engine::MaterialAsset _matInstance;
};

// Gives a camera the radial effect and hands its numbers on, so that they can be animated.
class CamEffectRadialCntrl : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Camera> _cam;
    Engine::Color _col = CamEffectRadial::kGrey;
    float _Width = 0;
    int32_t _BlurPower = 1;
    float _Inverse = 0, _Shake = 0;
    RECORD(CamEffectRadialCntrl, _cam, _col, _Width, _BlurPower, _Inverse, _Shake)

    // Without a camera, the main one.
    void SetUp(Engine::Camera* camera);
    void Reset();

protected:
    void OnCreate() override { SetUp(_cam); }
    void OnFrame() override;
    void OnDisable() override { Reset(); }
    void OnDestroy() override { Reset(); }

private:
    struct Numbers {
        float width = 0;
        int32_t blurPower = 0;
        float inverse = 0;
        Engine::Color color = CamEffectRadial::kGrey;
        float shake = 0;
        bool operator==(const Numbers&) const = default;
    };

    Engine::Ref<CamEffectRadial> _RBC;
    Numbers sent_;
};

// Shows on an object what the screen shows at the moment in which CaptureImage is switched.
class CaptureScreen : public Engine::Component {
public:
    MEMBER_ENUM(RenderType, Mesh_Render, GUI_Image, GUI_RawImage)

    RenderType ComponentType = RenderType::Mesh_Render;  // what the object shows pictures with
    bool CaptureImage = false;
    Engine::OptionalRef<Engine::SceneObject> target;  // by default the own object
    float Scale = 1;                                  // the part of the screen, from its lower left corner
    RECORD(CaptureScreen, ComponentType, CaptureImage, target, Scale)

protected:
    void OnFrame() override;

private:
    bool Show(const Engine::TextureAsset& picture) const;

    bool CaptureImageCheck = false;
};

// Gives the canvas on its object a camera: one that it finds by name, the main one, or a copy of it.
class GUICanvasCameraSetting : public Engine::Component {
public:
    Engine::OptionalRef<Engine::Camera> cam;
    std::string CameraName;
    bool useMainCamera = false;
    bool CameraInstance = false;  // use a copy
    int32_t DepthAddition = 0;    // of the copy
    Engine::OptionalRef<CamEffectRadialCntrl> RadialCameraController;
    bool _AddCullingMask = false;
    int32_t _AddLayerID = 0;
    RECORD(GUICanvasCameraSetting, cam, CameraName, useMainCamera, CameraInstance, DepthAddition,
           RadialCameraController, _AddCullingMask, _AddLayerID)

protected:
    void OnCreate() override;
    void OnDestroy() override;

private:
    Engine::Ref<Engine::SceneObject> DupulicateCam;
};
