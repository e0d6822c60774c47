#include "scenes/home/battle_pass/daily_bonus/Scene.h"

#include "api/battlepass/BattlePass.h"
#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Home::BattlePass::DailyBonus {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;
namespace Pass = Common::BattlePass;

std::string TaskOf(const Http::BattlePass::BattlePassBonus& bonus) {
    const Util::IDataRepository& store = Context::data();
    switch (static_cast<Pass::BonusType>(bonus.bonus_type)) {
        case Pass::BonusType::WordNum:
            return TextTable::GetText("battlepass_bonus_word_length_detail",
                                      {Pass::Bonuses::WordNumBonusData(bonus).NeedWordNum});
        case Pass::BonusType::Theme:
        case Pass::BonusType::ThemeAndWordLength: {
            const Pass::Bonuses::ThemeBonusData wanted(bonus);
            const auto theme = store.GetThemeData(wanted.ThemeId);
            return theme ? theme->master->theme + wanted.NeedWordLengthText() : "";
        }
        case Pass::BonusType::Card: {
            const auto card = store.GetCardDataByBaseId(Pass::Bonuses::CardBonusData(bonus).CardId);
            return card && card->master() ? card->master()->name : "";
        }
        case Pass::BonusType::Quest: {
            const auto quest = store.GetQuestData(Pass::Bonuses::QuestBonusData(bonus).QuestId);
            return quest ? quest->master->quest_name : "";
        }
        default:
            return "";
    }
}

void BattlePassDailyBonusItemView::Show(const Http::BattlePass::BattlePassDailyBonus& daily) {
    const auto& bonus = *daily.bonus;
    const bool isCard = bonus.bonus_type == static_cast<int32_t>(Pass::BonusType::Card);
    iconCard->gameObject->SetActive(isCard);
    if (isCard)
        Util::ImageResourceManager::LoadFromAB(
            Util::ItemUtil::GetCharaIconPath(Pass::Bonuses::CardBonusData(bonus).CardId), iconCard);
    txtTask->SetText(TaskOf(bonus));
    txtPoint->SetText(std::to_string(bonus.reward_value) + TextTable::GetText("battlepass_point_unit") +
                      TextTable::GetText("battlepass_multiplication"));
    txtCount->SetText(std::to_string(daily.todays_count) + "/" + std::to_string(bonus.limit) +
                      TextTable::GetText("battlepass_count"));
    grayout->SetActive(daily.todays_count >= bonus.limit);
}

void View::Setup(const Pass::BattlePassDetailData& detail) {
    Setup(TextTable::GetText("battlepass_detail_daily_title"), "", {}, Dialog::Size::Default, {});
    SetupButton(*cancelBtn, "common_close", onClickClose);
    for (const auto& label : {themeBonusLabel, cardBonusLabel, wordBonusLabel, specificBonusLabel})
        label->SetActive(false);
    for (const auto& root : {themeBonusRoot, cardBonusRoot, wordBonusRoot, specificBonusRoot})
        root->gameObject->SetActive(false);
    for (const auto& daily : detail.DailyBonusList) {
        if (!daily || !daily->bonus || TaskOf(*daily->bonus).empty()) continue;
        bonusItemView.Instantiate(OpenSection(daily->bonus->bonus_type))->Show(*daily);
    }
}

Engine::Transform* View::OpenSection(int32_t bonusType) {
    const auto open = [](Engine::SceneObject& label, Engine::Transform* root) {
        label.SetActive(true);
        root->gameObject->SetActive(true);
        return root;
    };
    if (Pass::BonusTypeExtension::IsTheme(bonusType)) return open(*themeBonusLabel, themeBonusRoot);
    switch (static_cast<Pass::BonusType>(bonusType)) {
        case Pass::BonusType::Card:
            return open(*cardBonusLabel, cardBonusRoot);
        case Pass::BonusType::WordNum:
            return open(*wordBonusLabel, wordBonusRoot);
        default:
            return open(*specificBonusLabel, specificBonusRoot);
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>(
        "Prefabs/Home/battlepass_daily_bonus_dialog", [this](View& view) { view.Setup(*Own<Model>().DetailData); },
        "DailyBonusDialog");
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().DetailData = argument->detailData;
}

}  // namespace Ivra::Scenes::Home::BattlePass::DailyBonus

REGISTER_COMPONENT(Ivra::Scenes::Home::BattlePass::DailyBonus::BattlePassDailyBonusItemView)
REGISTER_COMPONENT(Ivra::Scenes::Home::BattlePass::DailyBonus::View)
VIEW_TEMPLATE("Prefabs/Home/battlepass_daily_bonus_dialog", Ivra::Scenes::Home::BattlePass::DailyBonus::View)
REGISTER_SCENE(Ivra::Scenes::Home::BattlePass::DailyBonus)
