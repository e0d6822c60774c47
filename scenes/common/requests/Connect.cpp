/*
 * Sends the requests for cards, decks, stamps and the check before a battle. The card and deck
 * calls write the answer into the data store first and call back afterwards, so the callback
 * already sees the new state. After a refusal they leave the store alone and pass the null answer
 * on. Stamps and the entry check store nothing and just hand over what came.
 */
#include "scenes/common/requests/Connect.h"

#include "api/battle/BattleEntry.h"
#include "api/card/DeckCalls.h"
#include "api/stamp/Stamp.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Common {

using Util::Context;
using Util::IDataRepository;

void Connect::RequestCard(int64_t cardId, Callback<Http::Card::SelectCardResponse> callback, bool retry) {
    // The answer arrives after this function has returned, so the lambda owns the callback and
    // remembers which card was asked for.
    const auto answered = [cardId, callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
        if (answer) {
            IDataRepository& store = Context::data();
            store.UpdateUser(answer->user);
            store.requestInformation.erase(IDataRepository::REQUEST::CARD_REQUEST);
            // Only now: after a refusal the player still has his cards.
            if (cardId == 0) store.InitUserCardData();
            // For a single card the answer updates the list already held. For 0 the list has just
            // been reset, so cards that the server no longer names are gone.
            store.UpdateUserCardDataList(answer->cards);
        }
        if (callback) callback(answer);
    };
    IVKT::Common::Connect::Request(Http::Card::SelectCardRequest::Create(cardId), answered, retry);
}

void Connect::RequestDeck(int32_t deckNo, Callback<Http::Card::SelectDeckResponse> callback, bool retry) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
        if (answer) Context::data().UpdateDeckData(answer->decks);
        if (callback) callback(answer);
    };
    IVKT::Common::Connect::Request(Http::Card::SelectDeckRequest::Create(deckNo), answered, retry);
}

void Connect::UpdateDeck(int32_t deckNo, std::vector<int64_t> cardIds, int32_t equipItemId,
                         std::vector<int32_t> baseIds, int32_t recom_deck,
                         Callback<Http::Card::UpdateDeckResponse> callback, bool retry) {
    const auto request = Http::Card::UpdateDeckRequest::Create(int64_t{0}, deckNo, std::move(cardIds), equipItemId,
                                                               std::move(baseIds), recom_deck);
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
        if (answer) {
            IDataRepository& store = Context::data();
            // With a deck_no of 0 in the answer, neither the deck nor the last used number
            // changes, but the user is still updated.
            if (answer->deck_no > 0) {
                store.UpdateDeckData(answer->deck);
                store.SetLastUsedDeckNo(answer->deck_no);
            }
            store.UpdateUser(answer->user);
        }
        if (callback) callback(answer);
    };
    IVKT::Common::Connect::Request(request, answered, retry);
}

void Connect::RequestStamp(
    std::function<void(const std::shared_ptr<Http::Stamp::GetStampListResponse>&, int32_t code)> callback, bool retry) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t code, const std::string&) {
        // The message is dropped; the caller gets only the answer and the code.
        if (callback) callback(answer, code);
    };
    IVKT::Common::Connect::Request(Http::Stamp::GetStampListRequest::Create(true), answered, retry);
}

void Connect::RequestBattleEntryCheck(int32_t questId, bool isMulti, int32_t deckNo,
                                      CallbackWithCode<Http::Battle::BattleEntryCheckResponse> callback, bool retry,
                                      bool no_cmn_dlg) {
    // The callback is handed on as it is, without a wrapper that tests it for being empty.
    IVKT::Common::Connect::Request(Http::Battle::BattleEntryCheckRequest::Create(questId, deckNo, isMulti),
                                   std::move(callback), retry, no_cmn_dlg);
}

}  // namespace Ivra::Scenes::Common
