/*
 * Ties one gimmick to one letter slot and plays its animations. StandOn links slot, unit and
 * controller, and RemoveUnit undoes those links before it destroys the object. PlayToEnd waits on
 * a flag that the animation's event, or the disabling of the unit, clears.
 */
#include "battle/gimmick/WordGimmickUnit.h"

#include "assets/sound/SePlayer.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/hand/Word.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Battle {

void WordGimmickUnit::OnCreate() {
    // The event's number is ignored: whichever event arrives ends the wait in PlayToEnd.
    eventReceiver->onEvent = [this](int32_t) { isPlaying_ = false; };
}

void WordGimmickUnit::StandOn(Word& word, std::shared_ptr<WordGimmickController> owner, LetterSlot::Status status) {
    // Slot and unit point at each other, so both ends must be set and cleared together. The shared
    // pointer keeps the controller alive while the unit stands.
    settingWord = &word;
    controller = std::move(owner);
    word.gimmickUnit = this;
    word.status = status;
}

void WordGimmickUnit::OnEntry() {
    Play("entry");
    SePlayer::Play(Sound::BATTLE::SE_GIMIC_SET);
}

void WordGimmickUnit::RemoveUnit(LetterSlot::Status status) {
    // The slot is freed only if it still exists; the unit itself is taken away regardless.
    if (Word* word = settingWord) {
        word->status = status;
        word->gimmickUnit = nullptr;
    }
    settingWord = nullptr;
    controller = nullptr;
    gameObject->SetActive(false);
    Engine::SceneObject::Destroy(gameObject);
}

Engine::Routine WordGimmickUnit::PlayToEnd(const char* trigger) {
    // The unit may be destroyed while the routine waits, so the loop tests this reference before
    // it reads the flag.
    const Engine::Ref<WordGimmickUnit> self = this;
    // Set before the trigger, so that an early event is not overwritten. An inactive unit starts
    // with false and the routine ends at once instead of waiting for an event.
    isPlaying_ = gameObject->IsActive();
    Play(trigger);
    while (self && self->isPlaying_) co_await Engine::NextFrame{};
}

}  // namespace Ivra::Scenes::Battle

REGISTER_COMPONENT(Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_toge", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_electric", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_mosaic", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_change", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_copy", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_copy_src", Ivra::Scenes::Battle::WordGimmickUnit)
VIEW_TEMPLATE("Prefabs/Battle/btl_gimmick_landmine", Ivra::Scenes::Battle::WordGimmickUnit)
