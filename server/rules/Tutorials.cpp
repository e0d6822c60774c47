#include "server/rules/Tutorials.h"

#include <algorithm>

#include "api/tutorial/TutorialDef.h"

std::shared_ptr<Ivra::Http::User::Tutorial> Tutorials::Describe(const Player& player) {
    auto tutorial = std::make_shared<Ivra::Http::User::Tutorial>();
    tutorial->step = player.tutorial_step;
    tutorial->in_game_list = player.lessons;
    return tutorial;
}

void Tutorials::Pass(Player& player, int32_t step) {
    if (step >= 0 && player.tutorial_step == step) ++player.tutorial_step;
}

void Tutorials::EnterBattle(Player& player, int32_t questId) {
    for (const auto& [battle, step] : kBattles) {
        if (battle == questId && player.tutorial_step >= 0 && player.tutorial_step < step) player.tutorial_step = step;
    }
}

bool Tutorials::IsWelcomed(const Player& player) {
    constexpr int32_t kWelcome = Ivra::IngameTutorialDef::INGAME_TUTORIAL_FIRST;
    return player.tutorial_step < 0 && std::ranges::find(player.lessons, kWelcome) == player.lessons.end();
}

bool Tutorials::IsReadyAfter(int32_t quests, const Player& player) {
    return player.tutorial_step < 0 && std::ssize(player.cleared_quests) >= std::ssize(kBattles) + quests;
}

void Tutorials::WinBattle(Player& player, int32_t questId) {
    for (const auto& [battle, step] : kBattles) {
        if (battle == questId) Pass(player, step);
    }
}
