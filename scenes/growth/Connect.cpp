#include "scenes/growth/Connect.h"

#include "api/card/GrowthCalls.h"
#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "framework/net/connect/Connect.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/shell/MissionNotices.h"

namespace Ivra::Scenes::BringUp {

using Util::Context;

namespace {

template <class Call, class TakeOver>
void Send(const std::shared_ptr<Call>& request, Connect::Callback<typename Call::ResponseType> callback,
          TakeOver takeOver) {
    IVKT::Common::Connect::Request(
        request, [takeOver, callback = std::move(callback)](const auto& answer, int32_t, const auto&) {
            if (answer) {
                takeOver(*answer);
                Setting::PrefsManager::SetBool(Setting::PrefsManager::FAVORITE_CHARA_UPDATE, true);  // home may show it
            }
            if (callback) callback(answer);
        });
}

// The card as it is now, what the player has left, and what missions say to it.
template <class Answer>
void StoreAnswer(const Answer& answer) {
    Util::IDataRepository& store = Context::data();
    store.UpdateUserCardData(answer.card, true);
    store.UpdateUser(answer.user);
    if constexpr (requires { answer.notice_panel_boxes; }) Map::TakeMissionNotices(answer);
    Util::IvraCommon::SetCollectionData();
}

}  // namespace

void Connect::RequestLvUpCard(int64_t cardId, int32_t itemId, int32_t itemNum,
                              Callback<Http::Card::LvUpCardResponse> callback) {
    Send(Http::Card::LvUpCardRequest::Create(cardId, itemId, 0, itemNum), std::move(callback), [](const auto& answer) {
        EventTracking::Wrapper::Track(EventTracking::TrackName::BRINGUP_POWER_UP);
        StoreAnswer(answer);
    });
}

void Connect::RequestEvolveCard(int64_t cardId, int32_t evolveId, bool isUseItem,
                                Callback<Http::Card::EvolveCardResponse> callback) {
    Send(Http::Card::EvolveCardRequest::Create(cardId, evolveId, isUseItem), std::move(callback),
         [](const auto& answer) {
             EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::BRINGUP_EVOLVE);
             Context::data().UpdateUserCardDataList(answer.material_cards);
             StoreAnswer(answer);
         });
}

void Connect::RequestKoedamaUpCard(int64_t cardId, int32_t hpNum, int32_t atkNum,
                                   Callback<Http::Card::KoedamaUpCardResponse> callback) {
    Send(Http::Card::KoedamaUpCardRequest::Create(cardId, hpNum, atkNum), std::move(callback), [](const auto& answer) {
        EventTracking::Wrapper::Track(EventTracking::TrackName::BRINGUP_KOEDAMA_UP);
        StoreAnswer(answer);
    });
}

void Connect::RequestLimitBonusLvUp(int32_t baseId, int32_t lbId, int32_t nextLv,
                                    const std::map<int32_t, int32_t>& item2num,
                                    Callback<Http::Card::UpdateLimitBonusResponse> callback) {
    std::vector<int32_t> items, counts;
    for (const auto& [item, count] : item2num) {
        items.push_back(item);
        counts.push_back(count);
    }
    Send(Http::Card::UpdateLimitBonusRequest::Create(baseId, lbId, nextLv, std::move(items), std::move(counts)),
         std::move(callback), [](const auto& answer) { StoreAnswer(answer); });
}

void Connect::RequestLimitBonusReset(int32_t baseId, Callback<Http::Card::ResetLimitBonusResponse> callback) {
    Send(Http::Card::ResetLimitBonusRequest::Create(baseId), std::move(callback),
         [](const auto& answer) { StoreAnswer(answer); });
}

void Connect::RequestModeShiftReset(int64_t cardId, Callback<Http::Card::ResetUnisonCardResponse> callback) {
    Send(Http::Card::ResetUnisonCardRequest::Create(cardId), std::move(callback), [](const auto& answer) {
        Context::data().UpdateDeckData(answer.decks);
        Context::data().UpdateUserCardDataList(answer.cards);
    });
}

}  // namespace Ivra::Scenes::BringUp
