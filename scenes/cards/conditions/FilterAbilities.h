#pragma once

#include <vector>

#include "scenes/cards/conditions/Filter.h"

// The groups of conditions that look at what a card's abilities do.
namespace Ivra::Scenes::Common::CardFilter {

// Abilities that resist bad states.
class FilterBadStatus : public Filter {
public:
    explicit FilterBadStatus(Util::IDataRepository& dataRepository);
    void InitializeFilterParam() override { badStatusParam.InitializeFilterParam(); }
    bool CheckFilter(const CardData& card) const override;

private:
    RowParam badStatusParam;
};

// Abilities that resist or break what lies on the letter row.
class FilterGimmick : public Filter {
public:
    explicit FilterGimmick(Util::IDataRepository& dataRepository);
    void InitializeFilterParam() override { gimmickParam.InitializeFilterParam(); }
    bool CheckFilter(const CardData& card) const override;

private:
    RowParam gimmickParam;
};

// Everything else that abilities do, a button for each kind.
class FilterAbility : public Filter {
public:
    explicit FilterAbility(Util::IDataRepository& dataRepository);
    void InitializeFilterParam() override;
    bool CheckFilter(const CardData& card) const override;

private:
    std::vector<ButtonParam> params;
};

}  // namespace Ivra::Scenes::Common::CardFilter
