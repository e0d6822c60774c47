#include "scenes/quest_rooms/Connect.h"

#include "api/actroom/ActRoomCalls.h"
#include "data/settings/PrefsManager.h"
#include "framework/net/connect/Connect.h"

namespace Ivra::Scenes::Map::Quest::Multi {

using namespace Http::ActRoom;

void Connect::RequestGetActRoomList(const Search& search, Callback<GetActRoomListResponse> callback) {
    using Options = Setting::PrefsManager::OptionPrefs;
    constexpr int32_t kQuestRooms = 0;
    const int32_t speed =
        Setting::PrefsManager::GetInt(Options::PERFOMANCE_SCORE, Options::DEFAULT_PERFOMANCE_SCORE, true);
    const auto& place = MultiplayManager::Instance().locationInfo;
    const bool isAnyQuest = search.quest < 0;
    const auto request =
        GetActRoomListRequest::Create(kQuestRooms, isAnyQuest ? 0 : search.quest, 0, isAnyQuest ? 0 : search.pass,
                                      search.levels, search.isWeakElement ? 1 : 0, !isAnyQuest && search.isPassRoom,
                                      true, speed, search.isNear, double{place.latitude}, double{place.longitude});
    const auto answered = [callback](const auto& answer, int32_t, const std::string&) { callback(answer); };
    IVKT::Common::Connect::Request(request, answered, false, false, false);
}

void Connect::RequestUpdateActRoom(int64_t roomId, bool is_pass_room, bool is_guild, bool is_gps,
                                   Callback<UpdateActRoomResponse> callback) {
    const auto answered = [callback](const auto& answer, int32_t, const std::string&) { callback(answer); };
    IVKT::Common::Connect::Request(UpdateActRoomRequest::Create(roomId, is_pass_room, is_guild, is_gps), answered);
}

}  // namespace Ivra::Scenes::Map::Quest::Multi
