#pragma once

#include "engine/object/Component.h"
#include "engine/ui/Image.h"

namespace Ivra::Scenes::Battle {

// Glows around a letter that belongs to a word which sets off the card's skill. There is one for each element.
class SkillWordFixView : public Engine::Component {
public:
    void ShowSkill(bool isShow);
    void ShowSuperSkill(bool isShow);
    void Stop() { ShowSuperSkill(false); }

protected:
    Engine::Ref<Engine::SceneObject> objSkillRoot;
    Engine::Ref<Engine::SceneObject> objSuperSkillRoot;
    Engine::Ref<Engine::Image> imgGlowFrame;

public:
    RECORD(SkillWordFixView, objSkillRoot, objSuperSkillRoot, imgGlowFrame)
};

}  // namespace Ivra::Scenes::Battle
