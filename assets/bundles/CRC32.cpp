#include "assets/bundles/CRC32.h"

#include <cstdio>
#include <fstream>
#include <vector>

#include "engine/base/Digest.h"

namespace ZLKIT::Ab {

namespace {

std::string Digits(uint32_t hash) {
    char text[9];
    std::snprintf(text, sizeof text, "%08X", hash);
    return text;
}

}  // namespace

uint32_t CRC32::GetHashUint(std::string_view bytes) { return Engine::Crc32(bytes); }
std::string CRC32::GetHashString(std::string_view bytes) { return Digits(GetHashUint(bytes)); }

uint32_t CRC32::GetFileHashUint(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    std::vector<char> buffer(1 << 20);
    uint32_t hash = 0;
    while (file) {
        file.read(buffer.data(), static_cast<std::streamsize>(buffer.size()));
        hash = Engine::Crc32({buffer.data(), static_cast<size_t>(file.gcount())}, hash);
    }
    return file.bad() ? 0 : hash;
}

}  // namespace ZLKIT::Ab
