#include "scenes/result/collect/Rows.h"

#include "api/master/Card.h"
#include "api/master/Event.h"
#include "api/master/Quest.h"
#include "api/master/Word.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CollectWordData.h"
#include "data/cards/QuestData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/base/Parse.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Result::Collect {

using TextTable = ZLKIT::Text::Manager;
using Type = CollectWordType;
using Util::Context;

namespace {

std::string ThemeOf(int32_t id) {
    const auto theme = Context::data().GetThemeData(id);
    return theme ? theme->master->theme : "";
}

}  // namespace

bool IsOfQuest(Type type) {
    return type == Type::normalQuest || type == Type::challenge4 || type == Type::challenge5 ||
           type == Type::bonusQuest;
}

std::string KeyOf(Type type) {
    switch (type) {
        case Type::word:
            return "word";
        case Type::element:
            return "elem";
        case Type::species:
            return "species";
        case Type::letter:
            return "letter";
        case Type::capitalLetter:
            return "capitalletter";
        case Type::length:
            return "length";
        case Type::theme:
            return "theme";
        case Type::character:
            return "character";
        case Type::themeAndLength:
            return "theme_and_length";
        default:
            return "";
    }
}

Common::CharaIconView* ShowMission(const Http::CollectWord::CollectWordMissionBase& mission, Engine::Text& txtItem,
                                   Engine::Image& imgIcon, Engine::Transform* charaPos) {
    const int32_t number = Engine::ParseNumber<int32_t>(mission.effect).value_or(0);
    const auto showIcon = [&](const std::string& picture) {
        imgIcon.gameObject->SetActive(true);
        Util::ImageResourceManager::LoadFromAB(picture, &imgIcon);
    };
    txtItem.SetText("");
    imgIcon.gameObject->SetActive(false);
    charaPos->gameObject->SetActive(static_cast<Type>(mission.mission_type) == Type::character);
    switch (static_cast<Type>(mission.mission_type)) {
        case Type::element:
            showIcon(Util::IvraCommon::GetElementIconName(static_cast<CardElement>(number)));
            break;
        case Type::species:
            showIcon(Util::IvraCommon::GetSpeciesIconName(static_cast<CardRace>(number), TextureSize::S));
            break;
        case Type::capitalLetter:
            txtItem.SetText(TextTable::GetText("collect_word_bonus_cell_capitalletter_item", {mission.effect}));
            break;
        case Type::length:
            txtItem.SetText(TextTable::GetText("collect_word_bonus_cell_length_item", {mission.effect}));
            break;
        case Type::theme:
            txtItem.SetText(ThemeOf(number));
            break;
        case Type::themeAndLength:
            txtItem.SetText(TextTable::GetText("collect_word_bonus_cell_theme_and_length_item",
                                               {ThemeOf(number), mission.effect_sub}));
            break;
        case Type::character: {
            const auto card = Context::data().GetCardDataByBaseId(number);
            txtItem.SetText(card ? card->master()->name : "");
            auto* const icon = card ? Common::CharaIconView::Create(charaPos) : nullptr;
            if (!icon) break;
            icon->SetDisplayType(Common::CharaIconView::DisplayType::DISPLAY_TYPE_A);
            icon->SetParamType(Common::CharaIconView::ParamType::ALL_OFF);
            icon->SetCardData(card);
            return icon;
        }
        default:
            txtItem.SetText(mission.effect);
    }
    return nullptr;
}

BonusTitleView* BonusTitleView::Create(int32_t missionType, Engine::Transform* parent) {
    auto* const title =
        ZLKIT::GUI::Manager::Create<BonusTitleView>("Prefabs/Result/result_collect_bonus_title_cell", parent);
    const auto type = static_cast<Type>(missionType);
    const std::string key = KeyOf(type);
    title->txtTitle->SetText(IsOfQuest(type) ? TextTable::GetText("collect_word_result_title_stagebonus")
                             : key.empty()   ? ""
                                             : TextTable::GetText("collect_word_bonus_title_" + key));
    return title;
}

BonusView* BonusView::Create(const Common::CollectWordMissionData& mission, Engine::Transform* parent) {
    auto* const cell = ZLKIT::GUI::Manager::Create<BonusView>("Prefabs/Result/result_collect_bonus_item_cell", parent);
    cell->Setup(mission);
    return cell;
}

void BonusView::Setup(const Common::CollectWordMissionData& mission) {
    Common::BattleData& battle = *Context::data().selectedBattleData;
    anim->onEvent.AddListener(this, [this](int) { isAnimPlaying_ = false; });
    imgIcon->gameObject->SetActive(false);
    txtCount->SetText("0");
    if (IsOfQuest(static_cast<Type>(mission.master->mission_type))) {
        charaPos->gameObject->SetActive(false);
        txtItem->SetText(battle.questData->master->quest_name);
        txtPoint->SetText(TextTable::GetText("common_number_kakeru"));
        txtMax->SetText("");
        const std::string rate = Engine::FormatArgument(battle.collectWord()->totalBonusRate).Text();
        txtCount->SetText(rate);
        if (mission.count > 0) count_ = rate;
        return;
    }
    ShowMission(*mission.master, *txtItem, *imgIcon, charaPos);
    txtPoint->SetText(TextTable::GetText("collect_word_result_cell_point", {mission.master->point}));
    txtMax->SetText(TextTable::GetText("collect_word_result_cell_text", {mission.master->num_max}));
    if (mission.count > 0) count_ = std::to_string(mission.count);
}

void BonusView::SkipAnim() {
    if (count_.empty()) return;
    txtCount->SetText(count_);
    isAnimPlaying_ = true;
    anim->SetTrigger("entry");
}

Engine::Routine BonusView::StartAnim() {
    SkipAnim();
    while (isAnimPlaying_) co_await Engine::NextFrame{};
}

}  // namespace Ivra::Scenes::Result::Collect

REGISTER_COMPONENT(Ivra::Scenes::Result::Collect::BonusTitleView)
REGISTER_COMPONENT(Ivra::Scenes::Result::Collect::BonusView)
VIEW_TEMPLATE("Prefabs/Result/result_collect_bonus_title_cell", Ivra::Scenes::Result::Collect::BonusTitleView)
VIEW_TEMPLATE("Prefabs/Result/result_collect_bonus_item_cell", Ivra::Scenes::Result::Collect::BonusView)
