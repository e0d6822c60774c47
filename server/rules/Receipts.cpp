#include "server/rules/Receipts.h"

#include <openssl/evp.h>
#include <openssl/x509.h>

#include <memory>
#include <stdexcept>

#include "engine/base/Digest.h"

namespace {

struct StoreKey {
    std::string secret;  // Base64 of its DER form
    RECORD(StoreKey, secret)
};

using Key = std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)>;
using Digest = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

const unsigned char* Bytes(const std::string& text) { return reinterpret_cast<const unsigned char*>(text.data()); }

Key StoresKey(Records& records) {
    std::string& secret = records.Get<StoreKey>(0).secret;
    if (secret.empty()) {
        const Key made(EVP_EC_gen("P-256"), &EVP_PKEY_free);
        std::string der(static_cast<size_t>(i2d_PrivateKey(made.get(), nullptr)), '\0');
        auto* end = reinterpret_cast<unsigned char*>(der.data());
        i2d_PrivateKey(made.get(), &end);
        secret = Engine::ToBase64(der);
    }
    const std::string der = Engine::FromBase64(secret).value_or("");
    const unsigned char* start = Bytes(der);
    Key key(d2i_AutoPrivateKey(nullptr, &start, static_cast<long>(der.size())), &EVP_PKEY_free);
    if (!key) throw std::runtime_error("The store's key is damaged");
    return key;
}

}  // namespace

std::string Receipts::Sign(Records& records, const std::string& text) {
    const Key key = StoresKey(records);
    const Digest digest(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    size_t length = 0;
    EVP_DigestSignInit(digest.get(), nullptr, EVP_sha256(), nullptr, key.get());
    EVP_DigestSign(digest.get(), nullptr, &length, Bytes(text), text.size());
    std::string signature(length, '\0');
    if (EVP_DigestSign(digest.get(), reinterpret_cast<unsigned char*>(signature.data()), &length, Bytes(text),
                       text.size()) != 1)
        throw std::runtime_error("A receipt can't be signed");
    signature.resize(length);
    return Engine::ToBase64(signature);
}

bool Receipts::IsGenuine(Records& records, const std::string& text, const std::string& signature) {
    const Key key = StoresKey(records);
    const Digest digest(EVP_MD_CTX_new(), &EVP_MD_CTX_free);
    const std::string bytes = Engine::FromBase64(signature).value_or("");
    EVP_DigestVerifyInit(digest.get(), nullptr, EVP_sha256(), nullptr, key.get());
    return EVP_DigestVerify(digest.get(), Bytes(bytes), bytes.size(), Bytes(text), text.size()) == 1;
}
