#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/gacha/Gacha.h"
#include "api/multigacha/MultiGacha.h"
#include "api/result/Result.h"
#include "api/user/User.h"

// A common draw, in this order: the host starts it, his guests join, he confirms it; then each player chooses a lineup,
// and one of the candidates that it brings. A player alone does the same without guests.

namespace Ivra::Http::MultiGacha {

struct StartMultiGachaSessionResponse : Response {
    int32_t gacha_session_id{};
    std::vector<std::shared_ptr<MultiGachaLineup>> lineup_list;
    RECORD(StartMultiGachaSessionResponse, gacha_session_id, lineup_list)
};

struct StartMultiGachaSessionRequest : Call<StartMultiGachaSessionRequest, StartMultiGachaSessionResponse> {
    static constexpr CallSettings call{.path = "StartMultiGachaSession.do"};
    int32_t gacha_id{};
    int64_t room_id{};  // 0: a player alone
    std::vector<int32_t> other_user_ids;
    FORM_FIELDS(gacha_id, room_id, other_user_ids)
};

struct JoinMultiGachaSessionResponse : Response {
    std::vector<std::shared_ptr<MultiGachaLineup>> lineup_list;
    RECORD(JoinMultiGachaSessionResponse, lineup_list)
};

struct JoinMultiGachaSessionRequest : Call<JoinMultiGachaSessionRequest, JoinMultiGachaSessionResponse> {
    static constexpr CallSettings call{.path = "JoinMultiGachaSession.do"};
    int32_t host_user_id{};
    int32_t gacha_session_id{};
    FORM_FIELDS(host_user_id, gacha_session_id)
};

struct ConfirmMultiGachaResponse : Response {
    std::shared_ptr<User::UserInfo> user;
    RECORD(ConfirmMultiGachaResponse, user)
};

struct ConfirmMultiGachaRequest : Call<ConfirmMultiGachaRequest, ConfirmMultiGachaResponse> {
    static constexpr CallSettings call{.path = "ConfirmMultiGacha.do"};
    int32_t gacha_session_id{};
    FORM_FIELDS(gacha_session_id)
};

struct ExecMultiGachaResponse : Response {
    std::vector<int32_t> candidate_card_base_ids;
    RECORD(ExecMultiGachaResponse, candidate_card_base_ids)
};

struct ExecMultiGachaRequest : Call<ExecMultiGachaRequest, ExecMultiGachaResponse> {
    static constexpr CallSettings call{.path = "ExecMultiGacha.do"};
    int32_t gacha_session_id{};
    int32_t lineup_id{};
    FORM_FIELDS(gacha_session_id, lineup_id)
};

struct ChooseMultiGachaCandidateResponse : Response {
    std::shared_ptr<Card::CardInfo> acquired_card;
    std::shared_ptr<User::UserInfo> user;
    std::vector<std::shared_ptr<Gacha::GachaItem>> prizes;
    std::vector<std::shared_ptr<Result::RewardItem>> bonuses;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    RECORD(ChooseMultiGachaCandidateResponse, acquired_card, user, prizes, bonuses, notice_homework_box)
};

struct ChooseMultiGachaCandidateRequest : Call<ChooseMultiGachaCandidateRequest, ChooseMultiGachaCandidateResponse> {
    static constexpr CallSettings call{.path = "ChooseMultiGachaCandidate.do"};
    int32_t gacha_session_id{};
    int32_t card_base_id{};
    FORM_FIELDS(gacha_session_id, card_base_id)
};

}  // namespace Ivra::Http::MultiGacha
