#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Record.h"

namespace Ivra {

// Packs the records that members of a room send each other, as MessagePack: a record is a map of its fields by name,
// whole numbers take the shortest form that keeps their sign, an enumeration is a record of its value, and an empty
// text is nil like whatever is absent.
class MultiplayPacker {
public:
    using Bytes = std::vector<uint8_t>;

    template <class T>
    static Bytes Pack(const T& record) {
        return Pack(&record, Engine::TypeOf<T>());
    }
    // Nothing when the bytes are anything else than such a record, whole and without a rest. They come from other
    // players.
    template <class T>
    static std::optional<T> Unpack(const Bytes& bytes) {
        T record{};
        if (!Unpack(bytes, &record, Engine::TypeOf<T>())) return std::nullopt;
        return record;
    }

    // Texts that carry a hash and the length of their padding before their body.
    struct Packet {
        int32_t paddingLength = 0;
        std::string hash;
        std::string body;
    };
    static std::string MergeData(int32_t paddingLength, std::string_view hash, std::string_view data);
    static std::optional<Packet> SplitData(std::string_view text);
    static Bytes RemovePadding(Bytes bytes, size_t paddingLength);
    // 64 hexadecimal digits.
    static std::string CreateHash(const Bytes& bytes, std::string_view token = "");
    static std::string FixedHashKey();  // where no token is given: a setting that all clients of a release share

private:
    static Bytes Pack(const void* value, const Engine::TypeInfo& type);
    static bool Unpack(const Bytes& bytes, void* value, const Engine::TypeInfo& type);
};

}  // namespace Ivra
