#pragma once

#include "engine/draw/Material.h"
#include "engine/draw/Texture.h"

namespace ZLKIT::GUI {

// A picture that texts may show between their letters. Its name is that of the sprite.
struct Icon {
    float scale = 1;
    Engine::SpriteAsset sprite;
    Engine::MaterialAsset material;  // nothing means the plain one
    RECORD(Icon, scale, sprite, material)
};

}  // namespace ZLKIT::GUI
