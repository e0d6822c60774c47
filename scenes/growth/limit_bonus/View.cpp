#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "api/master/ItemDef.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CharaLuck.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/growth/limit_bonus/Scene.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::BringUp::LimitBonusTop {

using Common::CharaIconView;
using Util::Context;
using Util::ItemUtil;
using TextTable = ZLKIT::Text::Manager;

namespace {

std::string Fraction(int32_t part, const std::string& whole) {
    return TextTable::GetText("common_fraction", {part, whole});
}

std::string LevelText(const std::string& level) { return TextTable::GetText("common_lv") + " " + level; }

void ShowAbilityIcon(int32_t abilityId, Engine::Image* image) {
    const auto ability = abilityId > 0 ? Context::data().GetAbilityData(abilityId) : nullptr;
    Util::ImageResourceManager::LoadFromAB(
        ItemUtil::GetAbilityIconPath(ability ? ability->IconName(0, true) : "00000000"), image);
}

}  // namespace

std::vector<int32_t> Model::LimitBonusItemIds() const {
    std::vector<int32_t> ids{ItemDef::LIMIT_BONUS_ITEM};
    for (const auto& item : Context::data().GetLimitBonusItemDataByCardID(card->Family())) {
        if (item && std::ranges::find(ids, item->master->item_id) == ids.end()) ids.push_back(item->master->item_id);
    }
    return ids;
}

int32_t Model::TotalBonusItemNum() const {
    int32_t total = 0;
    for (const int32_t id : LimitBonusItemIds()) total += ItemUtil::GetItemPossessionNum(id);
    return total;
}

std::string Model::TotalBonusItemNumText() const {
    const int32_t total = TotalBonusItemNum();
    return total > DISPLAY_MAX ? std::to_string(DISPLAY_MAX) + "+" : std::to_string(total);
}

void LimitBonusIconView::SetUp(const Bonus& bonus, bool isReleased, bool isSelect) {
    ShowAbilityIcon(bonus ? bonus->ability_id : 0, icon);
    toggle->SetInteractable(bonus != nullptr);
    toggle->SetOnSilently(isSelect);
    lv->SetText(bonus && isReleased ? std::to_string(bonus->level) : "-");
    maxLv->SetText("/ " + (bonus && isReleased ? std::to_string(bonus->max_level) : "-"));
}

View* View::Create(const Model& model) {
    return CreateReady<View>(
        "Prefabs/BringUp/limit_bonus_top",
        [&model](View& view) {
            view.Setup(TextTable::GetText("bring_up_limit_bonus"), "", {}, Dialog::Size::Default, false, {});
            view.model_ = &model;
            SetupButton(*view.buttonOk, "bring_up_limit_bonus_ability_get", view.onClickExec);
            SetupButton(*view.buttonReset, "bring_up_limit_bonus_reset", view.onClickReset);
            SetupButton(*view.buttonItemList, "bring_up_limit_bonus_items", view.onClickItemList);
            view.buttonHelp->onClick = [&view] {
                if (const auto callback = view.onClickHelp) callback();
            };
            for (size_t i = 0; i < view.bonusList.size(); ++i) {
                view.bonusList[i]->toggle->onValueChanged.AddListener(&view, [&view, i](bool isOn) {
                    if (!isOn || i == view.selectIndex) return;
                    SePlayer::Play(Sound::COMMON::SE_DECISION);
                    view.SelectAbility(i);
                });
            }
            view.sliderLv->onChange = [&view](int32_t) {
                view.SetupDetail();
                view.SetupConsume();
            };
            view.SetupWindow();
        },
        "BringUp.LimitBonusTop");
}

const std::vector<Bonus>& View::Bonuses() const { return model_->card->individual->limit_bonus; }

Bonus View::SelectLbAbility() const { return selectIndex < Bonuses().size() ? Bonuses()[selectIndex] : nullptr; }

std::shared_ptr<Common::LimitBonusData> View::Levels() const {
    const Bonus bonus = SelectLbAbility();
    return bonus ? Context::data().GetLimitBonusData(bonus->limit_bonus_id) : nullptr;
}

bool View::IsReleased(const Http::Battle::LimitBonus& bonus) const {
    const auto levels = Context::data().GetLimitBonusData(bonus.limit_bonus_id);
    return levels && levels->IsReleased(model_->card->IsEvolved());
}

int32_t View::Cost() const {
    const auto levels = Levels();
    int32_t cost = 0;
    for (int32_t level = levels ? SelectLbAbility()->level + 1 : 1; levels && level <= sliderLv->Value(); ++level) {
        cost += levels->Datas.at(static_cast<size_t>(level))->point;
    }
    return cost;
}

void View::SetupWindow() {
    for (auto* old : charaIconPos->gameObject->GetComponentsInChildren<CharaIconView>())
        Engine::SceneObject::Destroy(old->gameObject);
    auto* const icon = CharaIconView::Create(charaIconPos);
    icon->SetDisplayType(CharaIconView::DisplayType::DISPLAY_TYPE_I);
    icon->SetCardData(model_->card);
    txtCardName->SetText(model_->card->master()->name);
    for (size_t i = 0; i < bonusList.size(); ++i) {
        const Bonus bonus = i < Bonuses().size() ? Bonuses()[i] : nullptr;
        bonusList[i]->SetUp(bonus, bonus && IsReleased(*bonus), bonus && i == selectIndex);
    }
    SelectAbility(selectIndex);
}

// The next level is proposed.
void View::SelectAbility(size_t index) {
    selectIndex = index;
    const Bonus bonus = SelectLbAbility();
    const bool canRise = bonus && IsReleased(*bonus) && bonus->level < bonus->max_level;
    const int32_t lowest = !bonus ? 0 : canRise ? bonus->level + 1 : bonus->level;
    sliderLv->Setup(lowest, canRise ? bonus->max_level : lowest, lowest);
    SetupDetail();
    SetupConsume();
}

void View::SetupDetail() {
    const auto levels = Levels();
    if (!levels || !levels->IsValidDatas()) return;
    const Http::Battle::LimitBonus& bonus = *SelectLbAbility();
    const auto describe = [&](int32_t level) {
        const auto ability = Context::data().GetAbilityData(levels->Datas.at(static_cast<size_t>(level))->ability_id);
        return Common::CharaLuck::ChangeLuckBoostText(model_->card.get(), ability.get(), false);
    };
    const auto ability = Context::data().GetAbilityData(bonus.ability_id);
    ShowAbilityIcon(bonus.ability_id, bonusDetail.icon);
    bonusDetail.name->SetText(Common::CharaLuck::ChangeLuckBoostText(model_->card.get(), ability.get(), true));
    const bool isReleased = IsReleased(bonus), isComplete = bonus.level >= bonus.max_level;
    const bool hasLevel = !isReleased || bonus.level >= 1, canRise = isReleased && !isComplete;
    bonusDetail.leftRoot->SetActive(hasLevel);
    bonusDetail.arrow->SetActive(hasLevel && canRise);
    bonusDetail.rightRoot->SetActive(canRise);
    if (!isReleased) {
        bonusDetail.lv->SetText("進化後に習得可能");
        bonusDetail.detailText->SetText(describe(1));
        return;
    }
    bonusDetail.lv->SetText(LevelText(isComplete ? "MAX" : std::to_string(bonus.level)));
    if (hasLevel) bonusDetail.detailText->SetText(describe(bonus.level));
    if (isComplete) return;
    const int32_t target = sliderLv->Value(), price = levels->Datas.at(static_cast<size_t>(target))->point;
    bonusDetail.nextLv->SetText(LevelText(std::to_string(target)));
    bonusDetail.nextText->SetText(describe(target));
    bonusDetail.nextCost->SetText(TextTable::GetText("bring_up_limit_bonus_need_pt", {price, Cost() - price}));
}

void View::SetupConsume() {
    const Bonus bonus = SelectLbAbility();
    const int32_t points = model_->card->individual->bonus_pt, items = model_->TotalBonusItemNum(), cost = Cost();
    const int32_t missing = std::max(cost - points, 0);
    const bool canPay = bonus && IsReleased(*bonus) && bonus->level < bonus->max_level && missing <= items;
    consumePanel.bonusPt->SetText(Fraction(std::min(cost, points), std::to_string(points)));
    consumePanel.itemPt->SetText(Fraction(std::min(missing, items), model_->TotalBonusItemNumText()));
    consumePanel.usePt->SetText(std::to_string(cost));
    buttonOk->txt->SetText(TextTable::GetText(bonus && bonus->level >= 1 ? "bring_up_limit_bonus_ability_lv_up"
                                                                         : "bring_up_limit_bonus_ability_get"));
    buttonOk->EnableButton(canPay);

    const int32_t resets = ItemUtil::GetItemPossessionNum(ItemDef::LIMIT_BONUS_RESET);
    txtCostNum->SetText(std::to_string(resets));
    buttonReset->EnableButton(resets >= 1 &&
                              std::ranges::any_of(Bonuses(), [](const auto& other) { return other->level >= 1; }));
}

}  // namespace Ivra::Scenes::BringUp::LimitBonusTop

REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::LimitBonusIconView)
REGISTER_COMPONENT(Ivra::Scenes::BringUp::LimitBonusTop::View)
VIEW_TEMPLATE("Prefabs/BringUp/limit_bonus_top", Ivra::Scenes::BringUp::LimitBonusTop::View)
