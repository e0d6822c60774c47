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
using Certificate = std::unique_ptr<X509, decltype(&X509_free)>;

std::string_view TextIn(const Memory& memory) {
    char* text = nullptr;
    const long length = BIO_get_mem_data(memory.get(), &text);
    return {text, static_cast<size_t>(length)};
}

bool IsValidNow(const std::filesystem::path& certificate) {
    const std::string text = Engine::Files::ReadWhole(certificate).value_or("");
    const Memory memory(BIO_new_mem_buf(text.data(), static_cast<int>(text.size())), &BIO_free);
    const Certificate read(PEM_read_bio_X509(memory.get(), nullptr, nullptr, nullptr), &X509_free);
    return read && X509_cmp_current_time(X509_get0_notBefore(read.get())) < 0 &&
           X509_cmp_current_time(X509_get0_notAfter(read.get())) > 0;
}

}  // namespace

void MakeCertificate(const std::filesystem::path& certificate, const std::filesystem::path& key) {
    if (IsValidNow(certificate) && std::filesystem::exists(key)) return;
    const std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> secret(EVP_EC_gen("P-256"), &EVP_PKEY_free);
    const Certificate made(X509_new(), &X509_free);
    X509_set_version(made.get(), 2);
    ASN1_INTEGER_set(X509_get_serialNumber(made.get()), 1);
    // For ever: the machine's clock may be set back later, or have been wrong until now.
    ASN1_TIME_set(X509_getm_notBefore(made.get()), 0);
    ASN1_TIME_set_string(X509_getm_notAfter(made.get()), "99991231235959Z");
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
