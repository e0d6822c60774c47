#include "server/Certificate.h"

#include <gtest/gtest.h>
#include <openssl/pem.h>
#include <unistd.h>

#include <cstdio>

namespace {

namespace fs = std::filesystem;
using File = std::unique_ptr<FILE, int (*)(FILE*)>;

class CertificateTest : public testing::Test {
protected:
    CertificateTest() { fs::create_directories(folder); }
    ~CertificateTest() override { fs::remove_all(folder); }

    std::shared_ptr<X509> Made() const {
        MakeCertificate(file, folder / "key.pem");
        const File stream(std::fopen(file.c_str(), "r"), &std::fclose);
        return {PEM_read_X509(stream.get(), nullptr, nullptr, nullptr), &X509_free};
    }
    static bool IsValidAt(const std::shared_ptr<X509>& certificate, time_t time) {
        return X509_cmp_time(X509_get0_notBefore(certificate.get()), &time) < 0 &&
               X509_cmp_time(X509_get0_notAfter(certificate.get()), &time) > 0;
    }

    const fs::path folder = fs::temp_directory_path() / ("certificate-" + std::to_string(getpid()));
    const fs::path file = folder / "certificate.pem";
};

TEST_F(CertificateTest, OutlivesAClockThatIsWrong) {
    constexpr time_t kIn1971 = 400 * 86'400, kIn2100 = 4'102'444'800;
    const auto first = Made();
    EXPECT_TRUE(IsValidAt(first, kIn1971));
    EXPECT_TRUE(IsValidAt(first, kIn2100));
    EXPECT_EQ(X509_cmp(first.get(), Made().get()), 0) << "clients trust the one that they know";

    // One that an older server has made, before the clock was set back.
    const std::shared_ptr<ASN1_TIME> tomorrow(X509_gmtime_adj(nullptr, 86'400), &ASN1_TIME_free);
    X509_set1_notBefore(first.get(), tomorrow.get());
    {
        const File stream(std::fopen(file.c_str(), "w"), &std::fclose);
        ASSERT_EQ(PEM_write_X509(stream.get(), first.get()), 1);
    }
    EXPECT_TRUE(IsValidAt(Made(), time(nullptr)));
}

}  // namespace
