#include "server/rules/GuildTalk.h"

#include <algorithm>

#include "server/rules/Clock.h"
#include "server/rules/Guilds.h"

namespace {

constexpr size_t kMostKept = 50;
constexpr int64_t kPause = 25 * Clock::kMinute;  // between what invented members say by themselves
constexpr int64_t kTimeToReply = Clock::kMinute / 3;

}  // namespace

GuildTalk& GuildTalk::Of(Call& call, int64_t number) {
    GuildTalk& talk = call.records.Get<GuildTalk>(number);
    const auto* const guild = Guilds::FindInvented(call.world, number);
    if (!guild) return talk;
    // Who comes back after days doesn't find hundreds of lines.
    constexpr int64_t kLinesBefore = 3;
    const int64_t now = Clock::Now();
    talk.next_line_ts = std::max(talk.next_line_ts, now - kLinesBefore * kPause);
    for (; talk.next_line_ts <= now; talk.next_line_ts += kPause, ++talk.line) {
        const auto& speaker = guild->members[talk.line % guild->members.size()];
        const std::string& text = guild->lines[talk.line % guild->lines.size()];
        talk.Add(call, {.user_id = speaker.user_id, .type = Said, .text = text, .ts = talk.next_line_ts});
    }
    return talk;
}

void GuildTalk::Add(Call& call, int32_t user, Type type, const std::string& text, int64_t room) {
    const int64_t now = Clock::Now();
    Add(call, {.user_id = user, .type = type, .text = text, .room = room, .ts = now});
    next_line_ts = std::min(next_line_ts, now + kTimeToReply);
}

void GuildTalk::Add(Call& call, Message message) {
    message.uid = call.records.NextNumber("message");
    if (!messages.empty()) message.ts = std::max(message.ts, messages.back().ts + 1);
    messages.push_back(std::move(message));
    if (messages.size() > kMostKept) messages.erase(messages.begin());
}
