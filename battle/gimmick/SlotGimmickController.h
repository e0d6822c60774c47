#pragma once

#include <string>

#include "battle/gimmick/WordGimmickController.h"
#include "words/logic/LetterSlot.h"

namespace Ivra::Scenes::Battle {

// A gimmick that lies on single slots. Which ones is drawn: from those that the letter row recommends for its kind, or
// else from all that suit it. What differs between the kinds is said by the operations below.
class SlotGimmickController : public WordGimmickController {
public:
    ~SlotGimmickController() override;

    Engine::Routine OnEnemyFirst() override;
    Engine::Routine OnBattleResume() override;
    void RemoveAllUnits() override;
    // Gives up one slot.
    virtual void RemoveFrom(const Word& word);

protected:
    using Status = LetterSlot::Status;

    virtual std::string UnitPrefabName() const = 0;
    virtual GimmickSetPlaceSign DungeonPlaceSign() const = 0;
    virtual Status FreeStatus() const = 0;   // of slots on which it can be laid
    virtual Status TakenStatus() const = 0;  // of slots on which it lies
    virtual int32_t Lifetime() const { return GimmickAffect.turn; }
    // Whether it may choose the slot: `isFillingUp` when fewer slots are recommended than it needs.
    virtual bool Suits(int32_t slot, bool isFillingUp) const { return true; }
    virtual Engine::Transform* PlaceOf(const Word& word) const;
    // A unit was made.
    virtual void OnUnitCreated(WordGimmickUnit& unit) {}

    std::vector<int32_t> DecideUnitPlace();
    // Draws an order for the slots and takes them.
    std::vector<int32_t> TakeSlots(std::vector<int32_t> candidates, int32_t count) const;
    void CreateUnits(const std::vector<int32_t>& places);
    void RemoveUnit(WordGimmickUnit& unit);

    std::vector<Engine::Ref<WordGimmickUnit>> units;

private:
    std::vector<int32_t> RecommendedSlots() const;
};

// Lies on given letters of the row.
class BlockGimmickController : public SlotGimmickController {
public:
    void OnTurnEnd() override;

protected:
    Status FreeStatus() const override { return Status::Block; }
    Status TakenStatus() const override { return Status::BlockGimmick; }
    // The slots with cards right beside one, the left one first.
    static std::vector<Word*> GetBothSideWords(int32_t unitWordIndex);
    // A card lies beside the slot, or may be placed there.
    static bool HasOpenNeighbour(int32_t slot);
};

}  // namespace Ivra::Scenes::Battle
