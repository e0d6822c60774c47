// What a card needs to be shown and heard.

#include <algorithm>
#include <utility>

#include "api/master/Card.h"
#include "data/cards/CardData.h"
#include "data/cards/SkillData.h"
#include "data/cards/Store.h"
#include "data/cards/WaveData.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/reflect/Json.h"

namespace Ivra::Scenes::Common {

using Http::Card::CardBase;
using Util::ItemUtil;

namespace {

// A null row gives an empty name, which stands for "no voice" from here on; a row with voice_id 12
// gives "cv_12".
std::string VoiceOf(const CardBase* row) { return row ? "cv_" + std::to_string(row->voice_id) : ""; }

// A list of files in which each stands once.
class AssetList {
public:
    // Files keep the order in which they were first added; an empty path or a repeated one changes
    // nothing.
    void Add(std::string path) {
        if (!path.empty() && std::ranges::find(paths, path) == paths.end()) paths.push_back(std::move(path));
    }
    // The bare name has to be tested before the extension is joined to it, because Add can only
    // catch a path that is empty as a whole.
    void AddObject(const std::string& name) {
        if (!name.empty()) Add(name + TemplateExtension);
    }

    // Callers pass the ids of a row unchecked and rely on a skill that isn't found adding nothing.
    void AddSkill(int32_t skillId, Util::IDataRepository& store) {
        const auto skill = store.GetSkillData(skillId);
        if (!skill) return;
        for (const SkillAffect& affect : skill->skillAffect) {
            // Such an affect is passed over whole, so an ExpandField one adds its background only
            // when its effect id is above 0.
            if (affect.skill_effect_id <= 0) continue;
            if (const auto effect = store.GetSkillEffectData(affect.skill_effect_id)) AddObject(effect->effect_name);
            if (affect.category != SkillCategory::ExpandField) continue;
            // The meaning of word3_val depends on the category: here it is a field id, for
            // CreateTokenSkill a card id. It must not be read before the category is known.
            const auto field = store.FieldDataRepository().GetFieldData(affect.word3_val);
            if (field) Add(field->master->bg_file_name + ".png");
        }
    }

    void AddAbility(int32_t abilityId, Util::IDataRepository& store) {
        for (const auto& affect : store.GetAbilityData(abilityId)->abilityAffect()) AddObject(affect->effectName);
    }

    std::vector<std::string> paths;
};

// The cards that may come into play with one card: all their forms, each once.
struct Families {
    explicit Families(Util::IDataRepository& store) : store(store) {}

    // Tells whether the family brought a form that wasn't there yet. False means that it is
    // unknown or already complete in the list.
    bool Add(int32_t evolveBaseId) {
        const size_t before = rows.size();
        for (const auto& [id, row] : store.GetCardBaseAllEvolve(evolveBaseId)) {
            const int32_t baseId = id;
            if (std::ranges::none_of(rows, [&](const auto& known) { return known->base_id == baseId; })) {
                rows.push_back(row);
            }
        }
        return rows.size() > before;
    }

    Util::IDataRepository& store;
    std::vector<std::shared_ptr<const CardBase>> rows;
};

}  // namespace

// Callers hand over affects of whatever category, so null is the usual answer here and they have
// to test for it.
std::shared_ptr<const CardBase> CardData::GetTokenCardBase(const SkillAffect& affect) const {
    if (affect.category != SkillCategory::CreateTokenSkill || affect.word3_val == 0) return nullptr;
    return Expect(Repository().GetCardBase(affect.word3_val), "cards", affect.word3_val);
}

std::string CardData::GetVoiceName(bool isSpSkill) const {
    const CardBase* own = master().get();
    if (!own || (isSpSkill ? own->super_skill_id : own->skill_id) < 1) return "";
    const EvolveStatus status = evolveStatus();
    const auto firstForm = [&] { return Repository().GetCardBase(own->evolve_base_id); };
    // The normal skill of an evolved card is spoken with the voice of the first form, the row
    // whose id is evolve_base_id.
    if (!isSpSkill) return status == EvolveStatus::ALREADY_EVOLVED ? VoiceOf(firstForm().get()) : VoiceOf(own);
    if (status == EvolveStatus::UNAVAILABLE) return VoiceOf(own);
    // While an evolution is still ahead, the super skill has no voice, even though the row names
    // the skill.
    if (status != EvolveStatus::ALREADY_EVOLVED) return "";
    // An evolved card that wears its first figure also speaks with its voice.
    return modelId() == own->evolve_base_id ? VoiceOf(firstForm().get()) : VoiceOf(own);
}

std::deque<CardData::VoiceMessage> CardData::CreateVoiceQueue() const {
    using enum VoiceMessage::CueIdType;
    std::deque<VoiceMessage> lines;
    const CardBase* own = master().get();
    if (!own) return lines;
    // An empty voice drops the line, which is how the cases that GetVoiceName turns down stay out
    // of the queue.
    const auto say = [&](const std::string& text, const std::string& voice, VoiceMessage::CueIdType cue) {
        if (!voice.empty()) lines.push_back({text, voice, static_cast<int32_t>(cue)});
    };
    const EvolveStatus status = evolveStatus();
    const bool isEvolved = status == EvolveStatus::ALREADY_EVOLVED;
    say(own->card_intro, VoiceOf(own), Intro);
    // With voice_id 7 in the first form and 8 in the evolved one, an evolved card with both skills
    // that shows its own figure queues the intro from "cv_8", this line from "cv_7" if
    // is_only_evolved is set, and the super skill from "cv_8".
    if (!isEvolved || own->is_only_evolved) say(own->card_skill, GetVoiceName(false), Skill);
    if (isEvolved) say(own->card_spskill, GetVoiceName(true), Skill);
    // Without an evolution both skills speak from the same sheet, so the super skill needs a cue
    // of its own to be told from the normal one.
    if (status == EvolveStatus::UNAVAILABLE) say(own->card_spskill, GetVoiceName(true), ExSuperSkill);
    return lines;
}

std::vector<std::string> CardData::GetUseAssetPathList(bool add_evolve) const {
    if (!master()) return {};
    Util::IDataRepository& store = Repository();
    Families families(store);
    families.Add(master()->evolve_base_id);
    // The None flag still covers the normal abilities. Only the first affect found counts, but the
    // whole family of its target joins.
    const auto changes = GetReleasedAbilityAffects(AbilityType::Metamorphose, GetAbilityFlags::None);
    if (!changes.empty()) {
        if (const auto other = store.GetCardBase(changes.front()->targetCard)) families.Add(other->evolve_base_id);
    }

    bool hasTokens = false;
    const auto addToken = [&](const SkillAffect& affect) {
        const auto token = GetTokenCardBase(affect);
        // The null test must stand first, as the token is read to find its family.
        if (token && families.Add(token->evolve_base_id)) hasTokens = true;
    };
    if (const auto superSkill = SuperSkillData()) {
        for (const SkillAffect& affect : superSkill->skillAffect) {
            addToken(affect);
            const auto target = affect.target_skill != 0 ? store.GetSkillData(affect.target_skill) : nullptr;
            // Target skills are followed one step only; the targets that they name in turn are not
            // looked up, so skills that name each other can't loop.
            if (target) std::ranges::for_each(target->skillAffect, addToken);
        }
    }

    AssetList assets;
    for (const auto& row : families.rows) {
        assets.Add(ItemUtil::GetCharaIconPath(row->base_id));
        assets.Add(ItemUtil::GetVoicePath(row->base_id));
        // Without add_evolve, only the form that the card is in goes on from here. The other rows,
        // those of tokens included, add just their icon and voice.
        if (!add_evolve && row->base_id != baseId()) continue;
        assets.Add(ItemUtil::GetRig2DModelPath(row->base_id));
        assets.AddSkill(row->skill_id, store);
        assets.AddSkill(row->super_skill_id, store);
        for (const int32_t id : row->abilities) assets.AddAbility(id, store);
        assets.AddObject(row->unique_cutin_name);
        if (hasTokens) assets.AddObject("anim_btl_uniq_token_00");
    }
    return assets.paths;
}

std::string CardData::GetLogFormat() const {
    std::string text;
    // Single records are wrapped in a vector to share this loop with the lists. A null record is
    // skipped, so its section shows only the heading.
    const auto section = [&](const std::string& name, const auto& records) {
        text += "<color=#FF6600FF>【" + name + "】</color>\n";
        for (const auto& record : records) {
            if (record) text += Engine::ToJson(*record);
        }
        text += "\n";
    };
    section("BaseData", std::vector{master()});
    section("NormalSkillData", std::vector{NormalSkillData()});
    section("SuperSkillData", std::vector{SuperSkillData()});
    section("SubSkillDatas", SubSkillDatas());
    section("LeaderAbility", std::vector{LeaderAbility()});
    section("NormalAbilities", NormalAbilities());
    section("LimitBonusAbilities", LimitBonusAbilities());
    return text;
}

}  // namespace Ivra::Scenes::Common
