#pragma once

#include "api/base/Record.h"
#include "api/card/Card.h"
#include "api/user/User.h"

// The player's cards and decks.

namespace Ivra::Http::Card {

struct SelectCardResponse : Response {
    std::vector<std::shared_ptr<CardInfo>> cards;
    std::shared_ptr<User::UserInfo> user;
    RECORD(SelectCardResponse, cards, user)
};

struct SelectCardRequest : Call<SelectCardRequest, SelectCardResponse> {
    static constexpr CallSettings call{.path = "SelectCard.do", .timeout = 20};
    int64_t card_id{};  // 0: all
    FORM_FIELDS(card_id)
};

struct SelectDeckResponse : Response {
    std::vector<std::shared_ptr<Deck>> decks;
    RECORD(SelectDeckResponse, decks)
};

struct SelectDeckRequest : Call<SelectDeckRequest, SelectDeckResponse> {
    static constexpr CallSettings call{.path = "SelectDeck.do", .timeout = 20};
    int32_t deck_no{};  // 0: all
    FORM_FIELDS(deck_no)
};

struct UpdateDeckResponse : Response {
    int32_t deck_no{};  // 0: nothing was saved
    std::shared_ptr<Deck> deck;
    std::shared_ptr<User::UserInfo> user;
    RECORD(UpdateDeckResponse, deck_no, deck, user)
};

// Saves a deck. `card_ids` and `selected_base_ids` have an entry for each of its places, 0 where it is empty: the card,
// and the form that it takes in this deck.
struct UpdateDeckRequest : Call<UpdateDeckRequest, UpdateDeckResponse> {
    static constexpr CallSettings call{.path = "UpdateDeck.do"};
    int64_t deck_id{};
    int32_t deck_no{};
    std::vector<int64_t> card_ids;
    int32_t equip_item_id{};
    std::vector<int32_t> selected_base_ids;
    int32_t recom_deck{};  // 1: put together by the client; 3: taken over from a suggestion or another player
    FORM_FIELDS(deck_id, deck_no, card_ids, equip_item_id, selected_base_ids, recom_deck)
};

struct SelectClearedDeckResponse : Response {
    std::vector<std::shared_ptr<Deck>> my_cleared_deck;
    std::vector<std::shared_ptr<Deck>> other_cleared_decks;  // of other players
    RECORD(SelectClearedDeckResponse, my_cleared_deck, other_cleared_decks)
};

// Asks for decks that have cleared a quest.
struct SelectClearedDeckRequest : Call<SelectClearedDeckRequest, SelectClearedDeckResponse> {
    static constexpr CallSettings call{.path = "SelectClearedDeck.do"};
    int32_t quest_id{};
    FORM_FIELDS(quest_id)
};

struct SetClearedDeckResponse : Response {
    int32_t deck_no{};
    std::shared_ptr<Deck> deck;
    RECORD(SetClearedDeckResponse, deck_no, deck)
};

// Registers a deck as one that has cleared the quest.
struct SetClearedDeckRequest : Call<SetClearedDeckRequest, SetClearedDeckResponse> {
    static constexpr CallSettings call{.path = "SetClearedDeck.do"};
    int32_t deck_no{};
    int32_t quest_id{};
    int32_t quest_mode{};  // the tab of the dialog: 1 left, 2 right
    FORM_FIELDS(deck_no, quest_id, quest_mode)
};

struct RecommendDeckResponse : Response {
    std::vector<int32_t> card_base_ids;
    RECORD(RecommendDeckResponse, card_base_ids)
};

struct RecommendDeckRequest : Call<RecommendDeckRequest, RecommendDeckResponse> {
    static constexpr CallSettings call{.path = "RecommendDeck.do"};
    int32_t quest_id{};
    FORM_FIELDS(quest_id)
};

struct UserCardSetDispResponse : Response {
    int32_t is_success{};
    RECORD(UserCardSetDispResponse, is_success)
};

// Chooses the form whose picture a card shows.
struct UserCardSetDispRequest : Call<UserCardSetDispRequest, UserCardSetDispResponse> {
    static constexpr CallSettings call{.path = "UserCardSetDisp.do"};
    int64_t card_id{};
    int32_t disp_id{};
    FORM_FIELDS(card_id, disp_id)
};

}  // namespace Ivra::Http::Card
