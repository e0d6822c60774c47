#include <array>

#include "api/result/Result.h"
#include "api/shop/Shop.h"
#include "data/cards/ShopData.h"
#include "devtools/gallery/Stage.h"
#include "devtools/gallery/game/Cast.h"
#include "scenes/common/items/DropItemPart.h"
#include "scenes/deck/view/DeckMemberView.h"
#include "scenes/shop/ShopCatalogItem.h"
#include "widgets/CharaIconView.h"

using Gallery::Cast;
using Ivra::Scenes::Common::CharaIconView;
using Ivra::Scenes::Common::DeckData;
using Ivra::Scenes::Common::DeckMemberView;
using Ivra::Scenes::Common::DropItemPart;

namespace {

constexpr std::array kCast = {2010001, 2020005, 2010008, 2020011, 2011323, 2011529, 2010036, 2010040, 2020001};

Engine::Transform* Place(Gallery::Stage& stage, float x, float y) {
    Engine::SceneObject* place = stage.Make(R"({ "size": [112, 112] })");
    place->transform->SetAnchoredPosition({x, y});
    return place->transform;
}

}  // namespace

GALLERY_SCENE(CardIcons) {
    using Type = CharaIconView::DisplayType;
    Cast::Load();
    std::vector<CharaIconView*> icons;
    for (size_t i = 0; i < kCast.size(); ++i) {
        const float x = (i % 4) * 136.f - 204, y = 320 - (i / 4) * 184.f;
        auto* icon = CharaIconView::Create(Place(stage, x, y));
        icon->SetDisplayType(static_cast<Type>(i));
        icon->SetParamType(CharaIconView::ParamType::LEVEL_AND_LUK);
        icon->SetCardData(Cast::Make(kCast[i], i < 5 ? 12 : 99, i < 3 ? 7 : 99));
        icons.push_back(icon);
    }
    stage.Step("grey", [icons] {
        for (auto* icon : icons) icon->SetActive(false);
    });
    stage.Step("bright", [icons] {
        for (auto* icon : icons) icon->SetActive(true);
    });
    stage.Step("check", [icons] {
        icons[0]->SetCheck(true);
        icons[1]->SetMask(true);
        icons[2]->EnableStageBadge(true);
        icons[3]->PlayAnimSetChara(true);
    });
    stage.Step("empty", [icons] { icons[4]->SetCardData(nullptr); });
}

GALLERY_SCENE(CardParameters) {
    Cast::Load();
    using Param = CharaIconView::ParamType;
    for (int i = 1; i <= static_cast<int>(Param::BONUS_UP); ++i) {
        const float x = ((i - 1) % 4) * 136.f - 204, y = 320 - ((i - 1) / 4) * 184.f;
        auto* icon = CharaIconView::Create(Place(stage, x, y));
        icon->SetParamType(static_cast<Param>(i));
        icon->paramPart()->EvolveSetLuk(5, 3);
        icon->SetCardData(Cast::Make(kCast[i % kCast.size()], 50, 20));
        if (i == static_cast<int>(Param::BONUS_UP)) icon->paramPart()->SetBonus("＋50%");
    }
}

GALLERY_SCENE(DeckMembers) {
    Cast::Load();
    auto* view = stage.Make<DeckMemberView>(R"({ "template": "Prefabs/Map/starting_deck" })");
    std::vector<Cast::Card> cards(DeckData::MAX_CARD_NUM);
    for (size_t i = 0; i < kCast.size(); ++i) cards[i] = Cast::Make(kCast[i], 30, 20);
    view->SetDeckData(DeckData(1, cards, 0));
    stage.Step("without the second", [view, cards] { view->RemoveCard(*cards[1]); });
    stage.Step("another in its place", [view] { view->AddCard(Cast::Make(2010007, 50, 50)); });
    stage.Step("empty", [view] { view->Clear(); });
}

GALLERY_SCENE(ShopGoods) {
    using Ivra::Scenes::Shop::ShopCatalogItem;
    Cast::Load();
    constexpr std::pair<int32_t, ShopCatalogItem::ShopItemType> goods[] = {{1001, ShopCatalogItem::ShopItemType::Small},
                                                                           {2002, ShopCatalogItem::ShopItemType::Large},
                                                                           {2001, ShopCatalogItem::ShopItemType::Huge}};
    float y = 280;
    for (const auto& [id, size] : goods) {
        auto* cell = ShopCatalogItem::Create(Place(stage, 0, y), size);
        Ivra::Http::Shop::ShopItem offer{.catalog_id = id, .is_new = id == 2001, .buy_limit_count = 3};
        cell->SetItemCatalog(Ivra::Scenes::Common::ShopItemData(offer));
        cell->SetItemPrice("160円");
        cell->DispNewBadge(offer.is_new);
        y -= 240;
    }
}

GALLERY_SCENE(DropItems) {
    Cast::Load();
    // A reward's type and what it is.
    constexpr std::pair<int32_t, int32_t> things[] = {{1, 2010001}, {2, 301001},  {2, 100001},
                                                      {6, 1001},    {7, 1000001}, {3, 303001}};
    int i = 0;
    for (const auto& [type, id] : things) {
        auto item = std::make_shared<Ivra::Http::Result::RewardItem>();
        item->type = type;
        item->item_id = id;
        item->num = 3;
        auto* part = stage.Make<DropItemPart>(R"({ "template": "Prefabs/Map/drop_item" })");
        part->transform->SetAnchoredPosition({(i % 3) * 160.f - 160, 240 - (i / 3) * 200.f});
        part->Set(item);
        ++i;
    }
}
