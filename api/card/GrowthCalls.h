#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/user/User.h"

// What makes a card stronger, or another one. `card` in the answers is the card as it is now.

namespace Ivra::Http::Card {

struct LvUpCardResponse : Response {
    int32_t flag{};
    std::shared_ptr<CardInfo> card;
    std::shared_ptr<User::UserInfo> user;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(LvUpCardResponse, flag, card, user, notice_homework_box, notice_panel_boxes)
};

// Spends `item_num` of an item on the card's experience.
struct LvUpCardRequest : Call<LvUpCardRequest, LvUpCardResponse> {
    static constexpr CallSettings call{.path = "LvUpCard.do"};
    int64_t card_id{};
    int32_t item_id{};
    int32_t level{};
    int32_t item_num{};
    FORM_FIELDS(card_id, item_id, level, item_num)
};

struct KoedamaUpCardResponse : Response {
    int32_t flag{};
    std::shared_ptr<CardInfo> card;
    std::shared_ptr<User::UserInfo> user;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(KoedamaUpCardResponse, flag, card, user, notice_homework_box, notice_panel_boxes)
};

// Spends so many of the items that boost a card's hit points and attack.
struct KoedamaUpCardRequest : Call<KoedamaUpCardRequest, KoedamaUpCardResponse> {
    static constexpr CallSettings call{.path = "KoedamaUpCard.do"};
    int64_t card_id{};
    int32_t hp_num{};
    int32_t atk_num{};
    FORM_FIELDS(card_id, hp_num, atk_num)
};

struct EvolveCardResponse : Response {
    std::shared_ptr<CardInfo> card;
    std::vector<std::shared_ptr<CardInfo>> material_cards;  // the cards that it used, as they are now
    std::shared_ptr<User::UserInfo> user;
    std::shared_ptr<User::NoticeDetail> notice_homework_box;
    std::vector<std::shared_ptr<User::NoticeDetail>> notice_panel_boxes;
    RECORD(EvolveCardResponse, card, material_cards, user, notice_homework_box, notice_panel_boxes)
};

struct EvolveCardRequest : Call<EvolveCardRequest, EvolveCardResponse> {
    static constexpr CallSettings call{.path = "EvolveCard.do"};
    int64_t card_id{};
    int32_t evolve_id{};
    bool is_use_item{};  // the evolution item stands for what is missing
    FORM_FIELDS(card_id, evolve_id, is_use_item)
};

struct UpdateLimitBonusResponse : Response {
    std::shared_ptr<CardInfo> card;
    std::shared_ptr<User::UserInfo> user;
    RECORD(UpdateLimitBonusResponse, card, user)
};

// Raises a limit bonus to a level. The two lists run beside each other: the items to spend, and how many of each.
struct UpdateLimitBonusRequest : Call<UpdateLimitBonusRequest, UpdateLimitBonusResponse> {
    static constexpr CallSettings call{.path = "UpdateLimitBonus.do"};
    int32_t base_id{};  // of the card's own form
    int32_t limit_bonus_id{};
    int32_t level{};
    std::vector<int32_t> consume_bonus_item_ids;
    std::vector<int32_t> consume_bonus_item_counts;
    FORM_FIELDS(base_id, limit_bonus_id, level, consume_bonus_item_ids, consume_bonus_item_counts)
};

struct ResetLimitBonusResponse : Response {
    std::shared_ptr<CardInfo> card;
    std::shared_ptr<User::UserInfo> user;
    RECORD(ResetLimitBonusResponse, card, user)
};

struct ResetLimitBonusRequest : Call<ResetLimitBonusRequest, ResetLimitBonusResponse> {
    static constexpr CallSettings call{.path = "ResetLimitBonus.do"};
    int32_t base_id{};  // of the card's own form
    FORM_FIELDS(base_id)
};

struct SwitchUnisonCardResponse : Response {
    std::shared_ptr<CardInfo> card;
    std::vector<std::shared_ptr<CardInfo>> cards;
    RECORD(SwitchUnisonCardResponse, card, cards)
};

// Shifts a card to another of its forms.
struct SwitchUnisonCardRequest : Call<SwitchUnisonCardRequest, SwitchUnisonCardResponse> {
    static constexpr CallSettings call{.path = "SwitchUnisonCard.do", .isPost = true};
    int64_t card_id{};
    int32_t selected_base_id{};
    FORM_FIELDS(card_id, selected_base_id)
};

struct ResetUnisonCardResponse : Response {
    std::shared_ptr<CardInfo> card;
    std::vector<std::shared_ptr<CardInfo>> cards;
    std::vector<std::shared_ptr<Deck>> decks;
    RECORD(ResetUnisonCardResponse, card, cards, decks)
};

// Brings a card back to its own form, in the decks too.
struct ResetUnisonCardRequest : Call<ResetUnisonCardRequest, ResetUnisonCardResponse> {
    static constexpr CallSettings call{.path = "ResetUnisonCard.do", .isPost = true};
    int64_t card_id{};
    FORM_FIELDS(card_id)
};

}  // namespace Ivra::Http::Card
