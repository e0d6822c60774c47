/*
 * Fills the draw buttons of a lottery from its price data and decides which of them appear.
 * DrawButtons hides all three, then shows either the pair or the one in the middle, and each shown
 * button sets its own picture, price, label and notes. Clicks come back through the two callbacks
 * of DrawButtons, whichever button was used. CanPay is the common test for colour and mask here,
 * and for the dialog in GachaExec.
 */
#include "scenes/lottery/DrawButton.h"

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "data/cards/GachaData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/popup_item_use/Scene.h"

namespace Ivra::Scenes::GachaList {

using Kind = Server::Define::Game;
using TextTable = ZLKIT::Text::Manager;

// A price of 0 or less passes without a look at the player's items. With a price of 5, holding 5
// is enough and 4 is not.
bool DrawButton::CanPay(const Http::Gacha::Resource& cost) {
    return cost.num <= 0 || Util::ItemUtil::GetItemPossessionNum(cost.item_id) >= cost.num;
}

void DrawButton::Show(const Http::Gacha::GachaTop& lottery, bool isSingle) {
    const auto& cost = isSingle ? lottery.item : lottery.multi_item;
    // A price of 0 is a free draw and still offered; -1 hides the button.
    const bool isOffered = cost && cost->num >= 0;
    gameObject->SetActive(isOffered);
    if (!isOffered) return;

    size_t look = RAINBOW_IVRA_IMAGE_IDX;
    if (lottery.category == Kind::GACHA_TYPE_NORMAL) look = SILVER_IVRA_IMAGE_IDX;
    // Comes last so that it wins: a normal lottery paid with an item gets the ticket picture, not
    // the silver one.
    if (cost->type == Kind::GACHA_POINT_TYPE_ITEM) look = TICKET_IMAGE_IDX;
    if (look < sprGachaBtn.size()) imgGachaBtn->SetSprite(sprGachaBtn[look]);
    Util::ImageResourceManager::LoadFromAB(Util::ItemUtil::GetItemImagePath(cost->item_id), imgItem);

    objPrice->SetActive(cost->num > 0);
    constexpr Engine::Color kEnough{0.17f, 0.16f, 0.2f}, kMissing{0.71f, 0.212f, 0.173f};
    txtNeed->SetText(Common::PopupItemUseCommon::View::CountText(cost->num));
    txtNeed->SetColor(CanPay(*cost) ? kEnough : kMissing);
    txt->SetText(TextTable::GetText(cost->num > 0 ? "gacha_button_ren" : "gacha_button_free",
                                    {Common::GachaData::GetCount(lottery, isSingle)}));
    txt->transform->SetLocalPosition({0, cost->num > 0 ? 24.f : 0.f, 0});
    txtStep->gameObject->SetActive(lottery.step_no > 0);
    txtStep->SetText(TextTable::GetText("gacha_button_step", {lottery.step_no}));
    ShowNotes(cost->desc_list);
}

void DrawButton::ShowNotes(const std::vector<std::string>& notes) {
    // Taken off first, or the handler of the lottery shown before would go on writing its notes.
    infoEvents->onEvent = nullptr;
    objInfo->SetActive(!notes.empty());
    if (notes.empty()) return;
    txtInfo->SetText(notes.front());
    if (notes.size() == 1) return;
    // The count is shared because the lambda can't change its own captures, and copies of it must
    // go on from the same note. The first note is on show already, so three notes run 1, 2, 0, 1.
    infoEvents->onEvent = [this, notes, shown = std::make_shared<size_t>(0)](int32_t) {
        *shown = (*shown + 1) % notes.size();
        txtInfo->SetText(notes[*shown]);
    };
}

void DrawButtons::SetupGachaButtons(const Http::Gacha::GachaTop& lottery, bool isMasked) {
    btnGachaSingle->Hide();
    btnGachaMulti->Hide();
    btnGachaSp->Hide();
    const bool isSmall = lottery.category == Kind::GACHA_TYPE_NORMAL || lottery.category == Kind::GACHA_TYPE_TICKET;
    // A normal or ticket lottery whose multiple draw brings only 1 gets no pair: the single draw
    // then stands alone in the middle.
    if (lottery.item && lottery.multi_item && !(isSmall && lottery.multi_count < 2)) {
        Show(*btnGachaSingle, lottery, true, isMasked);
        Show(*btnGachaMulti, lottery, false, isMasked);
    } else {
        Show(*btnGachaSp, lottery, lottery.item != nullptr, isMasked);
    }
}

void DrawButtons::Show(DrawButton& button, const Http::Gacha::GachaTop& lottery, bool isSingle, bool isMasked) {
    button.Show(lottery, isSingle);
    button.onClick = [this, isSingle] {
        // Read at the click, so a callback set after the setup counts as well.
        if (const auto callback = isSingle ? onClickGachaSingle : onClickGachaMulti) callback();
    };
    // Tickets can't be bought, so there is nothing to say to whoever lacks them.
    const auto& cost = isSingle ? lottery.item : lottery.multi_item;
    const bool lacksTickets = cost && cost->type == Kind::GACHA_POINT_TYPE_ITEM && !DrawButton::CanPay(*cost);
    button.SetMaskActive(isMasked || lacksTickets);
}

}  // namespace Ivra::Scenes::GachaList

REGISTER_COMPONENT(Ivra::Scenes::GachaList::DrawButton)
REGISTER_COMPONENT(Ivra::Scenes::GachaList::DrawButtons)
