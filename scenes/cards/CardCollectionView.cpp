/*
 * Shows cards in a reusable scroll, as rows of icons. SetCardData stores the contents and sizes
 * the scroll, which then calls FillRow for the rows it needs; FillRow passes each card to
 * SetupIconView, where the lists in the contents decide between check mark, grey and normal. The
 * open lists are kept in a static vector, so that code without a pointer can reach the newest one
 * through GetInstance. Scrolling also controls a click lock that all icons share.
 */
#include "scenes/cards/CardCollectionView.h"

#include <algorithm>
#include <cmath>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"

namespace Ivra::Scenes::Common {

namespace {

// Compares families, so another form of the same card matches too. Empty entries and those without
// a master row are passed over.
bool HasFamily(const CardCollectionView::Cards& cards, const CardData& card) {
    return std::ranges::any_of(cards, [family = card.Family()](const auto& other) {
        return other && other->master() && other->Family() == family;
    });
}

}  // namespace

CardCollectionView* CardCollectionView::Create(Engine::Transform* parent) {
    constexpr const char* kPath = "Prefabs/_Common/UI/card_collection_view";
    open.emplace_back(ZLKIT::GUI::Manager::Create<CardCollectionView>(kPath, parent, "CardCollection"));
    return open.back();
}

CardCollectionView* CardCollectionView::GetInstance() {
    // References to destroyed lists test as false. Once they are dropped, the last entry is the
    // newest list that still exists.
    std::erase_if(open, [](const auto& list) { return !list; });
    return open.empty() ? nullptr : open.back().Get();
}

void CardCollectionView::OnCreate() {
    // One function serves both events, because FillRow works out the whole row from its index and
    // relies on nothing that the row showed before.
    scroll->onStartItem =
        scroll->onUpdateItem = [this](int row, Engine::SceneObject* object) { FillRow(row, *object); };
}

void CardCollectionView::SetCardData(Contents contents) {
    // FillRow reads from contents_, so the new contents must be in place before the scroll is set
    // up.
    contents_ = std::move(contents);
    // Rounds up, so that a last, partly filled row counts: 9 cards give (9 + 3) / 4 = 3 rows, and
    // no cards give 0.
    const size_t rows = (contents_.cardDataList.size() + CardItemView::POS_NUM - 1) / CardItemView::POS_NUM;
    scroll->Clear();
    scroll->Setup(static_cast<int>(rows), 0);
    if (noCardText) noCardText->SetActive(rows == 0);
    // There may be fewer cards now.
    Engine::Transform& content = *scroll_rect->content;
    // The furthest that the content can be scrolled, or 0 if it fits into the view. With a content
    // of 1000, a view of 600 and a saved offset of 700, the list begins at 400.
    const float end = std::max(content.Size().y - scroll_rect->View()->Size().y, 0.f);
    content.SetAnchoredPosition({content.AnchoredPosition().x, std::min(panelOffset, end)});
}

void CardCollectionView::SetChecked(Cards checked) {
    contents_.checkCardList = std::move(checked);
    scroll->Refresh();
}

void CardCollectionView::SavePanelOffset() { panelOffset = scroll_rect->content->AnchoredPosition().y; }

void CardCollectionView::FillRow(int32_t row, Engine::SceneObject& object) {
    auto* item = object.GetComponent<CardItemView>();
    for (int32_t i = 0; item && i < CardItemView::POS_NUM; ++i) {
        // Row 2, place 1 is card 9. With 9 cards that index is past the end, so only the first
        // place of the row stays visible.
        const int32_t index = row * CardItemView::POS_NUM + i;
        const bool hasCard = index >= 0 && index < static_cast<int32_t>(contents_.cardDataList.size());
        item->rootIconPos[i]->gameObject->SetActive(hasCard);
        if (!hasCard) continue;
        auto& icon = item->CharaIconViewList[i];
        // An icon is made once for its place and then serves whichever card the row shows next.
        if (!icon) icon = CharaIconView::Create(item->rootIconPos[i]);
        if (icon) SetupIconView(*icon, contents_.cardDataList[index]);
    }
}

// A sample has no individual and so doesn't count as owned; neither does an individual without a
// positive date.
bool CardCollectionView::IsPossessed(const CardData& card) { return card.individual && card.individual->get_date > 0; }

void CardCollectionView::SetupIconView(CharaIconView& icon, const std::shared_ptr<CardData>& card) {
    using Param = CharaIconView::ParamType;
    Param type = contents_.param_type;
    // This type is settled for each card by whether it has an individual.
    if (type == Param::RELEASE_TIP) type = card->individual ? Param::HAVE_CHARA : Param::NO_HAVE_CHARA;
    // The picture is loaded only when the place gets another CardData object. The marks below are
    // set at each fill, as they can change while the card stays.
    if (icon.cardData() != card) {
        icon.SetDisplayType(contents_.chara_icon_type);
        icon.SetParamType(type);
        icon.setLoadingCount();
        icon.SetCardData(card);
    }
    // The callback is looked up at the tap, so one that is assigned or cleared after the row was
    // filled still takes effect. The local copy keeps it alive even if the call itself replaces
    // the member.
    icon.onClick = [this](CharaIconView& tapped) {
        if (const auto callback = onClickIcon) callback(tapped);
    };
    icon.onLongClick = [this](CharaIconView& tapped) {
        if (const auto callback = onLongClickIcon) callback(tapped);
    };
    // An unowned card under maskUnpossess turns grey and gets no check mark, even if its family is
    // in the checked list.
    const bool isUsable = IsPossessed(*card) || !contents_.maskUnpossess;
    const bool isChecked = isUsable && HasFamily(contents_.checkCardList, *card);
    icon.SetCheck(isChecked);
    icon.SetActive(isUsable && !isChecked && !HasFamily(contents_.maskCardList, *card) &&
                   !HasFamily(contents_.unavailableList, *card));
}

// Searches the icons that exist at this moment, not the cards of the contents. Cards without an
// individual are skipped, since they have no card_id to compare.
CharaIconView* CardCollectionView::FindIcon(int64_t cardId) const {
    for (CharaIconView* icon : gameObject->GetComponentsInChildren<CharaIconView>()) {
        const auto& card = icon->cardData();
        if (card && card->individual && card->individual->card_id == cardId) return icon;
    }
    return nullptr;
}

// Who scrolls doesn't mean to tap.
void CardCollectionView::OnLateFrame() {
    constexpr float kAtRest = 10;  // units a second
    // The absolute value covers both directions: at -25 clicks are blocked, at exactly 10 they
    // work. The flag is static, which is why OnDestroy has to reset it for the icons elsewhere.
    CharaIconView::isClickDisabled = std::abs(scroll_rect->Velocity().y) > kAtRest;
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::CardCollectionView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardItemView)
VIEW_TEMPLATE("Prefabs/_Common/UI/card_collection_view", Ivra::Scenes::Common::CardCollectionView)
