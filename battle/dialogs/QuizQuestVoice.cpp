/*
 * Plays a spoken cue for a moment of the quiz, named after the battle's voice sheet, and lowers
 * music and sound effects meanwhile.
 */
#include "battle/dialogs/QuizQuestVoice.h"

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "assets/sound/VoicePlayer.h"
#include "battle/damage/Surroundings.h"
#include "data/cards/BattleData.h"

namespace Ivra::Scenes::Battle::Quiz {

bool QuizQuestVoice::Play(Type type) {
    const Common::BattleData& battle = *Game().BattleData;
    if (!battle.IsQuiz() || !VoicePlayer::IsDownloaded() || battle.QuizVoiceFilename.empty()) return false;
    const auto playback = VoicePlayer::Play(GetCueName(battle.QuizVoiceFilename, type));
    if (!playback) return false;
    // Reached only once playback has started, so a cue that can't be played leaves the volumes
    // alone. Both routines share these values and so keep the same timing.
    constexpr float Hold = 1.78f, Fade = 0.12f;
    Game().StartRoutine(BgmPlayer::TurnDownVolume(0.3f, Hold, Fade));
    Game().StartRoutine(SePlayer::TurnDownVolume(0.4f, Hold, Fade));
    return true;
}

std::string QuizQuestVoice::GetCueName(const std::string& sheetName, Type type) {
    // In the order of Type, whose value is the index: sheet "quiz" with Type::clear, which is 3,
    // gives "quiz_clear".
    constexpr const char* Names[] = {"start", "correct", "incorrect", "clear", "boss"};
    return sheetName + "_" + Names[static_cast<int32_t>(type)];
}

}  // namespace Ivra::Scenes::Battle::Quiz
