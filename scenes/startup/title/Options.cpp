/*
 * Fills the context from the stored preferences in one pass: first the switches by a table, then
 * the stage and effect qualities, each with its recommended twin, and last the resolution, which
 * also resizes the screen. Each read brings the default along.
 */
#include "scenes/startup/title/Options.h"

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "scenes/startup/performance/QualityManager.h"

namespace Ivra::Scenes::Title {

void LoadOptions() {
    using Context = Util::Context;
    using Prefs = Setting::PrefsManager;
    using Option = Prefs::OptionPrefs;

    // The recommended values begin as the options do.
    const struct {
        const char* key;
        bool initially;
        // A reference to the field in the context, so each row names its own target. A new switch
        // needs only a new row with its key, its default and this field.
        bool& value;
    } switches[] = {
        {Option::ENEMY_ANIM_OPTION, Option::DEFAULT_ENEMY_ANIM, Context::EnemyAnimation},
        {Option::RECOMMEND_ENEMY_ANIM_OPTION, Option::DEFAULT_ENEMY_ANIM, Context::RecommendEnemyAnimation},
        {Option::PLAYER_ANIM_OPTION, Option::DEFAULT_PLAYER_ANIM, Context::PlayerAnimation},
        {Option::RECOMMEND_PLAYER_ANIM_OPTION, Option::DEFAULT_PLAYER_ANIM, Context::RecommendPlayerAnimation},
        {Option::CUTIN_ANIM_OPTION, Option::DEFAULT_CUTIN_ANIM, Context::CutinAnimation},
        {Option::RECOMMEND_CUTIN_ANIM_OPTION, Option::DEFAULT_CUTIN_ANIM, Context::RecommendCutinAnimation},
        {Option::MAP_EFFECTS_OPTION, Option::DEFAULT_MAP_EFFECTS, Context::MapEffects},
        {Option::HINT, Option::DEFAULT_HINT, Context::BtlHint},
        {Option::BTLMSG, Option::DEFAULT_BTLMSG, Context::BtlMsgReplay},
        {Option::QUEST_CONFORM, Option::DEFAULT_QUEST_CONFORM, Context::QuestConfrom},
        {Option::DEFEAT_RETRY, Option::DEFAULT_DEFEAT_RETRY, Context::DefeatRetry},
        {Option::BRINGUP_POWERUP_SKIP, Option::DEFAULT_BRINGUP_POWERUP_SKIP, Context::BringupPowerUpSkip},
        {Option::VIB_MULTI_TURN_START, Option::DEFAULT_VIB_MULTI_TURN_START, Context::VibMultiTurnStart},
        {Option::VIB_MULTI_ROOM_JOIN, Option::DEFAULT_VIB_ROOM_JOIN, Context::VibMultiRoomJoin},
    };
    // The row is const, but its reference still lets the loop write to the context.
    for (const auto& [key, initially, value] : switches) value = Prefs::GetBool(key, initially, true);

    // The player's choice and the recommended one differ only in the key and share the default.
    const auto stage = [](const char* key) {
        return static_cast<StageQuality>(Prefs::GetInt(key, Option::DEFAULT_STAGE_QUALITY, true));
    };
    Context::StageQuality = stage(Option::STAGE_QUALITY);
    Context::RecommendStageQuality = stage(Option::RECOMMEND_STAGE_QUALITY);
    const auto effect = [](const char* key) {
        return static_cast<EffectQuality>(Prefs::GetInt(key, Option::DEFAULT_EFFECT_QUALITY, true));
    };
    Context::EffectQuality = effect(Option::EFFECT_QUALITY);
    Context::RecommendEffectQuality = effect(Option::RECOMMEND_EFFECT_QUALITY);
    // Uses the device's size from the context, which has to be set before this call. Otherwise the
    // level is noted but the screen keeps its size.
    Setting::Option::Performance::QualityManager::ResolutionSet();
}

}  // namespace Ivra::Scenes::Title
