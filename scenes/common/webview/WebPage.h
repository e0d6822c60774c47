#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvent.h"

namespace IVKT::Common {

// A web page as the game draws it itself: texts, lists, tables and coloured boxes, the way the page's own styles want
// them, with pictures among them. It runs no scripts.
class WebPage : public Engine::Graphic, public Engine::PointerClickHandler {
public:
    DERIVED_RECORD(WebPage, Graphic)

    // The player has tapped a link; its address as the page writes it.
    std::function<void(const std::string& link)> onLink;
    // The page wants a picture; its address as the page writes it.
    std::function<void(const std::string& address)> onPicture;

    // Sets the page as wide as the object, and makes the object as high as the page.
    void Show(const std::string& html);
    // A picture that the page wants has come. The page makes room for it.
    void ShowPicture(const std::string& address, Engine::TextureAsset picture);

    void OnPointerClick(Engine::PointerEvent& event) override;
    Engine::TextureAsset MainTexture() const override;
    bool IsMeshStale() const override;
    bool SnapsToPixels() const override { return true; }

protected:
    void BuildMesh(Engine::MeshBuffer& mesh) override;

private:
    class Content;

    void Arrange();

    std::shared_ptr<Content> content_;
    uint32_t arrangement_ = 0;  // of the letters in the font's atlas when the mesh was built
};

}  // namespace IVKT::Common
