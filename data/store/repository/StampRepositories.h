#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "data/store/Records.h"
#include "data/store/model/StampData.h"

namespace Ivra::Http {
struct StampBase;
namespace Stamp {
struct GetStampListResponse;
struct StampDeck;
}  // namespace Stamp
}  // namespace Ivra::Http

// All stamps, and which of them the player has or can buy. Stamps never change: whoever keeps one looks it up again to
// see its marks as they are now.
class StampDataRepository {
public:
    using Stamp = std::shared_ptr<const Ivra::Scenes::Common::StampData>;

    // Stamps that are known stay as they are, with their marks.
    int32_t UpdateStampBase(const std::vector<Ivra::Http::StampBase>& rows);
    Stamp GetStampData(int32_t stamp_id) const;
    std::vector<Stamp> GetAllStampList() const;
    std::vector<Stamp> GetUserHasStampList() const;
    std::vector<Stamp> GetAvailablePurchaseStampList() const;

    // These tell whether anything changed. What the player has he keeps; what isn't listed can no longer be bought.
    bool UpdateUserHasStampData(const std::vector<int32_t>& stampIds);
    bool UpdateAvailablePurchaseStampData(const std::vector<int32_t>& stampIds);

    // Before the first battle of a run: fetches the player's stamps and loads those of his decks. Always calls back.
    static void RequestFirstStampData(std::function<void()> callback);
    // Sends the request for the stamp list, and hands over the answer, or nullptr after a failure. The screens' shared
    // requests set it at start.
    using AnswerHandler = std::function<void(const Ivra::Http::Stamp::GetStampListResponse*)>;
    static inline std::function<void(AnswerHandler)> requestStamp = [](const AnswerHandler& done) { done(nullptr); };

private:
    Ivra::Util::Table<const Ivra::Scenes::Common::StampData> stamps_;
};

namespace Ivra::Util::Repository {

// The player's decks of stamps.
class UserStampDeckRepository {
public:
    // Decks that aren't given stay.
    void Update(const Records<Http::Stamp::StampDeck>& decks);
    Records<Scenes::Common::UserStampDeckData> GetAll() const;
    std::shared_ptr<Scenes::Common::UserStampDeckData> GetDeck(int32_t deckNo) const;
    // Those that the player may send, without the empty places.
    std::vector<int32_t> LoadDeckAllStampIds() const;
    bool IsUserStampDeckEmpty() const { return decks_.empty(); }

private:
    Table<Scenes::Common::UserStampDeckData> decks_;
};

}  // namespace Ivra::Util::Repository
