#pragma once

#include <memory>
#include <vector>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct GuildData;
struct Member;
}  // namespace Ivra::Http::Guild

// How other screens open the overlay "Guild.MemberList".
namespace Ivra::Scenes::Guild::MemberList {

using MemberPtr = std::shared_ptr<Http::Guild::Member>;

enum class ListType { Friend, Request };  // the members, or those who want to join

struct Argument : Engine::Boxed {
    Argument(std::shared_ptr<Http::Guild::GuildData> guildData, std::vector<MemberPtr> members, ListType listType)
        : guildData(std::move(guildData)), members(std::move(members)), listType(listType) {}

    std::shared_ptr<Http::Guild::GuildData> guildData;
    std::vector<MemberPtr> members;
    ListType listType;
};

}  // namespace Ivra::Scenes::Guild::MemberList
