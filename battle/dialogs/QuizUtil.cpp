/*
 * Looks up the questions of a wave, tells who has to fill which slot, and shares slots among the
 * members of a room. Nothing is stored here: each call reads the battle, the pattern or the party
 * afresh. IsInputFinished joins the two basic steps, reading member numbers out of the pattern and
 * passing the slots of those who left to the host. GetInputRequiredPlayerIndices applies the same
 * substitution, and its result has the form that CalcInputNumPerPlayer expects.
 */
#include "battle/dialogs/QuizUtil.h"

#include <algorithm>
#include <random>

#include "api/master/Wave.h"
#include "battle/damage/Player.h"
#include "battle/damage/Surroundings.h"
#include "battle/hand/Word.h"
#include "data/cards/BattleData.h"
#include "data/cards/WaveData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "multiplay/session/MultiplayManager.h"
#include "words/facts/WordCheckResult.h"
#include "words/logic/WordManager.h"

namespace Ivra::Scenes::Battle::Quiz {

namespace {

constexpr int32_t Host = 1;

const QuizUtil::Quizzes* QuizzesOf(Common::BattleData& battle, const Common::WaveData& wave) {
    // The questions are kept by the wave's uniq_id, not by its position in the battle.
    const auto quizzes = battle.QuizBasePerWave.find(wave.master->uniq_id);
    return quizzes == battle.QuizBasePerWave.end() ? nullptr : &quizzes->second;
}

}  // namespace

bool QuizUtil::IsWordCorrect(int32_t index, const std::string& correctAnswer, char16_t letter) {
    // The index counts letters, while in UTF-8 a kana takes three bytes: in "あいう" index 1 has to
    // mean い, not the second byte of あ. An index past the end is simply wrong; a negative one must
    // not be passed.
    const std::u16string letters = Engine::ToUtf16(correctAnswer);
    return index < static_cast<int32_t>(letters.size()) && letters[index] == letter;
}

const QuizUtil::Quizzes* QuizUtil::GetWaveQuizzes(int32_t waveIndex) {
    Common::BattleData& battle = *Game().BattleData;
    const auto& waves = battle.waveDatas();
    const bool isWave = waveIndex >= 0 && waveIndex < static_cast<int32_t>(waves.size());
    return isWave ? QuizzesOf(battle, *waves[waveIndex]) : nullptr;
}

std::shared_ptr<const Http::Battle::QuizBase> QuizUtil::GetQuiz(int32_t waveIndex, int32_t quizIndex) {
    const Quizzes* quizzes = GetWaveQuizzes(waveIndex);
    const bool isQuiz = quizzes && quizIndex >= 0 && quizIndex < static_cast<int32_t>(quizzes->size());
    return isQuiz ? (*quizzes)[quizIndex] : nullptr;
}

std::vector<std::string> QuizUtil::GetAllQuestionsImageName() {
    std::vector<std::string> names;
    // Takes the battle from the context, where the lookups above ask Game().
    Common::BattleData& battle = *Util::Context::data().selectedBattleData;
    for (const auto& wave : battle.waveDatas()) {
        const Quizzes* quizzes = QuizzesOf(battle, *wave);
        if (!quizzes) continue;
        for (const auto& quiz : *quizzes) {
            // A picture that two questions share is listed twice.
            if (quiz && !quiz->file_name.empty()) names.push_back(quiz->file_name);
        }
    }
    return names;
}

std::shared_ptr<WordCheckResult> QuizUtil::CreateWordCheckResult() {
    auto result = std::make_shared<WordCheckResult>();
    result->length = Game().wordManager->wordLength;
    return result;
}

void QuizUtil::GetDungeonWordRoomUserIndex(const std::function<void(int32_t, int32_t)>& action) {
    if (!action) return;
    const std::u16string pattern = Engine::ToUtf16(Game().DungeonWord());
    for (size_t slot = 0; slot < pattern.size(); ++slot) {
        // The pattern "か1う2" calls action with (1, 1) and (3, 2). Letters and '*' fall outside 0
        // to 9, '*' for example giving -6, and are passed over.
        const int32_t digit = pattern[slot] - u'0';
        if (digit >= 0 && digit <= 9) action(static_cast<int32_t>(slot), digit);
    }
}

bool QuizUtil::IsPlayerExistInRoom(int32_t roomUserIndex) {
    return std::ranges::any_of(
        Party().Players(), [roomUserIndex](const Player* player) { return player->multiplayIndex == roomUserIndex; });
}

int32_t QuizUtil::ChangeToHostIndexIfLeaved(int32_t roomUserIndex) {
    // The host is returned without a check that he is present himself.
    return IsPlayerExistInRoom(roomUserIndex) ? roomUserIndex : Host;
}

bool QuizUtil::IsInputFinished(int32_t roomUserIndex) {
    const auto words = Game().Words();
    bool isFinished = true;
    GetDungeonWordRoomUserIndex([&](int32_t slot, int32_t member) {
        // With the pattern "12" and member 2 gone, host 1 is finished only when both slots are
        // filled. A member who has no slot counts as finished from the start.
        const bool isOwn = ChangeToHostIndexIfLeaved(member) == roomUserIndex;
        if (isOwn && words.at(slot)->IsEmpty()) isFinished = false;
    });
    return isFinished;
}

std::vector<int32_t> QuizUtil::GetInputRequiredPlayerIndices() {
    if (Party().IsLocalPlayerOnly()) return {0};
    std::vector<int32_t> indices;
    for (const auto& [seat, member] : MultiplayManager::PlayersOrNone()) {
        // The host's number can appear more than once: members 1, 2 and 3 with 2 gone give 1, 1,
        // 3. The host then also receives the missing member's share when places are dealt out.
        indices.push_back(ChangeToHostIndexIfLeaved(member->index));
    }
    return indices;
}

std::vector<int32_t> QuizUtil::CalcInputNumPerPlayer(const std::vector<int32_t>& roomUserIndices, int32_t places) {
    std::vector<int32_t> shares;
    if (roomUserIndices.empty() || places < static_cast<int32_t>(roomUserIndices.size())) return shares;
    // Deals the places in rounds: members 1, 2, 3 and five places give 1, 2, 3, 1, 2, so the
    // earlier entries get what is left over. The test above also keeps the modulo from dividing by
    // zero.
    for (int32_t i = 0; i < places; ++i) shares.push_back(roomUserIndices[i % roomUserIndices.size()]);
    return shares;
}

std::queue<int32_t> QuizUtil::LotteryWordInputPlace(const std::vector<int32_t>& roomUserIndices, int32_t places) {
    std::vector<int32_t> shares = CalcInputNumPerPlayer(roomUserIndices, places);
    // Seeded afresh on each call, so two devices calling this would get different orders. Too few
    // places leave the list empty, and the queue with it.
    std::ranges::shuffle(shares, std::mt19937(std::random_device()()));
    return std::queue<int32_t>({shares.begin(), shares.end()});
}

}  // namespace Ivra::Scenes::Battle::Quiz
