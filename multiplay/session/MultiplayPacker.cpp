/*
 * Turns reflected values into MessagePack bytes and back, and frames hashed texts for the room.
 * Packing and unpacking both walk a type's TypeInfo recursively, so the two switches over TypeKind
 * must stay in step: a form that one writes is the form that the other expects. Writing only
 * appends and can't refuse a value, while reading stops at the first byte that doesn't suit the
 * type, and that failure passes up through every level. The text helpers at the end share one
 * layout: padding length, hash, body.
 */
#include "multiplay/session/MultiplayPacker.h"

#include <bit>
#include <cstring>

#include "data/context/Context.h"
#include "engine/base/Decimal.h"
#include "engine/base/Digest.h"
#include "engine/base/Parse.h"

namespace Ivra {

namespace {

using Engine::TypeInfo;
using Engine::TypeKind;

// The only key in an enumeration's map. Packer writes it and Unpacker insists on it, so changing
// it breaks the exchange with clients that still use the old one.
constexpr const char* kEnumValue = "value__";

// How the length of a text, list or record is written: `fixed` holds it in its low bits, the others have it behind
// them.
struct LengthForms {
    uint8_t fixed;
    uint32_t fixedLimit;
    uint8_t in16Bits, in32Bits;
};
// The low bits of each first form are zero over the range below its limit, which lets the length
// be joined with a plain OR and taken out again by subtraction.
constexpr LengthForms kText{0xa0, 32, 0xda, 0xdb}, kList{0x90, 16, 0xdc, 0xdd}, kMap{0x80, 16, 0xde, 0xdf};
constexpr uint8_t kNil = 0xc0, kFalse = 0xc2, kTrue = 0xc3, kFloat = 0xca, kDouble = 0xcb;
// The forms of 8, 16, 32 and 64 bits follow each other.
constexpr uint8_t kUnsigned = 0xcc, kSigned = 0xd0;

// Widens by the type's own size and sign, so a uint8_t of 200 gives 200 and an int8_t with the
// same bits gives -56. An unsigned 64-bit value from 2^63 up comes out negative with its bits
// intact, which is why isSigned travels along with the number.
int64_t ReadInteger(const void* value, const TypeInfo& type) {
    const auto as = [value]<class T>(T) { return static_cast<int64_t>(*static_cast<const T*>(value)); };
    switch (type.size) {
        case 1:
            return type.isSigned ? as(int8_t{}) : as(uint8_t{});
        case 2:
            return type.isSigned ? as(int16_t{}) : as(uint16_t{});
        case 4:
            return type.isSigned ? as(int32_t{}) : as(uint32_t{});
        default:
            return as(int64_t{});
    }
}

// False when the number doesn't fit.
bool StoreInteger(int64_t number, void* value, const TypeInfo& type) {
    // Copies the low bytes and reads them back to see whether anything was lost: 300 stored in a
    // uint8_t leaves 44, which isn't 300, so the answer is false. The target has been overwritten
    // by then.
    std::memcpy(value, &number, type.size);  // this machine, like all that the client runs on, is little-endian
    return ReadInteger(value, type) == number;
}

class Packer {
public:
    MultiplayPacker::Bytes bytes;

    void Write(const void* constValue, const TypeInfo& type) {
        // The accessors in TypeInfo serve reading and writing alike and are given a plain pointer
        // here. Write itself changes nothing through it.
        void* value = const_cast<void*>(constValue);
        switch (type.kind) {
            case TypeKind::Bool:
                return Byte(*static_cast<const bool*>(value) ? kTrue : kFalse);
            case TypeKind::Integer:
                return WriteInteger(ReadInteger(value, type), type.isSigned);
            case TypeKind::Float:
                if (type.size == 4) {
                    Byte(kFloat);
                    return BigEndian(std::bit_cast<uint32_t>(*static_cast<const float*>(value)), 4);
                }
                Byte(kDouble);
                return BigEndian(std::bit_cast<uint64_t>(*static_cast<const double*>(value)), 8);
            case TypeKind::Text: {
                const auto& text = *static_cast<const std::string*>(value);
                // Nil stands for the empty text, and Unpacker's ReadText turns it back into one.
                return text.empty() ? Byte(kNil) : WriteText(text);
            }
            case TypeKind::Enum:
                // The value 3 becomes 0x81 (a map of one), 0xa7 and the seven letters of the key,
                // then 0x03.
                WriteLength(1, kMap);
                WriteText(kEnumValue);
                return WriteInteger(ReadInteger(value, type), type.isSigned);
            case TypeKind::Record: {
                const auto& fields = type.record().Fields();
                WriteLength(fields.size(), kMap);
                for (const auto& field : fields) {
                    WriteText(field.name);
                    Write(field.In(value), *field.type);
                }
                return;
            }
            case TypeKind::List:
                // An empty list is written as 0x90, not as nil, so an optional that holds an empty
                // list stays distinct from an absent one.
                WriteLength(type.length(value), kList);
                for (size_t i = 0; i < type.length(value); ++i) Write(type.item(value, i), *type.element);
                return;
            case TypeKind::Map:
                WriteLength(type.length(value), kMap);
                for (size_t i = 0; i < type.length(value); ++i) {
                    WriteText(type.key(value, i));
                    Write(type.item(value, i), *type.element);
                }
                return;
            case TypeKind::Shared:
            case TypeKind::Optional:
                // Nothing marks a present value: it is written as if it stood there directly, and
                // nil alone tells that it is absent.
                if (const void* inner = type.get(value)) return Write(inner, *type.element);
                return Byte(kNil);
            case TypeKind::Decimal:
                return WriteText(static_cast<const Engine::Decimal*>(value)->ToString());
            case TypeKind::Link:
            case TypeKind::Asset:
                return Byte(kNil);  // belong to this device's scene
        }
    }

private:
    void Byte(uint8_t byte) { bytes.push_back(byte); }
    void BigEndian(uint64_t number, int size) {
        for (int shift = (size - 1) * 8; shift >= 0; shift -= 8) Byte(static_cast<uint8_t>(number >> shift));
    }
    // A text of 5 bytes starts with 0xa5; one of 40 exceeds the fixed form and starts with 0xda
    // 0x00 0x28.
    void WriteLength(size_t length, const LengthForms& forms) {
        if (length < forms.fixedLimit) return Byte(static_cast<uint8_t>(forms.fixed | length));
        const bool isShort = length <= 0xffff;
        Byte(isShort ? forms.in16Bits : forms.in32Bits);
        BigEndian(length, isShort ? 2 : 4);
    }
    void WriteText(std::string_view text) {
        WriteLength(text.size(), kText);
        bytes.insert(bytes.end(), text.begin(), text.end());
    }
    void WriteInteger(int64_t number, bool isSigned) {
        // Numbers from 0 to 127, and for signed types from -32, are their own single byte: -1 is
        // 0xff. An unsigned number with its top bit set looks negative here and so goes on to the
        // longer forms.
        if (number >= (isSigned ? -32 : 0) && number < 128) return Byte(static_cast<uint8_t>(number));
        // Form 0 to 3 means 1, 2, 4 or 8 bytes. Unsigned 200 gives 0xcc 0xc8, but signed 200
        // doesn't fit 8 bits and gives 0xd1 0x00 0xc8. The loop stops at form 3 without asking
        // Fits, which would otherwise shift by all 64 bits.
        int form = 0;  // the shortest that holds it
        while (form < 3 && !Fits(number, 8 << form, isSigned)) ++form;
        Byte(static_cast<uint8_t>((isSigned ? kSigned : kUnsigned) + form));
        BigEndian(static_cast<uint64_t>(number), 1 << form);
    }
    static bool Fits(int64_t number, int bits, bool isSigned) {
        if (!isSigned) return static_cast<uint64_t>(number) >> bits == 0;
        const int64_t limit = int64_t{1} << (bits - 1);
        return number >= -limit && number < limit;
    }
};

// Reads only what a Packer writes for the type: it is told by the fields what must come.
class Unpacker {
public:
    // Keeps pointers into the bytes, so they must outlive the Unpacker and stay unchanged
    // meanwhile.
    explicit Unpacker(const MultiplayPacker::Bytes& bytes) : at_(bytes.data()), end_(at_ + bytes.size()) {}

    bool IsAtEnd() const { return at_ == end_; }

    bool Read(void* value, const TypeInfo& type) {
        // Covers the cases below that take their first byte without asking again.
        if (at_ == end_) return false;
        switch (type.kind) {
            case TypeKind::Bool: {
                const uint8_t form = *at_++;
                *static_cast<bool*>(value) = form == kTrue;
                return form == kTrue || form == kFalse;
            }
            case TypeKind::Integer:
                return ReadInteger(value, type);
            case TypeKind::Float: {
                uint64_t bits = 0;
                if (*at_++ != (type.size == 4 ? kFloat : kDouble) || !BigEndian(bits, type.size)) return false;
                if (type.size == 4) {
                    *static_cast<float*>(value) = std::bit_cast<float>(static_cast<uint32_t>(bits));
                } else {
                    *static_cast<double*>(value) = std::bit_cast<double>(bits);
                }
                return true;
            }
            case TypeKind::Text:
                return ReadText(*static_cast<std::string*>(value));
            case TypeKind::Enum: {
                size_t count = 0;
                std::string key;
                return ReadLength(count, kMap) && count == 1 && ReadText(key) && key == kEnumValue &&
                       ReadInteger(value, type);
            }
            case TypeKind::Record:
                return ReadRecord(value, type.record());
            case TypeKind::List:
                return ReadList(value, type);
            case TypeKind::Map: {
                size_t count = 0;
                if (!ReadLength(count, kMap)) return false;
                type.resize(value, count);
                for (size_t i = 0; i < count; ++i) {
                    if (!ReadText(type.key(value, i)) || !Read(type.item(value, i), *type.element)) return false;
                }
                return true;
            }
            case TypeKind::Shared:
            case TypeKind::Optional:
                // Nil has to be tried first, because any other byte already belongs to the inner
                // value.
                if (TakeNil()) return type.clear(value), true;
                return type.make && Read(type.make(value), *type.element);
            case TypeKind::Decimal: {
                std::string text;
                const auto number = ReadText(text) ? Engine::Decimal::Parse(text) : std::nullopt;
                if (number) *static_cast<Engine::Decimal*>(value) = *number;
                return number.has_value();
            }
            case TypeKind::Link:
            case TypeKind::Asset:
                // Mirrors Packer, which writes nil for these; the value is left as it was.
                return TakeNil();
        }
        return false;
    }

private:
    // Records hold a few others, never dozens: deeper ones are made to exhaust the stack.
    static constexpr int kDeepest = 30;

    bool TakeNil() {
        if (at_ == end_ || *at_ != kNil) return false;
        ++at_;
        return true;
    }
    bool BigEndian(uint64_t& number, int size) {
        if (end_ - at_ < size) return false;
        for (number = 0; size > 0; --size) number = number << 8 | *at_++;
        return true;
    }
    // A length that the rest of the bytes can't hold is refused before anything is made for it.
    bool ReadLength(size_t& length, const LengthForms& forms) {
        if (at_ == end_) return false;
        const uint8_t form = *at_++;
        // A form below the fixed one wraps to a huge number here, and the next line sorts it out.
        uint64_t number = form - forms.fixed;
        if (form < forms.fixed || number >= forms.fixedLimit) {
            if (form != forms.in16Bits && form != forms.in32Bits) return false;
            if (!BigEndian(number, form == forms.in16Bits ? 2 : 4)) return false;
        }
        length = number;
        // Each element takes at least one byte, so a count above the bytes left can't be honest:
        // 0xa5 with three bytes behind it is refused.
        return length <= static_cast<size_t>(end_ - at_);
    }
    bool ReadText(std::string& text) {
        text.clear();
        if (TakeNil()) return true;
        size_t length = 0;
        if (!ReadLength(length, kText)) return false;
        text.assign(reinterpret_cast<const char*>(at_), length);
        at_ += length;
        return true;
    }
    bool ReadInteger(void* value, const TypeInfo& type) {
        if (at_ == end_) return false;
        const uint8_t form = *at_++;
        if (form < 0x80) return StoreInteger(form, value, type);
        if (type.isSigned && form >= 0xe0) return StoreInteger(static_cast<int8_t>(form), value, type);
        // Forms of the other signedness fall outside 0 to 3: 0xcc for a signed type gives -4, 0xd0
        // for an unsigned one gives 4.
        const int width = form - (type.isSigned ? kSigned : kUnsigned);
        uint64_t bits = 0;
        if (width < 0 || width > 3 || !BigEndian(bits, 1 << width)) return false;
        // Moves the sign bit to the top and back down, so that it fills the upper bits: 0xd0 0x9c
        // is shifted by 56 and gives -100.
        const int unused = 64 - (8 << width);
        const int64_t number =
            type.isSigned ? static_cast<int64_t>(bits << unused) >> unused : static_cast<int64_t>(bits);
        return StoreInteger(number, value, type);
    }
    // Grows with what is read: a byte is enough to claim an element, which may be hundreds of times as large.
    bool ReadList(void* value, const TypeInfo& type) {
        size_t count = 0;
        // Drops old elements, so nil leaves a growing list empty. A fixed one keeps its values on
        // nil, and otherwise needs exactly its own count.
        if (!type.isFixed) type.resize(value, 0);
        if (TakeNil()) return true;
        if (!ReadLength(count, kList) || (type.isFixed && count != type.length(value))) return false;
        for (size_t i = 0; i < count; ++i) {
            if (!type.isFixed) type.resize(value, i + 1);
            if (!Read(type.item(value, i), *type.element)) return false;
        }
        return true;
    }
    bool ReadRecord(void* record, const Engine::RecordInfo& fields) {
        size_t count = 0;
        std::string name;
        if (depth_ >= kDeepest || !ReadLength(count, kMap)) return false;
        ++depth_;
        for (; count > 0; --count) {
            // Fields are found by name, so their order is free and a missing one keeps the value
            // it had. An unknown name fails the whole record; a repeated one overwrites the
            // earlier value.
            const auto* field = ReadText(name) ? fields.Find(name) : nullptr;
            if (!field || !Read(field->In(record), *field->type)) return false;
        }
        // Failures above skip this, which does no harm: they end the entire reading.
        --depth_;
        return true;
    }

    const uint8_t* at_;
    const uint8_t* const end_;
    int depth_ = 0;
};

}  // namespace

MultiplayPacker::Bytes MultiplayPacker::Pack(const void* value, const TypeInfo& type) {
    Packer packer;
    packer.Write(value, type);
    // The bytes are a member, not a local variable, so without the move they would be copied.
    return std::move(packer.bytes);
}

bool MultiplayPacker::Unpack(const Bytes& bytes, void* value, const TypeInfo& type) {
    Unpacker unpacker(bytes);
    // The order matters: only after a full read does the position tell whether bytes are left
    // over.
    return unpacker.Read(value, type) && unpacker.IsAtEnd();
}

// The length becomes one byte, thus two digits, and has to lie within 0 to 255. The hash must have
// 64 characters, or SplitData cuts in the wrong place.
std::string MultiplayPacker::MergeData(int32_t paddingLength, std::string_view hash, std::string_view data) {
    const char length = static_cast<char>(paddingLength);
    return Engine::ToHex({&length, 1}).append(hash).append(data);
}

std::optional<MultiplayPacker::Packet> MultiplayPacker::SplitData(std::string_view text) {
    // Two digits of padding length plus 64 of hash make 66. A text of exactly that size is
    // accepted with an empty body.
    constexpr size_t kHashStart = 2, kBodyStart = 66;
    if (text.size() < kBodyStart) return std::nullopt;
    const auto padding = Engine::ParseNumber<uint8_t>(text.substr(0, kHashStart), 16);
    if (!padding) return std::nullopt;
    return Packet{*padding, std::string(text.substr(kHashStart, kBodyStart - kHashStart)),
                  std::string(text.substr(kBodyStart))};
}

MultiplayPacker::Bytes MultiplayPacker::RemovePadding(Bytes bytes, size_t paddingLength) {
    // Limited to what is there: 16 bytes with a padding of 5 leave 11, and a padding of 20 leaves
    // none instead of reaching before the start.
    bytes.erase(bytes.end() - static_cast<ptrdiff_t>(std::min(bytes.size(), paddingLength)), bytes.end());
    return bytes;
}

std::string MultiplayPacker::CreateHash(const Bytes& bytes, std::string_view token) {
    const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
    // HMAC-SHA256 yields 32 bytes, hence the 64 digits that SplitData counts on. Hashes match only
    // when both sides use the same key.
    return Engine::ToHex(Engine::HmacSha256(token.empty() ? FixedHashKey() : std::string(token), text));
}

std::string MultiplayPacker::FixedHashKey() { return Util::Context::Instance()->secureSalt; }

}  // namespace Ivra
