#pragma once

#include <compare>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "api/master/Card.h"
#include "api/master/EnemySkill.h"
#include "api/master/Skill.h"
#include "engine/base/Files.h"
#include "framework/net/json/Records.h"
#include "tests/battle/flow/BattleTable.h"

namespace Ivra::Scenes::Battle {

template <class Row>
std::vector<Row> ReadTable(const std::string& key) {
    return ZLKIT::Common::Json::ReadRows<Row>(*Engine::Files::ReadWhole(SOURCE_DIR "/content/master/" + key + ".json"));
}

// Who takes part in a battle beside those who always do, and what they have. 0 stands for nothing.
struct Company {
    int32_t hero = 0;        // a card, of which several stand in the party, one of them as its leader
    bool isSuper = false;    // its super skill is to be seen first, not the normal one
    int32_t limitBonus = 0;  // an ability that the heroes have bought
    int32_t amulet = 0;      // which the heroes wear
    int32_t equipment = 0;
    int32_t field = 0;
    int32_t enemySkill = 0;  // which the first enemy uses
    int32_t enemyAbility = 0;
    uint32_t friendElements = 0, friendPeoples = 0;  // a bit for each of which the heroes' friends may be; 0: any
    auto operator<=>(const Company&) const = default;
};

// What players see of a battle when a turn begins.
struct Sight {
    std::pair<int64_t, int64_t> party;  // hit points, and how many they could be
    std::vector<int64_t> enemies;       // hit points
    std::string letters;                // that the hand offers
    bool operator==(const Sight&) const = default;
};
using Course = std::vector<Sight>;

// Where short battles are fought that differ in their company only. Each frame of a turn throws the same dice, so that
// two courses are the same unless something has made a difference. In every other turn they show a 1, and all that may
// happen does.
//
// Some things show under certain circumstances only. These differ in the words that are made, in the size of the party
// and the heroes' friends, in what sets off skills, and in how hard the enemies strike.
class Arena {
public:
    static constexpr int32_t kCircumstances = 27, kEnemyHp = 100'000;

    Arena();
    Course Fight(const Company& company, int32_t circumstance);
    // Cards, with the trigger of theirs that no word of the dictionary meets in which their letter is.
    std::vector<std::string> SkillsWithoutWords() const;

private:
    using CardBase = Http::Card::CardBase;

    void DealParty(const Company& company, int32_t circumstance) const;
    void DealEnemies(const Company& company, int32_t circumstance) const;
    Http::Battle::EnemyActionPatternDetail UseOf(int32_t enemySkill) const;
    void DealLetters(int32_t circumstance) const;
    bool RunToInput(int32_t circumstance);
    void PlaceCard(int32_t circumstance);
    const std::u16string& RowThatStands(int32_t circumstance) const;

    BattleTable table_;
    const std::vector<CardBase> cards_ = ReadTable<CardBase>("cards");
    const std::vector<Http::Battle::EnemyActionPatternBase> patterns_ =
        ReadTable<Http::Battle::EnemyActionPatternBase>("enemy_action_patterns");
    int32_t luckySeed_ = 0;
};

}  // namespace Ivra::Scenes::Battle
