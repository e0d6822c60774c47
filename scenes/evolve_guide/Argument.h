#pragma once

#include <memory>
#include <utility>

#include "data/cards/CardData.h"
#include "engine/base/Value.h"

// The guide to evolution. "Map.EvolveInfoDialog" lists the player's cards by what they still lack; from there he goes
// on to the materials of one card, and to the places where one of them can be found. All three are overlays. The first
// one needs no argument; how other screens open the last one:
namespace Ivra::Scenes::Map::EvolveInfoDialog::Method {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Common::CardData> card, int32_t needLuk) : card(std::move(card)), needLuk(needLuk) {}

    std::shared_ptr<Common::CardData> card;  // the material, in the form that is asked for
    int32_t needLuk;
};

}  // namespace Ivra::Scenes::Map::EvolveInfoDialog::Method
