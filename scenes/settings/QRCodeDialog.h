#pragma once

#include "engine/ui/Image.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/settings/QRCode.h"

// The overlay "QRCode": shows a deck as a picture that other players can read with their devices.
namespace Ivra::Scenes::QRCode {

class Model : public Common::Dialog::Model {
public:
    std::string deckidstring;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::SceneObject> QRroot;
    Engine::Ref<Engine::RawImage> QRimage;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnCreate, btnQrClose;
    DERIVED_RECORD(View, Common::Dialog::View, QRroot, QRimage, btnCreate, btnQrClose)

    void SetQrImage(const Engine::TextureAsset& picture);  // nullptr: hides it
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    void OnClickCreate();
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::QRCode
