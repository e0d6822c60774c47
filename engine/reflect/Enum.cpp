#include "engine/reflect/Enum.h"

#include <cctype>
#include <cstdlib>

namespace Engine {

namespace {

std::string_view Trim(std::string_view text) {
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.front()))) text.remove_prefix(1);
    while (!text.empty() && std::isspace(static_cast<unsigned char>(text.back()))) text.remove_suffix(1);
    return text;
}

}  // namespace

EnumInfo::EnumInfo(std::string_view name, std::string_view members) : name_(name) {
    int32_t next = 0;
    while (!Trim(members).empty()) {
        const size_t comma = members.find(',');
        std::string_view member = members.substr(0, comma);
        members.remove_prefix(comma == std::string_view::npos ? members.size() : comma + 1);
        const size_t equals = member.find('=');
        if (equals != std::string_view::npos) {
            next = static_cast<int32_t>(std::strtoll(std::string(member.substr(equals + 1)).c_str(), nullptr, 0));
            member = member.substr(0, equals);
        }
        members_.push_back({std::string(Trim(member)), next++});
    }
}

const char* EnumInfo::NameOf(int32_t value) const {
    for (const Member& member : members_) {
        if (member.value == value) return member.name.c_str();
    }
    return nullptr;
}

bool EnumInfo::Find(std::string_view name, int32_t& value) const {
    for (const Member& member : members_) {
        if (member.name != name) continue;
        value = member.value;
        return true;
    }
    return false;
}

}  // namespace Engine
