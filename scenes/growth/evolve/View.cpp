#include <memory>
#include <utility>

#include "api/card/Card.h"
#include "api/card/EvolveNavi.h"
#include "api/master/Card.h"
#include "api/master/ItemDef.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/growth/evolve/Scene.h"

namespace Ivra::Scenes::BringUp::Evolve {

using Common::CharaIconView;
using Util::Context;
using Util::ItemUtil;
using TextTable = ZLKIT::Text::Manager;
using Status = CardData::EvolveStatus;

void EvolveMaterial::SetCard(int32_t baseId, int32_t needLuk) {
    Util::IDataRepository& store = Context::data();
    const auto asked = baseId > 0 ? store.GetCardDataByBaseId(baseId) : nullptr;
    emptyRoot->SetActive(!asked);
    matRoot->SetActive(asked != nullptr);
    if (iconView) Engine::SceneObject::Destroy(iconView->gameObject);
    iconView = nullptr;
    if (!asked) return;

    // A later form does as well; an earlier one has to evolve first.
    const auto owned = store.GetCardDataByEvolveId(asked->Family());
    const bool isEarlier = owned && owned->baseId() < baseId;
    const int32_t luck = owned ? owned->Luck() : -1;
    iconView = CharaIconView::Create(iconPos);
    iconView->SetDisplayType(CharaIconView::DisplayType::DISPLAY_TYPE_C);
    iconView->SetParamType(CharaIconView::ParamType::EVOLVE);
    if (auto* const panel = iconView->paramPart()) panel->EvolveSetLuk(needLuk, luck);
    iconView->SetCardData(owned && !isEarlier ? owned : asked);
    iconView->SetMask(isEarlier || luck < needLuk);
    if (const auto guide = store.GetEvolveNaviCard(baseId)) iconView->EnableStageBadge(guide->is_open_drop_stage);
    iconView->onClick = [this, asked, needLuk](CharaIconView&) { onClick(asked, needLuk); };
    iconView->onLongClick = onLongClick;
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/BringUp/evolve",
        [](View& view) {
            view.Setup(TextTable::GetText("bring_up_evolve_title"), "", {}, Dialog::Size::Default, false, {});
            SetupButton(*view.btnEvolve, "button_btn_evolution", view.onClickEvolve);
            const auto bind = [&view](Engine::Button& button, std::function<void()> View::*click) {
                button.onClick.AddListener(&view, [&view, click] {
                    if (const auto callback = view.*click) callback();
                });
            };
            bind(*view.select->btnDetail, &View::onClickSelectChara);
            bind(*view.evolve->btnDetail, &View::onClickEvolveChara);
            for (const auto& cell : view.evolveMaterialList) {
                cell->onClick = [&view](const CardPtr& card, int32_t needLuk) {
                    if (const auto callback = view.onClickMaterial) callback(card, needLuk);
                };
                cell->onLongClick = [&view](CharaIconView& icon) {
                    if (const auto callback = view.onLongClickMaterial) callback(icon.cardData());
                };
            }
            view.tglItemUse->onValueChanged.AddListener(&view, [&view](bool isOn) { view.OnClickCheck(isOn); });
        },
        "BringUp.Evolve");
}

void View::SetCharacterView(CardPtr card, const Http::Card::EvolveBase& evolution, std::function<void()> ready) {
    const auto next = Context::data().GetCardDataByBaseId(evolution.after_id);
    cardData = card;
    SetMaterial(evolution);
    SetItem();
    OnClickCheck(GetItemUseToggleIsOn());

    const auto missing = std::make_shared<int>(2);
    const auto shown = [missing, ready = std::move(ready)] {
        if (--*missing == 0) ready();
    };
    select->Show(card, shown);
    evolve->Show(next, shown);
}

void View::SetMaterial(const Http::Card::EvolveBase& evolution) {
    const auto at = [](const std::vector<int32_t>& list, size_t i, int32_t none) {
        return i < list.size() && list[i] >= 0 ? list[i] : none;
    };
    for (size_t i = 0; i < evolveMaterialList.size(); ++i) {
        evolveMaterialList[i]->SetCard(at(evolution.material_ids, i, 0), at(evolution.material_luks, i, -1));
    }
}

void View::SetItem() {
    const int32_t owned = ItemUtil::GetItemPossessionNum(ItemDef::EVOLVE_ITEM);
    const bool isLocked = cardData->master()->is_evolve_item_lock;
    Util::ImageResourceManager::LoadFromAB(ItemUtil::GetItemImagePath(ItemDef::EVOLVE_ITEM), imgEvolveItem);
    txtItemNum->SetText(std::to_string(owned));
    txtItemUseDesc->SetText(TextTable::GetText(isLocked ? "bring_up_item_impossible" : "bring_up_item_possible"));
    objItemUseMask->SetActive(isLocked || owned < 1);
    tglItemUse->SetInteractable(!isLocked && owned > 0);
    if (isLocked || owned < 1) tglItemUse->SetOnSilently(false);
}

void View::OnClickCheck(bool isOn) {
    objMaterialMask->SetActive(isOn);
    ShowState();
}

void View::ShowState() {
    const Status status = cardData->evolveStatus();
    const bool canEvolve = status == Status::AVAILABLE || (status == Status::ITEM_AVAILABLE && GetItemUseToggleIsOn());
    btnEvolve->EnableButton(canEvolve);
    // What it costs, or why it can't be done.
    const char* note = nullptr;
    if (status == Status::LESS_LEVEL) note = "bring_up_target_less_level_msg";
    if (status == Status::MATERIAL_NOT_EVOLVE) note = "bring_up_target_less_material_evolve_msg";
    if (status == Status::ITEM_AVAILABLE || status == Status::MATERIAL_LUCK_NOT_ENOUGH)
        note = "bring_up_target_less_luk_msg";
    if (canEvolve) note = "bring_up_evolve_level";
    txtCoution->SetText(note ? TextTable::GetText(note) : "");
}

}  // namespace Ivra::Scenes::BringUp::Evolve

REGISTER_COMPONENT(Ivra::Scenes::BringUp::Evolve::EvolveMaterial)
REGISTER_COMPONENT(Ivra::Scenes::BringUp::Evolve::View)
VIEW_TEMPLATE("Prefabs/BringUp/evolve", Ivra::Scenes::BringUp::Evolve::View)
