#pragma once

#include <memory>

#include "engine/animation/Animator.h"
#include "engine/object/OptionalRef.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Common {

class SkillData;

// A row that tells of one skill: what it does, and the word that sets it off. Covers lie over one that is locked.
class SkillPart : public Engine::Component {
public:
    // In the battle's own window the condition takes one line.
    void Set(const std::shared_ptr<const SkillData>& skill, bool enable, int32_t triggerId, bool isBattleWindow);
    Engine::SceneObject* ObjKey() const { return objKey; }

    void SetAnimeEnable(bool enable) {
        if (animator) animator->SetEnabled(enable);
    }
    void AnimeOpen() { Play("open"); }
    void AnimeStay() { Play("stay"); }
    void AnimeOut() { Play("out"); }
    void AnimeLock() { Play("lock"); }
    void AnimeTouch() { Play("touch"); }
    void AnimeRelease() { Play("release"); }

protected:
    Engine::Ref<Engine::Image> icon;
    Engine::Ref<Engine::Text> txtCondition, txtName, txtDescribe;
    Engine::OptionalRef<Engine::SceneObject> objKey;
    Engine::OptionalRef<Engine::Animator> animator;
    Engine::OptionalRef<Engine::Image> imgCoverTitle, imgCoverMsg;
    Engine::OptionalRef<Engine::Image> imgDetail;  // there is more to read behind a tap

public:
    RECORD(SkillPart, icon, txtCondition, txtName, txtDescribe, objKey, animator, imgCoverTitle, imgCoverMsg, imgDetail)

private:
    void Play(const char* trigger) {
        if (animator) animator->SetTrigger(trigger);
    }
};

}  // namespace Ivra::Scenes::Common
