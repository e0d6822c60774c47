/*
 * Sends the lottery requests and, where an answer changes what the game knows, writes it to the
 * shared data store before the caller's callback runs. The request for the list and the draw
 * itself have handlers of their own, which update the store, the user and the menu badge. The
 * lineup and pick requests go through one helper that merely hands the answer on. The list and the
 * draw also meet in requestInformation: a draw puts marks there, and a fresh list takes its own
 * mark away. A refused request leaves the store as it was.
 */
#include "scenes/lottery/Connect.h"

#include <utility>

#include "api/gacha/GachaCalls.h"
#include "api/gacha/SelectGacha.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::GachaList {

using Util::IDataRepository;
using Requests = IVKT::Common::Connect;

namespace {

// An answer without a user keeps the stored one and leaves the badge alone. The store comes first,
// so the badge is set up when the new user is already in place, and only while a main menu exists.
void TakeOverUser(const std::shared_ptr<Http::User::UserInfo>& user) {
    if (!user) return;
    Util::Context::data().UpdateUser(user);
    if (auto* const menu = Map::MainMenuView::GetInstance()) menu->mapMenu().SetupMenuBadge();
}

// Drops the code and the message, so callers learn of a refusal only by the null answer. The
// closing `true` stands where the other two requests pass the caller's `retry`.
template <class Call, class Answer>
void Ask(const std::shared_ptr<Call>& call, std::function<void(const std::shared_ptr<Answer>&)> callback) {
    Requests::Request(
        call,
        [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
            if (callback) callback(answer);
        },
        true);
}

}  // namespace

void Connect::RequestGachaTop(Callback<Http::Gacha::GachaResponse> callback, bool retry) {
    const auto answered = [callback = std::move(callback)](const auto& answer, int32_t, const std::string&) {
        if (answer) {
            IDataRepository& store = Util::Context::data();
            // Cleared only on a real answer; after a refusal the mark that a draw has set stays.
            store.requestInformation.erase(IDataRepository::REQUEST::GACHA_REQUEST);
            store.GachaRepository().InitGachaData(answer->gacha_list);
            TakeOverUser(answer->usr);
        }
        // Outside the check on purpose: a refusal must reach the caller too, as null.
        if (callback) callback(answer);
    };
    Requests::Request(Http::Gacha::GachaRequest::Create(), answered, retry);
}

void Connect::RequestGachaExe(int32_t id, int32_t multi, std::vector<int32_t> cardIdList, bool isInitGahcaList,
                              CallbackWithCode<Http::Gacha::GachaExecResponse> callback, bool retry, bool noCmnDlg) {
    const auto answered = [isInitGahcaList, callback = std::move(callback)](const auto& answer, int32_t code,
                                                                            const std::string& message) {
        if (answer) {
            IDataRepository& store = Util::Context::data();
            // RequestGachaTop removes the first of these marks again once a new list has come.
            store.requestInformation.insert(
                {IDataRepository::REQUEST::GACHA_REQUEST, IDataRepository::REQUEST::CARD_REQUEST});
            TakeOverUser(answer->usr);
            // Has to happen before the callback, because GachaExec goes on to read the prizes from
            // the store and not from the answer.
            store.GachaRepository().UpdateGachaResultData(answer, isInitGahcaList);
            if (!answer->cards.empty()) store.UpdateUserCardDataList(answer->cards);
            using Events = EventTracking::TrackName;
            EventTracking::Wrapper::Track(
                Tutorial::TutorialManager::IsTutorialMainComplete() ? Events::GACHA_EXEC : Events::TUTORIAL_10_GACHA);
        }
        // Code and message go along here, since GachaExec shows the message in its own dialog.
        if (callback) callback(answer, code, message);
    };
    Requests::Request(Http::Gacha::GachaExecRequest::Create(id, multi, std::move(cardIdList)), answered, retry,
                      noCmnDlg);
}

void Connect::RequestGachaLineUp(int32_t gachaId, Callback<Http::Gacha::GachaLineUpResponse> callback) {
    Ask(Http::Gacha::GachaLineUpRequest::Create(gachaId), std::move(callback));
}

void Connect::RequestSelectGachaCandidate(int32_t gachaId,
                                          Callback<Http::Gacha::SelectGachaCandidateResponse> callback) {
    Ask(Http::Gacha::SelectGachaCandidateRequest::Create(gachaId), std::move(callback));
}

void Connect::RequestSelectGachaSave(int32_t gachaId, std::vector<int32_t> cardIdList,
                                     Callback<Http::Gacha::SelectGachaSaveResponse> callback) {
    Ask(Http::Gacha::SelectGachaSaveRequest::Create(gachaId, std::move(cardIdList)), std::move(callback));
}

void Connect::RequestAllSelectGachaCandidate(int32_t gachaId,
                                             Callback<Http::Gacha::AllSelectGachaCandidateResponse> callback) {
    Ask(Http::Gacha::AllSelectGachaCandidateRequest::Create(gachaId), std::move(callback));
}

void Connect::RequestAllSelectGachaSave(int32_t gachaId, std::vector<int32_t> cardIdList,
                                        Callback<Http::Gacha::AllSelectGachaSaveResponse> callback) {
    Ask(Http::Gacha::AllSelectGachaSaveRequest::Create(gachaId, std::move(cardIdList)), std::move(callback));
}

}  // namespace Ivra::Scenes::GachaList
