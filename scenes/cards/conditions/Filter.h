#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "data/cards/AbilityData.h"
#include "scenes/cards/conditions/Choices.h"

namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {
class CardData;
}

namespace Ivra::Scenes::Common::CardFilter {

// The numbers that cards of one kind must have, one of them: elements, letters, bad states. Without any, all cards will
// do.
class FilterParam {
public:
    virtual ~FilterParam() = default;

    std::vector<int32_t> Parameter;

    // Takes over what the player has chosen by now.
    virtual void InitializeFilterParam() = 0;

    bool HasParameter() const { return !Parameter.empty(); }
    // What a switch says: it is on at 1 alone.
    bool Flag() const { return HasParameter() && Parameter.front() == 1; }
    template <class Test>
    bool Accepts(const Test& test) const {
        return Parameter.empty() || std::ranges::any_of(Parameter, test);
    }
    template <class Test>
    bool AcceptsAll(const Test& test) const {
        return std::ranges::all_of(Parameter, test);
    }
    bool AcceptsNumber(int32_t number) const {
        return Accepts([number](int32_t wanted) { return wanted == number; });
    }
};

// The choice of one button.
template <FilterType type>
class ButtonParam : public FilterParam {
public:
    void InitializeFilterParam() override { Parameter = FilterChoice::Selected(type); }
};

// A row of switches, each of which stands for a number.
class RowParam : public FilterParam {
public:
    using TypeDic = std::vector<std::pair<FilterType, int32_t>>;

    explicit RowParam(const TypeDic& dic) : dic(dic) {}
    void InitializeFilterParam() override;

private:
    const TypeDic& dic;
};

// One group of conditions that a card must meet. The groups that ask for abilities all see the same ones, by the
// player's options.
class Filter {
public:
    explicit Filter(Util::IDataRepository& dataRepository) : dataRepository(dataRepository) {}
    Filter(const Filter&) = delete;
    virtual ~Filter() = default;

    // Takes over the player's choices and how closely he looks.
    void Initialize(const OptionFlags& flags) {
        InitializeFilterParam();
        optionFlags = flags;
    }
    void InitializeFilterParam();
    // Something is chosen at all.
    bool IsValid() const { return std::ranges::any_of(params, &FilterParam::HasParameter); }
    virtual bool CheckFilter(const CardData& card) const = 0;

protected:
    // The bad state that each place of the lists of them stands for.
    static Battle::BadStateType BadStateOf(int32_t place);

    // The effects of all abilities that count.
    AbilityAffects GetAbilityAffects(const CardData& card) const;
    bool CheckLuckBoost(const AbilityAffect& affect, const CardData& card) const;
    // The card that an effect turns this one into; nullptr when the master doesn't know it.
    std::shared_ptr<CardData> GetMetamorphoseCardData(const CardData& card, const AbilityAffect& affect) const;

    std::vector<FilterParam*> params;  // the group's own
    OptionFlags optionFlags;
    Util::IDataRepository& dataRepository;

private:
    AbilityDatas GetAbilityDataList(const CardData& card) const;
    std::shared_ptr<AbilityData> GetEvolvedLeaderAbility(const CardData& card) const;
};

}  // namespace Ivra::Scenes::Common::CardFilter
