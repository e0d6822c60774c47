#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <queue>
#include <string>
#include <string_view>
#include <vector>

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Http::Battle {
struct QuizBase;
}

namespace Ivra::Scenes::Battle::Quiz {

// The rules of quiz battles: each turn asks for a word, and the player, or the members of the room together, spell it
// on the slots. The turn's pattern has the answer's letters, and on each slot that is to be filled the digit of the
// member who has to do so; "****" leaves the slots to nobody in particular.
class QuizUtil {
public:
    using Quizzes = std::vector<std::shared_ptr<const Http::Battle::QuizBase>>;

    static bool IsCorrect(const std::string& correctAnswer, const std::string& respondedAnswer) {
        return correctAnswer == respondedAnswer;
    }
    static bool IsWordCorrect(int32_t index, const std::string& correctAnswer, char16_t letter);

    // Both are nullptr for a wave without such questions.
    static const Quizzes* GetWaveQuizzes(int32_t waveIndex);
    static std::shared_ptr<const Http::Battle::QuizBase> GetQuiz(int32_t waveIndex, int32_t quizIndex);
    // The pictures that the selected battle's questions show.
    static std::vector<std::string> GetAllQuestionsImageName();
    // In quizzes without a fight the whole row counts as the one word.
    static std::shared_ptr<WordCheckResult> CreateWordCheckResult();

    // Calls with each slot that the pattern leaves to a member, and that member's number in the room.
    static void GetDungeonWordRoomUserIndex(const std::function<void(int32_t slot, int32_t roomUserIndex)>& action);
    static bool IsPlayerExistInRoom(int32_t roomUserIndex);
    // The host answers for members who have left.
    static int32_t ChangeToHostIndexIfLeaved(int32_t roomUserIndex);
    // The member has filled all his slots.
    static bool IsInputFinished(int32_t roomUserIndex);
    // Who has to answer, one entry for each seat; 0 is the player who plays alone.
    static std::vector<int32_t> GetInputRequiredPlayerIndices();
    // Shares the places out as evenly as can be; nothing when there are fewer places than members.
    static std::vector<int32_t> CalcInputNumPerPlayer(const std::vector<int32_t>& roomUserIndices, int32_t places);
    // The same in an order by chance, which isn't the battle's.
    static std::queue<int32_t> LotteryWordInputPlace(const std::vector<int32_t>& roomUserIndices, int32_t places);
};

}  // namespace Ivra::Scenes::Battle::Quiz
