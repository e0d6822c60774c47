#pragma once

#include <cstddef>
#include <cstdint>

#include "words/kana/Kana.h"

namespace Ivra {

// One of the seven slots of the battle's letter row, as far as words are concerned. The battle's own slot object
// derives from it and adds all that is seen.
class LetterSlot {
public:
    enum class Status : int32_t {
        Empty = -1,    // a card may be placed
        Entry,         // a placed card
        Block,         // a letter that was there from the turn's beginning
        BlockGimmick,  // such a letter, covered by a gimmick
        CellGimmick,   // a gimmick, on which a card may be placed
        CoreGimmick,   // a placed card that bears a word core
    };

    virtual ~LetterSlot() = default;

    int32_t index = 0;
    Status status = Status::Empty;

    char16_t letter() const { return letter_; }
    void SetLetter(char16_t letter) {
        letter_ = letter;
        kana_ = Kana(letter, 0);
    }
    const Kana& kana() const { return kana_; }

    bool IsEntry() const { return status == Status::Entry || status == Status::CoreGimmick; }
    bool IsEmpty() const { return status == Status::Empty || status == Status::CellGimmick; }
    bool IsGimmick() const { return status == Status::BlockGimmick || status == Status::CellGimmick; }

    // A wall-block gimmick stands here.
    virtual bool HasWall() const = 0;
    // The gimmick here is one that abilities of this type resist.
    virtual bool IsMatchResistAbility(int32_t abilityType) const = 0;
    // How much the gimmick here speaks against using the slot.
    virtual int32_t EvaluationGimmick() const = 0;
    // Puts what is shown of the slot at its place among the others.
    virtual void SetDisplayOrder(size_t position) = 0;

private:
    char16_t letter_ = KanaConfig::Empty;
    Kana kana_;
};

}  // namespace Ivra
