// Whom players pick for the lotteries that ask for it. These calls name a lottery by its group.

#include "api/base/Game.h"
#include "framework/net/http/ResCode.h"
#include "server/calls/lottery/Lotteries.h"

using namespace Ivra;
using Kind = Ivra::Server::Define::Game;
using Lotteries::Lottery;
using Lotteries::LotteryBook;

namespace {

const Lottery& Find(PlayerCall& call, const char* field, int32_t category) {
    const Lottery& lottery = Lotteries::OfGroup(call, call.form.Number(field));
    if (lottery.category != category)
        throw Refusal{ResCode::GACHA_INVALID_TYPE, "この福引きでは、なかまを えらべません。"};
    return lottery;
}

std::vector<int32_t> Saved(PlayerCall& call, const Lottery& lottery) {
    const auto* const tally = call.Mine<LotteryBook>().Find(lottery.gacha_group_id);
    return tally ? tally->picks : std::vector<int32_t>();
}

// They may leave places free; the draw doesn't take that.
void Save(PlayerCall& call, const Lottery& lottery, const std::vector<int64_t>& picks) {
    Lotteries::CheckPicks(lottery, picks, false);
    call.Mine<LotteryBook>().Of(lottery.gacha_group_id).picks.assign(picks.begin(), picks.end());
}

Json SelectGachaCandidate(PlayerCall& call) {
    const Lottery& lottery = Find(call, "id", Kind::GACHA_TYPE_SELECT);
    Http::Gacha::SelectGachaCandidateResponse answer;
    for (const auto& group : lottery.candidates)
        answer.lineup_list.push_back(std::make_shared<Http::Gacha::CandidateLineup>(group));
    answer.saved_card_list = Saved(call, lottery);
    answer.recommend_list = lottery.preset;
    return ToAnswer(answer);
}
ANSWER("SelectGachaCandidate.do", SelectGachaCandidate)

Json SelectGachaSave(PlayerCall& call) {
    Save(call, Find(call, "id", Kind::GACHA_TYPE_SELECT), call.form.Numbers("card_id_list"));
    return Json::object();
}
ANSWER("SelectGachaSave.do", SelectGachaSave)

// Here the first group of candidates are the rare ones, the second all others.
Json AllSelectGachaCandidate(PlayerCall& call) {
    const Lottery& lottery = Find(call, "gacha_id", Kind::GACHA_TYPE_ALL_SELECT);
    const auto &rare = lottery.candidates.at(0), &others = lottery.candidates.at(1);
    Http::Gacha::AllSelectGachaCandidateResponse answer;
    answer.rarity5_num_of_selection = rare.num_of_selection;
    answer.other_rarity_num_of_selection = others.num_of_selection;
    for (const auto* group : {&rare, &others})
        answer.candidate_card_base_ids.insert(answer.candidate_card_base_ids.end(), group->lineup.begin(),
                                              group->lineup.end());
    const auto saved = Saved(call, lottery);
    answer.saved_card_base_ids = saved.empty() ? lottery.preset : saved;
    answer.preset_card_base_ids = lottery.preset;
    return ToAnswer(answer);
}
ANSWER("AllSelectGachaCandidate.do", AllSelectGachaCandidate)

Json AllSelectGachaSave(PlayerCall& call) {
    Save(call, Find(call, "gacha_id", Kind::GACHA_TYPE_ALL_SELECT), call.form.Numbers("selected_card_base_ids"));
    return Json::object();
}
ANSWER("AllSelectGachaSave.do", AllSelectGachaSave)

}  // namespace
