#pragma once

#include "battle/gimmick/SlotGimmickController.h"

namespace Ivra::Scenes::Battle {

// A trap on a free slot for one turn. It acts on the card that is placed there, unless an ability of the card keeps it
// off.
class CellGimmickController : public SlotGimmickController {
public:
    void OnSetCard(int32_t cardIdx, int32_t wordIdx, Chara card, Word* word, Callback callback) override;
    void OnTurnEnd() override { InitControllerData(); }

protected:
    Status FreeStatus() const override { return Status::Empty; }
    Status TakenStatus() const override { return Status::CellGimmick; }
    int32_t Lifetime() const override { return 1; }

    virtual std::string ResistText() const = 0;
    // What the trap does. The slot is told of the card's letter when it has ended.
    virtual Engine::Routine Act(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit, Chara card) = 0;
    virtual void OnResisted(Word& word, Common::CharaData& card) {}
    Engine::Routine PlayOut(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit) const;

private:
    Engine::Routine React(int32_t cardIdx, Engine::Ref<Word> word, Chara card, Callback callback);
};

// Weakens the card's attack. A card that resists may grow stronger instead.
class AtkDownGimmickController : public CellGimmickController {
public:
    static constexpr int32_t BuffFixValue = 2;

    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::CellDownAtk; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::CellAtkDownGuard; }
    void OnTurnEnd() override;

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_atkdown"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::ATK_DOWN; }
    std::string ResistText() const override { return "弱体ガード"; }
    void OnUnitCreated(WordGimmickUnit& unit) override;
    Engine::Routine Act(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit, Chara card) override;
    void OnResisted(Word& word, Common::CharaData& card) override;

private:
    void AddBuff(Word& word, Common::CharaData& card, int32_t value) const;
};

// Changes the card's letter.
class ChangeGimmickController : public CellGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::CellChenge; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::CellChangeGuard; }

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_change"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::CHANGE; }
    std::string ResistText() const override { return "チェンジ\nガード"; }
    Engine::Routine Act(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit, Chara card) override;
};

// Gives the card the letter of the nearest slot that has one.
class CopyGimmickController : public CellGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::CellCopy; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::CellCopyGuard; }

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_copy"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::COPY; }
    std::string ResistText() const override { return "コピー\nガード"; }
    Engine::Routine Act(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit, Chara card) override;

private:
    static Word* KanaCopy(int32_t wordIdx);
};

// Hurts the party, and changes the card's letter to another one that it could have.
class LandmineGimmickController : public CellGimmickController {
public:
    Battle::GimmickType GimmickType() const override { return Battle::GimmickType::CellLandmine; }
    Common::AbilityType ResistAbilityType() const override { return Common::AbilityType::CellLandmineGuard; }

protected:
    std::string UnitPrefabName() const override { return "btl_gimmick_landmine"; }
    GimmickSetPlaceSign DungeonPlaceSign() const override { return GimmickSetPlaceSign::LANDMINE; }
    std::string ResistText() const override { return "地雷ガード"; }
    Engine::Routine Act(Engine::Ref<Word> word, Engine::Ref<WordGimmickUnit> unit, Chara card) override;
};

}  // namespace Ivra::Scenes::Battle
