#pragma once

#include <cstdint>
#include <string>

namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting {

// What the player wants of rooms for quests with others: of the next one that he opens, and of those that he looks for.
class MultiRoomSetting {
public:
    int32_t level = 0;    // an Ivra::RoomLevel
    bool isWeek = false;  // for players who are good against the quest's element
    bool isPass = false;  // the new room has a password: digits
    std::string passWord;
    bool isJoinPass = false;  // look for rooms with a password
    int32_t joinPassInt = 0;
    std::string joinPass = "NONE";
    bool isGuild = false;  // for the guild alone
    bool isNear = false;   // for players nearby alone

    const std::string& joinPassWord() const { return joinPass; }
    void SetJoinPassWord(std::string text);  // the number follows
};

}  // namespace Ivra::Scenes::Map::Quest::Multi::Room::Setting
