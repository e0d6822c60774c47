#include "server/Certificate.h"

#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include <memory>
#include <stdexcept>
#include <string_view>

#include "engine/base/Files.h"

namespace {

using Memory = std::unique_ptr<BIO, decltype(&BIO_free)>;

std::string_view TextIn(const Memory& memory) {
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<size_t>(length)};
}

}  // namespace

void MakeCertificate(const std::filesystem::path& certificate, const std::filesystem::path& key) {
    if (std::filesystem::exists(certificate) && std::filesystem::exists(key)) return;
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> secret(EVP_EC_gen("P-256"), &EVP_PKEY_free);
    const std::unique_ptr<X509, decltype(&X509_free)> made(X509_new(), &X509_free);
    constexpr long kTenYears = 10L * 365 * 24 * 3600;
    X509_set_version(made.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(made.get()), 1);
    X509_gmtime_adj(X509_getm_notBefore(made.get()), -3600);
    X509_gmtime_adj(X509_getm_notAfter(made.get()), kTenYears);
    X509_set_pubkey(made.get(), secret.get());
    X509_NAME* name = X509_get_subject_name(made.get());
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    X509_set_issuer_name(made.get(), name);
    X509_EXTENSION* hosts = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "DNS:localhost,IP:127.0.0.1");
    X509_add_ext(made.get(), hosts, -1);
    X509_EXTENSION_free(hosts);
    X509_sign(made.get(), secret.get(), EVP_sha256());

    const Memory keyText(BIO_new(BIO_s_mem()), &BIO_free), certificateText(BIO_new(BIO_s_mem()), &BIO_free);
    PEM_write_bio_PrivateKey(keyText.get(), secret.get(), nullptr, nullptr, 0, nullptr, nullptr);
    PEM_write_bio_X509(certificateText.get(), made.get());
    // The certificate comes last: whoever waits for it finds both.
    if (!Engine::Files::WritePrivate(key, TextIn(keyText)) ||
        !Engine::Files::WriteWhole(certificate, TextIn(certificateText))) {
        throw std::runtime_error("The certificate can't be written to " + certificate.parent_path().string());
    }
}
