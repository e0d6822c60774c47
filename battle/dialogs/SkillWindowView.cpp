#include "battle/dialogs/SkillWindowView.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Ability.h"
#include "api/master/Card.h"
#include "battle/damage/Surroundings.h"
#include "battle/enemy/Enemy.h"
#include "battle/gimmick/WordGimmickController.h"
#include "battle/gimmick/WordGimmickUnit.h"
#include "battle/hand/CardView.h"
#include "battle/hand/DeckCardWindowView.h"
#include "battle/hand/Word.h"
#include "battle/view/BattleForeView.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/CharaData.h"
#include "data/cards/SkillData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/object/ClassRegistry.h"

REGISTER_COMPONENT(Ivra::Scenes::Battle::SkillWindowView)

namespace Ivra::Scenes::Battle {

using Common::AbilityType;
using Common::GetAbilityFlags;
using IVKT::Scene::UI::Wall;
using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

void ShowAbilityIcon(Engine::Image& image, const Common::AbilityData& ability) {
    ImageResourceManager::LoadFromAB(ItemUtil::GetAbilityIconPath(ability.IconName(0)), &image);
}

std::string Join(const std::vector<std::string>& texts, std::string_view separator) {
    std::string joined;
    for (const std::string& text : texts) joined.append(joined.empty() ? "" : separator).append(text);
    return joined;
}

}  // namespace

void SkillWindowView::Setup() {
    icon = Common::CharaIconView::Create(charaIconPos, "", Common::CharaIconView::DisplayType::DISPLAY_TYPE_Z);
    icon->SetIconCharaRaycastTarget(false);
    if (wall) wall->onClick = [this] { CloseWindow(); };
    gameObject->SetActive(false);
}

bool SkillWindowView::CanOpen() {
    const GameManager& game = Game();
    const bool isPlainQuiz = game.BattleData->IsQuiz() && game.BattleData->QuizType == QuizQuestType::Normal;
    return !game.IsTutorial && !game.isDisconnectActionProcessing && !isPlainQuiz;
}

void SkillWindowView::OpenWindow(const Chara& chara, bool isWallActive) {
    if (!CanOpen() || Game().OpenDeckWindow) return;
    selectIndex = -1;
    gameObject->SetActive(true);
    rootHp->SetActive(true);
    SetCharaData(chara);
    if (!wall) return;
    wall->SetWallAnime(isWallActive ? Wall::AnimeType::Alpha150 : Wall::AnimeType::Alpha0);
    wall->StartAnime();
}

void SkillWindowView::OpenWindow(int32_t handIndex) {
    const CardView* card = Game().cardManager->GetCardView(handIndex);
    if (!CanOpen() || gameObject->IsActive() || !card) return;
    selectIndex = handIndex;
    gameObject->SetActive(true);
    rootHp->SetActive(handIndex < CardManager::SingleHands);
    SetCharaData(card->charaData);
}

void SkillWindowView::CloseWindow() { gameObject->SetActive(false); }

void SkillWindowView::SetCharaData(const Chara& chara) {
    charaData = chara;
    if (!chara) return;
    SetCardStatus();
    SetSkills();
    SetAbilities();
    SetLimitBonus();
    SetAmulets();
    ShowHandAbilities();
}

void SkillWindowView::ShowHandAbilities() {
    for (size_t i = 0; i < abilityNavies.size(); ++i) {
        const CardView* card = Game().cardManager->GetCardView(static_cast<int32_t>(i));
        const bool isShown = card && card->gameObject->IsActive();
        abilityNavies[i]->gameObject->SetActive(isShown);
        if (isShown) abilityNavies[i]->SetCondition(card->charaData);
    }
}

void SkillWindowView::SetCardStatus() {
    const auto& master = *charaData->param->master();
    txtName->SetText(master.name);
    icon->SetCharaData(charaData);
    mutationAnimObject->SetActive(charaData->BadStatus.IsAffectValidated(BadStateType::Mutation));
    txtHp->SetText(std::to_string(charaData->TotalHp()));
    txtAtk->SetText(std::to_string(charaData->TotalAtk()));
    const auto& known = Util::Context::data().CardGroupList();
    std::vector<std::string> names;
    for (const int32_t group : master.card_groups) {
        if (const auto name = known.find(group); name != known.end()) names.push_back(name->second);
    }
    groupNames->SetText(Join(names, "　"));
}

void SkillWindowView::SetSkills() {
    const auto triggers = [this](const std::vector<int32_t>& ids) {
        std::vector<std::string> texts;
        for (const int32_t id : ids) texts.push_back(charaData->CombineSkillTriggerText(id));
        return Join(texts, "\n");
    };
    SetSkill(skillView[0], charaData->skill().get(), triggers({charaData->SkillTriggerId()}), false);
    // A card that has turned into something else has no super skill.
    const auto superSkill = charaData->MutationData ? nullptr : charaData->param->SuperSkillData();
    SetSkill(skillView[1], superSkill.get(), superSkill ? triggers(charaData->SuperSkillTriggerIds()) : "",
             !charaData->param->IsUnlockSuperSkill());
}

void SkillWindowView::SetSkill(SkillRow& row, const Common::SkillData* skill, const std::string& triggers,
                               bool isLocked) {
    row.root->SetActive(skill != nullptr);
    if (!skill) return;
    ImageResourceManager::LoadFromAB(ItemUtil::GetSkillIconPath(skill), row.icon);
    row.name->SetText(skill->name);
    row.text->SetText(skill->text);
    row.trigger->SetText(triggers);
    row.lock->SetActive(isLocked);
}

void SkillWindowView::SetAbilities() {
    const auto abilities = charaData->GetAbilities(GetAbilityFlags::None, Common::ReleaseAbilityFlags::None);
    for (size_t i = 0; i < abilityParts.size(); ++i) {
        AbilityRow& row = abilityParts[i];
        const auto ability = i < abilities.size() ? abilities[i] : nullptr;
        row.root->SetActive(ability && !ability->IsNullOrNoneTypeMainAffect());
        if (!row.root->IsActive()) continue;
        ShowAbilityIcon(*row.icon, *ability);
        row.name->SetText(ability->name);
        row.text->SetText(ability->text);
        // A card that can still evolve has yet to learn all but the first.
        using Evolve = Common::CardData::EvolveStatus;
        const Evolve evolution = charaData->param->evolveStatus();
        const bool isLearned = i == 0 || evolution == Evolve::ALREADY_EVOLVED || evolution == Evolve::UNAVAILABLE;
        for (Engine::Graphic* part : std::initializer_list<Engine::Graphic*>{row.icon, row.name, row.text}) {
            part->SetAlpha(isLearned ? 1 : 0.4f);
        }
        row.valid->SetActive(isLearned && IsAbilityValid(*ability));
    }
}

void SkillWindowView::SetLimitBonus() {
    const auto& individual = charaData->param->individual;
    const bool hasBonus = individual && charaData->param->ExistLimitbonus() && !individual->limit_bonus.empty();
    noLimitBonusText->SetActive(!hasBonus);
    for (size_t i = 0; i < limitBonusIcons.size(); ++i) {
        BonusIcon& slot = limitBonusIcons[i];
        const auto bonus = hasBonus && i < individual->limit_bonus.size() ? individual->limit_bonus[i] : nullptr;
        const auto ability = bonus ? Util::Context::data().GetAbilityData(bonus->ability_id) : nullptr;
        slot.icon->gameObject->SetActive(ability != nullptr);
        slot.lockIcon->SetActive(ability && bonus->level < 1);
        slot.valid->SetActive(ability && bonus->level > 0 && IsAbilityValid(*ability));
        if (ability) ShowAbilityIcon(*slot.icon, *ability);
    }
}

void SkillWindowView::SetAmulets() {
    const auto& individual = charaData->param->individual;
    const std::vector<int32_t> amulets = individual ? individual->amulet : std::vector<int32_t>();
    amuletRoot->SetActive(!amulets.empty());
    bool isValid = false;
    for (size_t i = 0; i < amuletIcons.size(); ++i) {
        amuletIcons[i]->gameObject->SetActive(i < amulets.size());
        if (i >= amulets.size()) continue;
        const auto amulet = amulets[i] > 0 ? Util::Context::data().GetAmuletData(amulets[i]) : nullptr;
        const auto ability = amulet ? Util::Context::data().GetAbilityData(amulet->master->ability_id) : nullptr;
        if (ability) {
            ShowAbilityIcon(*amuletIcons[i], *ability);
            isValid |= IsAbilityValid(*ability);
        } else {
            ImageResourceManager::LoadFromAB(ItemUtil::GetAmuletIconPath(0), amuletIcons[i]);
        }
    }
    amuletValid->SetActive(isValid);
}

bool SkillWindowView::IsAbilityValid(const Common::AbilityData& ability) {
    const auto words = Game().Words();
    const auto gimmick = std::ranges::find_if(words, [](const Word* word) { return word && word->gimmickUnit; });
    for (const auto& affect : ability.abilityAffect()) {
        if (affect->type == AbilityType::DeckKiller) {
            const auto isStruck = [&affect](const Enemy* enemy) {
                const auto has = [](const std::vector<int32_t>& flags, int32_t index) {
                    return index >= 0 && index < static_cast<int32_t>(flags.size()) && flags[index] == 1;
                };
                return has(affect->attrs, enemy->Element().Value()) || has(affect->races, enemy->Race());
            };
            if (std::ranges::any_of(Enemies().AliveEnemies(), isStruck)) return true;
        } else if (Common::AbilityTypeExtension::IsAntiGimmickType(affect->type) && gimmick != words.end()) {
            return (*gimmick)->gimmickUnit->Controller()->ResistAbilityType() == affect->type;
        }
    }
    return false;
}

}  // namespace Ivra::Scenes::Battle
