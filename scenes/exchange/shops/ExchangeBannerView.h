#pragma once

#include <memory>
#include <string>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Ivra::Http::Exchange {
struct ExchangeShop;
}

namespace Ivra::Scenes::Map::Exchange {

// The banner of a shop in a list: until when it is open, and what the player has of the first thing that it takes. A
// tap opens the shop.
class ExchangeBannerView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> buttonBanner;
    Engine::Ref<Engine::Image> bannerImage, itemImage;
    Engine::Ref<Engine::Text> txtTitle, txtLimit, txtName, txtNum;
    RECORD(ExchangeBannerView, buttonBanner, bannerImage, itemImage, txtTitle, txtLimit, txtName, txtNum)

    static ExchangeBannerView* CreateEvent(std::shared_ptr<Http::Exchange::ExchangeShop> shop, const std::string& group,
                                           Engine::Transform* parent);
    void SetupEvent(std::shared_ptr<Http::Exchange::ExchangeShop> shop);
    // Counts again, after an exchange.
    void ReSetupEvent();

private:
    void ShowCurrency();
    void OnClickBanner();

    std::shared_ptr<Http::Exchange::ExchangeShop> exchangeShop;
};

}  // namespace Ivra::Scenes::Map::Exchange
