/*
 * Watches a flag each frame and, when it flips, takes a picture of the screen, cuts out its lower
 * left part and hands it to the target. `OnFirstFrame` settles the target and checks that it has
 * the component that `ComponentType` asks for; without it no picture is taken.
 */
#include "data/util/components/CaptureScreen.h"

#include <cstring>

#include "data/resources/TextureCache.h"
#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/frame/Screen.h"
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"

namespace {

Engine::TextureAsset CutLowerLeft(const Engine::Texture& picture, float scale) {
    // At least one pixel and at most the whole picture, whatever `Scale` says.
    const int width = std::clamp(static_cast<int>(picture.Width() * scale), 1, picture.Width());
    const int height = std::clamp(static_cast<int>(picture.Height() * scale), 1, picture.Height());
    auto part = std::make_shared<Engine::Texture>(width, height);
    part->name = "CaptureScreen-Image";
    uint8_t* to = part->Edit();
    for (int row = 0; row < height; ++row) {
        // Rows are stored from the top down, so the lower part is at the end: half of 1136 rows
        // starts at row 568. A pixel takes 4 bytes.
        const size_t from = static_cast<size_t>(picture.Height() - height + row) * picture.Width() * 4;
        std::memcpy(to + static_cast<size_t>(row) * width * 4, picture.Pixels() + from, static_cast<size_t>(width) * 4);
    }
    return part;
}

}  // namespace

void CaptureScreen::OnFirstFrame() {
    if (!target) target = gameObject;
    hasPlace_ = HasPlace();
    if (!hasPlace_) Engine::Log::Error("マテリアルが取得できませんでした。", gameObject);
}

bool CaptureScreen::HasPlace() const {
    switch (ComponentType) {
        case RenderType::Mesh_Render:
            return target->GetComponent<Engine::Renderer>();
        case RenderType::GUI_Image:
            return target->GetComponent<Engine::Image>();
        case RenderType::GUI_RawImage:
            return target->GetComponent<Engine::RawImage>();
    }
    return false;
}

void CaptureScreen::OnFrame() {
    if (CaptureImage == CaptureImageCheck) return;
    // Either direction of the flip counts, so setting the flag back to false takes another
    // picture.
    CaptureImageCheck = CaptureImage;
    if (hasPlace_) StartRoutine(Capture(this));
}

Engine::Routine CaptureScreen::Capture(Engine::Ref<CaptureScreen> screen) {
    // The picture is taken once the frame is finished, so it holds everything drawn in it.
    co_await Engine::EndOfFrame{};
    if (const auto picture = Engine::Screen::TakePicture()) screen->Show(CutLowerLeft(*picture, screen->Scale));
}

void CaptureScreen::Show(const Engine::TextureAsset& picture) {
    // Checked again, because the target may have gone while the routine waited.
    if (!target) return;
    switch (ComponentType) {
        case RenderType::Mesh_Render:
            target->GetComponent<Engine::Renderer>()->OwnMaterial().SetTexture("_MainTex", picture);
            return;
        case RenderType::GUI_Image:
            target->GetComponent<Engine::Image>()->SetSprite(Ivra::Util::TextureCache::WholeSprite(picture));
            return;
        case RenderType::GUI_RawImage:
            target->GetComponent<Engine::RawImage>()->SetTexture(picture);
            return;
    }
}

REGISTER_COMPONENT(CaptureScreen)
