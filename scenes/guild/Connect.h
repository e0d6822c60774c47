#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/reflect/Enum.h"

namespace Ivra::Http {
namespace Chat {
struct ChatRequest;
struct ChatResponse;
struct SCChatData;
}  // namespace Chat
namespace Guild {
struct GuildTopResponse;
}
}  // namespace Ivra::Http
namespace ZLKIT::Http {
class Request;
}

namespace Ivra::Scenes::Guild {

// The calls about the player's own guild and its chat. A player who has lost his guild meanwhile starts the game anew.
// Entering the chat and asking for its news happen beside everything else: when they fail, nobody hears of it, and they
// are tried again after a pause.
class Connect {
public:
    enum class ChatLogRequestType { All, New };
    enum class ChatMsgType : int32_t { Poll, Normal, Multi };

    template <class Answer>
    using Callback =
        std::function<void(const std::shared_ptr<Answer>& answer, int32_t code, const std::string& message)>;
    using ChatCallback = Callback<Http::Chat::ChatResponse>;

    static constexpr int32_t NoLongerMember = 60000;
    static constexpr int32_t ChatNotAccepted = 60003;

    // By which he leaves the guild, until it has ended in one way or another. The chat may tell that he is no member
    // before its answer is here, and it is no news.
    static inline std::weak_ptr<ZLKIT::Http::Request> withdrawal;

    static void RequestGuildData(Callback<Http::Guild::GuildTopResponse> callback);
    // Joins the chat and fetches all of it.
    static void RequestChatEntry();
    static void RequestChatLog(ChatLogRequestType type);
    static void RequestChat(const std::string& message, ChatCallback callback);
    // Invites the guild to a room of players.
    static void RequestChatMulti(int64_t roomId, ChatCallback callback);

private:
    static void RequestChatStart(const std::string& key);
    static std::shared_ptr<Http::Chat::ChatRequest> MakeChatRequest(ChatMsgType type, const std::string& message,
                                                                    int64_t value, bool isUpdateProfile);
    static void Post(ChatMsgType type, const std::string& message, int64_t value, ChatCallback callback);
    static void CallbackChatRequest(const std::shared_ptr<Http::Chat::ChatResponse>& answer, int32_t code,
                                    const std::string& message, bool isUpdateProfile, const ChatCallback& callback);
    static void RefreshGuild();
    static void UpdateMainMenu(const std::vector<std::shared_ptr<Http::Chat::SCChatData>>& messages, float interval);
    static void SayRemoved();
    static void Restart();
};

}  // namespace Ivra::Scenes::Guild
