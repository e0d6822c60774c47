#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/cards/AbilityTargets.h"
#include "data/cards/BadStatusData.h"
#include "data/cards/BuffList.h"
#include "data/cards/CardData.h"
#include "data/cards/CardRecords.h"
#include "engine/base/Decimal.h"
#include "engine/object/Object.h"
#include "words/kana/Kana.h"

namespace Ivra {
class WordManager;
}

namespace Ivra::Scenes::Common {

struct EnemySkillAffect;
struct SkillAffect;

// One card as it takes part in a battle: the owned card, and all that the battle changes about it while it runs.
// Outside battles it stands wherever a card is shown with its letter and skills.
class CharaData {
public:
    using ParamBonusType = Common::ParamBonusType;

    static constexpr int32_t FeverSkillTriggerId = 2;
    static constexpr int32_t DefaultCriticalRate = 2;
    static const Engine::Decimal DefaultCriticalDmg;  // 1.5

    // The letter row of the battle that is being fought; it decides which letters against gimmicks can be used now.
    static inline Engine::Ref<WordManager> battleWords;

    CharaData() : CharaData(std::make_shared<CardData>()) {}
    explicit CharaData(std::shared_ptr<CardData> card, Util::IDataRepository* repository = nullptr);
    // Begins anew as this card.
    void CreateCharaData(std::shared_ptr<CardData> card);
    // Reads the card's skills, abilities, letter and values again.
    void UpdateCharaData();
    // Turns into another card over the same record of the player.
    void MetamorphoseCardData(std::shared_ptr<const Http::Card::CardBase> cardBase);
    Util::IDataRepository& Repository() const;

    std::shared_ptr<CardData> param;
    std::shared_ptr<AbilityData> leaderAbility;
    AbilityDatas normalAbilities;
    AbilityDatas limitBonusAbilities;
    AbilityDatas amuletAbilities;
    Battle::AdditionalAbility additionalAbility;
    int32_t baseAtk = 0;  // before the bonuses
    int32_t baseHp = 0;
    BuffList buffList;
    Battle::BadStatusData BadStatus;
    std::shared_ptr<MutationCardData> MutationData;
    std::array<bool, static_cast<size_t>(BuffCategory::CategoryNum)> isDispBuffEffect{};  // still to be shown
    int32_t ownerIndex = -1;  // the player who lent an assist or token card; -1: the player's own card

    // What the battle counts.
    int32_t leaderAbilityCount = 0;
    int32_t damageCount = 0;
    int32_t inpureSkillCount = 0;
    int32_t ComboCount = 0;
    int32_t BuffResetTurn = 1;
    std::map<int32_t, int32_t> useSkillCountDictionary;    // by skill id
    std::map<int32_t, int32_t> useAbilityCountDictionary;  // by ability id
    std::map<int32_t, bool> enableAbilityFlagDictionary;   // by the id of an effect

    bool IsTokenChara() const { return param && param->IsTokenChara(); }
    bool IsAssistChara() const { return ownerIndex != -1; }
    int32_t modelId() const;
    int32_t Luck() const { return param ? param->Luck() : 0; }
    int32_t Rarity() const { return param ? param->Rarity() : 0; }

    // Its skills, which mutation replaces.
    std::shared_ptr<const SkillData> skill() const;
    std::shared_ptr<const SkillData> superSkill() const;  // nullptr while it is locked
    int32_t SkillTriggerId() const;
    std::vector<int32_t> SuperSkillTriggerIds() const;
    // Enough combos are gathered for any word to set off the super skill.
    bool IsFeverMode() const;
    void ConsumeComboCount();
    // What sets off the skill that the card shows, a text for each trigger.
    std::vector<std::string> SkillTriggerTexts() const;
    std::string CombineSkillTriggerText(int32_t triggerId) const;

    AbilityDatas GetAbilities(GetAbilityFlags getFlagType, ReleaseAbilityFlags releaseAbilityFlags) const;
    // All that work, those gained in the battle included.
    AbilityDatas GetReleasedAbilities(GetAbilityFlags getFlagType) const;
    // Their effects. Without duplicates, only the best effect against each gimmick is left.
    AbilityAffects GetReleasedAbilityAffects(GetAbilityFlags getFlagType,
                                             bool withoutDuplicationAntiGimmick = false) const;
    AbilityAffects GetReleasedAbilityAffects(AbilityType affectType, GetAbilityFlags getFlagType) const;
    bool HasReleasedAbility(AbilityType affectType, GetAbilityFlags getFlagType) const;
    void AddAbilityData(int32_t abilityId);
    void ClearAdditionalAbilityData() { additionalAbility.ClearAbilityDatas(); }
    // Switches the effects behind a trigger on or off: by the rest of the deck, and by what the battle has enabled.
    void UpdateDeckConditionTrigger(const CharaDatas& allCards);
    void UpdateDrawTriggerEnhanceSkill();

    // The letter that the card carries now, its own, and those that it can switch to by itself.
    Ivra::Kana Kana;
    Ivra::Kana DefaultKana;
    std::vector<Ivra::Kana> OptionKanas;
    int32_t KanaElement() const;
    void Reset();
    void KanaReset();         // takes back a change of the letter
    void KanaElementReset();  // takes back a change of its element
    void Change(const Ivra::Kana& kana) { Kana = kana; }
    // What Curse and Pollution do to the letter, and what a landmine does.
    void ChangedSkillAffect(const EnemySkillAffect& affect);
    void ChangedSkillAffect(const Battle::BadStatusSkillAffect& affect);
    void ChangedLandmineAffect(const EnemySkillAffect& affect);
    std::vector<Ivra::Kana> GetAllKanas(bool releasedOnly) const;
    std::vector<Ivra::Kana> GetAddAbilityKanas(bool releasedOnly) const;
    std::array<int32_t, 8> GetAddElements() const;  // 1 at the element of each added letter
    // The letters that are offered to the player, at most MaxChangeKanas.
    std::vector<Ivra::Kana> GetChangeKanaList() const;
    static constexpr size_t MaxChangeKanas = 6;

    // After laying Mutation, UpdateMutationData makes the figure that the card turns into.
    void SetBadState(Battle::BadStateType type, int32_t turn, int32_t value) { BadStatus.SetState(type, turn, value); }
    void SetBadState(const Battle::BadStatusSkillAffect& affect) { BadStatus.SetState(affect); }
    void RemoveBadState(Battle::BadStateType type);
    void RemoveBadStateAll();
    void UpdateMutationData();
    void ClearMutationData() { MutationData = nullptr; }
    // The resistances against bad states that abilities give.
    void SetBadStatusData(const CharaData* leader, const CharaDatas& cards, const AbilityAffects& otherAffects);

    // The bonuses that abilities give, by ParamBonusType. Each kind is made anew by itself.
    std::array<int32_t, 4> BonusAtkUp{};
    std::array<int32_t, 4> BonusHpUp{};
    std::array<int32_t, 4> BonusCrtRate{};
    std::array<Engine::Decimal, 4> BonusCrtDmg{};
    int32_t TotalAtk() const;
    int32_t TotalHp() const;
    int32_t TotalCrtRate() const;
    Engine::Decimal TotalCrtDmg() const;
    void ResetAbilityParamBonus(ParamBonusType kind);
    static void ResetAbilityStatusUp(CharaData& target);
    static void SetLeaderAbilityStatusUp(const CharaData* leader, CharaData& target, const CharaDatas& cards);
    static void SetAbilityStatusUp(CharaData& target, const CharaDatas& cards);
    // `affects` are those effects of all the deck's cards that help everyone.
    static void SetOthersAbilityStatusUp(CharaData& target, const CharaDatas& cards, const AbilityAffects& affects);
    static void SetAbilityStatusUpAffect(ParamBonusType kind, const AbilityAffect& affect, CharaData& target,
                                         const CharaDatas& cards, const Engine::Decimal& luckBoost, int32_t wave);

    // What one effect adds. `countInDeck` is the number of the deck's cards that the effect accepts.
    static int32_t GetAddAtk(const AbilityAffect& affect, int32_t baseAtk, const Engine::Decimal& luckBoost,
                             const CharaDatas& cards, int32_t wave);
    static int32_t GetAddHp(const AbilityAffect& affect, int32_t baseHp, const Engine::Decimal& luckBoost,
                            const CharaDatas& cards, int32_t wave);
    static Engine::Decimal GetAddAtkRate(const AbilityAffect& affect, const Engine::Decimal& luckBoost,
                                         int32_t countInDeck);
    static Engine::Decimal GetAddHpRate(const AbilityAffect& affect, const Engine::Decimal& luckBoost,
                                        int32_t countInDeck);
    static int32_t GetAddCriticalRate(const AbilityAffect& affect, const Engine::Decimal& luckBoost,
                                      const CharaDatas& cards);
    static Engine::Decimal GetAddCriticalDamage(const AbilityAffect& affect, const Engine::Decimal& luckBoost,
                                                const CharaDatas& cards);

    // Whether an effect is meant for this card. What is empty or 0 asks for nothing.
    bool CheckSkillTarget(const SkillAffect& affect) const;
    // With `isDefaultElement` the card's own element counts alone, without those of letters that it can take. Under
    // Pollution the letter's element counts, unless it is to be ignored.
    bool CheckAbilityTarget(const AbilityAffect& affect, bool isDefaultElement, bool ignorePollution) const;
    bool CheckTriggerTarget(const std::vector<int32_t>& elements, const std::vector<int32_t>& races,
                            const std::vector<int32_t>& groups, const std::string& text, int32_t cardId, int32_t rarity,
                            bool isDefaultElement, bool ignorePollution) const;
    bool ElementCheck(const std::vector<int32_t>& elements, bool isDefaultElement = false,
                      bool ignorePollution = false) const;
    bool RaceCheck(const std::vector<int32_t>& races) const;
    bool WordCheck(const std::string& text) const;
    bool CharaCheck(int32_t cardId) const;
    bool RarityCheck(int32_t rarity) const;
    bool GroupCheck(const std::vector<int32_t>& groups) const;
    bool CheckAddElement(const std::vector<int32_t>& elements) const;

private:
    bool IsMutated() const;
    std::shared_ptr<AbilityAffect> FindFever() const;
    void UpdateTriggerStatus(AbilityType triggerType, const std::function<bool(const AbilityAffect&)>& isOn);

    std::shared_ptr<const SkillData> skill_;
    std::shared_ptr<const SkillData> superSkill_;
    Util::IDataRepository* _repository = nullptr;
};

}  // namespace Ivra::Scenes::Common
