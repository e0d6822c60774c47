#pragma once

#include <map>
#include <string>

#include "api/user/User.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "server/Player.h"

// All that a player has, by its name: once as the server has booked it, and once as his client shows it.
using Ledger = std::map<std::string, int64_t>;

inline void NoteCard(Ledger& ledger, const Ivra::Http::Card::CardInfo& card) {
    const std::string name = "card " + std::to_string(card.card_id);
    ledger[name + " form"] = card.base_id;
    ledger[name + " level"] = card.lv;
    ledger[name + " exp"] = card.amount_exp;
    ledger[name + " luck"] = card.luk;
    ledger[name + " hp"] = card.hp;
    ledger[name + " atk"] = card.atk;
}
inline void NoteItem(Ledger& ledger, int32_t item, int64_t num) {
    if (num != 0) ledger["item " + std::to_string(item)] += num;
}

inline Ledger BookedOf(const Player& player) {
    Ledger booked{{"exp", player.exp}};
    for (const auto& item : player.items) NoteItem(booked, item.item_id, item.num);
    for (const auto& card : player.cards) NoteCard(booked, card);
    return booked;
}
inline Ledger Shown() {
    const auto& store = Ivra::Util::Context::data();
    Ledger shown{{"exp", store.user->exp}};
    for (const auto& item : store.user->items) NoteItem(shown, item->item_id, item->num);
    for (const auto& card : store.GetUserCardData()) NoteCard(shown, *card->individual);
    return shown;
}

// A line for each thing of which the first has another number than the second.
inline std::string Differences(Ledger first, Ledger second) {
    std::string differences;
    for (const auto& [name, number] : first) second.try_emplace(name, 0);
    for (const auto& [name, number] : second) {
        if (first[name] != number)
            differences += name + ": " + std::to_string(first[name]) + ", not " + std::to_string(number) + "\n";
    }
    return differences;
}
