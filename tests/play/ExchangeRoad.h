#pragma once

#include <string>

#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/ScrollView.h"
#include "framework/core/scene/Manager.h"
#include "scenes/exchange/shelf/ExchangeCellView.h"
#include "tests/play/Road.h"

// For play-throughs that lead through an exchange shop.
class ExchangeRoad : public Road {
protected:
    using Cell = Ivra::Scenes::Map::Exchange::ExchangeCellView;

    ExchangeRoad() : Road(Tutorial::IsOver) {}

    // Of the card in its present form.
    static int32_t LuckOf(int32_t line) {
        const auto card = Ivra::Util::Context::data().GetCardDataByEvolveId(line);
        return card ? card->Luck() : 0;
    }
    // Scrolls to an offer.
    static Cell* FindOffer(const std::string& title) {
        using Engine::EventSystem;
        Until([] { return !ZLKIT::Scene::Manager::isKeptWaiting(); });
        auto* const window = EventSystem::Find("_reuseScroll")->GetComponent<Engine::ScrollView>();
        for (float place = 1; place > -0.1f; place -= 0.125f) {
            window->SetVerticalNormalisedPosition(place);
            Wait(0.1);
            for (auto* cell : window->gameObject->GetComponentsInChildren<Cell>()) {
                Engine::SceneObject* const icon = cell->charaIconButton->gameObject;
                const bool isIt = cell->txtTitle->GetText().find(title) != std::string::npos;
                if (isIt && EventSystem::ObjectAt(EventSystem::ScreenPoint(*icon)) == icon) return cell;
            }
        }
        ADD_FAILURE() << "There is no " << title;
        return nullptr;
    }
    void TapOffer(const std::string& title) {
        if (const auto* const cell = FindOffer(title))
            Play(("tap " + cell->gameObject->name + "/ablePanel/button").c_str());
    }
};
