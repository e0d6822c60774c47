#include <algorithm>
#include <cmath>
#include <initializer_list>

#include "api/base/Game.h"
#include "api/gacha/Gacha.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/result/Scene.h"

namespace Ivra::Scenes::Gacha::ResultMulti {

using Kind = Server::Define::Game;

void ItemContainer::Setup(const Prize& prize) {
    view = Common::CapsuleView::Create(prize, transform);
    view->animeEvent_CapsuleEntryFinish = [this] { view->SetTriggerAnime("open"); };
    view->animeEvent_CapsuleOpenStart = [this](const Prize& opened) { OnOpened(opened); };
}

void ItemContainer::OnOpened(const Prize& prize) {
    isCompleteAnimation = true;
    if (prize->type == Kind::PRIZE_TYPE_CHARACTER) {
        card_icon = OpenCapsule::CardIconView::Create(transform, prize);
        card_icon->onClick = onClickCardIcon;
    } else {
        Common::DropItemPart::Fill(transform, {{prize->type, prize->item_id, prize->num}}, onClickItemIcon);
        constexpr float kFits = 0.75f;  // with its name
        if (auto* const part = gameObject->GetComponentInChildren<Common::DropItemPart>())
            part->transform->SetLocalScale({kFits, kFits, 1});
    }
    if (const auto opened = callback) opened(prize);
}

void ItemContainer::StartDuplicationAnime() {
    if (card_icon && !GetGachaItem()->is_new) card_icon->StartDuplicationAnime();
}

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/Result/result", nullptr, "Gacha.ResultMulti");
    view->Setup(std::nullopt, "", {}, Common::Dialog::Size::Default, false, true, {});
    view->SetEnabledWallTap(false);
    view->mask->SetActive(false);
    view->charaTitleObj->gameObject->SetActive(false);
    view->itemTitleObj->gameObject->SetActive(false);
    view->SetCloseButtonText("gacha_dialog.skip");
    return view;
}

void View::SetCloseButtonText(const char* key) { closeButtonText->SetText(ZLKIT::Text::Manager::GetText(key)); }

void View::ShowPrizes(const std::vector<Prize>& prizes) {
    const auto ofTypes = [&prizes](std::initializer_list<int32_t> types) {
        std::vector<Prize> found;
        for (const int32_t type : types) {
            for (const Prize& prize : prizes) {
                if (prize->type == type) found.push_back(prize);
            }
        }
        return found;
    };
    AddSection(*charaTitleObj, ofTypes({Kind::PRIZE_TYPE_CHARACTER}));
    AddSection(*itemTitleObj, ofTypes({Kind::PRIZE_TYPE_ITEM, Kind::PRIZE_TYPE_CP}));
    contentHolder->SetSize({contentHolder->Size().x, std::abs(top) + itemSpace.y});
    const float spare = scrollRect->View()->Size().y - contentHolder->Size().y;
    scrollRect->vertical = spare < 0;
    if (spare > 0) sheet->SetSize({sheet->Size().x, sheet->Size().y - spare});
}

void View::AddSection(Engine::Transform& title, const std::vector<Prize>& prizes) {
    constexpr size_t kColumns = 4;
    constexpr float kLeft = -203;
    if (prizes.empty()) return;
    if (!containers.empty()) top -= itemSpace.y / 2;
    top -= titleSpace;
    title.gameObject->SetActive(true);
    title.SetParent(contentHolder, false);
    title.SetLocalPosition({0, top + title.Size().y / 2, 0});
    for (size_t i = 0; i < prizes.size(); ++i) {
        const size_t column = i % kColumns, missing = kColumns - std::min(kColumns, prizes.size() - (i - column));
        if (column == 0) top -= i == 0 ? itemSpace.y / 2 : itemSpace.y;
        const float place = static_cast<float>(column) + static_cast<float>(missing) / 2;  // in the row's middle
        ItemContainer* const cell = itemHolderObj.Instantiate(contentHolder);
        cell->transform->SetLocalPosition({kLeft + place * itemSpace.x, top, 0});
        cell->Setup(prizes[i]);
        containers.push_back(cell);
    }
}

ItemContainer* View::NextClosed() const {
    const auto next = std::ranges::find_if(containers, [](const auto& cell) { return !cell->IsCompleteAnimation(); });
    return next == containers.end() ? nullptr : next->Get();
}

void View::ScrollTo(const ItemContainer& cell) {
    const float window = scrollRect->View()->Size().y, room = contentHolder->Size().y - window;
    if (room <= 0) return;
    const float above = std::abs(cell.transform->LocalPosition().y) - window / 2;
    scrollRect->SetVerticalNormalisedPosition(1 - std::clamp(above / room, 0.f, 1.f));
}

}  // namespace Ivra::Scenes::Gacha::ResultMulti

REGISTER_COMPONENT(Ivra::Scenes::Gacha::ResultMulti::ItemContainer)
REGISTER_COMPONENT(Ivra::Scenes::Gacha::ResultMulti::View)
VIEW_TEMPLATE("Prefabs/Gacha/Result/result", Ivra::Scenes::Gacha::ResultMulti::View)
