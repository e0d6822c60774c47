/*
 * Writes records to XML and reads them back, with attention to values that easily change on the
 * way. The fixture gives each process its own folder and collects log lines, because a failure
 * shows itself as an empty result or an untouched file plus one line in the log, not as an
 * exception. `Everything` covers the supported kinds of members, and `Card` nests itself, both by
 * value and by pointer.
 */
#include "framework/core/util/XmlUtil.h"

#include <gmock/gmock.h>

#include <limits>

#include "engine/base/Decimal.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"

using Engine::Files;
using testing::HasSubstr;
using testing::Not;
using testing::SizeIs;
using testing::StartsWith;
using ZLKIT::Common::XmlUtil;
namespace fs = std::filesystem;

namespace {

NAMED_ENUM(Season, Spring, Autumn = 4)

struct Card {
    int32_t id = 0;
    std::string name;
    std::vector<Card> below;
    std::shared_ptr<Card> next;
    RECORD(Card, id, name, below, next)
};

struct Everything {
    bool isOn = false;
    int8_t small = 0;
    uint64_t large = 0;
    char16_t kana = 0;
    float ratio = 0;
    double exact = 0;
    Engine::Decimal rate;
    Season season = Season::Spring;
    // `absent` starts with a value, so the empty state comes back only if the import really clears
    // it.
    std::optional<int32_t> present, absent = 5;
    std::array<bool, 2> flags{};
    std::vector<std::pair<std::string, int32_t>> counts;
    Card card;
    RECORD(Everything, isOn, small, large, kana, ratio, exact, rate, season, present, absent, flags, counts, card)
};

class XmlUtilTest : public testing::Test {
protected:
    void SetUp() override {
        Engine::Log::SetListener([this](Engine::Log::Level level, std::string_view text) {
            // Failures are expected at this level too, so a line of another level fails whichever
            // test is running.
            EXPECT_EQ(level, Engine::Log::Level::Info);
            lines.emplace_back(text);
        });
    }
    void TearDown() override {
        Engine::Log::SetListener({});
        // Removing a folder that does not exist is no error, which matters for tests that export
        // nothing.
        fs::remove_all(folder);
    }
    // `file` is built from `folder`, so their order must stay. The fixture does not create the
    // folder; the export does.
    const fs::path folder = fs::temp_directory_path() / ("xml-test-" + std::to_string(getpid()));
    const fs::path file = folder / "file.xml";
    std::vector<std::string> lines;
};

TEST_F(XmlUtilTest, WhatIsExportedComesBackEqual) {
    Everything all;
    all.isOn = true;
    all.small = -128;
    all.large = std::numeric_limits<uint64_t>::max();
    all.kana = u'か';
    // Neither 0.1 nor a third has an exact binary form, so the text needs enough digits to give
    // back the same bits.
    all.ratio = 0.1f;
    all.exact = -1.0 / 3;
    all.rate = Engine::Decimal::Scaled(150, 2);
    all.season = Season::Autumn;
    // Zero has to stay apart from an optional without a value.
    all.present = 0;
    all.absent.reset();
    all.flags = {false, true};
    all.counts = {{"b & \"c\"", 2}, {"a", 1}};
    // An XML reader turns a plain "\r\n" into "\n", so the carriage return has to be written as a
    // reference. The name that consists of two spaces must not be mistaken for layout.
    all.card = {1, " <か>\r\n\t", {{2, "", {}, nullptr}, {3, "  ", {}, nullptr}}, std::make_shared<Card>()};
    XmlUtil::Export(file, all);

    const std::string text = Files::ReadWhole(file).value();
    EXPECT_THAT(text, StartsWith("<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<Everything>"));
    const auto read = XmlUtil::Import<Everything>(file);
    ASSERT_TRUE(read);
    // Comparing the texts reaches the members of all nested records at once. The single checks
    // below cover values that could be lost in the same way in both texts.
    EXPECT_EQ(XmlUtil::ToXmlString(*read), text);
    EXPECT_EQ(read->large, all.large);
    EXPECT_EQ(read->exact, all.exact);
    EXPECT_EQ(read->absent, std::nullopt);
    EXPECT_EQ(read->counts, all.counts);
    EXPECT_EQ(read->card.name, all.card.name);
    EXPECT_EQ(read->card.below[1].name, "  ");
    EXPECT_FALSE(read->card.next->next);

    XmlUtil::ExportList(file, std::vector<int32_t>{3, 1});
    EXPECT_EQ(XmlUtil::ImportArray<int32_t>(file), (std::vector<int32_t>{3, 1}));
    EXPECT_THAT(lines, SizeIs(0));
}

TEST_F(XmlUtilTest, AFailedExportKeepsTheOldFile) {
    XmlUtil::Export(file, Card{1, "old", {}, nullptr});
    Card circle{2, "new", {}, std::make_shared<Card>()};
    // A card that leads to itself has no finite text. The export gives up with one log line, and
    // the file from before remains.
    circle.next->next = circle.next;
    XmlUtil::Export(file, circle);
    EXPECT_THAT(lines, SizeIs(1));
    EXPECT_EQ(XmlUtil::Import<Card>(file)->name, "old");
    // XML has no way to write a zero character, so the result is empty. The length is given
    // because the literal would otherwise end at the zero.
    EXPECT_EQ(XmlUtil::ToXmlString(Card{3, std::string("a\0b", 3), {}, nullptr}), "");
    // The card holds itself through its pointer and would not be freed without this.
    circle.next->next.reset();
}

TEST_F(XmlUtilTest, WhatDoesNotReadGivesNothingAndOneLine) {
    EXPECT_FALSE(XmlUtil::Import<Card>(file));
    EXPECT_THAT(lines, SizeIs(1));
    // In turn: no text, a missing end tag, another root element, a value that is no number, and
    // one that is greater than the largest `int32_t` by 1.
    for (const char* text :
         {"", "<Card><id>1</id>", "<Deck/>", "<Card><id>x</id></Card>", "<Card><id>2147483648</id></Card>"}) {
        lines.clear();
        EXPECT_FALSE(XmlUtil::ImportFromString<Card>(text)) << text;
        EXPECT_THAT(lines, SizeIs(1)) << text;
    }
    EXPECT_EQ(XmlUtil::ImportFromString<Card>("<Card>\n <name>a</name>\n</Card>")->name, "a");
}

}  // namespace
