/*
 * Shows a core on its card and counts the words that ran through it. OnEntry ties unit and word to
 * each other, Fill raises the bar, and RemoveUnit undoes the tie. PlayToEnd starts an animation
 * and waits until its event or OnDisable clears isPlaying_.
 */
#include "battle/gimmick/WordCoreUnit.h"

#include "assets/sound/SePlayer.h"
#include "battle/hand/Word.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void WordCoreUnit::OnCreate() {
    eventReceiver->onEvent = [this](int32_t) { isPlaying_ = false; };
}

void WordCoreUnit::OnEntry(Word& word, int32_t limit) {
    settingWord = &word;
    word.coreUnit = this;
    word.status = LetterSlot::Status::CoreGimmick;
    MaxDuration = limit;
    hpBar->MaxHp = static_cast<float>(limit);
    hpBar->SetHp(0);
    SePlayer::Play(Sound::BATTLE::SE_GIMIC_SET);
}

Engine::Routine WordCoreUnit::Fill() {
    ++duration;
    damageAnimator->SetTrigger("active");
    hpBar->SetHp(static_cast<float>(duration));
    // With a limit of 3 the third word plays "max"; later ones don't play it again.
    if (IsGageMax() && !std::exchange(isReachGageMax, true)) co_await PlayToEnd("max");
}

Engine::Routine WordCoreUnit::PlayToEnd(const char* trigger) {
    const Engine::Ref<WordCoreUnit> self = this;
    // An inactive object plays no animation, so waiting for its event would never end.
    isPlaying_ = gameObject->IsActive();
    animator->SetTrigger(trigger);
    while (self && self->isPlaying_) co_await Engine::NextFrame{};
}

void WordCoreUnit::RemoveUnit() {
    if (Word* word = settingWord) {
        word->status = LetterSlot::Status::Entry;
        word->coreUnit = nullptr;
    }
    settingWord = nullptr;
    // Switching off calls OnDisable, which lets a waiting PlayToEnd finish.
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::WordCoreUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_core_damage", Ivra::Scenes::Battle::WordCoreUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_core_heal", Ivra::Scenes::Battle::WordCoreUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_core_attack", Ivra::Scenes::Battle::WordCoreUnit)
