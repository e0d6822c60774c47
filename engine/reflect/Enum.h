#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace Engine {

// The names and values of one enumeration, for state machines, templates and records that know members by name.
class EnumInfo {
public:
    struct Member {
        std::string name;
        int32_t value;
    };

    // `members` is the enumeration's own text: "None, Play = 4, Stop".
    EnumInfo(std::string_view name, std::string_view members);

    const std::string& Name() const { return name_; }
    const std::vector<Member>& Members() const { return members_; }

    // The member's name, or nullptr when no member has the value.
    const char* NameOf(int32_t value) const;
    // Looks a member up by its exact name.
    bool Find(std::string_view name, int32_t& value) const;

private:
    std::string name_;
    std::vector<Member> members_;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
    EnumInfoOf(e);
};

template <NamedEnum E>
const char* EnumName(E value) {
    return EnumInfoOf(value).NameOf(static_cast<int32_t>(value));
}

}  // namespace Engine

// An enumeration whose members are known by name. NAMED_ENUM stands in a namespace, MEMBER_ENUM in a class.
#define NAMED_ENUM(Type, ...)                                      \
    enum class Type : int32_t { __VA_ARGS__ };                     \
    inline const ::Engine::EnumInfo& EnumInfoOf(Type) {            \
        static const ::Engine::EnumInfo info(#Type, #__VA_ARGS__); \
        return info;                                               \
    }

#define MEMBER_ENUM(Type, ...)                                     \
    enum class Type : int32_t { __VA_ARGS__ };                     \
    friend const ::Engine::EnumInfo& EnumInfoOf(Type) {            \
        static const ::Engine::EnumInfo info(#Type, #__VA_ARGS__); \
        return info;                                               \
    }
