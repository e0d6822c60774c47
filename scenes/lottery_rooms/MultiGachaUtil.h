#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "scenes/common/requests/Connect.h"

namespace Ivra::Http::Gacha {
struct GachaTop;
struct Resource;
}  // namespace Ivra::Http::Gacha
namespace Ivra::Http::MultiGacha {
struct ChooseMultiGachaCandidateResponse;
struct ConfirmMultiGachaResponse;
struct ExecMultiGachaResponse;
struct JoinMultiGachaSessionResponse;
struct MultiGachaLineup;
struct StartMultiGachaSessionResponse;
}  // namespace Ivra::Http::MultiGacha

// The lottery rooms: players meet, pay together, and then each chooses one of the characters that he is offered. The
// way in is a page of the scene "GachaList"; the way out, too.
//
//   Gacha.Multi.HostOrGuest   own room or another's?
//   Gacha.Multi.RoomCreate    the own one's settings        Gacha.Multi.RoomList   the others' rooms
//   Gacha.Multi.Room          until the host begins
//   Gacha.Multi.Summon        the draw, with two choices: Gacha.Multi.TypeSelect, Gacha.Multi.CharaSelect
//
// Whoever draws alone goes from the page to the draw, by "Gacha.Multi.PopupItemDialogSolo".
namespace Ivra::Scenes::Gacha::Multi {

// The calls of a common draw, which the game server keeps as a session, and the way from them into the draw.
class MultiGachaUtil {
public:
    using Lineups = std::vector<std::shared_ptr<Http::MultiGacha::MultiGachaLineup>>;
    template <class Answer>
    using Callback = Common::Connect::CallbackWithCode<Answer>;

    // nullptr when it isn't known.
    static std::shared_ptr<Http::Gacha::GachaTop> Find(int32_t gachaId);
    // What the lottery costs each player; likewise.
    static std::shared_ptr<Http::Gacha::Resource> GetUseItem(int32_t gachaId);

    // A room calls these three, and tells the player itself what has gone wrong.
    static void RequestStartMultiGachaSession(int32_t gachaId, int64_t roomId, std::vector<int32_t> otherUserIds,
                                              Callback<Http::MultiGacha::StartMultiGachaSessionResponse> callback);
    static void RequestJoinMultiGachaSession(int32_t hostUserId, int32_t gachaSessionId,
                                             Callback<Http::MultiGacha::JoinMultiGachaSessionResponse> callback);
    static void RequestConfirmMultiGacha(int32_t gachaSessionId,
                                         Callback<Http::MultiGacha::ConfirmMultiGachaResponse> callback);

    static void RequestExecMultiGacha(int32_t gachaSessionId, int32_t lineupId,
                                      Callback<Http::MultiGacha::ExecMultiGachaResponse> callback);
    static void RequestChooseMultiGachaCandidate(
        int32_t gachaSessionId, int32_t cardBaseId,
        Callback<Http::MultiGacha::ChooseMultiGachaCandidateResponse> callback);

    static void ChangeMultiGachaSummonScene(int32_t gachaSessionId, const Lineups& lineups);
    // Pays for the player alone, and goes on to the draw. After a refusal he stays where he is, and knows why.
    static void DrawAlone(int32_t gachaId);
};

}  // namespace Ivra::Scenes::Gacha::Multi
