#include "api/gacha/SelectGacha.h"
#include "data/cards/CardData.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "scenes/lottery/choice/candidates/Scene.h"

namespace Ivra::Scenes::GachaList::Choice::Detail {

using Common::CharaIconView;
using Util::ImageResourceManager;
using Util::ItemUtil;

void GachaChoiceItemView::Show(const std::vector<CardPtr>& cards, size_t first, const std::vector<int32_t>& picked) {
    bool isEmpty = true;
    for (size_t i = 0; i < trsIconPos.size(); ++i) {
        const CardPtr card = first + i < cards.size() ? cards[first + i] : nullptr;
        trsIconPos[i]->gameObject->SetActive(card != nullptr);
        if (!card) continue;
        isEmpty = false;
        if (iconViews.size() <= i) iconViews.resize(trsIconPos.size());
        if (!iconViews[i]) {
            iconViews[i] = CharaIconView::Create(trsIconPos[i], "", CharaIconView::DisplayType::DISPLAY_TYPE_F);
            iconViews[i]->transform->SetSiblingIndex(0);
            iconViews[i]->onClick = [this](CharaIconView& icon) {
                if (const auto callback = onClick) callback(icon.cardData());
            };
            iconViews[i]->onLongClick = [](CharaIconView& icon) { OpenDetail(icon.cardData()); };
        }
        if (iconViews[i]->cardData() != card) iconViews[i]->SetCardData(card);
        objPossesion[i]->SetActive(IsOwned(card));
        Mark(*iconViews[i], std::ranges::find(picked, FamilyOf(card)) != picked.end());
    }
    objPartition->SetActive(isEmpty);
}

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Gacha/GachaSelect/gacha_select_window", nullptr,
                                                         "GachaChoiceDetail");
    view->Setup(ZLKIT::Text::Manager::GetText("gacha_button_select"), "", {}, Common::Dialog::Size::Default, false, {});
    view->goImgOn->SetActive(false);
    return view;
}

void View::ShowHeader(const Http::Gacha::CandidateLineup* lineup) {
    imgListRarity->gameObject->SetActive(lineup != nullptr);
    imgListTag->gameObject->SetActive(lineup && lineup->label >= 1);
    if (!lineup) return;
    ImageResourceManager::LoadFromAB(ItemUtil::GetRarityIconPath(lineup->rarity + 1), imgListRarity);
    if (lineup->label >= 1) {
        ImageResourceManager::LoadFromAB(ItemUtil::GetGachaCategoryImagePath(lineup->label), imgListTag);
    }
}

}  // namespace Ivra::Scenes::GachaList::Choice::Detail

REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::Detail::GachaChoiceItemView)
REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::Detail::View)
VIEW_TEMPLATE("Prefabs/Gacha/GachaSelect/gacha_select_window", Ivra::Scenes::GachaList::Choice::Detail::View)
