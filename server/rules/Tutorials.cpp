#include "server/rules/Tutorials.h"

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

void Tutorials::WinBattle(Player& player, int32_t questId) {
    for (const auto& [battle, step] : kBattles) {
        if (battle == questId) Pass(player, step);
    }
}
