/*
 * Checks the hashes, encryption, Base64 and gzip against known values and by undoing what was
 * done. The functions that read data give nothing at all for damaged input, so much of the tests
 * feeds them input that is cut short or altered.
 */
#include "engine/base/Digest.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace Engine;

namespace {

// The published test vectors of each method.
TEST(DigestTest, MatchesPublishedVectors) {
    EXPECT_EQ(ToHex(Md5("abc")), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(ToHex(Md5(""), true), "D41D8CD98F00B204E9800998ECF8427E");
    EXPECT_EQ(ToHex(HmacSha256("Jefe", "what do ya want for nothing?")),
              "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
    EXPECT_EQ(ToHex(Pbkdf2Sha1("password", "salt", 4096, 20)), "4b26e5f19ecd8cad1b1bff6b7839d8b12183b633");
    EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
    // The second argument is the sum of what came before, so a text can be summed in pieces.
    EXPECT_EQ(Crc32("6789", Crc32("12345")), 0xCBF43926u);
    EXPECT_EQ(Crc32(""), 0u);
}

TEST(DigestTest, DecryptsOnlyWhatIsWhole) {
    const std::string key(32, 'k'), iv(16, 'i');
    for (const std::string& plain : {std::string(), std::string("かな"), std::string(16, 'x')}) {
        const std::string encrypted = EncryptAes256Cbc(key, iv, plain);
        // The padding adds 1 to 16 bytes: 6 bytes become 16, and 16 become 32.
        EXPECT_EQ(encrypted.size(), plain.size() / 16 * 16 + 16);
        EXPECT_EQ(DecryptAes256Cbc(key, iv, encrypted), plain);
        // One byte less is no longer a whole number of blocks.
        EXPECT_FALSE(DecryptAes256Cbc(key, iv, encrypted.substr(1)));
    }
    EXPECT_FALSE(DecryptAes256Cbc(key, iv, ""));
    // A wrong key length is the caller's mistake, so it throws instead of giving nothing.
    EXPECT_THROW(EncryptAes256Cbc("short", iv, "x"), std::invalid_argument);
}

TEST(DigestTest, Base64) {
    for (const auto& [plain, text] : {std::pair{"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}}) {
        EXPECT_EQ(ToBase64(plain), text);
        EXPECT_EQ(FromBase64(text), plain);
    }
    // Line breaks between the groups are skipped.
    EXPECT_EQ(FromBase64("Zm9v\r\nZg==\n"), "foof");
    EXPECT_EQ(ToBase64("\xFB\xFF"), "+/8=");
    // Padding must fill up the last group and end the text, and the minus belongs to the other
    // alphabet.
    for (const char* broken : {"Z", "Zg=", "Zg==Zg==", "Zg=a", "Z===", "====", "Zm9-"}) {
        EXPECT_FALSE(FromBase64(broken)) << broken;
    }
}

TEST(DigestTest, GunzipGivesTheWholeOrNothing) {
    std::string bytes;
    for (int i = 0; i < 20000; ++i) bytes += std::to_string(i * i);
    const std::string packed = Gzip(bytes);
    EXPECT_LT(packed.size(), bytes.size());
    EXPECT_EQ(Gunzip(packed), bytes);
    EXPECT_EQ(Gunzip(packed, bytes.size()), bytes);
    EXPECT_EQ(Gunzip(Gzip("")), "");

    // The second argument is the most that may come out; one byte too few gives nothing rather
    // than a part.
    EXPECT_FALSE(Gunzip(packed, bytes.size() - 1));
    // This cuts into the checksum and length at the end, while the packed data itself is still
    // whole.
    EXPECT_FALSE(Gunzip(packed.substr(0, packed.size() - 5)));
    EXPECT_FALSE(Gunzip(""));
    EXPECT_FALSE(Gunzip("no gzip stream"));
    std::string damaged = packed;
    damaged[packed.size() / 2] ^= 1;
    EXPECT_FALSE(Gunzip(damaged));
    std::string wrongAnnouncement = packed;
    // A gzip stream ends with its unpacked length in four bytes. A reader that relied on the last
    // four would now expect 0 bytes.
    wrongAnnouncement.append(4, '\0');
    EXPECT_EQ(Gunzip(wrongAnnouncement), bytes);
}

}  // namespace
