#pragma once

#include "api/base/Record.h"

// Lotteries for which the player picks whom a draw can bring. They are named by their `gacha_group_id` here, even where
// the field says `gacha_id`. Picks are ids of evolution lines.

namespace Ivra::Http::Gacha {

// A group of candidates, of whom the player picks `num_of_selection`.
struct CandidateLineup {
    std::vector<int32_t> lineup;
    int32_t rarity{};
    int32_t label{};
    int32_t num_of_selection{};
    RECORD(CandidateLineup, lineup, rarity, label, num_of_selection)
};

struct SelectGachaCandidateResponse : Response {
    std::vector<std::shared_ptr<CandidateLineup>> lineup_list;
    std::vector<int32_t> saved_card_list;
    std::vector<int32_t> recommend_list;
    RECORD(SelectGachaCandidateResponse, lineup_list, saved_card_list, recommend_list)
};

struct SelectGachaCandidateRequest : Call<SelectGachaCandidateRequest, SelectGachaCandidateResponse> {
    static constexpr CallSettings call{.path = "SelectGachaCandidate.do"};
    int32_t id{};
    FORM_FIELDS(id)
};

struct SelectGachaSaveResponse : Response {};

struct SelectGachaSaveRequest : Call<SelectGachaSaveRequest, SelectGachaSaveResponse> {
    static constexpr CallSettings call{.path = "SelectGachaSave.do"};
    int32_t id{};
    std::vector<int32_t> card_id_list;
    FORM_FIELDS(id, card_id_list)
};

// One list of candidates for all places. The client tells the rare ones from the others.
struct AllSelectGachaCandidateResponse : Response {
    int32_t rarity5_num_of_selection{};
    int32_t other_rarity_num_of_selection{};
    std::vector<int32_t> candidate_card_base_ids;
    std::vector<int32_t> saved_card_base_ids;
    std::vector<int32_t> preset_card_base_ids;  // what clearing the picks goes back to
    RECORD(AllSelectGachaCandidateResponse, rarity5_num_of_selection, other_rarity_num_of_selection,
           candidate_card_base_ids, saved_card_base_ids, preset_card_base_ids)
};

struct AllSelectGachaCandidateRequest : Call<AllSelectGachaCandidateRequest, AllSelectGachaCandidateResponse> {
    static constexpr CallSettings call{.path = "AllSelectGachaCandidate.do"};
    int32_t gacha_id{};
    FORM_FIELDS(gacha_id)
};

struct AllSelectGachaSaveResponse : Response {};

struct AllSelectGachaSaveRequest : Call<AllSelectGachaSaveRequest, AllSelectGachaSaveResponse> {
    static constexpr CallSettings call{.path = "AllSelectGachaSave.do"};
    int32_t gacha_id{};
    std::vector<int32_t> selected_card_base_ids;  // the rare ones first
    FORM_FIELDS(gacha_id, selected_card_base_ids)
};

}  // namespace Ivra::Http::Gacha
