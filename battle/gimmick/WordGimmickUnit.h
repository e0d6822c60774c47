#pragma once

#include <cstdint>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/object/Component.h"
#include "framework/ui/widgets/EventReceiver.h"
#include "words/logic/LetterSlot.h"

namespace Ivra::Scenes::Battle {

class Word;
class WordGimmickController;

// A gimmick as it stands on one letter slot.
class WordGimmickUnit : public Engine::Component {
public:
    int32_t Duration = 0;  // what is left of a block that can be broken

    Word* SettingWord() const { return settingWord; }
    WordGimmickController* Controller() const { return controller.get(); }
    // Takes its place on a slot, which has `status` from now on.
    void StandOn(Word& word, std::shared_ptr<WordGimmickController> owner, LetterSlot::Status status);
    virtual void OnEntry();
    // Leaves the slot, which has `status` again.
    void RemoveUnit(LetterSlot::Status status);

    void Play(const char* trigger) { animator->SetTrigger(trigger); }
    // Until the animation tells of its end.
    Engine::Routine PlayToEnd(const char* trigger);

protected:
    void OnCreate() override;
    void OnDisable() override { isPlaying_ = false; }

    Engine::Ref<Engine::Animator> animator;
    Engine::Ref<IVKT::Animation::EventReceiver> eventReceiver;

public:
    RECORD(WordGimmickUnit, animator, eventReceiver)

private:
    Engine::Ref<Word> settingWord;
    std::shared_ptr<WordGimmickController> controller;
    bool isPlaying_ = false;
};

}  // namespace Ivra::Scenes::Battle
