#pragma once

#include <charconv>
#include <string>

#include "engine/reflect/Enum.h"

namespace ZLKIT::Ab {

// The names and kinds that the bundle server and the client agree on.
struct Define {
    // A member's name is the folder of the language.
    MEMBER_ENUM(Language, All = -1, ja, en, zh_hans, zh_hant, fr, it, de, es, nl, ko, pt, ru)
    MEMBER_ENUM(EntryType, None = -1, Asset, Raw, AssetDirectory, RawDirectory, Pack, PackEnd)
    MEMBER_ENUM(Platform, None = -1, All, Windows, OSX, Android, iOS, PSP2)

    // Reads a member by its name or its number. False, and no change, when the text is neither.
    template <class Member>
    static bool Read(const std::string& text, Member& member) {
        const Engine::EnumInfo& members = EnumInfoOf(member);
        int32_t value = 0;
        if (!members.Find(text, value)) {
            const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
            if (error != std::errc() || end != text.data() + text.size() || !members.NameOf(value)) return false;
        }
        member = static_cast<Member>(value);
        return true;
    }

    static constexpr const char* LIST_FILENAME = "ab_list.txt";
    // The version of what was delivered with the client.
    static constexpr const char* STREAMING_ASSETS_VERSION = "internal";
};

}  // namespace ZLKIT::Ab
