// What the device keeps: it stays readable for later versions, and what is damaged counts as missing.

#include <array>

#include "data/settings/PrefsManager.h"
#include "data/util/Encrypter.h"
#include "data/util/StoredPrefs.h"
#include "engine/base/Digest.h"
#include "tests/data/Sandbox.h"

using Engine::Settings;
using Ivra::Scenes::Setting::PrefsManager;
using Ivra::Util::Encrypter;
using Ivra::Util::StoredPrefsArray;
using Ivra::Util::StoredPrefsUtils;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Place {
    int32_t mapID = -1;
    std::string name;
    std::vector<float> levels;
    std::array<int32_t, 2> area{};
    RECORD(Place, mapID, name, levels, area)
};
struct Other {
    int32_t id{};
    RECORD(Other, id)
};

class StoredValuesTest : public Sandbox {
protected:
    static std::string StoredBytes(const char* key) {
        return Engine::ToHex(Engine::FromBase64(Settings::GetString(key)).value());
    }
};

TEST_F(StoredValuesTest, ListsKeepTheirLayout) {
    StoredPrefsArray::SetInts("ints", {1, -1});
    EXPECT_EQ(StoredBytes("ints"), "0101000000ffffffff");
    StoredPrefsArray::SetFloats("floats", {1.5f});
    EXPECT_EQ(StoredBytes("floats"), "000000c03f");
    StoredPrefsArray::SetBoolArray("bools", {true, false, true});
    EXPECT_EQ(StoredBytes("bools"), "020300000005");
    EXPECT_TRUE(StoredPrefsArray::SetStrings("texts", {"ab", "", "紙😀"}));
    EXPECT_EQ(Settings::GetString("texts"), Engine::ToBase64(std::string("\3\2\0\3", 4)) + "|ab紙😀");

    EXPECT_THAT(StoredPrefsArray::GetInts("ints"), ElementsAre(1, -1));
    EXPECT_THAT(StoredPrefsArray::GetFloats("floats"), ElementsAre(1.5f));
    EXPECT_THAT(StoredPrefsArray::GetBoolArray("bools"), ElementsAre(true, false, true));
    EXPECT_THAT(StoredPrefsArray::GetStrings("texts"), ElementsAre("ab", "", "紙😀"));
}

TEST_F(StoredValuesTest, WhatIsNoSuchListReadsAsEmpty) {
    StoredPrefsArray::SetFloats("key", {1});
    EXPECT_THAT(StoredPrefsArray::GetInts("key", 7, 2), IsEmpty());
    for (const char* stored : {"AQEAAA==", "AgkAAAAF", "Aw==", "AwI=|a", "AwL/|ab"}) {
        Settings::SetString("key", stored);
        EXPECT_THAT(StoredPrefsArray::GetInts("key"), IsEmpty()) << stored;
        EXPECT_THAT(StoredPrefsArray::GetBoolArray("key"), IsEmpty()) << stored;
        EXPECT_THAT(StoredPrefsArray::GetStrings("key"), IsEmpty()) << stored;
    }
    EXPECT_THAT(StoredPrefsArray::GetInts("missing", 7, 2), ElementsAre(7, 7));
    Settings::SetString("key", "no base64!");
    EXPECT_THAT(StoredPrefsArray::GetInts("key", 7, 2), ElementsAre(7, 7));
}

TEST_F(StoredValuesTest, TooLongTextsLeaveTheOldOnes) {
    EXPECT_TRUE(StoredPrefsArray::SetStrings("key", {std::string(255, 'a')}));
    EXPECT_FALSE(StoredPrefsArray::SetStrings("key", {"b", std::string(256, 'a')}));
    EXPECT_THAT(StoredPrefsArray::GetStrings("key"), ElementsAre(std::string(255, 'a')));
}

TEST_F(StoredValuesTest, LongNumbersSurviveInTwoHalves) {
    for (const int64_t number : {int64_t{-2}, int64_t{0x80000000}, int64_t{1} << 40, INT64_MIN, INT64_MAX}) {
        StoredPrefsArray::SetLong("key", number);
        EXPECT_EQ(StoredPrefsArray::GetLong("key"), number);
        EXPECT_EQ(StoredPrefsArray::GetLong("missing", number), number);
    }
    StoredPrefsArray::SetLong("key", -2);
    EXPECT_EQ(Settings::GetInt("key_lowBits"), -2);
    EXPECT_EQ(Settings::GetInt("key_highBits"), -1);
}

TEST_F(StoredValuesTest, DamagedRecordsAreNeverHalfRead) {
    StoredPrefsUtils::SetObject("place", Place{3, "森\n\"奥\"", {0.5f, 2}, {7, 8}});
    const std::string json = Settings::GetString("place");
    const auto read = StoredPrefsUtils::GetObject<Place>("place");
    EXPECT_EQ(read.mapID, 3);
    EXPECT_EQ(read.name, "森\n\"奥\"");
    EXPECT_THAT(read.levels, ElementsAre(0.5f, 2));
    EXPECT_THAT(read.area, ElementsAre(7, 8));

    for (size_t length = 1; length < json.size(); ++length) {
        Settings::SetString("place", json.substr(0, length));
        EXPECT_EQ(StoredPrefsUtils::GetObject<Place>("place").mapID, -1) << json.substr(0, length);
    }
    EXPECT_THAT(lines, ElementsAre(testing::HasSubstr("place")));
}

TEST_F(StoredValuesTest, SettingsListsKnowWhatTheyHold) {
    EXPECT_FALSE(PrefsManager::GetList<int32_t>("key"));
    PrefsManager::SetList("key", std::vector{5, -3});
    EXPECT_THAT(*PrefsManager::GetList<int32_t>("key"), ElementsAre(5, -3));
    EXPECT_FALSE(PrefsManager::GetList<Place>("key"));
    PrefsManager::SetList("key", std::vector{Place{1, "a"}, Place{2, "b"}});
    ASSERT_TRUE(PrefsManager::GetList<Place>("key"));
    EXPECT_EQ(PrefsManager::GetList<Place>("key")->at(1).name, "b");
    EXPECT_FALSE(PrefsManager::GetList<Other>("key"));
    EXPECT_FALSE(PrefsManager::GetList<int32_t>("key"));
    PrefsManager::SetList("key", std::vector<int32_t>());
    EXPECT_THAT(*PrefsManager::GetList<int32_t>("key"), IsEmpty());
    Settings::SetString("key", "no base64!");
    EXPECT_FALSE(PrefsManager::GetList<int32_t>("key"));
}

TEST_F(StoredValuesTest, DefaultsStickOnlyWhenAsked) {
    constexpr auto key = PrefsManager::Title::FLG_VOICE_DOWNLOADED;
    EXPECT_EQ(PrefsManager::GetInt(key, -1, false), -1);
    EXPECT_FALSE(Settings::Has(key));
    EXPECT_TRUE(PrefsManager::GetBool(key, true, true));
    EXPECT_EQ(PrefsManager::GetInt(key, -1, false), 1);
    PrefsManager::SetInt(key, 2);
    EXPECT_TRUE(PrefsManager::GetBool(key, false));

    PrefsManager::SetString("text", "a");
    PrefsManager::SetString("text", "");
    EXPECT_EQ(PrefsManager::GetString("text", "b"), "a");
    PrefsManager::ClearString("text");
    EXPECT_EQ(PrefsManager::GetString("text", "b"), "");
}

// Texts that were encrypted by clients of these versions.
TEST_F(StoredValuesTest, EncryptedTextsStayReadable) {
    EXPECT_EQ(Encrypter("quest-key-1", "1.0.0").Decrypt("3ItF/jETKwmPQ4QFmSQj8mAfovPIuwuQTWjSQ6QJ5z4="),
              "折り紙の戦い");
    EXPECT_EQ(Encrypter("quest-key-1", "0.9.0").Decrypt("UfhkHB5GYEDaWviuk6qh2NERH0Mdgctipxg4EJ82yjg="),
              "折り紙の戦い");
    const Encrypter present("quest-key-2");
    EXPECT_EQ(Encrypter("quest-key-2").Decrypt(present.Encrypt("折り紙の戦い")), "折り紙の戦い");
}

TEST_F(StoredValuesTest, WhatCannotBeDecryptedIsEmpty) {
    const Encrypter encrypter("quest-key-1", "1.0.0");
    const std::string text = "3ItF/jETKwmPQ4QFmSQj8mAfovPIuwuQTWjSQ6QJ5z4=";
    EXPECT_EQ(encrypter.Encrypt(""), "");
    for (const char* damaged : {"", "no base64!", "3ItF", "3ItF/jETKwmPQ4QFmSQj8g=="}) {
        EXPECT_EQ(encrypter.Decrypt(damaged), "") << damaged;
    }
    EXPECT_EQ(Encrypter("quest-key-1", "1.0.1").Decrypt(text), "");
    // Of the wrong keys, this one passes the check of the padding.
    EXPECT_EQ(Encrypter("wrong-66", "1.0.0").Decrypt(text), "");
}

}  // namespace
