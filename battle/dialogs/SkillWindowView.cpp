/*
 * Fills the window about one card and shows it. Both ways of opening ask CanOpen, activate the
 * object and pass the card to SetCharaData, which stores it and then runs one setter for each part
 * of the window. Those setters read charaData without testing it, so they have to run after that
 * store. Setup comes before any opening, because it creates the icon that SetCardStatus fills. The
 * marks for working abilities come from IsAbilityValid at the moment of filling and do not follow
 * later changes in the fight.
 */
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
using Common::Charadetail::SkillView;
using IVKT::Scene::UI::Wall;
using Util::ImageResourceManager;
using Util::ItemUtil;

namespace {

void ShowAbilityIcon(Engine::Image& image, const Common::AbilityData& ability) {
    ImageResourceManager::LoadFromAB(ItemUtil::GetAbilityIconPath(ability.IconName(0)), &image);
}

}  // namespace

void SkillWindowView::Setup() {
    icon = Common::CharaIconView::Create(charaIconPos, "", Common::CharaIconView::DisplayType::DISPLAY_TYPE_I);
    icon->SetIconCharaRaycastTarget(false);
    // The wall is optional, so it is tested here and again on opening; without one, a caller has
    // to use CloseWindow.
    if (wall) wall->onClick = [this] { CloseWindow(); };
    gameObject->SetActive(false);
}

bool SkillWindowView::CanOpen() {
    const GameManager& game = Game();
    // A quiz blocks the window just when its type is Normal; a quiz battle of another type lets it
    // open.
    const bool isPlainQuiz = game.BattleData->IsQuiz() && game.BattleData->QuizType == QuizQuestType::Normal;
    return !game.IsTutorial && !game.isDisconnectActionProcessing && !isPlainQuiz;
}

void SkillWindowView::OpenWindow(const Chara& chara, bool isWallActive) {
    // Unlike the overload for the hand, this one does not ask whether the window is already
    // active, so a second call swaps the card in place.
    if (!CanOpen() || Game().OpenDeckWindow) return;
    // No place in the hand is -1, so IsOpenSelectWindow answers false for every real index while a
    // card from elsewhere is shown.
    selectIndex = -1;
    gameObject->SetActive(true);
    rootHp->SetActive(true);
    SetCharaData(chara);
    // By now the card is filled in, so a missing wall costs nothing but the backdrop's animation.
    if (!wall) return;
    wall->SetWallAnime(isWallActive ? Wall::AnimeType::Alpha150 : Wall::AnimeType::Alpha0);
    wall->StartAnime();
}

void SkillWindowView::OpenWindow(int32_t handIndex) {
    const CardView* card = Game().cardManager->GetCardView(handIndex);
    // An open window is left alone here: it has to be closed before another place in the hand can
    // be shown. An empty place opens nothing.
    if (!CanOpen() || gameObject->IsActive() || !card) return;
    selectIndex = handIndex;
    gameObject->SetActive(true);
    // Places from SingleHands upwards get no hit points shown.
    rootHp->SetActive(handIndex < CardManager::SingleHands);
    SetCharaData(card->charaData);
}

void SkillWindowView::CloseWindow() { gameObject->SetActive(false); }

void SkillWindowView::ResetCharaData() {
    // This lets go of the card but leaves the window as it is. The texts stay until SetCharaData
    // runs again.
    charaData = nullptr;
    for (CardAbilityNavi* navi : abilityNavies) navi->SetCondition(nullptr);
}

void SkillWindowView::SetCharaData(const Chara& chara) {
    // The store comes before the test, so a null card replaces the old one while the parts on
    // screen keep their last contents.
    charaData = chara;
    if (!chara) return;
    SetCardStatus();
    SetSkills();
    SetAbility();
    SetLimitBonus();
    SetAmulet();
    ShowHandAbilities();
}

void SkillWindowView::ShowHandAbilities() {
    // The index serves twice, as the navi's own place and as the place in the hand, so both must
    // keep the same order.
    for (size_t i = 0; i < abilityNavies.size(); ++i) {
        const CardView* card = Game().cardManager->GetCardView(static_cast<int32_t>(i));
        const bool isShown = card && card->gameObject->IsActive();
        abilityNavies[i]->gameObject->SetActive(isShown);
        // A hidden navi keeps its earlier condition; ResetCharaData is what clears them all.
        if (isShown) abilityNavies[i]->SetCondition(card->charaData);
    }
}

void SkillWindowView::SetCardStatus() {
    const auto& master = *charaData->param->master();
    txtName->SetText(master.name);
    icon->SetParamType(Common::CharaIconView::ParamType::LEVEL_AND_LUK);
    icon->SetCharaData(charaData);
    mutationAnimObject->SetActive(charaData->BadStatus.IsAffectValidated(BadStateType::Mutation));
    txtHp->SetText(std::to_string(charaData->TotalHp()));
    txtAtk->SetText(std::to_string(charaData->TotalAtk()));
    SetGroups(master.card_groups);
}

void SkillWindowView::SetGroups(const std::vector<int32_t>& groups) {
    const auto& known = Util::Context::data().CardGroupList();
    std::string names;
    for (const int32_t group : groups) {
        // Ids without a known name are left out, and the wide space goes before every name but the
        // first. Groups 3, 9 and 5 with 9 unknown give the names of 3 and 5 with one space
        // between.
        const auto name = known.find(group);
        if (name != known.end()) names += (names.empty() ? "" : "　") + name->second;
    }
    groupNames->SetText(names);
}

void SkillWindowView::SetSkills() {
    const auto set = [](SkillView& view, const std::shared_ptr<const Common::SkillData>& skill,
                        const std::vector<int32_t>& triggerIds) {
        SkillView::Triggers triggers;
        for (const int32_t id : triggerIds) {
            // Triggers that cannot be found are dropped here, so the view gets no null entries.
            if (auto trigger = Util::Context::data().GetSkillTriggerData(id)) triggers.push_back(std::move(trigger));
        }
        // A null skill goes through Setup too, which replaces what the view held for the card
        // before.
        view.Setup(skill, std::move(triggers));
        view.EnableSkillView(skill != nullptr);
    };
    set(*skillView[0], charaData->skill(), {charaData->SkillTriggerId()});
    skillView[0]->SetSkillLockStatus(false);
    // A card that has turned into something else has no super skill.
    set(*skillView[1], charaData->MutationData ? nullptr : charaData->param->SuperSkillData(),
        charaData->SuperSkillTriggerIds());
    // The lock comes from the card's own data and is set even when a mutation has taken the super
    // skill away.
    skillView[1]->SetSkillLockStatus(!charaData->param->IsUnlockSuperSkill());
}

void SkillWindowView::SetAbility() {
    const auto abilities = charaData->GetAbilities(GetAbilityFlags::None, Common::ReleaseAbilityFlags::None);
    // A card that can still evolve has yet to learn all but the first.
    using Evolve = Common::CardData::EvolveStatus;
    const Evolve evolution = charaData->param->evolveStatus();
    // UNAVAILABLE counts as evolved: a card that has no evolution has nothing left to learn, so
    // its abilities all show as learned.
    const bool hasEvolved = evolution == Evolve::ALREADY_EVOLVED || evolution == Evolve::UNAVAILABLE;
    for (size_t i = 0; i < AbilityNum; ++i) {
        // The list may be shorter than the four parts; parts past its end get null and are hidden.
        const auto ability = i < abilities.size() ? abilities[i] : nullptr;
        const bool isLearned = i == 0 || hasEvolved;
        abilityParts[i]->gameObject->SetActive(ability != nullptr);
        if (ability) abilityParts[i]->Set(ability, isLearned, false, charaData->param.get());
        // The order matters: the ability is tested for null before it is dereferenced.
        abilityValids[i]->SetActive(ability && isLearned && IsAbilityValid(*ability));
    }
    // Up to two have a line each.
    abilityGrid->columns = abilities.size() > 2 ? 2 : 1;
    // The width is shared among the columns: a grid 600 wide gives two abilities 600 each, and
    // three abilities 300 each in two columns. Arrange follows because it has to work with the new
    // sizes.
    abilityGrid->cellSize.x = abilityGrid->transform->Size().x / static_cast<float>(abilityGrid->columns);
    abilityGrid->Arrange();
}

void SkillWindowView::SetLimitBonus() {
    const auto& individual = charaData->param->individual;
    // Cards without individual data have no bonus; that test comes first because the last one
    // reads through the pointer.
    const bool hasBonus = individual && charaData->param->ExistLimitbonus() && !individual->limit_bonus.empty();
    noLimitBonusText->SetActive(!hasBonus);
    for (size_t i = 0; i < limitBonusIcons.size(); ++i) {
        LimitBonusIcon& slot = limitBonusIcons[i];
        const auto bonus = hasBonus && i < individual->limit_bonus.size() ? individual->limit_bonus[i] : nullptr;
        const auto ability = bonus ? Util::Context::data().GetAbilityData(bonus->ability_id) : nullptr;
        slot.icon->gameObject->SetActive(ability != nullptr);
        // Level 0 is locked and level 1 or more can be marked as working, so the lock and the mark
        // exclude each other. A slot without an ability shows neither.
        slot.lockIcon->SetActive(ability && bonus->level < 1);
        slot.valid->SetActive(ability && bonus->level > 0 && IsAbilityValid(*ability));
        if (ability) ShowAbilityIcon(*slot.icon, *ability);
    }
}

void SkillWindowView::SetAmulet() {
    const auto& individual = charaData->param->individual;
    const std::vector<int32_t> amulets = individual ? individual->amulet : std::vector<int32_t>();
    amuletRoot->SetActive(!amulets.empty());
    bool isValid = false;
    for (size_t i = 0; i < amuletIcons.size(); ++i) {
        amuletIcons[i]->gameObject->SetActive(i < amulets.size());
        if (i >= amulets.size()) continue;
        // An id of 0 is a place with no amulet in it. For the list 12, 0 the first icon shows the
        // ability of amulet 12, the second the icon for id 0, and the third is hidden.
        const auto amulet = amulets[i] > 0 ? Util::Context::data().GetAmuletData(amulets[i]) : nullptr;
        const auto ability = amulet ? Util::Context::data().GetAbilityData(amulet->master->ability_id) : nullptr;
        if (ability) {
            ShowAbilityIcon(*amuletIcons[i], *ability);
            // There is one mark for all the amulets, so a single working one is enough to light
            // it.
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
                    // The flags are indexed by element or race, and an index outside the list
                    // counts as no match. With flags 0, 1, 0 an enemy of element 1 is struck, one
                    // of element 3 is not.
                    return index >= 0 && index < static_cast<int32_t>(flags.size()) && flags[index] == 1;
                };
                return has(affect->attrs, enemy->Element().Value()) || has(affect->races, enemy->Race());
            };
            // One living enemy that matches by element or by race is enough.
            if (std::ranges::any_of(Enemies().AliveEnemies(), isStruck)) return true;
        } else if (Common::AbilityTypeExtension::IsAntiGimmickType(affect->type) && gimmick != words.end()) {
            return (*gimmick)->gimmickUnit->Controller()->ResistAbilityType() == affect->type;
        }
    }
    return false;
}

}  // namespace Ivra::Scenes::Battle
