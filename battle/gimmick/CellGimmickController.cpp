/*
 * Springs a trap when a card lands on its slot, then hands control back to whoever placed the
 * card. OnSetCard starts React on the slot, and React either plays the guard and calls OnResisted
 * or waits for the Act of the concrete trap. Both ways end with the slot in Entry status and the
 * callback run, so the placement goes on only after the animations. A slot without a trap of this
 * controller, or a call without a card, runs the callback at once.
 */
#include "battle/gimmick/CellGimmickController.h"

#include <algorithm>

#include "battle/damage/FieldUtil.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/AtkDownGimmickUnit.h"
#include "battle/hand/Word.h"
#include "battle/hand/WordChara.h"
#include "data/cards/CharaData.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Common::BuffCategory;
using Common::CharaData;
using Engine::Ref;
using Engine::Routine;

void CellGimmickController::OnSetCard(int32_t cardIdx, int32_t wordIdx, Chara card, Word* word, Callback callback) {
    const WordGimmickUnit* unit = word ? word->gimmickUnit.Get() : nullptr;
    if (!unit || unit->Controller() != this || !card) {
        callback();
        return;
    }
    word->StartRoutine(React(cardIdx, word, std::move(card), std::move(callback)));
}

Routine CellGimmickController::React(int32_t cardIdx, Ref<Word> word, Chara card, Callback callback) {
    // Keeps the controller alive across the waits below, since the routine runs on the slot and
    // not on the controller.
    const auto self = shared_from_this();
    const Ref<WordGimmickUnit> unit = word->gimmickUnit;
    if (IsReleasedResistAbility(card.get())) {
        word->wordChara->PlayTogeGuard(ResistText());
        co_await unit->PlayToEnd("guard");
        if (word) {
            word->status = Status::Entry;
            OnResisted(*word, *card);
        }
    } else {
        // Act may change the card's letter, so SetCard is called with card->Kana after it has
        // ended. The guard branch leaves the letter alone and does without this.
        co_await Act(word, unit, card);
        if (word) {
            word->status = Status::Entry;
            FieldUtil::SetFieldBuffIcon(card.get(), false);
            SlotRow().SetCard(cardIdx, card, *word, card->Kana, true);
        }
    }
    // Runs even if the slot is gone by now, so whoever waits for the placement is not left
    // hanging.
    callback();
}

Routine CellGimmickController::PlayOut(Ref<Word> word, Ref<WordGimmickUnit> unit) const {
    if (word) word->VoiceSetKanaPlay(0);
    if (unit) co_await unit->PlayToEnd("out");
}

// Weaker attacks.

void AtkDownGimmickController::OnUnitCreated(WordGimmickUnit& unit) {
    static_cast<AtkDownGimmickUnit&>(unit).Show(GimmickAffect.val, BuffFixValue);
}

// The sign of `value` picks the effect on the slot: +2 shows 1, while -2 or 0 shows -1.
void AtkDownGimmickController::AddBuff(Word& word, CharaData& card, int32_t value) const {
    card.buffList.AddBuff(BuffCategory::SpecGimmick, value, GimmickAffect.turn);
    word.StartRoutine(word.DispEffect(BuffCategory::SpecGimmick, value > 0 ? 1 : -1));
}

Routine AtkDownGimmickController::Act(Ref<Word> word, Ref<WordGimmickUnit> unit, Chara card) {
    AddBuff(*word, *card, -GimmickAffect.val);
    // No slot is passed, so PlayOut skips its VoiceSetKanaPlay call; this trap leaves the letter
    // as it is.
    co_await PlayOut(nullptr, unit);
    if (unit) static_cast<AtkDownGimmickUnit&>(*unit).SwitchDebuffRoot(false);
}

// The debuff display goes off for every resisting card. The attack rises only if at least one
// resisting ability has a dBoostValue above 0, and then by BuffFixValue, whatever the size of
// dBoostValue.
void AtkDownGimmickController::OnResisted(Word& word, CharaData& card) {
    auto* unit = static_cast<AtkDownGimmickUnit*>(word.gimmickUnit.Get());
    if (unit) unit->SwitchDebuffRoot(false);
    const auto affects = ResistAffects(card);
    if (std::none_of(affects.begin(), affects.end(), [](const auto& affect) { return affect->dBoostValue > 0; }))
        return;
    if (unit) {
        unit->SwitchMaterial(card.KanaElement());
        unit->SwitchBuffRoot(true);
    }
    AddBuff(word, card, BuffFixValue);
}

void AtkDownGimmickController::OnTurnEnd() {
    CellGimmickController::OnTurnEnd();
    // Goes through all slots, not just those that held a trap.
    for (Word* word : Game().Words()) word->DestroyWordBuffEffect(BuffCategory::SpecGimmick);
}

// Other letters.

Routine ChangeGimmickController::Act(Ref<Word> word, Ref<WordGimmickUnit> unit, Chara card) {
    card->ChangedSkillAffect(GimmickAffect);
    co_await PlayOut(word, unit);
}

// Searches outwards from wordIdx, leaving out the slot itself, and returns the closest filled
// slot. For slot 3 with letters in 1 and 4, the distances are 2 and 1, so slot 4 wins; with
// letters in 1 and 5 they tie and chance decides. With letters on one side only, that side wins at
// any distance. If every other slot is empty, the slot itself is returned, so the result is not
// null.
Word* CopyGimmickController::KanaCopy(int32_t wordIdx) {
    const auto words = Game().Words();
    const int32_t length = Game().wordManager->wordLength;
    const auto nearest = [&](int32_t step) -> int32_t {
        int32_t slot = wordIdx + step;
        while (slot >= 0 && slot < length && words[slot]->IsEmpty()) slot += step;
        return slot >= 0 && slot < length ? slot : -1;
    };
    const int32_t left = nearest(-1), right = nearest(1);
    if (left < 0 && right < 0) return words[wordIdx];
    if (left < 0) return words[right];
    if (right < 0) return words[left];
    const int32_t difference = (wordIdx - left) - (right - wordIdx);
    if (difference == 0) return words[Util::Random::GetChangeNum(2) == 0 ? left : right];
    return words[difference < 0 ? left : right];
}

Routine CopyGimmickController::Act(Ref<Word> word, Ref<WordGimmickUnit> unit, Chara card) {
    const Word& source = *KanaCopy(word->index);
    // The letter is written into the controller's own GimmickAffect, which each later copy
    // overwrites. It is applied to the card before the first wait, so another card's copy cannot
    // slip in between.
    GimmickAffect.gimmick_specific_word = Engine::ToUtf8(std::u16string(1, source.letter()));
    GimmickAffect.gimmick_min = 0;
    card->ChangedSkillAffect(GimmickAffect);
    Engine::SceneObject* mark = Game().battleResources->InstantiateLoadObject("Prefabs/Battle/btl_gimmick_copy_src",
                                                                              source.gimmickEffectPos->transform);
    if (mark) {
        // The mark on the source slot plays to its end before the trap's own exit starts. The
        // reference is held because the mark may vanish during that wait.
        const Ref<Engine::SceneObject> shown = mark;
        co_await mark->GetComponent<WordGimmickUnit>()->PlayToEnd("out");
        Engine::SceneObject::Destroy(shown);
    }
    co_await PlayOut(word, unit);
}

Routine LandmineGimmickController::Act(Ref<Word> word, Ref<WordGimmickUnit> unit, Chara card) {
    card->ChangedLandmineAffect(GimmickAffect);
    co_await PlayOut(word, unit);
    // The attacker is looked up only after the animation, when the slot may be gone. Without a
    // valid attacker the letter has still changed, but no damage is dealt.
    const AttackerPtr attacker = word ? word->Attacker() : nullptr;
    if (!AttackParam::IsNotNullAttackChara(attacker)) co_return;
    DamageParam dp = DamageTo(attacker);
    dp.damageCategory = DamageParam::DamageCategory::Spike;
    GetOwner()->PlayDamage(attacker, nullptr, dp, {}, {}, false);
}

}  // namespace Ivra::Scenes::Battle
