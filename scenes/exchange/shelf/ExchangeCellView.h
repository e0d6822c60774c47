#pragma once

#include <array>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "scenes/exchange/Catalog.h"
#include "scenes/exchange/ExchangeUseItem.h"
#include "scenes/exchange/Receipt.h"

namespace Ivra::Scenes::Map::Exchange {

// One offer: what the player gets, what he gives, and how often he still may. A tap on the picture tells what it is.
class ExchangeCellView : public Engine::Component {
public:
    Engine::Ref<Engine::Button> charaIconButton, button;
    Engine::Ref<Engine::Image> itemImage;
    Engine::Ref<Engine::Text> txtTitle, txtCount, txtReset, txtLack, txtRibbon, txtExchange;
    Engine::Ref<Engine::SceneObject> ablePanel, unablePanel;  // one or the other
    Engine::Ref<Engine::SceneObject> ribbonPanel;
    Engine::Ref<Engine::SceneObject> _posessionObj;  // marks a character that the player has
    std::array<ExchangeUseItem, 3> useItems;         // the price
    RECORD(ExchangeCellView, charaIconButton, button, itemImage, txtTitle, txtCount, txtReset, txtLack, txtRibbon,
           txtExchange, ablePanel, unablePanel, ribbonPanel, _posessionObj, useItems)

    Exchanged onExchangeSuccess;

    void UpdateExchangeCatalog(int32_t shopId, OfferPtr offer, const Items& purse,
                               const std::vector<int32_t>& userCardIds);

private:
    void ShowPrice();
    void ShowRest();
    // Why it can't be exchanged now.
    void Deny(const char* reason);
    void OnClickIcon() const;
    void OnClickPrizePackIcon() const;
    static void OnClickEquipIcon(int32_t equipId);
    static void OnClickItemIcon(const Http::Result::RewardItem& reward);
    static void OnClickCharaIcon(int32_t baseId);
    void OnClickExchange() const;

    int32_t shopId_ = 0;
    OfferPtr catalog_;
    Items userItems_;
};

}  // namespace Ivra::Scenes::Map::Exchange
