#pragma once

#include "engine/draw/Texture.h"
#include "engine/object/Component.h"
#include "engine/object/OptionalRef.h"

// Puts a picture of the screen onto a mesh or an image, each time that `CaptureImage` changes.
class CaptureScreen : public Engine::Component {
public:
    MEMBER_ENUM(RenderType, Mesh_Render = 10, GUI_Image = 20, GUI_RawImage = 30)

    RenderType ComponentType = RenderType::Mesh_Render;
    bool CaptureImage = false;
    Engine::OptionalRef<Engine::SceneObject> target;  // by default the own object
    float Scale = 1;                                  // the part of the screen, from the lower left corner
    RECORD(CaptureScreen, ComponentType, CaptureImage, target, Scale)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    static Engine::Routine Capture(Engine::Ref<CaptureScreen> screen);
    bool HasPlace() const;
    void Show(const Engine::TextureAsset& picture);

    bool CaptureImageCheck = false;
    bool hasPlace_ = false;
};
