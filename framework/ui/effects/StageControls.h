#pragma once

#include "engine/animation/Animator.h"
#include "engine/draw/Material.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Text.h"

// Tints a battle's stage: all materials below its object whose shader is one for stages. They are shared, so whatever
// else uses them changes, too.
class StageColorCntrl : public Engine::Component {
public:
    Engine::Color matColor;
    bool isColorUpdate = false;  // whether the colour is handed on
    RECORD(StageColorCntrl, matColor, isColorUpdate)

    // Looks for the materials again: after the stage has got new parts.
    void ReloadMat();
    // Lets go of the materials.
    void Destroy();

protected:
    void OnEnable() override { isCollected_ = false; }
    void OnFrame() override;
    void OnDisable() override { matColor = {}; }

private:
    std::vector<Engine::MaterialAsset> materials;
    bool isCollected_ = false;  // what lies below becomes active later than this component
};

// Hands one number to several animators, so that one animation can drive them all.
class ArtAnimatorController : public Engine::Component {
public:
    std::vector<Engine::OptionalRef<Engine::Animator>> _anim;
    std::string _ParamName;
    int32_t _ParamValue = 0;
    RECORD(ArtAnimatorController, _anim, _ParamName, _ParamValue)

protected:
    void OnFrame() override;
};

// Puts objects away some time after its own has appeared.
class DisableCrystal : public Engine::Component {
public:
    float startTime = 0;  // in seconds
    std::vector<Engine::OptionalRef<Engine::SceneObject>> objs;
    RECORD(DisableCrystal, startTime, objs)

protected:
    void OnFirstFrame() override { StartRoutine(PutAway()); }

private:
    Engine::Routine PutAway();
};

// Knows the text on its object; whether that is drawn sharply is up to the font.
class GUI_FontDitherSharpness : public Engine::Component {
public:
    bool Sharp = false;
    RECORD(GUI_FontDitherSharpness, Sharp)

    Engine::Ref<Engine::Text> label;

protected:
    void OnFirstFrame() override { label = GetComponent<Engine::Text>(); }
};
