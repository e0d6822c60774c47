#pragma once

#include <optional>

#include "framework/ui/effects/SpriteMesh.h"

// Colours for figures made of sprite meshes. Each acts on all meshes at and below its object.

// One colour for the whole figure, and one that is added tenfold to make it glow.
class A2D_SpriteMeshColor : public Engine::Component {
public:
    Engine::Color _Color, _AddColor{0, 0, 0, 1};
    RECORD(A2D_SpriteMeshColor, _Color, _AddColor)

    // Looks for the figure's meshes; done by itself in the first frame after the component was enabled.
    void GetRenderers();

protected:
    void OnEnable() override { isCollected_ = false; }
    void OnFrame() override;

private:
    std::vector<Engine::Ref<SpriteMesh>> spriteMeshInstances;
    std::vector<Engine::Ref<SkinnedMesh>> _combineRenderer;  // the others that use the figures' shader
    bool isCollected_ = false;
};

// Writes one colour into all corners of the figure whenever it changes, and may change the shaders at the start.
class A2D_VertexColor : public Engine::Component {
public:
    Engine::Color col;
    bool SelectSpriteMeshInstance = true;              // colour the sprite meshes, too
    bool UseSpangle = false;                           // start with the next two
    Engine::MaterialAsset SET_sprite_default_spangle;  // for the sprite meshes
    std::string SET_A2d_Sprites_Spangle;               // the shader of the others
    std::string shd;                                   // the shader that SetShaders gives to all
    bool SetMaterial = false;                          // call SetShaders at the start
    RECORD(A2D_VertexColor, col, SelectSpriteMeshInstance, UseSpangle, SET_sprite_default_spangle,
           SET_A2d_Sprites_Spangle, shd, SetMaterial)

    void SetShaders();

protected:
    void OnFirstFrame() override;
    void OnFrame() override { UpdateVertexColor(); }

private:
    void UpdateVertexColor();

    std::vector<Engine::Ref<SkinnedMesh>> SMR;
    std::vector<Engine::Ref<SpriteMesh>> SMI;
    Engine::Color colCheck;  // what was written last
};

// Makes the corners of a mesh as transparent as the joints that hold them. Of several meshes it follows the last.
class A2D_SyncroBoneColorToVert : public Engine::Component {
public:
    std::vector<Engine::OptionalRef<SkinnedMesh>> skin;  // none: all of the figure
    RECORD(A2D_SyncroBoneColorToVert, skin)

protected:
    void OnFirstFrame() override;
    void OnFrame() override;

private:
    std::vector<float> _bonesCheck;  // the joints' alphas when last applied
};

// Gives all sprite meshes of the figure a copy of a material, and keeps the copy's numbers in step with its own.
class A2D_FadeAlphaEdgeLight : public Engine::Component {
public:
    Engine::MaterialAsset _MatSource;
    Engine::Color _Color, _SubCol;
    float _Range = 0, _RangePow = 0;
    RECORD(A2D_FadeAlphaEdgeLight, _MatSource, _Color, _SubCol, _Range, _RangePow)

protected:
    void OnEnable() override { _ShadeCheck = false; }
    void OnFrame() override;

private:
    void MaterialSet();

    Engine::MaterialAsset _MatHide;  // the copy
    bool _ShadeCheck = false;        // the copy is one of the edge light
};
