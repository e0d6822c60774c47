#pragma once

#include <functional>
#include <memory>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct Member;
}

// How other screens open the dialog "Guild.MemberInfo".
namespace Ivra::Scenes::Guild::MemberInfo {

struct Argument : Engine::Boxed {
    // The callback learns whether anything has changed.
    Argument(std::shared_ptr<Http::Guild::Member> member, std::function<void(bool isChanged)> callback)
        : member(std::move(member)), callback(std::move(callback)) {}

    std::shared_ptr<Http::Guild::Member> member;
    std::function<void(bool isChanged)> callback;
};

}  // namespace Ivra::Scenes::Guild::MemberInfo
