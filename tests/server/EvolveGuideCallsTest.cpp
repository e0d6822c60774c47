#include "api/base/Game.h"
#include "api/card/EvolveNavi.h"
#include "server/rules/Cards.h"
#include "tests/server/CallTest.h"

using Kind = Ivra::Server::Define::Game;

// The guide tells what is left to do for each material of an evolution, and never sends a player where he can't go.
TEST_F(CallTest, EachMaterialTellsWhatIsLeftToDo) {
    constexpr int32_t kRabbit = 2010003, kImp = 2010013, kLamp = 2010014;  // the first needs 15 luck of both others
    Cards::Add(call, player, kRabbit);
    const auto states = [&] {
        std::vector<int32_t> types;
        const Json answer = AnswerOf("EvolveMaterialList.do", "base_id=" + std::to_string(kRabbit));
        for (const auto& material : answer.at("materials")) types.push_back(material.value("type", 0));
        return types;
    };
    const auto firstPlace = [&] {
        const Json answer = AnswerOf("EvolveMaterialPlaceList.do", "base_id=" + std::to_string(kImp));
        return answer.at("em_place_list").at(0).value("type", 0);
    };
    constexpr int32_t kTry = Kind::EVOLVE_MATERIAL_STATE_TYPE_TRY, kGuide = Kind::EVOLVE_MATERIAL_STATE_TYPE_GUIDE;
    EXPECT_EQ(states(), (std::vector{kGuide, kGuide}));
    EXPECT_EQ(firstPlace(), Kind::EVOLVE_MATERIAL_PLACE_TYPE_CHANGE);
    player.cleared_quests = {100000101, 100000201, 100001101, 100001201, 100001301, 110100101, 110100201, 110100301};
    Cards::Add(call, player, kLamp).luk = 14;
    EXPECT_EQ(states(), (std::vector{kTry, kTry}));
    EXPECT_EQ(firstPlace(), Kind::EVOLVE_MATERIAL_PLACE_TYPE_QUEST);
    player.cards.back().luk = 15;
    EXPECT_EQ(states(), (std::vector{kTry, Kind::EVOLVE_MATERIAL_STATE_TYPE_ENOUGH}));
    EXPECT_NE(Ask("EvolveMaterialList.do", "base_id=2010004"), 0);  // not his
}

// One may be asked for in a later form. Luck is found in any form, and evolving alone doesn't bring it.
TEST_F(CallTest, WhoHasTheLuckIsAskedToEvolve) {
    constexpr int32_t kSunset = 2011533, kTengu = 2010018, kBestTengu = 2020018;
    const World strict = WorldWith("evolves", [=](Json& rows) {
        for (Json& row : rows) {
            if (row["before_id"] == kSunset) row["material_ids"] = {kBestTengu}, row["material_luks"] = {20};
        }
    });
    Cards::Add(call, player, kSunset);
    Cards::Add(call, player, kTengu);
    const std::tuple<int32_t, int32_t, int32_t> cases[] = {
        {kTengu, 19, Kind::EVOLVE_MATERIAL_STATE_TYPE_TRY},
        {kTengu, 20, Kind::EVOLVE_MATERIAL_STATE_TYPE_EVOLVE},
        {kBestTengu, 19, Kind::EVOLVE_MATERIAL_STATE_TYPE_TRY},
        {kBestTengu, 20, Kind::EVOLVE_MATERIAL_STATE_TYPE_ENOUGH},
    };
    const Form form("base_id=" + std::to_string(kSunset));
    PlayerCall asked{{form, strict, records, surroundings}, player};
    for (const auto& [form, luck, state] : cases) {
        player.cards.back().base_id = form;
        player.cards.back().luk = luck;
        const Json answer = Calls::Find("EvolveMaterialList.do")->answer(asked);
        EXPECT_EQ(answer.at("materials").at(0).value("type", 0), state) << form << ", " << luck;
    }
}
