#pragma once

#include "framework/ui/effects/MeshEffect.h"
#include "framework/ui/widgets/AlphaMask.h"

namespace ZLKIT::Art::GUI {

// Graphics with this one keep their material.
class DisabledChangeMaterial : public Engine::Component {
public:
    RECORD(DisabledChangeMaterial)
};

// Gives the graphics on its object and below it other materials for as long as it is enabled.
class MaterialChanger : public Engine::Component {
public:
    MEMBER_ENUM(Mode, ReplaceByShaderName, ReplaceByMaterialName)
    struct MaterialPair {
        Engine::MaterialAsset original;  // none: the plain one
        Engine::MaterialAsset replacement;
        RECORD(MaterialPair, original, replacement)
    };

    Engine::OptionalRef<ZLKIT::GUI::AlphaMask> alphaMask;  // the nearest one above, unless told otherwise
    Mode mode = Mode::ReplaceByShaderName;
    std::vector<MaterialPair> materials;
    Engine::Color color;  // of all replacements
    RECORD(MaterialChanger, alphaMask, mode, materials, color)

    void ReplaceMaterials(bool useReplacement);
    // A copy that may be changed freely.
    static Engine::MaterialAsset GetNewMaterial(const Engine::MaterialAsset& mat);

protected:
    void OnCreate() override { MaterialInstantiate(); }
    void OnEnable() override;
    void OnDisable() override;

private:
    void MaterialInstantiate();
    void RefreshAlphaMask();
    // What graphics are matched by.
    std::string KeyOf(const Engine::MaterialAsset& material) const;
};

// Pushes the corners of a graphic into those of the screen, so that it covers all of it.
class Stretch : public MeshEffect {
public:
    RECORD(Stretch)

    void ModifyVertices(std::vector<Engine::Vertex>& vList) override;
};

}  // namespace ZLKIT::Art::GUI
