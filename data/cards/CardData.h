#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "data/cards/AbilityData.h"

namespace Ivra {
class Kana;
}
namespace Ivra::Http::Card {
struct CardBase;
struct CardInfo;
}  // namespace Ivra::Http::Card
namespace Ivra::Util {
class IDataRepository;
}

namespace Ivra::Scenes::Common {

class SkillData;
struct SkillAffect;

// Which abilities of a card are wanted beside its normal ones.
enum class GetAbilityFlags : int32_t { None = 0, Leader = 1, LimitBonus = 2, Amulet = 4, All = 7 };
constexpr GetAbilityFlags operator|(GetAbilityFlags a, GetAbilityFlags b) {
    return static_cast<GetAbilityFlags>(static_cast<int32_t>(a) | static_cast<int32_t>(b));
}
constexpr bool HasFlag(GetAbilityFlags flags, GetAbilityFlags flag) {
    return (static_cast<int32_t>(flags) & static_cast<int32_t>(flag)) == static_cast<int32_t>(flag);
}

// Which of them count: those that the card's form can use, those that the player has bought, or only both.
enum class ReleaseAbilityFlags : int32_t { None = 0, Released = 1, Learned = 2, FullRelease = 3 };
constexpr bool HasFlag(ReleaseAbilityFlags flags, ReleaseAbilityFlags flag) {
    return (static_cast<int32_t>(flags) & static_cast<int32_t>(flag)) == static_cast<int32_t>(flag);
}

// One character card: the player's record of it, or none for a sample, over its master rows. It keeps no answers: what
// the server changes in the record shows at the next question. Lists and abilities are made anew for each question, so
// whoever needs one often keeps it.
class CardData {
public:
    enum class EvolveStatus : int32_t {
        ALREADY_EVOLVED,
        UNAVAILABLE,  // the card has no evolution
        AVAILABLE,
        ITEM_AVAILABLE,  // the evolution item can stand for what is missing
        MATERIAL_LUCK_NOT_ENOUGH,
        MATERIAL_NOT_EVOLVE,
        LESS_LEVEL,
    };

    // Takes the cards of one evolution family for one card.
    struct EvolveBaseIdComparer {
        static bool Equals(const CardData* x, const CardData* y);
        static int32_t GetHashCode(const CardData& card);

        bool operator()(const std::shared_ptr<CardData>& x, const std::shared_ptr<CardData>& y) const {
            return Equals(x.get(), y.get());
        }
        size_t operator()(const std::shared_ptr<CardData>& card) const { return GetHashCode(*card); }
    };

    // A line that the character speaks.
    struct VoiceMessage {
        enum class CueIdType : int32_t { Skill, Intro, ExSuperSkill };

        std::string txt;
        std::string cueSheetName;
        int32_t cueId;
    };

    CardData();  // a placeholder, with an empty record over an empty row
    // Without a store, the application's is asked.
    CardData(std::shared_ptr<Http::Card::CardInfo> card, std::shared_ptr<const Http::Card::CardBase> cardBase,
             Util::IDataRepository* dataRepository = nullptr);
    // Takes over the player's record as it is after a growth, and with it the rows of the form that the card has now.
    void UpdateIndividual(std::shared_ptr<Http::Card::CardInfo> card);
    // The same for a card that may be in another form than the record, as those of decks are: it stays in that form as
    // long as it can take it.
    void TakeOverGrowth(std::shared_ptr<Http::Card::CardInfo> card);

    std::shared_ptr<Http::Card::CardInfo> individual;        // nullptr for a card that the player doesn't own
    std::shared_ptr<const Http::Card::CardBase> BaseMaster;  // the card's own row, to which its growth belongs
    std::shared_ptr<const Http::Card::CardBase> SubMaster;   // the row of the form that it can shift to, if any
    Util::IDataRepository& Repository() const;

    // Which character the card is, whatever form it is in: the id that its own row shares with those before and after
    // its evolution.
    int32_t Family() const;
    // The row of the form that the card is in now: its name, figure and skills.
    const std::shared_ptr<const Http::Card::CardBase>& master() const;
    int32_t baseId() const;
    // Whose figure is shown: the player may have chosen that of another form.
    int32_t modelId() const;
    bool HasModeShift() const { return SubMaster != nullptr; }
    bool IsModeShifted() const;
    // The card stands in its other form without having the ability for it yet.
    bool UnlockModeShift() const;
    bool IsTokenChara() const;
    int32_t Luck() const;    // 0 for a sample
    int32_t Rarity() const;  // 0 without a master row

    EvolveStatus evolveStatus() const;
    static EvolveStatus GetEvolveStatus(const Http::Card::CardInfo* individual, const Http::Card::CardBase* master,
                                        Util::IDataRepository& dataRepository, bool IsEvolvedOnly);
    bool IsEvolved() const { return evolveStatus() == EvolveStatus::ALREADY_EVOLVED; }
    bool ExistLimitbonus() const;
    bool IsCompleteLimitBonus() const;

    std::shared_ptr<AbilityData> LeaderAbility() const;
    AbilityDatas NormalAbilities() const;
    AbilityDatas LimitBonusAbilities() const;
    AbilityDatas AmuletAbilities() const;
    AbilityDatas GetAbilities(GetAbilityFlags getFlagType, ReleaseAbilityFlags releaseAbilityFlags) const;
    static AbilityDatas GetAbilities(const std::shared_ptr<AbilityData>& leaderAbility,
                                     const AbilityDatas& normalAbilities, const AbilityDatas& limitBonusAbilities,
                                     const AbilityDatas& amuletAbilities, GetAbilityFlags getFlagType,
                                     ReleaseAbilityFlags releaseAbilityFlags);
    AbilityAffects GetAbilityAffects(AbilityType affectType, GetAbilityFlags getAbilityFlags,
                                     ReleaseAbilityFlags releaseAbilityFlags) const;
    AbilityAffects GetReleasedAbilityAffects(AbilityType affectType, GetAbilityFlags flag) const;
    AbilityAffects GetReleasedAbilityAffects(GetAbilityFlags flag, std::span<const AbilityType> affectTypes) const;
    bool HasReleasedAbility(AbilityType affectType, GetAbilityFlags flag) const;
    // The groups that the card belongs to, by its row and by its abilities.
    std::vector<int32_t> GetAllGroups() const;

    std::shared_ptr<const SkillData> NormalSkillData() const;
    std::shared_ptr<const SkillData> SuperSkillData() const;
    // The skills that the super skill's effects name.
    std::vector<std::shared_ptr<const SkillData>> SubSkillDatas() const;
    bool IsUnlockSuperSkill() const;
    // The letters that the card can switch to by itself.
    std::vector<Kana> GetOptionKanaList() const;

    bool IsMaxLevel(int32_t lv = 0) const;
    bool IsMaxLuk(int32_t luk = -1) const;
    // `type` 0 asks for the value with its bonus, 1 for the value alone, 2 for the bonus alone.
    bool IsMaxParam(int32_t type) const { return IsMaxHpParam(type) && IsMaxAtkParam(type); }
    bool IsMaxHpParam(int32_t type) const;
    bool IsMaxAtkParam(int32_t type) const;
    // What a card has at a level.
    int32_t LvUpAtk(int32_t level) const { return LvUpAtk(level, *master()); }
    int32_t LvUpHp(int32_t level) const { return LvUpHp(level, *master()); }
    static int32_t LvUpAtk(int32_t level, const Http::Card::CardBase& master);
    static int32_t LvUpHp(int32_t level, const Http::Card::CardBase& master);

    // A sample of the card, evolved and grown as far as it goes; nullptr when the master doesn't know it.
    static std::shared_ptr<CardData> GetMaxCard(int32_t baseId);
    static std::vector<std::shared_ptr<CardData>> GetCardListByEvolveId(int32_t evolve_base_card_id);

    // The card that an effect brings into battle, or nullptr.
    std::shared_ptr<const Http::Card::CardBase> GetTokenCardBase(const SkillAffect& affect) const;
    // The cue sheet of the line for the skill or super skill; empty when the card has none.
    std::string GetVoiceName(bool isSpSkill) const;
    // What the card says when it is introduced, in order.
    std::deque<VoiceMessage> CreateVoiceQueue() const;
    // The asset files that showing the card, or fighting with it, needs; with `add_evolve` those of all its forms.
    std::vector<std::string> GetUseAssetPathList(bool add_evolve) const;
    // Everything about the card as text, for the debug log.
    std::string GetLogFormat() const;

private:
    void UpdateSubMaster();

    Util::IDataRepository* _repository = nullptr;
};

class CardExtension {
public:
    // The form that a card is in; 0 without a card.
    static int32_t BaseId(const Http::Card::CardInfo* card);
};

}  // namespace Ivra::Scenes::Common
