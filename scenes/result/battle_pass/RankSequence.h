#pragma once

#include "assets/sound/SoundCues.h"
#include "engine/animation/Animator.h"
#include "engine/assets/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/result/battle_pass/Model.h"

namespace Ivra::Scenes::Result::BattlePass {

// Announces a rank until it is tapped. That there is none above it has a template of its own.
class RankUpPopup : public Engine::Component {
public:
    Engine::Ref<Engine::Text> rankText, specialName;
    Engine::Ref<Engine::SceneObject> specialNameRoot;
    Engine::Ref<Engine::Animator> animator;  // trigger "entry"
    Engine::Ref<Engine::Button> btnNext;
    Sound::SIM se = Sound::SIM::PLAYER_LEVELUP;
    RECORD(RankUpPopup, rankText, specialName, specialNameRoot, animator, btnNext, se)

    Engine::Routine Open(RankPtr rank);
    void OnClick() { isClosed_ = true; }

private:
    bool isClosed_ = false;
};

// What comes after a new rank, one thing after the other: its name, that it is the last one, its rewards.
class RankSequenceView : public Engine::Component {
public:
    Engine::Ref<Engine::SceneObject> overlay;
    Engine::Ref<Engine::Image> backgroundImage;
    Engine::TemplateOf<RankUpPopup> rankUpPopup, rankMaxPopup;
    RECORD(RankSequenceView, overlay, backgroundImage, rankUpPopup, rankMaxPopup)

    Engine::Routine Open(const Model& model);
    // The player wants to go on.
    void OnClick();

private:
    Engine::Routine ShowPopup(const Engine::TemplateOf<RankUpPopup>& source, RankPtr rank);
    static Engine::Routine ShowRewardScene(const Model& model);

    Engine::Ref<RankUpPopup> popup_;
};

}  // namespace Ivra::Scenes::Result::BattlePass
