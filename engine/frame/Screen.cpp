#include "engine/frame/Screen.h"

#include "engine/base/Files.h"
#include "engine/draw/Painter.h"
#include "engine/draw/ScenePainter.h"
#include "engine/frame/Window.h"
#include "engine/ui/Canvas.h"

namespace Engine {

namespace {

int width = Screen::kWidth, height = Screen::kHeight;

PixelRect DrawnSize() { return Window::IsOpen() ? Window::ShownAt() : PixelRect{0, 0, width, height}; }

}  // namespace

int Screen::Width() { return width; }

int Screen::Height() { return height; }

void Screen::SetSize(int newWidth, int newHeight) {
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
}

float Screen::PixelsPerUnit() { return static_cast<float>(DrawnSize().height) / Canvas::kHeight; }

TextureAsset Screen::TakePicture() {
    Canvas::ForceUpdate();
    const PixelRect size = DrawnSize();
    const float scale = static_cast<float>(size.height) / static_cast<float>(height);
    const TextureAsset picture = Texture::MakeTarget(size.width, size.height);
    ScenePainter::DrawTargets(scale);
    Painter& painter = Painter::Instance();
    painter.BeginTarget(*picture);
    painter.Clear({0, 0, 0, 1});
    ScenePainter::DrawScreen(scale, Painter::kTargetDetail);
    painter.End();
    return picture->Copy();
}

bool Screen::SavePicture(const std::filesystem::path& path) { return Files::WriteWhole(path, TakePicture()->ToPng()); }

}  // namespace Engine
