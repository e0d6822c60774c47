#pragma once

#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/Graphic.h"

namespace ZLKIT::GUI {

// Cuts graphics by the alpha of a picture that lies over the mask's rectangle. It works on whatever Apply is called
// for, wherever that lies; a mask that moves afterwards takes its graphics along only after Initialize and Apply.
class AlphaMask : public Engine::Component {
public:
    Engine::TextureAsset texture;
    RECORD(AlphaMask, texture)

    // Masks all graphics on the object and below it.
    virtual void Apply(Engine::SceneObject& item);
    // Finds out where the mask lies.
    virtual void Initialize();
    // The same material, masked; one for all of the same shader and colour. Without a masking shader, the material
    // itself.
    virtual Engine::MaterialAsset ReplaceShaderToAlphaMask(const Engine::MaterialAsset& material);

private:
    Engine::Vector2 offset, scale;  // from places in the world to places in the texture
    std::vector<Engine::MaterialAsset> matList;
    bool initialized = false;
};

// Something that a mask cuts, such as an item of a list: the given mask, or the nearest one above.
class AlphaMaskItem : public Engine::Component {
public:
    Engine::OptionalRef<AlphaMask> alphaMask;
    RECORD(AlphaMaskItem, alphaMask)

    virtual void SetAlphaMask(AlphaMask* mask) { alphaMask = mask; }
    virtual void Apply();

protected:
    void OnFirstFrame() override;
};

}  // namespace ZLKIT::GUI
