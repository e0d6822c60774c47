#include "scenes/common/items/ItemTray.h"

#include <algorithm>

#include "engine/ui/LayoutGroup.h"
#include "scenes/common/dialog/View.h"

namespace Ivra::Scenes::Common {

namespace {

// Takes from the dialog's height what its content doesn't need.
void Shorten(const Dialog::View& dialog, float spare) {
    Engine::Transform* const deco = dialog.imgBaseDeco ? dialog.imgBaseDeco->transform : nullptr;
    for (Engine::Transform* const panel : {dialog.dlgBase.Get(), dialog.dlgFlame.Get(), deco}) {
        if (panel && spare > 0) panel->SetSize({panel->Size().x, panel->Size().y - spare});
    }
}

}  // namespace

void FitTray(const Dialog::View& dialog, Engine::Transform& grid) {
    constexpr int kFew = 4;
    constexpr float kLarge = 160.f / 112;  // the width of a picture, by what it has among many
    constexpr float kAir = 16;             // beside the names of the outer ones
    auto* const layout = grid.gameObject->GetComponent<Engine::GridLayout>();
    if (!layout) return;
    const Engine::Vector2 window = grid.Parent()->Size();
    const auto count = static_cast<int>(grid.ChildCount());
    float scale = 1;
    if (count >= 1 && count <= kFew) {
        layout->columns = count == kFew ? 2 : count;
        const Engine::Vector2 block = layout->PreferredSize();
        scale = std::min({kLarge, (window.x - 2 * kAir) / block.x, window.y / block.y});
        grid.SetLocalScale({scale, scale, 1});
    }
    Shorten(dialog, window.y - layout->PreferredSize().y * scale);
}

}  // namespace Ivra::Scenes::Common
