#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Enum.h"

namespace Ivra::Http {
namespace Chat {
struct ChatResponse;
struct SCChatData;
}  // namespace Chat
namespace Guild {
struct GuildTopResponse;
}
}  // namespace Ivra::Http

namespace Ivra::Scenes::Guild {

// The calls about the player's own guild and its chat. A player who has lost his guild meanwhile starts the game anew.
class Connect {
public:
    enum class ChatLogRequestType { All, New };
    enum class ChatMsgType : int32_t { Poll, Normal, Multi };

    template <class Answer>
    using Callback = std::function<void(const std::shared_ptr<Answer>& answer, int32_t code, const std::string& message)>;
    using ChatCallback = Callback<Http::Chat::ChatResponse>;

    static constexpr int32_t NoLongerMember = 60000;
    static constexpr int32_t ChatNotAccepted = 60003;

    static void RequestGuildData(Callback<Http::Guild::GuildTopResponse> callback);
    // Joins the chat and fetches all of it. The callback comes when that has worked, or at once when the server offers
    // no chat.
    static void RequestChatEntry(std::function<void()> callback = {});
    // Without the loading display.
    static void RequestChatLog(ChatLogRequestType type, ChatCallback callback = {});
    static void RequestChat(const std::string& message, ChatCallback callback);
    // Invites the guild to a room of players.
    static void RequestChatMulti(int64_t roomId, ChatCallback callback);

private:
    static void RequestChatStart(const std::string& key, std::function<void()> callback);
    static void Send(ChatMsgType type, const std::string& message, int64_t value, int64_t since, ChatCallback callback);
    static void UpdateMainMenu(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages, float interval);
    static void SayRemoved();
    static void Restart();
};

}  // namespace Ivra::Scenes::Guild
