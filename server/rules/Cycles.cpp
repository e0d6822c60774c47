#include "server/rules/Cycles.h"

#include <algorithm>

#include "api/base/Game.h"
#include "server/rules/Presents.h"
#include "server/rules/Trials.h"

using namespace Ivra;
using Http::Event::TrialCycle;
using Http::Event::TrialCycleElement;

namespace {

struct CycleStep {
    int32_t event_id{};
    std::string advice;
    RECORD(CycleStep, event_id, advice)
};

struct CyclePlan {
    int32_t cycle_id{};
    std::string name;
    std::vector<CycleStep> steps;
    Http::Item::Reward reward;  // its number is 0 where there is none
    RECORD(CyclePlan, cycle_id, name, steps, reward)
};

struct RewardedCycles {
    std::vector<int32_t> ids;
    RECORD(RewardedCycles, ids)
};

bool IsCleared(const TrialCycle& cycle) {
    return std::ranges::all_of(cycle.cycle_elements,
                               [](const auto& element) { return element->trial && element->trial->is_clear; });
}

int32_t RewardStateOf(PlayerCall& call, const TrialCycle& cycle) {
    using Status = Server::Define::Game;
    auto& rewarded = call.Mine<RewardedCycles>().ids;
    if (std::ranges::find(rewarded, cycle.cycle_id) != rewarded.end())
        return Status::TRIAL_CYCLE_REWARD_STATUS_ACQUIRED;
    if (!IsCleared(cycle)) return Status::TRIAL_CYCLE_REWARD_STATUS_UNACQUIRED;
    rewarded.push_back(cycle.cycle_id);
    const Http::Item::Reward& reward = *cycle.reward;
    Presents::Send(call, call.player, {reward.item_type, reward.item_id, reward.num},
                   "「" + cycle.cycle_name + "」を めぐり終えました！");
    return Status::TRIAL_CYCLE_REWARD_STATUS_ACQUIRE_NOW;
}

}  // namespace

std::vector<int32_t> Cycles::Ids(const World& world) {
    std::vector<int32_t> ids;
    for (const CyclePlan& plan : world.Table<CyclePlan>("trial_cycles")) ids.push_back(plan.cycle_id);
    return ids;
}

std::vector<std::shared_ptr<TrialCycle>> Cycles::Visit(PlayerCall& call) {
    std::vector<std::shared_ptr<TrialCycle>> cycles;
    for (const CyclePlan& plan : call.world.Table<CyclePlan>("trial_cycles")) {
        auto cycle = std::make_shared<TrialCycle>();
        cycle->cycle_id = plan.cycle_id;
        cycle->cycle_name = plan.name;
        for (const CycleStep& step : plan.steps) {
            const auto* const event = call.world.Find("events", &Trials::EventBase::event_id, step.event_id);
            if (!event) continue;
            cycle->cycle_elements.push_back(std::make_shared<TrialCycleElement>(
                TrialCycleElement{event->card_id, step.advice, Trials::Describe(call, *event)}));
        }
        if (plan.reward.num > 0) {
            cycle->reward = std::make_shared<Http::Item::Reward>(plan.reward);
            cycle->reward_obtain_status = RewardStateOf(call, *cycle);
        }
        cycles.push_back(std::move(cycle));
    }
    return cycles;
}
