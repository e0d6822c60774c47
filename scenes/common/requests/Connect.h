#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "scenes/common/connect/ConnectBase.h"

namespace Ivra::Http {
namespace Battle {
struct BattleEntryCheckResponse;
struct BattleEntryResponse;
}  // namespace Battle
namespace Card {
struct LvUpCardResponse;
struct SelectCardResponse;
struct SelectDeckResponse;
struct UpdateDeckResponse;
}  // namespace Card
namespace Stamp {
struct GetStampListResponse;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Common {

class BattleData;

// The calls that many screens make: cards, decks, stamps, and the way into a battle. What an answer brings is in the
// data store when the callback comes. After a refusal the callback gets no answer, and the player knows why.
//
//   Connect::RequestBattleEntry({.quest_id = quest, .deck_no = deck}, [](const auto& answer, int32_t code, const auto&)
//   {
//       if (answer) SceneManager::ChangeScene("Battle");
//   });
class Connect : public IVKT::Scene::ConnectBase {
public:
    template <class Answer>
    using Callback = std::function<void(const std::shared_ptr<Answer>& answer)>;
    template <class Answer>
    using CallbackWithCode =
        std::function<void(const std::shared_ptr<Answer>& answer, int32_t code, const std::string& message)>;

    // 0 asks for all cards, or all decks.
    static void RequestCard(int64_t cardId, Callback<Http::Card::SelectCardResponse> callback, bool retry);
    static void RequestDeck(int32_t deckNo, Callback<Http::Card::SelectDeckResponse> callback, bool retry);
    // `cardIds` and `baseIds` have one entry for each place of the deck, 0 for an empty one.
    static void UpdateDeck(int32_t deckNo, std::vector<int64_t> cardIds, int32_t equipItemId,
                           std::vector<int32_t> baseIds, int32_t recom_deck,
                           Callback<Http::Card::UpdateDeckResponse> callback, bool retry);
    static void RequestStamp(
        std::function<void(const std::shared_ptr<Http::Stamp::GetStampListResponse>&, int32_t code)> callback,
        bool retry);

    // Whether the player may enter a quest. The code is the answer.
    static void RequestBattleEntryCheck(int32_t questId, bool isMulti, int32_t deckNo,
                                        CallbackWithCode<Http::Battle::BattleEntryCheckResponse> callback, bool retry,
                                        bool no_cmn_dlg);

    struct EntryData {
        int32_t quest_id = 0;
        int32_t deck_no = 0;  // -1 for a quest that is only a story
        bool is_multi = false;
        int64_t room_id = 0;
        bool resume = false;
        bool disconnect = false;  // the player goes on alone after losing the others
        int32_t odds_type = 0;
        int64_t h3_index = 0;
    };
    using EntryCallback = CallbackWithCode<Http::Battle::BattleEntryResponse>;

    // Enters a battle. Its data go into the data store's selectedBattleData, and onto the device, from where an
    // interrupted battle goes on. The player is told about a refusal here, and may then get stamina; the callback
    // follows in any case.
    static void RequestBattleEntry(const EntryData& entry, EntryCallback callback, bool retry = false,
                                   bool no_cmn_dlg = true);
    static void CallbackRequestBattleEntry(const std::shared_ptr<Http::Battle::BattleEntryResponse>& answer,
                                           int32_t res_code, const std::string& message, const EntryData& entry,
                                           const EntryCallback& callback);
    // Enters anew from within a battle, which then goes on from the device like any other. The caller deals with
    // refusals.
    static void RequestBattleEntryFromBattle(int32_t quest_id, int32_t deck_no, bool is_multi, int64_t room_id,
                                             bool resume, bool disconnect, int32_t odds_type, int64_t h3_index,
                                             EntryCallback callback, bool retry, bool no_cmn_dlg);
    // What entering has brought beyond the quest's own fights: an intruder, and the themes that earn a bonus.
    static void FillExtras(BattleData& battle, const Http::Battle::BattleEntryResponse& answer);

private:
    static void TakeOver(const Http::Battle::BattleEntryResponse& answer, const EntryData& entry);
};

}  // namespace Ivra::Scenes::Common
