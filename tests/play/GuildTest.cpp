#include "api/user/User.h"
#include "data/store/IDataRepository.h"
#include "tests/play/GuestRoad.h"

using Ivra::Util::Context;

// Guilds, as their players see them.
class GuildTest : public GuestRoad {};

// Somebody who plays alone finds a guild, whose members talk to him.
TEST_F(GuildTest, APlayerFindsAGuild) {
    ArriveAtHome();
    Play(R"(wait 1
            tap toggleGuild
            scene Guild.PreGuild
            wait 1
            picture guild_none.png
            tap btnSearch
            scene Guild.GuildSearch
            wait 1
            picture guild_search.png
            tap toggle2
            tap policies0
            tap btnSeach
            scene Common.Dialog
            wait 0.5
            picture guild_not_found.png
            tap btn_m_brown
            scene Guild.GuildSearch
            wait 0.5
            tap policies0
            tap btnSeach
            scene Guild.GuildList
            wait 1
            picture guild_list.png
            tap guildBtn
            scene Guild
            wait 1
            picture guild_stranger.png
            tap btnMember
            scene Guild.MemberList
            wait 1
            picture guild_members.png
            tap btnClose
            scene Guild
            wait 0.5
            tap btnJoin
            scene Common.Dialog
            wait 0.5
            picture guild_join.png
            tap btn_m_blue
            scene Common.Dialog
            wait 0.5
            tap btn_m_brown
            scene Guild.GuildList
            wait 0.5
            tap guildBtn
            scene Guild
            wait 0.5
            see btnJoin/look/label 返事
            picture guild_asked.png
            tap btnBack
            scene Guild.GuildList
            wait 0.5
            tap btnClose
            scene Guild.GuildSearch
            wait 1
            picture guild_search_again.png
            tap toggle2
            tap toggle1
            tap btnSeach
            scene Guild.GuildList
            wait 0.5
            tap guildBtn
            scene Guild
            wait 0.5
            tap btnJoin
            scene Common.Dialog
            wait 0.5
            tap btn_m_blue
            scene Common.Dialog
            wait 0.5
            picture guild_welcome.png
            tap btn_m_brown
            scene Guild
            wait 1
            picture guild_member.png
            tap btnChat
            scene Guild.ChatRoom
            wait 1
            picture guild_chat.png
            type inputFieldMsg はじめまして
            wait 0.3
            tap btnSendMsg
            wait 2
            picture guild_chat_sent.png
            tap btnClose
            scene Guild)");
    EXPECT_GT(Context::data().user->guild_id, 0);
}
