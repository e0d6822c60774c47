/*
 * Declares three groups of conditions on abilities, which share the way Filter collects a card's
 * effects and differ in how they test them. Each group owns its params as members and enters their
 * addresses in the params list of the base class when it is constructed. Initialize then fills
 * them from the player's choices, and CheckFilter reads them for card after card without changing
 * anything.
 */
#pragma once

#include <initializer_list>

#include "scenes/cards/conditions/Filter.h"

// The groups of conditions that look at what a card's abilities do.
namespace Ivra::Scenes::Common::CardFilter {

// Has a type of its own only to bind RowParam to the table of bad states, which stays private to
// the source file.
class BadStatusParam : public RowParam {
public:
    BadStatusParam();
};

// Abilities that resist bad states.
class FilterBadStatus : public Filter {
public:
    explicit FilterBadStatus(Util::IDataRepository& dataRepository);
    bool CheckFilter(const CardData& card) const override;

private:
    // The base class points to this member, which is one reason why a Filter can't be copied: the
    // copy would point into the original.
    BadStatusParam badStatusParam;
};

class GimmickParam : public RowParam {
public:
    // Hands the gimmick table to RowParam, which keeps a reference to it.
    GimmickParam();
};

// Abilities that resist or break what lies on the letter row.
class FilterGimmick : public Filter {
public:
    explicit FilterGimmick(Util::IDataRepository& dataRepository);
    // The only check here whose chosen values may all be required at once, by
    // IsOptionGimmickFullMatching.
    bool CheckFilter(const CardData& card) const override;

private:
    GimmickParam gimmickParam;
};

using KillerTypeParam = ButtonParam<FilterType::ABILITY_KILLER>;
using GuardTypeParam = ButtonParam<FilterType::ABILITY_GUARD>;
using WordChangeParam = ButtonParam<FilterType::ABILITY_WORD_CHANGE>;
using BarrierPenetrationParam = ButtonParam<FilterType::ABILITY_BARRIER_PENETRATION>;
using CoreGimmickParam = ButtonParam<FilterType::ABILITY_CORE_GIMMICK>;
using ComboPlusParam = ButtonParam<FilterType::ABILITY_COMBO_PLUS>;
using DrawAtkUpTypeParam = ButtonParam<FilterType::DRAW_ATK_UP>;
using DrawDefUpTypeParam = ButtonParam<FilterType::DRAW_DEF_UP>;
using DrawHealParam = ButtonParam<FilterType::DRAW_HEAL>;
using DrawAbnormalRecoveryTypeParam = ButtonParam<FilterType::DRAW_ABNORMAL_RECOVERY>;
using TableAtkUpTypeParam = ButtonParam<FilterType::TABLE_ATK_UP>;
using TableDefUpTypeParam = ButtonParam<FilterType::TABLE_DEF_UP>;

// Everything else that abilities do, a button for each kind.
class FilterAbility : public Filter {
public:
    explicit FilterAbility(Util::IDataRepository& dataRepository);
    // Collects the effects once and hands the same list to the checks below, which must all hold.
    bool CheckFilter(const CardData& card) const override;

private:
    // Each looks at the effects of the card's abilities, and holds when its button asks for nothing.
    bool IsSelectedKiller(const AbilityAffects& affects) const;
    bool IsSelectedGuard(const AbilityAffects& affects) const;
    bool IsSelectedWordChange(const AbilityAffects& affects) const;
    bool IsSelectedBarrierPenetration(const AbilityAffects& affects) const;
    bool IsSelectedCoreGimmick(const AbilityAffects& affects) const;
    bool IsSelectedComboPlus(const AbilityAffects& affects) const;
    bool IsSelectedDrawAtkUp(const AbilityAffects& affects) const;
    bool IsSelectedDrawDefUp(const AbilityAffects& affects) const;
    bool IsSelectedDrawHeal(const AbilityAffects& affects) const;
    bool IsSelectedDrawAbnormalRecovery(const AbilityAffects& affects) const;
    bool IsSelectedTableAtkUp(const AbilityAffects& affects) const;
    bool IsSelectedTableDefUp(const AbilityAffects& affects) const;

    // Choosers hold the places of the chosen values and are asked with Accepts; switches hold a
    // single number and are asked with Flag.
    KillerTypeParam killerTypeParam;
    GuardTypeParam guardTypeParam;
    WordChangeParam wordChangeParam;
    BarrierPenetrationParam barrierPenetrationParam;
    CoreGimmickParam coreGimmickParam;
    ComboPlusParam comboPlusParam;
    DrawAtkUpTypeParam drawAtkUpTypeParam;
    DrawDefUpTypeParam drawDefUpTypeParam;
    DrawHealParam drawHealParam;
    DrawAbnormalRecoveryTypeParam drawAbnormalRecoveryTypeParam;
    TableAtkUpTypeParam tableAtkUpTypeParam;
    TableDefUpTypeParam tableDefUpTypeParam;
};

}  // namespace Ivra::Scenes::Common::CardFilter
