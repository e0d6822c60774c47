#include "Calls.h"
#include "api/actroom/ActRoomCalls.h"
#include "api/chat/Chat.h"
#include "api/competition/Competition.h"
#include "api/guild/Guild.h"

using namespace Ivra::Http;

static const ListCalls<
    Guild::GuildTopRequest, Guild::GuildCreateRequest, Guild::GuildConfigRequest, Guild::GuildSearchRequest,
    Guild::GuildJoinRequest, Guild::GuildJoinRequestListRequest, Guild::GuildJoinAcceptRequest,
    Guild::GuildJoinRejectRequest, Guild::GuildMemberListRequest, Guild::GuildMemberPositionChangeRequest,
    Guild::GuildMemberRemoveRequest, Guild::GuildRemovalSubMasterRequest, Guild::GuildWithdrawalRequest,
    Chat::ChatEntryRequest, Chat::ChatStartRequest, Chat::ChatRequest, ActRoom::CreateActRoomRequest,
    ActRoom::GetActRoomListRequest, ActRoom::JoinActRoomRequest, ActRoom::LeaveActRoomRequest,
    ActRoom::CloseActRoomRequest, ActRoom::CreateActRoomUserRequest, ActRoom::UpdateActRoomRequest,
    ActRoom::GetDeckListRequest, Competition::GetCompetitionPortalRequest, Competition::LotteryCompetitionTeamRequest>
    calls;
