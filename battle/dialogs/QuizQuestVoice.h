#pragma once

#include <string>

namespace Ivra::Scenes::Battle::Quiz {

// The quizmaster's voice.
class QuizQuestVoice {
public:
    enum class Type { start, correct, incorrect, clear, boss };

    // False when there is nothing to hear: in other battles, and without the voice's data.
    static bool Play(Type type);
    static std::string GetCueName(const std::string& sheetName, Type type);
};

}  // namespace Ivra::Scenes::Battle::Quiz
