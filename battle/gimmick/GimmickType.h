#pragma once

#include <cstdint>

namespace Ivra::Scenes::Battle {

// What lies on the letter slots. Conditions of enemies and stored battles have the numbers.
enum class GimmickType : int32_t {
    None = 0,
    BlockShield = 101,
    BlockSpike = 102,
    BlockWall = 103,
    BlockElectric = 104,
    BlockMosaic = 105,
    BlockHeal = 106,
    BlockFreeze = 107,
    BlockGimmickMax = 200,
    CellChenge = 201,
    CellDownAtk = 202,
    CellCopy = 203,
    CellLandmine = 204,
    CellGimmickMax = 300,
    TimeBomb = 301,
    BlockAndCell = 900,
};

// Block gimmicks lie on given letters, cell gimmicks on free slots.
class GimmickTypeExtension {
public:
    static bool IsBlockGimmickType(GimmickType t) { return IsIn(t, 1, 199); }
    static bool IsCellGimmickType(GimmickType t) { return IsIn(t, 201, 299); }
    static bool IsWordGimmickType(GimmickType t) { return IsIn(t, 1, 299); }

private:
    static bool IsIn(GimmickType t, int32_t first, int32_t last) {
        return static_cast<int32_t>(t) >= first && static_cast<int32_t>(t) <= last;
    }
};

// How the letter rows of the master mark the slots where a gimmick would like to lie.
enum class GimmickSetPlaceSign : char {
    NONE = '_',
    SPIKE = '0',
    WALL = '1',
    BRAKE_SHIELD = '2',
    ELECTRIC = '3',
    BRAKE_HEAL = '4',
    BRAKE_FREEZE = '5',
    MOSAIC = '9',
    ATK_DOWN = 'a',
    CHANGE = 'b',
    COPY = 'c',
    LANDMINE = 'd',
    ORDER = 'z',
};

}  // namespace Ivra::Scenes::Battle
