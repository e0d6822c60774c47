#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "data/cards/CardData.h"
#include "engine/base/Value.h"

// How other screens open those in which the player makes his cards stronger.
//
// "BringUp" shows his party. Everything about one card lies above it as overlays; whoever wants to go there straight
// away reserves them and changes to "BringUp":
//
//   BringUp::ReserveEvolution(card);
//   SceneBase::ChangeSceneTransition("BringUp");
namespace Ivra::Scenes::BringUp {

using CardPtr = std::shared_ptr<Common::CardData>;
using Closed = std::function<void(int32_t button)>;

// The overlay "BringUp.Target": one card, and the ways to make it grow. The same record is a result that hands the
// screen a card as it is now.
namespace Target {
struct Argument : Engine::Boxed {
    explicit Argument(CardPtr card, Closed closed = {}) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Closed closed;
};
}  // namespace Target

// The overlay "BringUp.Evolve": what a card becomes, and what that takes.
namespace Evolve {
struct Argument : Engine::Boxed {
    explicit Argument(CardPtr card, Closed closed = {}) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Closed closed;
};
}  // namespace Evolve

// "BringUp" opens with the evolution of this card.
void ReserveEvolution(const CardPtr& card);

// The overlay "BringUp.LimitBonusTop.LbDetailDialog": the abilities that a card can buy.
namespace LimitBonusTop::LbDetailDialog {
struct Argument : Engine::Boxed {
    explicit Argument(CardPtr card, Closed closed = {}, bool isSampleChara = false)
        : card(std::move(card)), closed(std::move(closed)), isSampleChara(isSampleChara) {}

    CardPtr card;
    Closed closed;
    bool isSampleChara;  // shown with all that such a card can get
};
}  // namespace LimitBonusTop::LbDetailDialog

// The overlay "BringUp.AmuletDetailDialog": the abilities of the amulets that a card wears.
namespace AmuletDetailDialog {
struct Argument : Engine::Boxed {
    explicit Argument(CardPtr card, Closed closed = {}) : card(std::move(card)), closed(std::move(closed)) {}

    CardPtr card;
    Closed closed;
};
}  // namespace AmuletDetailDialog

}  // namespace Ivra::Scenes::BringUp
