#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Ivra::Scenes::Battle {

// A battle that several members play together through the real relay. Each is a process of its own with a whole client,
// with a device of some speed. Nobody runs far ahead of the others, so that the battle is over soon and yet nobody is
// late.
class SharedBattle {
public:
    struct Plan {
        uint32_t seed = 1;  // decides the quest, the decks and what the players do
        int32_t members = 2;
        bool isAny = false;  // made-up cards and enemies, with all that either can have
        bool isQuiz = false;
        bool isQuizFight = false;  // in which the enemies strike
        bool isTrapped = false;    // cards change on the slots, or are weakened there
        bool isLive = false;       // won when the music has ended, which is another moment for each
        int32_t lastTurn = 0;      // 0: to the end
        int32_t cardHp = 0;        // 0: three times what the cards have
        int32_t continues = 0;     // how often the host pays to go on after a defeat
        bool isTouched = false;    // all the time fingers stray over everybody's screen
        bool isLate = false;       // what the others say takes up to a second of the battle
        bool isHostMad = false;    // what he sends is full of things that no client says
        bool isDeckMad = false;    // so is the deck that the last member has told the others of
        // What happens to a member (by seat, from 1; 0 for nobody) after so many seconds of the battle.
        int32_t leaver = 0;
        int32_t leaveTime = 0;
        enum class Loss { Killed, KilledAndBack, Connection } loss = Loss::Killed;  // in the last two he plays on alone
        // Instead of at that time, he goes so many seconds after a move of his, while the others still see it played:
        // he uses his equipment, or gives his last answer to a question.
        std::optional<float> afterMove;
        bool goesAfterLastBlow = false;  // instead, once there is nothing left to fight for
    };
    struct Member {
        std::string end;                 // "won", "lost", "killed", "open" after the last turn, or where he was stuck
        std::vector<std::string> turns;  // hit points and dice at every turn's beginning
        std::vector<std::string> complaints;  // where he differed from the host, and every error in his log
    };

    static std::vector<Member> Play(const Plan& plan);
    static std::filesystem::path Folder();  // with the relay's certificate
};

}  // namespace Ivra::Scenes::Battle
