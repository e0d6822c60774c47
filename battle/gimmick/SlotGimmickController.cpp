/*
 * Chooses letter slots for a gimmick, puts units on them and takes the units away again. In
 * OnEnemyFirst, DecideUnitPlace collects candidates, TakeSlots draws from them and changes their
 * status, the bullets fly, and CreateUnits makes the units. A resumed battle skips the draw and
 * reads the places from the stored words. The status of the slots and the list `units` describe
 * the same gimmicks, so they have to change together.
 */
#include "battle/gimmick/SlotGimmickController.h"

#include <algorithm>

#include "battle/damage/Surroundings.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/Word.h"
#include "data/resources/SceneResourceContainer.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle {

using Engine::Routine;

SlotGimmickController::~SlotGimmickController() = default;

Engine::Transform* SlotGimmickController::PlaceOf(const Word& word) const { return word.gimmickEffectPos->transform; }

// The slots that the turn's letter row marks for this kind: those of the first place text that fits.
std::vector<int32_t> SlotGimmickController::RecommendedSlots() const {
    std::vector<int32_t> slots;
    if (Game().SelectedDungeonWordsId() <= 0) return slots;
    const auto rows = Game().repository->GetDungeonWords(Game().SelectedDungeonWordsId());
    const int32_t row = Game().DungeonWordsIdx();
    if (row < 0 || row >= std::ssize(rows)) return slots;
    const auto words = Game().Words();
    for (const std::string& places : rows[row]->master->gimmick_set_places) {
        for (size_t slot = 0; slot < std::min(places.size(), words.size()); ++slot) {
            if (places[slot] == static_cast<char>(DungeonPlaceSign()) && words[slot]->status == FreeStatus()) {
                slots.push_back(static_cast<int32_t>(slot));
            }
        }
        // One usable slot is enough to settle on this text; marks of later texts are not mixed in.
        if (!slots.empty()) break;
    }
    return slots;
}

std::vector<int32_t> SlotGimmickController::DecideUnitPlace() {
    std::vector<int32_t> candidates = RecommendedSlots();
    const bool isFillingUp = !candidates.empty();
    // When a count of 3 meets a single recommended slot, the other free slots that suit join it in
    // one common draw.
    if (std::ssize(candidates) < std::max(GimmickAffect.count, 1)) {
        const std::vector<int32_t> recommended = candidates;
        for (int32_t slot = 0; slot < Game().wordManager->wordLength; ++slot) {
            const bool isKnown = std::find(recommended.begin(), recommended.end(), slot) != recommended.end();
            if (!isKnown && Game().Words()[slot]->status == FreeStatus() && Suits(slot, isFillingUp))
                candidates.push_back(slot);
        }
    }
    return TakeSlots(std::move(candidates), GimmickAffect.count);
}

std::vector<int32_t> SlotGimmickController::TakeSlots(std::vector<int32_t> candidates, int32_t count) const {
    std::vector<int32_t> taken;
    while (!candidates.empty() && std::ssize(taken) < count) {
        const auto drawn = candidates.begin() + Util::Random::Range(0, static_cast<int32_t>(candidates.size()));
        taken.push_back(*drawn);
        // Marked at once, before a unit exists, so that the slot no longer counts as free while
        // the bullets are flying.
        Game().Words()[*drawn]->status = TakenStatus();
        candidates.erase(drawn);
    }
    return taken;
}

Routine SlotGimmickController::OnEnemyFirst() {
    if (EnableTurn > 0) co_return;
    IsExecute = true;
    // Frees the old slots first, so that they can be drawn again.
    RemoveAllUnits();
    EnableTurn = Lifetime();
    const std::vector<int32_t> places = DecideUnitPlace();
    co_await ShootBulletsToUnitPlaces(places);
    CreateUnits(places);
}

void SlotGimmickController::CreateUnits(const std::vector<int32_t>& places) {
    for (const int32_t place : places) {
        Word& word = *Game().Words()[place];
        Engine::SceneObject* object =
            Game().battleResources->InstantiateLoadObject("Prefabs/Battle/" + UnitPrefabName(), PlaceOf(word));
        auto* unit = object ? object->GetComponent<WordGimmickUnit>() : nullptr;
        if (!unit) {
            // Without a unit nothing here would free the slot later, so its status is given back
            // now.
            word.status = FreeStatus();
            continue;
        }
        unit->StandOn(word, shared_from_this(), TakenStatus());
        units.push_back(unit);
        unit->OnEntry();
        OnUnitCreated(*unit);
        word.transform->SetAsLastSibling();  // over its neighbours
    }
}

// Shoots no bullets, since the gimmick lay there before. If no stored slot matches, EnableTurn
// stays as it is and OnEnemyFirst can lay the gimmick anew.
Routine SlotGimmickController::OnBattleResume() {
    if (EnableTurn > 0) co_return;
    IsExecute = true;
    std::vector<int32_t> places;
    const auto& saved = Game().repository->resumeData().data.words;
    // Another enemy may have the same kind of gimmick on the row, so the owner has to match as
    // well.
    const auto isMine = [this](const std::shared_ptr<Util::WordResumeData>& slot) {
        return slot && slot->gimmick && slot->gimmick->type == static_cast<int32_t>(GimmickType()) &&
               slot->gimmick->owner_index == EnemyIndex() && slot->status == static_cast<int32_t>(TakenStatus());
    };
    for (size_t i = 0; i < saved.size(); ++i) {
        if (!isMine(saved[i])) continue;
        EnableTurn = saved[i]->gimmick->enable_turn;
        places.push_back(static_cast<int32_t>(i));
    }
    CreateUnits(places);
    // Looks the slot up by the word's index, as `units` lacks the places for which CreateUnits
    // made no unit. It comes after OnEntry, so the stored duration is the one that stays.
    for (WordGimmickUnit* unit : units) unit->Duration = saved[unit->SettingWord()->index]->gimmick->duration;
}

void SlotGimmickController::RemoveUnit(WordGimmickUnit& unit) {
    std::erase(units, &unit);
    unit.RemoveUnit(FreeStatus());
}

void SlotGimmickController::RemoveFrom(const Word& word) {
    if (WordGimmickUnit* unit = word.gimmickUnit) RemoveUnit(*unit);
}

void SlotGimmickController::RemoveAllUnits() {
    // The list is emptied before the units go, so nothing that happens during their removal can
    // disturb the loop.
    for (const auto& unit : std::exchange(units, {})) {
        if (unit) unit->RemoveUnit(FreeStatus());
    }
}

void BlockGimmickController::OnTurnEnd() {
    // A lifetime of 1 ends at the first turn's end: 1 becomes 0 and the gimmick goes.
    if (--EnableTurn <= 0) RemoveGimmick();
    if (units.empty()) InitControllerData();
}

std::vector<Word*> BlockGimmickController::GetBothSideWords(int32_t unitWordIndex) {
    std::vector<Word*> sides;
    const auto words = Game().Words();
    for (const int32_t side : {unitWordIndex - 1, unitWordIndex + 1}) {
        if (side >= 0 && side < Game().wordManager->wordLength && words[side]->IsEntry()) sides.push_back(words[side]);
    }
    return sides;
}

// Beyond the row's ends nothing is open. With given letters on slots 0 to 2 and a free slot 3,
// slot 2 passes while 0 and 1 don't.
bool BlockGimmickController::HasOpenNeighbour(int32_t slot) {
    const auto words = Game().Words();
    const auto isOpen = [&](int32_t side) {
        return side >= 0 && side < Game().wordManager->wordLength && words[side]->status != LetterSlot::Status::Block &&
               words[side]->status != LetterSlot::Status::BlockGimmick;
    };
    return isOpen(slot - 1) || isOpen(slot + 1);
}

}  // namespace Ivra::Scenes::Battle
