/*
 * Keeps the state of one character in battle on top of its card. The card's skills, abilities,
 * letter and base values are copied into the character when it is made or changes form, and bad
 * states then alter what the getters answer: a mutation replaces skills and figure, a curse or a
 * pollution limits the letters or the element. Reads that a bad state can change ask BadStatus
 * first and fall back to the card. A state has to be set before the data that depends on it is
 * worked out, and removing one here also undoes its effect on the letter or the mutation.
 */
#include "data/cards/CharaData.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/EnemyData.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/store/IDataRepository.h"
#include "data/util/Random.h"
#include "engine/base/Utf.h"
#include "words/facts/SkillTriggerData.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Common {

using Battle::BadStateType;
using Ivra::KanaConfig;
using Letter = Ivra::Kana;

namespace {

constexpr int32_t LastLetterId = KanaConfig::Count - 1;
constexpr int32_t PlainLetterNum = 45;  // the ids without a letter left out

// The letter that stands so many places behind this one in the kana table, which is a ring.
char16_t ShiftLetter(char16_t letter, int32_t count) {
    int32_t id = KanaConfig::ToId(letter);
    // Brings the count into 1 to 45, as 45 steps lead once around the ring: 46 becomes 1 and 45
    // stays 45. A count of 0 or less runs no step and returns the letter as it was.
    for (int32_t left = (count - 1) % PlainLetterNum + 1; left > 0;) {
        id = id >= LastLetterId ? 1 : id + 1;
        letter = KanaConfig::ToChar(id, KanaConfig::Non);
        if (letter != KanaConfig::Empty) --left;
    }
    return letter;
}

char16_t RandomLetter() {
    const int32_t id = Util::Random::GetChangeNum(46) + 1;
    const char16_t letter = KanaConfig::ToChar(id, KanaConfig::Non);
    if (letter != KanaConfig::Empty) return letter;
    return id == 37 ? u'わ' : u'ん';  // the two gaps in the row of や
}

// An item by chance, without a draw when there is no choice.
template <class List>
auto PickOne(const List& list) {
    // The list needs at least one item. The item is returned as a copy, since the list may be a
    // temporary, as in ChangedSkillAffect.
    return list[list.size() < 2 ? 0 : Util::Random::GetChangeNum(static_cast<int32_t>(list.size()))];
}

void Append(std::vector<Letter>& letters, const std::vector<Letter>& more) {
    letters.insert(letters.end(), more.begin(), more.end());
}

bool Has(const std::vector<Letter>& letters, const Letter& letter) {
    return std::ranges::any_of(letters,
                               [&](const Letter& other) { return KanaEqualityComparer::Equals(letter, other); });
}

// Nobody chooses between two that are the same.
void AppendOthers(std::vector<Letter>& letters, const std::vector<Letter>& more) {
    for (const Letter& letter : more) {
        // The list grows during the loop, so repeats inside the added letters are dropped as well,
        // and what came first keeps its place.
        if (!Has(letters, letter)) letters.push_back(letter);
    }
}

}  // namespace

CharaData::CharaData(std::shared_ptr<CardData> card, Util::IDataRepository* repository) : _repository(repository) {
    CreateCharaData(std::move(card));
}

// Starts the character afresh, with bonuses, bad states and use counts cleared. UpdateCharaData
// alone leaves those as they are, so a change of form through MetamorphoseCardData keeps them.
void CharaData::CreateCharaData(std::shared_ptr<CardData> card) {
    param = std::move(card);
    UpdateCharaData();
    leaderAbilityCount = 0;
    inpureSkillCount = 0;
    BonusAtkUp = BonusHpUp = BonusCrtRate = {};
    BonusCrtDmg = {};
    BadStatus = {};
    useSkillCountDictionary.clear();
    additionalAbility = {};
}

void CharaData::UpdateCharaData() {
    // Emptied before the check below, so a character without a card keeps no skill or ability of
    // the former one.
    skill_ = superSkill_ = nullptr;
    leaderAbility = nullptr;
    normalAbilities.clear();
    limitBonusAbilities.clear();
    amuletAbilities.clear();
    Kana = DefaultKana = Letter();
    baseAtk = baseHp = 0;
    if (!param || !param->master()) return;

    const Http::Card::CardBase& master = *param->master();
    skill_ = param->NormalSkillData();
    if (param->IsUnlockSuperSkill()) superSkill_ = param->SuperSkillData();
    leaderAbility = param->LeaderAbility();
    normalAbilities = param->NormalAbilities();
    limitBonusAbilities = param->LimitBonusAbilities();
    amuletAbilities = param->AmuletAbilities();
    Kana = DefaultKana = Letter(master.base_word, master.element);
    OptionKanas = param->GetOptionKanaList();
    if (const auto& card = param->individual) {
        baseAtk = card->atk + card->koedama_atk;
        baseHp = card->hp + card->koedama_hp;
    }
}

void CharaData::MetamorphoseCardData(std::shared_ptr<const Http::Card::CardBase> cardBase) {
    // Taken out before param is replaced: the new form keeps the same individual with its level,
    // and just the master row changes.
    const auto card = param ? param->individual : nullptr;
    param = std::make_shared<CardData>(card, std::move(cardBase), _repository);
    UpdateCharaData();
    if (!card || !param->master()) return;
    // UpdateCharaData has filled in the values stored in the individual. They give way to what the
    // new row yields at the same level, so with 900 from the level and 50 from koedama_atk the
    // base is 950.
    baseAtk = param->LvUpAtk(card->lv) + card->koedama_atk;
    baseHp = param->LvUpHp(card->lv) + card->koedama_hp;
}

Util::IDataRepository& CharaData::Repository() const { return StoreOr(_repository); }

// Both parts are needed: the state alone has no skill to show until UpdateMutationData has run,
// and data left over after the state has ended no longer counts.
bool CharaData::IsMutated() const { return MutationData && BadStatus.IsAffectValidated(BadStateType::Mutation); }

int32_t CharaData::modelId() const {
    const int32_t mutation = IsMutated() ? MutationData->ModelId() : 0;
    if (mutation > 0) return mutation;
    return param ? param->modelId() : 0;
}

std::shared_ptr<const SkillData> CharaData::skill() const { return IsMutated() ? MutationData->Skill : skill_; }

std::shared_ptr<const SkillData> CharaData::superSkill() const {
    // The null of a mutation also rules out fever mode and makes SkillTriggerTexts fall back to
    // the normal skill.
    return IsMutated() ? MutationData->SuperSkill() : superSkill_;
}

int32_t CharaData::SkillTriggerId() const {
    if (IsMutated()) return MutationCardData::SkillTriggerId;
    return param && param->master() ? param->master()->skill_trigger_id : 0;
}

std::vector<int32_t> CharaData::SuperSkillTriggerIds() const {
    // The order sets what wins: a tune-up, whose value is itself the trigger id, then fever, then
    // the triggers of the card.
    if (BadStatus.IsAffectValidated(BadStateType::TuneUp)) return {BadStatus.GetBadStatusValue(BadStateType::TuneUp)};
    if (IsFeverMode()) return {FeverSkillTriggerId};
    return param && param->master() ? param->master()->super_skill_trigger_ids : std::vector<int32_t>();
}

std::shared_ptr<AbilityAffect> CharaData::FindFever() const {
    for (const auto& ability : normalAbilities) {
        for (const auto& affect : ability->GetAffects(AbilityType::TableComboFever)) {
            // The first effect that the combo reaches is taken, not the highest. The test above 0
            // keeps out an effect without a condition, which would otherwise hold at any count.
            if (affect->conditionCombo > 0 && affect->conditionCombo <= ComboCount) return affect;
        }
    }
    return nullptr;
}

bool CharaData::IsFeverMode() const {
    return superSkill() && !BadStatus.IsAffectValidated(BadStateType::TuneUp) && FindFever();
}

void CharaData::ConsumeComboCount() {
    // Just the condition's number is taken and the rest stays: 12 combos with a condition of 10
    // leave 2. FindFever returns an effect that the count covers, so the count can't fall below 0
    // here.
    if (const auto fever = FindFever()) ComboCount -= fever->conditionCombo;
}

std::vector<std::string> CharaData::SkillTriggerTexts() const {
    std::vector<int32_t> triggers;
    if (superSkill()) triggers = SuperSkillTriggerIds();
    if (triggers.empty() && skill()) triggers = {SkillTriggerId()};
    std::vector<std::string> texts;
    for (const int32_t id : triggers) texts.push_back(CombineSkillTriggerText(id));
    return texts;
}

std::string CharaData::CombineSkillTriggerText(int32_t triggerId) const {
    const auto trigger = Expect(Repository().GetSkillTriggerData(triggerId), "skill_triggers", triggerId);
    std::string text;
    if (!trigger) return text;
    for (const std::string& line : trigger->GetSkillTriggerTextListTypeShrink()) {
        if (!text.empty()) text += "\n";
        text += line;
    }
    return text;
}

AbilityDatas CharaData::GetAbilities(GetAbilityFlags getFlagType, ReleaseAbilityFlags releaseAbilityFlags) const {
    return CardData::GetAbilities(leaderAbility, normalAbilities, limitBonusAbilities, amuletAbilities, getFlagType,
                                  releaseAbilityFlags);
}

AbilityDatas CharaData::GetReleasedAbilities(GetAbilityFlags getFlagType) const {
    AbilityDatas abilities = GetAbilities(getFlagType, ReleaseAbilityFlags::FullRelease);
    const auto& added = additionalAbility.AbilityDataList();
    abilities.insert(abilities.end(), added.begin(), added.end());
    return abilities;
}

AbilityAffects CharaData::GetReleasedAbilityAffects(GetAbilityFlags getFlagType,
                                                    bool withoutDuplicationAntiGimmick) const {
    AbilityAffects affects;
    for (const auto& ability : GetReleasedAbilities(getFlagType)) {
        std::ranges::move(ability->abilityAffect(), std::back_inserter(affects));
    }
    if (!withoutDuplicationAntiGimmick) return affects;

    // Type by type, in the order in which the types first come.
    std::vector<std::pair<AbilityType, AbilityAffects>> groups;
    for (const auto& affect : affects) {
        auto group = std::ranges::find(groups, affect->type, &std::pair<AbilityType, AbilityAffects>::first);
        if (group == groups.end()) group = groups.insert(group, {affect->type, {}});
        group->second.push_back(affect);
    }
    affects.clear();
    for (auto& [type, group] : groups) {
        if (AbilityTypeExtension::IsAntiGimmickType(type)) {
            // Anti-gimmick effects of one type don't add up: one stays, the first super one or
            // else the first of all. A plain, a super and a plain one leave the super one. Effects
            // of other types are all kept.
            const auto best =
                std::ranges::find_if(group, [](const auto& affect) { return affect->IsSuperAntiGimmick(); });
            affects.push_back(best == group.end() ? group.front() : *best);
        } else {
            std::ranges::move(group, std::back_inserter(affects));
        }
    }
    return affects;
}

AbilityAffects CharaData::GetReleasedAbilityAffects(AbilityType affectType, GetAbilityFlags getFlagType) const {
    AbilityAffects affects = GetReleasedAbilityAffects(getFlagType);
    std::erase_if(affects, [&](const auto& affect) { return affect->type != affectType; });
    return affects;
}

bool CharaData::HasReleasedAbility(AbilityType affectType, GetAbilityFlags getFlagType) const {
    return !GetReleasedAbilityAffects(affectType, getFlagType).empty();
}

void CharaData::AddAbilityData(int32_t abilityId) {
    additionalAbility.AddAbilityData(AbilityOf(Repository(), abilityId));
}

void CharaData::UpdateTriggerStatus(AbilityType triggerType, const std::function<bool(const AbilityAffect&)>& isOn) {
    for (const auto& ability : GetReleasedAbilities(GetAbilityFlags::None)) {
        if (!ability->HasType(triggerType)) continue;
        bool isOff = false;
        for (const auto& affect : ability->AllAffect) {
            // The flag is set before the trigger is evaluated, so a trigger is governed by the one
            // before it and not by itself. With effects A, T1, B, T2, C, where T1 is off and T2
            // on, B and T2 are disabled and C is in force again.
            affect->disable = isOff;
            if (affect->type == triggerType) isOff = !isOn(*affect);
        }
    }
}

void CharaData::UpdateDeckConditionTrigger(const CharaDatas& allCards) {
    const auto cardId = [](const CharaData& chara) {
        return chara.param && chara.param->individual ? chara.param->individual->card_id : 0;
    };
    CharaDatas others;
    // Cards with the same card_id are left out, so the character itself and its doubles don't help
    // to meet the condition.
    std::ranges::copy_if(allCards, std::back_inserter(others),
                         [&](const auto& chara) { return chara && cardId(*chara) != cardId(*this); });
    UpdateTriggerStatus(AbilityType::DeckConditionTrigger, [&](const AbilityAffect& trigger) {
        return Battle::AbilityTargets::CheckConditionTrigger(trigger, others);
    });
}

void CharaData::UpdateDrawTriggerEnhanceSkill() {
    UpdateTriggerStatus(AbilityType::DrawTriggerEnhanceSkill, [&](const AbilityAffect& trigger) {
        const auto flag = enableAbilityFlagDictionary.find(trigger.id);
        return flag != enableAbilityFlagDictionary.end() && flag->second;
    });
}

int32_t CharaData::KanaElement() const {
    if (Kana.Element() >= 1) return Kana.Element();
    return param && param->master() ? param->master()->element : 0;
}

// The three resets differ in what they keep. This one drops the option of the letter, KanaReset
// brings back letter and option but keeps the present element, and KanaElementReset brings back
// the element alone.
void CharaData::Reset() { Kana = Letter(DefaultKana.Id(), KanaConfig::Non, DefaultKana.Element()); }

void CharaData::KanaReset() { Kana = Letter(DefaultKana.Id(), DefaultKana.Option(), Kana.Element()); }

void CharaData::KanaElementReset() { Kana = Letter(Kana.Id(), Kana.Option(), DefaultKana.Element()); }

void CharaData::ChangedSkillAffect(const EnemySkillAffect& affect) {
    ChangedSkillAffect(Battle::BadStatusSkillAffect(affect));
}

void CharaData::ChangedSkillAffect(const Battle::BadStatusSkillAffect& affect) {
    char16_t letter = Kana.Char();
    int32_t element = Kana.Element();
    // A pollution changes the element and leaves the letter; the other states handled here change
    // the letter and leave the element.
    if (affect.type == BadStateType::Pollution) {
        const auto marked = std::ranges::find(affect.changeElement, 1);
        const auto index = static_cast<int32_t>(marked - affect.changeElement.begin());
        // The first flag of 1 names the element by its place: {0, 0, 1} gives 2. Place 0 is no
        // element and changes nothing.
        if (marked != affect.changeElement.end() && index > 0) element = index;
    } else if (!affect.changeWord.empty()) {
        const char16_t picked = PickOne(Engine::ToUtf16(affect.changeWord));
        if (KanaConfig::ToId(picked) > 0) letter = picked;
    } else if (affect.changeCount >= 1) {
        letter = ShiftLetter(letter, affect.changeCount);
    } else {
        letter = RandomLetter();
    }
    Change(Letter(letter, element));
}

void CharaData::ChangedLandmineAffect(const EnemySkillAffect& affect) {
    if (affect.category != SkillCategory::CellLandmine) return;
    const auto letters = GetAllKanas(true);
    if (!letters.empty()) Change(PickOne(letters));
}

std::vector<Letter> CharaData::GetAddAbilityKanas(bool releasedOnly) const {
    std::vector<Letter> letters;
    if (!param || !param->BaseMaster) return letters;
    const auto isGimmickThere = [](AbilityType type) {
        return battleWords && battleWords->IsValidAbility(static_cast<int32_t>(type));
    };
    const auto isInForce = [&](const AbilityAffect& affect) {
        if (affect.type == AbilityType::DeckAddWords) return true;
        if (affect.type == AbilityType::DeckAddWordsDeleteSuperSkill) {
            const auto used = useSkillCountDictionary.find(affect.enhanceSkillId);
            // The letters last until the skill has been used conditionNum times: with 2 they are
            // there after one use and gone after two. A skill without an entry counts as unused.
            return (used == useSkillCountDictionary.end() ? 0 : used->second) < affect.conditionNum;
        }
        return affect.IsAntiGimmickAddWord() && isGimmickThere(affect.type);
    };
    for (const auto& affect : GetReleasedAbilityAffects(GetAbilityFlags::LimitBonus)) {
        if (isInForce(*affect)) {
            Append(letters, affect->GetAddWord(param->individual.get(), *param->BaseMaster, releasedOnly));
        }
    }
    return letters;
}

std::vector<Letter> CharaData::GetAllKanas(bool releasedOnly) const {
    std::vector<Letter> letters;
    if (BadStatus.IsAffectValidated(BadStateType::Curse)) {
        // A curse narrows the choice to the forms of the present letter, without letters from the
        // card or its abilities. The element is 0 here, where GetChangeKanaList fills one in.
        for (int32_t option = KanaConfig::Non; option <= KanaConfig::Lower; ++option) {
            const Letter letter(Kana.Id(), option, 0);
            if (!letter.Empty()) letters.push_back(letter);
        }
        return letters;
    }
    letters = OptionKanas;
    const bool hasWholeRow = param && param->master() && param->master()->kana_ability_id == 1;
    if (!hasWholeRow) AppendOthers(letters, GetAddAbilityKanas(releasedOnly));
    return letters;
}

std::array<int32_t, 8> CharaData::GetAddElements() const {
    std::array<int32_t, 8> elements{};
    for (const Letter& letter : GetAddAbilityKanas(true)) {
        const auto element = static_cast<size_t>(letter.Element());
        if (element < elements.size()) elements[element] = 1;
    }
    return elements;
}

std::vector<Letter> CharaData::GetChangeKanaList() const {
    std::vector<Letter> letters;
    if (BadStatus.IsAffectValidated(BadStateType::Curse)) {
        const auto added = GetAddElements();
        for (int32_t element = 0; element < static_cast<int32_t>(added.size()); ++element) {
            // Place 0 stands for the card's own element, so it runs without a flag and puts its
            // forms first.
            if (element != 0 && added[element] == 0) continue;
            for (int32_t option = KanaConfig::Non; option <= KanaConfig::Lower; ++option) {
                const Letter letter(Kana.Id(), option, element == 0 ? DefaultKana.Element() : element);
                if (!letter.Empty() && !Has(letters, letter)) letters.push_back(letter);
            }
        }
    } else {
        letters = OptionKanas;
        AppendOthers(letters, GetAddAbilityKanas(true));
    }
    // What is cut off is the end, so the card's own letters stay ahead of those that abilities
    // add.
    if (letters.size() > MaxChangeKanas) letters.resize(MaxChangeKanas);
    // Done last so that each letter left, from whatever source, has the polluted element.
    if (BadStatus.IsAffectValidated(BadStateType::Pollution)) {
        for (Letter& letter : letters) letter.Set(letter.Char(), Kana.Element());
    }
    return letters;
}

void CharaData::RemoveBadState(BadStateType type) {
    BadStatus.RemoveState(type);
    // KanaReset keeps the present element, so a pollution outlasts the end of a curse.
    if (type == BadStateType::Curse) KanaReset();
    if (type == BadStateType::Pollution) KanaElementReset();
    if (type == BadStateType::Mutation) ClearMutationData();
}

void CharaData::RemoveBadStateAll() {
    BadStatus.RemoveStateAll();
    Reset();
    ClearMutationData();
}

void CharaData::UpdateMutationData() {
    // The state has to be set before this runs, since its value is the id of the borrowed skill.
    if (!BadStatus.IsAffectValidated(BadStateType::Mutation)) return;
    const int32_t skillId = BadStatus.GetBadStatusValue(BadStateType::Mutation);
    const bool isPolluted = BadStatus.IsAffectValidated(BadStateType::Pollution);
    const int32_t ownElement = param && param->master() ? param->master()->element : 0;
    // The element is fixed at this moment. A polluted character takes the figure of its present
    // element, and a later change shows after another call.
    MutationData = std::make_shared<MutationCardData>(Expect(Repository().GetSkillData(skillId), "skills", skillId),
                                                      isPolluted ? KanaElement() : ownElement);
}

void CharaData::SetBadStatusData(const CharaData* leader, const CharaDatas& cards, const AbilityAffects& otherAffects) {
    BadStatus.SetNormalBadStatusData(*this, cards);
    BadStatus.SetLeaderBadStatusData(leader, *this, cards);
    BadStatus.SetOthersBadStatusData(*this, cards, otherAffects);
}

}  // namespace Ivra::Scenes::Common
