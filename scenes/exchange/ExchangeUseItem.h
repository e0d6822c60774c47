#pragma once

#include <string>

#include "data/resources/ImageResourceManager.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Scenes::Map::Exchange {

// A part of a price, as views show it.
struct ExchangeUseItem {
    Engine::Ref<Engine::SceneObject> panel;
    Engine::Ref<Engine::Text> txtNum;
    Engine::Ref<Engine::Image> image;
    RECORD(ExchangeUseItem, panel, txtNum, image)

    void Hide() const { panel->SetActive(false); }
    void Show(const std::string& picture, const std::string& num, bool isEnough) const {
        constexpr Engine::Color kPlain{0.17f, 0.165f, 0.2f, 1}, kLacking{0.71f, 0.212f, 0.173f, 1};
        panel->SetActive(true);
        Util::ImageResourceManager::LoadFromAB(picture, image);
        txtNum->SetText(num);
        txtNum->SetColor(isEnough ? kPlain : kLacking);
    }
};

}  // namespace Ivra::Scenes::Map::Exchange
