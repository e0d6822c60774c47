#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Digests, ciphers and packed forms, all on byte strings.
std::string Md5(std::string_view bytes);  // 16 bytes
std::string HmacSha256(std::string_view key, std::string_view bytes);
std::string Pbkdf2Sha1(std::string_view password, std::string_view salt, int rounds, size_t length);
std::string EncryptAes256Cbc(std::string_view key, std::string_view iv, std::string_view plain);
std::optional<std::string> DecryptAes256Cbc(std::string_view key, std::string_view iv, std::string_view encrypted);
// With a key of 16 bytes, on whole blocks of 16: the text is filled up with zeros, which stay after decrypting.
std::string EncryptAes128Cbc(std::string_view key, std::string_view iv, std::string plain);
std::optional<std::string> DecryptAes128Cbc(std::string_view key, std::string_view iv, std::string_view encrypted);
uint32_t Crc32(std::string_view bytes, uint32_t previous = 0);

std::string ToHex(std::string_view bytes, bool isUpperCase = false);
std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);

std::string Gzip(std::string_view bytes);
// Nothing when the stream is damaged, cut off, or grows beyond `limit` bytes.
std::optional<std::string> Gunzip(std::string_view packed, size_t limit = 256u << 20);
// The same without any header around the packed bytes.
std::string Deflate(std::string_view bytes);
std::optional<std::string> Inflate(std::string_view packed, size_t limit = 256u << 20);

}  // namespace Engine
