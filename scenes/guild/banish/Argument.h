#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Value.h"

namespace Ivra::Http::Guild {
struct Member;
}

// How other screens open the dialog "Guild.Banish".
namespace Ivra::Scenes::Guild::Banish {

enum class Type { Input, Confirm };

struct Argument : Engine::Boxed {
    // The master writes to the member whom he removes. The callback learns whether he has done it.
    Argument(std::shared_ptr<Http::Guild::Member> member, std::function<void(bool isRemoved)> callback)
        : callback(std::move(callback)), member(std::move(member)), type(Type::Input) {}
    // The player who was removed reads it.
    explicit Argument(std::string kickMsg) : kickMsg(std::move(kickMsg)), type(Type::Confirm) {}

    std::function<void(bool isRemoved)> callback;
    std::shared_ptr<Http::Guild::Member> member;
    std::string kickMsg;
    Type type;
};

}  // namespace Ivra::Scenes::Guild::Banish
