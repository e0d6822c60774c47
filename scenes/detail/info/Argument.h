#pragma once

#include <memory>

#include "data/cards/CardData.h"
#include "engine/base/Value.h"

// How "Common.Charadetail" opens "Common.Charadetail.Info", the character at large.
namespace Ivra::Scenes::Common::Charadetail::Info {

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<CardData> card, std::shared_ptr<CardData> metamorphoseCardData)
        : card(std::move(card)), metamorphoseCardData(std::move(metamorphoseCardData)) {}

    std::shared_ptr<CardData> card;
    std::shared_ptr<CardData> metamorphoseCardData;  // the form that it takes in battle, if any
};

}  // namespace Ivra::Scenes::Common::Charadetail::Info
