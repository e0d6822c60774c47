#pragma once

#include <cstdint>

#include "battle/party/HpBarImageController.h"
#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "framework/ui/widgets/EventReceiver.h"

namespace Ivra::Scenes::Battle {

class Word;
class WordCoreController;

// A word core as it grows on the card of a slot.
class WordCoreUnit : public Engine::Component {
public:
    int32_t MaxDuration = 0;
    int32_t Duration() const { return duration; }
    bool IsGageMax() const { return duration >= MaxDuration; }

    void OnEntry(Word& word, int32_t limit);
    // A word runs through it; ends when that was seen.
    Engine::Routine Fill();
    void PlaySyncKanaAction() { animator->SetTrigger(IsGageMax() ? "judge_max" : "judge"); }
    Engine::Routine PlayToEnd(const char* trigger);
    void RemoveUnit();

protected:
    void OnCreate() override;
    void OnDisable() override { isPlaying_ = false; }

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<Engine::Animator> damageAnimator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;
    Engine::Ref<HpBarImageController> hpBar;

public:
    RECORD(WordCoreUnit, animator, damageAnimator, eventReceiver, hpBar)

private:
    Engine::Ref<Word> settingWord;
    int32_t duration = 0;  // words that ran through it
    bool isReachGageMax = false;
    bool isPlaying_ = false;
};

}  // namespace Ivra::Scenes::Battle
