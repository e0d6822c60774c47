#include "api/stamp/Stamp.h"
#include "server/Call.h"

// The stamps that players send each other in shared battles.

namespace {

Json GetStampList(PlayerCall& call) {
    Ivra::Http::Stamp::GetStampListResponse answer;
    answer.stamp_ids = call.player.stamps;
    return ToAnswer(answer);
}
ANSWER("GetStampList.do", GetStampList)

}  // namespace
