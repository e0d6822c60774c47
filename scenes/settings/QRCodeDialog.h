#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/ui/Image.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/settings/QRCode.h"

// The overlay "QRCode": shows a deck as a picture for other players, and the decks that they have sent. A deck is read
// from a picture that is dropped on the window, such as a screenshot of this dialog, or from a copied text.
namespace Ivra::Scenes::QRCode {

// The base ids in a deck's text, one for each place. Nothing for any other text.
std::optional<std::vector<int32_t>> ReadDeck(std::string_view text);

class Model : public Common::Dialog::Model {
public:
    std::string deckidstring;
};

class View : public Common::Dialog::View {
public:
    Engine::Ref<Engine::SceneObject> QRroot;
    Engine::Ref<Engine::RawImage> QRimage;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnRead, btnCreate, btnQrClose;
    DERIVED_RECORD(View, Common::Dialog::View, QRroot, QRimage, btnRead, btnCreate, btnQrClose)

    void SetQrImage(const Engine::TextureAsset& picture);  // nullptr: hides it
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

protected:
    void OnFrame() override;

private:
    void OnClickCreate();
    // Opens the deck that somebody has sent, or tells how to send one.
    void Take(const std::string& text);
    void SetRecommendDeckDeck(const std::string& text);
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::QRCode
