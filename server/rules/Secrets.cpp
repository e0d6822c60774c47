#include "server/rules/Secrets.h"

#include <openssl/rand.h>

#include <stdexcept>

#include "engine/base/Digest.h"

std::string Secrets::Make(size_t bytes) {
    std::string random(bytes, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(random.data()), static_cast<int>(bytes)) != 1)
        throw std::runtime_error("no random numbers");
    return Engine::ToHex(random);
}
