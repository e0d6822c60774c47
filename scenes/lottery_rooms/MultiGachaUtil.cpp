/*
 * Sends the calls of a common draw to the server and opens the draw's scene. Starting a draw
 * yields a session number, and the calls after it carry that number. DrawAlone goes the whole way
 * for one player: start, confirm, then the change of scene, each begun only by the success of the
 * one before. Nothing is kept here between calls, so what a later step needs travels in the
 * callbacks. The lookups read the lotteries that the repository already holds and ask the server
 * nothing.
 */
#include "scenes/lottery_rooms/MultiGachaUtil.h"

#include <algorithm>
#include <utility>

#include "api/gacha/Gacha.h"
#include "api/multigacha/MultiGachaCalls.h"
#include "data/cards/GachaData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "framework/net/connect/Connect.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/text/Manager.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/lottery_rooms/summon/Argument.h"

namespace Ivra::Scenes::Gacha::Multi {

using namespace Http::MultiGacha;
using Requests = IVKT::Common::Connect;

std::shared_ptr<Http::Gacha::GachaTop> MultiGachaUtil::Find(int32_t gachaId) {
    const auto& known = Util::Context::data().GachaRepository().GachaData;
    if (!known) return nullptr;
    // Entries are compared through their pointers, so the list must hold no null. The result
    // shares ownership and stays valid when the repository gets a new list.
    const auto lottery = std::ranges::find(known->gachaList, gachaId, &Http::Gacha::GachaTop::gacha_id);
    return lottery == known->gachaList.end() ? nullptr : *lottery;
}

std::shared_ptr<Http::Gacha::Resource> MultiGachaUtil::GetUseItem(int32_t gachaId) {
    const auto lottery = Find(gachaId);
    // Null can mean an unknown lottery or a known one without an item; the caller can't tell
    // which.
    return lottery ? lottery->item : nullptr;
}

void MultiGachaUtil::RequestStartMultiGachaSession(int32_t gachaId, int64_t roomId, std::vector<int32_t> otherUserIds,
                                                   Callback<StartMultiGachaSessionResponse> callback) {
    Requests::Request(StartMultiGachaSessionRequest::Create(gachaId, roomId, std::move(otherUserIds)),
                      std::move(callback), false, true);
}

void MultiGachaUtil::RequestJoinMultiGachaSession(int32_t hostUserId, int32_t gachaSessionId,
                                                  Callback<JoinMultiGachaSessionResponse> callback) {
    Requests::Request(JoinMultiGachaSessionRequest::Create(hostUserId, gachaSessionId), std::move(callback), false,
                      true);
}

void MultiGachaUtil::RequestConfirmMultiGacha(int32_t gachaSessionId, Callback<ConfirmMultiGachaResponse> callback) {
    Requests::Request(ConfirmMultiGachaRequest::Create(gachaSessionId), std::move(callback), false, true);
}

void MultiGachaUtil::RequestExecMultiGacha(int32_t gachaSessionId, int32_t lineupId,
                                           Callback<ExecMultiGachaResponse> callback) {
    Requests::Request(ExecMultiGachaRequest::Create(gachaSessionId, lineupId), std::move(callback));
}

void MultiGachaUtil::RequestChooseMultiGachaCandidate(int32_t gachaSessionId, int32_t cardBaseId,
                                                      Callback<ChooseMultiGachaCandidateResponse> callback) {
    Requests::Request(ChooseMultiGachaCandidateRequest::Create(gachaSessionId, cardBaseId), std::move(callback));
}

void MultiGachaUtil::ChangeMultiGachaSummonScene(int32_t gachaSessionId, const Lineups& lineups) {
    const auto draw = std::make_shared<Summon::Argument>();
    draw->ReturnPlace = "GachaList";
    draw->MultiGachaSessionId = gachaSessionId;
    draw->MultiGachaLineups = lineups;
    IVKT::Scene::SceneBase::ChangeSceneTransition("Gacha.Multi.Summon", draw, nullptr, {}, true);
}

void MultiGachaUtil::DrawAlone(int32_t gachaId) {
    // Copied into both callbacks, as they may run after DrawAlone has returned and its locals are
    // gone.
    const auto sayWhy = [](const std::string& message) {
        ZLKIT::Scene::Manager::AddScene(
            "Common.Dialog",
            std::make_shared<Common::Dialog::Argument>(ZLKIT::Text::Manager::GetText("gacha_errdialog.item.title"),
                                                       message, nullptr, Common::Dialog::Size::Medium,
                                                       Common::Dialog::Buttons{Common::Dialog::Button::Close()}));
    };
    const auto started = [sayWhy](const auto& session, int32_t, const std::string& why) {
        // No session means a refusal, and the message says why. Nothing has been confirmed yet, so
        // there is nothing to undo.
        if (!session) return sayWhy(why);
        // The draw may begin only after this answer. The session is captured because its number
        // and lineup_list are needed then, when the outer callback has already returned.
        RequestConfirmMultiGacha(session->gacha_session_id,
                                 [sayWhy, session](const auto& answer, int32_t, const std::string& message) {
                                     if (!answer) return sayWhy(message);
                                     ChangeMultiGachaSummonScene(session->gacha_session_id, session->lineup_list);
                                 });
    };
    // Room 0 and an empty list of others: he draws without company, so no room is involved.
    RequestStartMultiGachaSession(gachaId, 0, {}, started);
}

}  // namespace Ivra::Scenes::Gacha::Multi
