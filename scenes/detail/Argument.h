#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "data/cards/CardData.h"
#include "engine/base/Value.h"

// How other screens open the overlay "Common.Charadetail", which tells everything about a card:
//
//   Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(
//       Charadetail::Options{.card = card, .enableInfoButton = true}));
namespace Ivra::Scenes::Common::Charadetail {

struct Options {
    std::shared_ptr<CardData> card;
    bool enableBringup = false;   // its button leads to the card's growth,
    bool enableHowToGet = false;  // or else to where such a card can be had
    std::function<void(int32_t button)> closed;
    bool luckAnimDisp = false;
    bool isSampleChara = false;             // shown as good as such a card can get
    int32_t beforeEvolveId = 0;             // the form that the card has just evolved from
    bool doSwitchModeShiftRequest = false;  // the server hears of a change of form
    bool disableModeShift = false;
    bool enableInfoButton = false;
};

struct Argument : Engine::Boxed, Options {
    explicit Argument(Options options) : Options(std::move(options)) {}
};

// How they open "Common.Charadetail.AbilityDetail", the words and numbers of one ability.
namespace AbilityDetail {

struct Argument : Engine::Boxed {
    Argument(int32_t abilityId, std::shared_ptr<CardData> card, bool isLeader, std::function<void(int32_t)> closed)
        : abiliyId(abilityId), cardData(std::move(card)), isLeader(isLeader), closed(std::move(closed)) {}

    int32_t abiliyId;
    std::shared_ptr<CardData> cardData;  // its luck and rarity decide the numbers
    bool isLeader;
    std::function<void(int32_t button)> closed;
};

}  // namespace AbilityDetail
}  // namespace Ivra::Scenes::Common::Charadetail
