#include "engine/base/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>
#include <zlib.h>

#include <algorithm>
#include <array>
#include <climits>
#include <memory>
#include <stdexcept>

namespace Engine {

namespace {

constexpr size_t kAesBlockLength = 16;

const uint8_t* Bytes(std::string_view text) { return reinterpret_cast<const uint8_t*>(text.data()); }
uint8_t* Bytes(std::string& text) { return reinterpret_cast<uint8_t*>(text.data()); }

// OpenSSL and zlib count in 32 bits.
int Length(std::string_view text) {
    if (text.size() > INT_MAX) throw std::length_error("more than 2 GiB at once");
    return static_cast<int>(text.size());
}

void Require(int result) {
    if (result != 1) throw std::runtime_error("the digest library failed");
}

using Cipher = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

Cipher MakeAes(const EVP_CIPHER* kind, std::string_view key, std::string_view iv, bool isEncrypting) {
    if (Length(key) != EVP_CIPHER_key_length(kind) || iv.size() != kAesBlockLength) {
        throw std::invalid_argument("AES-256 takes a key of 32 bytes, AES-128 one of 16, both a start value of 16");
    }
    Cipher cipher(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    Require(EVP_CipherInit_ex(cipher.get(), kind, nullptr, Bytes(key), Bytes(iv), isEncrypting));
    return cipher;
}

// Without padding, the output is as long as the input.
std::string RunOnBlocks(std::string_view key, std::string_view iv, std::string_view blocks, bool isEncrypting) {
    const Cipher cipher = MakeAes(EVP_aes_128_cbc(), key, iv, isEncrypting);
    Require(EVP_CIPHER_CTX_set_padding(cipher.get(), 0));
    std::string done(blocks.size(), '\0');
    int length = 0;
    Require(EVP_CipherUpdate(cipher.get(), Bytes(done), &length, Bytes(blocks), Length(blocks)));
    return done;
}

constexpr std::string_view kBase64Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

constexpr std::array<int8_t, 256> kBase64Values = [] {
    std::array<int8_t, 256> values{};
    values.fill(-1);
    for (size_t i = 0; i < kBase64Letters.size(); ++i) {
        values[static_cast<uint8_t>(kBase64Letters[i])] = static_cast<int8_t>(i);
    }
    return values;
}();

// How zlib is told which of the two forms is meant.
constexpr int kGzipWindow = MAX_WBITS + 16, kBareWindow = -MAX_WBITS;

// How long the stream says that it is unpacked: a hint, since it comes from outside.
size_t AnnouncedLength(std::string_view packed) {
    if (packed.size() < 4) return 0;
    const uint8_t* end = Bytes(packed) + packed.size();
    return end[-4] | end[-3] << 8 | end[-2] << 16 | static_cast<size_t>(end[-1]) << 24;
}

std::string Pack(std::string_view bytes, int window) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, window, 8, Z_DEFAULT_STRATEGY) != Z_OK) {
        throw std::bad_alloc();
    }
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, &deflateEnd);
    std::string packed(deflateBound(&stream, Length(bytes)), '\0');
    stream.next_in = const_cast<uint8_t*>(Bytes(bytes));
    stream.avail_in = static_cast<uInt>(bytes.size());
    stream.next_out = Bytes(packed);
    stream.avail_out = static_cast<uInt>(packed.size());
    Require(deflate(&stream, Z_FINISH) == Z_STREAM_END);
    packed.resize(stream.total_out);
    return packed;
}

std::optional<std::string> Unpack(std::string_view packed, int window, size_t announcedLength, size_t limit) {
    z_stream stream{};
    if (packed.size() > INT_MAX || inflateInit2(&stream, window) != Z_OK) return std::nullopt;
    const std::unique_ptr<z_stream, decltype(&inflateEnd)> end(&stream, &inflateEnd);
    stream.next_in = const_cast<uint8_t*>(Bytes(packed));
    stream.avail_in = static_cast<uInt>(packed.size());

    // Deflate packs at most a thousandfold, so a false announcement can't claim much memory.
    std::string bytes(std::min({announcedLength, packed.size() * 1032, limit}) + 1, '\0');
    size_t length = 0;
    for (;;) {
        if (length > limit) return std::nullopt;
        if (length == bytes.size()) bytes.resize(std::min(length * 2, limit + 1));
        const size_t room = std::min<size_t>(bytes.size() - length, INT_MAX);
        stream.next_out = Bytes(bytes) + length;
        stream.avail_out = static_cast<uInt>(room);
        const int result = inflate(&stream, Z_NO_FLUSH);
        length += room - stream.avail_out;
        if (result == Z_STREAM_END) break;
        if (result != Z_OK) return std::nullopt;  // Z_BUF_ERROR: the input ended too early
    }
    if (length > limit) return std::nullopt;
    bytes.resize(length);
    return bytes;
}

}  // namespace

std::string Md5(std::string_view bytes) {
    std::string digest(16, '\0');
    Require(EVP_Digest(bytes.data(), bytes.size(), Bytes(digest), nullptr, EVP_md5(), nullptr));
    return digest;
}

std::string HmacSha256(std::string_view key, std::string_view bytes) {
    std::string digest(32, '\0');
    if (!HMAC(EVP_sha256(), key.data(), Length(key), Bytes(bytes), bytes.size(), Bytes(digest), nullptr)) Require(0);
    return digest;
}

std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int rounds, size_t length) {
    std::string derived(length, '\0');
    Require(PKCS5_PBKDF2_HMAC_SHA1(password.data(), Length(password), Bytes(salt), Length(salt), rounds,
                                   Length(derived), Bytes(derived)));
    return derived;
}

std::string EncryptAes256Cbc(std::string_view key, std::string_view iv, std::string_view plain) {
    const Cipher cipher = MakeAes(EVP_aes_256_cbc(), key, iv, true);
    std::string encrypted(plain.size() + kAesBlockLength, '\0');
    int length = 0, rest = 0;
    Require(EVP_EncryptUpdate(cipher.get(), Bytes(encrypted), &length, Bytes(plain), Length(plain)));
    Require(EVP_EncryptFinal_ex(cipher.get(), Bytes(encrypted) + length, &rest));
    encrypted.resize(length + rest);
    return encrypted;
}

std::optional<std::string> DecryptAes256Cbc(std::string_view key, std::string_view iv, std::string_view encrypted) {
    const Cipher cipher = MakeAes(EVP_aes_256_cbc(), key, iv, false);
    std::string plain(encrypted.size() + kAesBlockLength, '\0');
    int length = 0, rest = 0;
    Require(EVP_DecryptUpdate(cipher.get(), Bytes(plain), &length, Bytes(encrypted), Length(encrypted)));
    if (EVP_DecryptFinal_ex(cipher.get(), Bytes(plain) + length, &rest) != 1) return std::nullopt;
    plain.resize(length + rest);
    return plain;
}

std::string EncryptAes128Cbc(std::string_view key, std::string_view iv, std::string plain) {
    plain.resize((plain.size() + kAesBlockLength - 1) / kAesBlockLength * kAesBlockLength);
    return RunOnBlocks(key, iv, plain, true);
}

std::optional<std::string> DecryptAes128Cbc(std::string_view key, std::string_view iv, std::string_view encrypted) {
    if (encrypted.size() % kAesBlockLength != 0) return std::nullopt;
    return RunOnBlocks(key, iv, encrypted, false);
}

uint32_t Crc32(std::string_view bytes, uint32_t previous) {
    return static_cast<uint32_t>(crc32_z(previous, Bytes(bytes), bytes.size()));
}

std::string ToHex(std::string_view bytes, bool isUpperCase) {
    const char* digits = isUpperCase ? "0123456789ABCDEF" : "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (const char c : bytes) {
        text += digits[static_cast<uint8_t>(c) >> 4];
        text += digits[c & 15];
    }
    return text;
}

std::string ToBase64(std::string_view bytes) {
    std::string text((bytes.size() + 2) / 3 * 4 + 1, '\0');  // the library ends it with a NUL
    text.resize(EVP_EncodeBlock(Bytes(text), Bytes(bytes), Length(bytes)));
    return text;
}

std::optional<std::string> FromBase64(std::string_view text) {
    std::string bytes;
    bytes.reserve(text.size() / 4 * 3);
    uint32_t bits = 0;
    size_t letters = 0, padding = 0;
    for (const char c : text) {
        if (c == ' ' || c == '\t' || c == '\r' || c == '\n') continue;
        const int value = kBase64Values[static_cast<uint8_t>(c)];
        if (c == '=') {
            ++padding;
        } else if (value < 0 || padding > 0) {
            return std::nullopt;
        }
        bits = bits << 6 | (c == '=' ? 0 : value);
        if (++letters % 4 != 0) continue;
        bytes += static_cast<char>(bits >> 16);
        bytes += static_cast<char>(bits >> 8);
        bytes += static_cast<char>(bits);
    }
    if (letters % 4 != 0 || padding > 2) return std::nullopt;
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string Gzip(std::string_view bytes) { return Pack(bytes, kGzipWindow); }

std::optional<std::string> Gunzip(std::string_view packed, size_t limit) {
    return Unpack(packed, kGzipWindow, AnnouncedLength(packed), limit);
}

std::string Deflate(std::string_view bytes) { return Pack(bytes, kBareWindow); }

std::optional<std::string> Inflate(std::string_view packed, size_t limit) {
    return Unpack(packed, kBareWindow, packed.size() * 4, limit);
}

}  // namespace Engine
