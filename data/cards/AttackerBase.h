#pragma once

#include <cstdint>
#include <memory>
#include <vector>

namespace Ivra {
class WordCheckResult;
}
namespace Ivra::Scenes::Common {
class CharaData;
}

namespace Ivra::Scenes::Battle {

// What the conditions of skills look at of a card that attacks. The battle's AttackParam derives from it.
struct AttackerBase {
    std::shared_ptr<Common::CharaData> charaData;
    int32_t element = 0;                                         // with which it strikes this turn
    int32_t wordLength = 0;                                      // of the longest word through its slot
    std::vector<std::shared_ptr<WordCheckResult>> relatedWords;  // the words through its slot
};

}  // namespace Ivra::Scenes::Battle
