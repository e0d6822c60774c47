/*
 * Tests how text reaches the screen: Japanese line breaking, fitting letters to a box's height or
 * width, icon and colour tags, and lookup of texts by key. The fixture resets two static services,
 * the text table and the TextManager, before each test, and the tests then build views from JSON
 * and read back their text, style, mesh or child pictures. Much of the work happens in the frame
 * after a change, so most checks follow a Step or a Wait; where a check comes directly after a
 * call, that immediacy is part of what is tested.
 */
#include "engine/base/Utf.h"
#include "framework/ui/text/TextFitHeight.h"
#include "framework/ui/text/TextFitWidth.h"
#include "framework/ui/text/TextHyphenation.h"
#include "framework/ui/text/TextLocalize.h"
#include "framework/ui/text/TextManager.h"
#include "tests/framework_ui/UiTest.h"

using namespace ZLKIT::GUI;
using Engine::Text;
using testing::ElementsAre;
using TextTable = ZLKIT::Text::Manager;

namespace {

class TextTest : public UiTest {
protected:
    // Both services are static and would otherwise carry state over from an earlier test, hence
    // Terminate before each Initialize. The UiTest constructor has already run by now, so the
    // canvas exists. "cus" is the word that opens the tags in these tests, as in [cus icon=coin].
    TextTest() {
        TextTable::Terminate();
        TextTable::Initialize("cus");
        TextManager::Terminate();
        // The texture is 4 by 2, so that a picture which loses its proportions can be told from a
        // correct one.
        const auto sprite = [](const char* name) {
            Engine::Sprite made;
            made.name = name;
            made.texture = std::make_shared<Engine::Texture>(4, 2);
            made.rect = {0, 0, 4, 2};
            return std::make_shared<const Engine::Sprite>(made);
        };
        // The coin has a scale of 1.5 and the star of 1, which lets a test see that the scale
        // belongs to the icon. Of the colours only "warn" is known.
        TextManager::Initialize({{1.5f, sprite("coin"), nullptr}, {1, sprite("star"), nullptr}},
                                {{"warn", {1, 0.5f, 0, 1}}});
    }
    ~TextTest() override { TextTable::Terminate(); }

    // The extra text is put behind the TextWithIcon entry inside "components", so it has to begin
    // with a comma and hold whole components.
    TextWithIcon* MakeView(const std::string& more = "") {
        return Make<TextWithIcon>(R"({ "size": [400, 200], "components": {
            "ZLKIT.GUI.TextWithIcon": { "style": { "size": 20 } })" +
                                  more + "} }");
    }
    static std::vector<Engine::Image*> Pictures(const Text* view) {
        return view->gameObject->GetComponentsInChildren<Engine::Image>();
    }
};

// Breaks at a width of so many full letters.
std::string Broken(TextHyphenation& breaker, const std::string& text, int letters) {
    // The factor 20 is the font size that the callers' templates set, since a full letter is as
    // wide as the font size. The one unit on top absorbs rounding and is far too little for
    // another letter: 4 letters give a width of 81.
    breaker.transform->SetSize({static_cast<float>(letters) * 20 + 1, 400});
    return breaker.GetFormatedText(text);
}

TEST_F(TextTest, JapaneseLinesBreakWhereTheyMay) {
    auto* breaker = Make<TextHyphenation>(
        R"({ "components": { "Text": { "style": { "size": 20 } }, "ZLKIT.GUI.TextHyphenation": {} } })");
    // In "あいうえ。お" at 4 letters, あいうえ would fill the line, but 。 may not begin the next one, so え
    // moves down with it and the first line ends after あいう. In the same way an opening bracket
    // moves down to the letter it belongs to, and a run such as Lv100 or 1,000 moves as a whole.
    const struct {
        const char* text;
        int letters;
        // A null pointer means that the exact breaks don't matter and only the survival of the
        // letters is checked.
        const char* broken;
    } cases[] = {
        {"あいうえ", 4, "あいうえ"},
        {"あいうえお", 4, "あいうえ\nお"},
        {"あいうえ。お", 4, "あいう\nえ。お"},
        {"あいうっあ", 3, "あい\nうっあ"},
        {"あいう「え」お", 4, "あいう\n「え」お"},
        {"あいうえ、」お", 4, "あいう\nえ、」お"},
        {"あいうLv100えお", 5, "あいう\nLv100え\nお"},
        {"あいう1,000まい", 5, "あいう\n1,000まい"},
        {"あい big cat う", 5, "あい big \ncat う"},
        {"ああああ\nいいいいい\n", 4, "ああああ\nいいいい\nい\n"},
        {"あいうえ「", 4, "あいうえ\n「"},
        // A word that no line has room for begins one of its own, even at the beginning.
        {"ABCDEFGHIJKLMNOPQRSTUVWXYZあ", 4, "\nABCDEFGHIJKLMNOPQRSTUVWXYZ\nあ"},
        // Mark-up takes no room and parts nothing.
        {"あい<color=#FF0000>うえ</color>", 4, "あい<color=#FF0000>うえ</color>"},
        {"あいう<b>え</b>。お", 4, "あいう\n<b>え</b>。お"},
        {"あいう「<i>え</i>」", 4, "あいう\n「<i>え</i>」"},
        {"", 4, ""},
        // Damaged letters are kept as they are.
        {"あいうえ\xe3\x81\x80\x80\xffお", 4, nullptr},
    };
    for (const auto& [text, letters, broken] : cases) {
        std::string result = Broken(*breaker, text, letters);
        if (broken) {
            EXPECT_EQ(result, broken) << text;
        }
        std::string source = text;
        // Line feeds are taken out of both sides, because some sources contain their own. What
        // remains must match byte for byte, damaged bytes included.
        std::erase(result, '\n');
        std::erase(source, '\n');
        EXPECT_EQ(result, source) << "letters may not get lost";
    }
    // The words are the units that no break may part: an opening bracket clings to what follows, a
    // closing one or a comma to what precedes, and a Latin run keeps its trailing space.
    EXPECT_THAT(breaker->GetWordList("「ねこ」とLv1 の、"), ElementsAre("「ね", "こ」", "と", "Lv1 ", "の、"));

    // SetText also raises the first letter of each sentence, and both spaces after the exclamation
    // mark survive.
    breaker->SetText("hello. world!  next");
    EXPECT_EQ(breaker->GetComponent<Text>()->GetText(), "Hello. World!  Next");
}

// Instead of fixed results this checks the rules themselves for widths of 8 to 39 letters, so that
// each awkward spot of the paragraph falls at a line's end at some width.
TEST_F(TextTest, ARealParagraphKeepsTheRulesAtEveryWidth) {
    auto* breaker = Make<TextHyphenation>(
        R"({ "components": { "Text": { "style": { "size": 20 } }, "ZLKIT.GUI.TextHyphenation": {} } })");
    const std::string text =
        "「ちょっと待って！」と、<color=#E2574C>おり</color>は言いました（声は小さかったけれど）。"
        "1,000まいの紙とPaper Crane号があれば、どこへだって行けます。『ことばの国』の王さまは、"
        "<b>Lv.100</b>のりゅうを、たった一人でたおしたそうです……。";
    for (int letters = 8; letters < 40; ++letters) {
        const std::string broken = Broken(*breaker, text, letters);
        std::u32string plain;
        // Removes the mark-up so that the neighbours of a break are real letters. A tag is first
        // copied like text and then cut off from its '<' when its '>' arrives; this relies on the
        // paragraph having no '>' outside a tag.
        for (const char32_t letter : Engine::ToUtf32(broken)) {
            if (letter == '>') {
                plain.erase(plain.rfind('<'));
            } else {
                plain += letter;
            }
        }
        for (size_t i = plain.find('\n'); i != std::u32string::npos; i = plain.find('\n', i + 1)) {
            // A break at the very start would make i - 1 wrap around in the checks below, so the
            // test has to stop here and not merely note a failure.
            ASSERT_GT(i, 0u);
            EXPECT_FALSE(TextHyphenation::IsFront(plain[i + 1])) << broken;
            EXPECT_FALSE(TextHyphenation::IsBack(plain[i - 1])) << broken;
            EXPECT_FALSE(TextHyphenation::IsLatin(plain[i + 1]) && TextHyphenation::IsLatin(plain[i - 1])) << broken;
        }
        // No line is longer than its room, so the view adds no break of its own.
        EXPECT_LE(breaker->GetTextWidth(broken), breaker->Width() + 0.01f);
    }
}

// The text is 16 letters wide with its icon, 320 units at size 20. It fits into 400 on one line,
// but a width of 201 has room for only 10 letters.
TEST_F(TextTest, ANewWidthBreaksAnewAndKeepsThePictures) {
    TextWithIcon* view = MakeView(R"(, "ZLKIT.GUI.TextHyphenation": {})");
    TextManager::SetTextRaw(view, "あいうえおかきくけこ[cus icon=coin]さしすせそ");
    Wait(0.1f);
    ASSERT_EQ(view->GetText().find('\n'), std::string::npos);
    view->transform->SetSize({201, 200});
    Wait(0.1f);
    EXPECT_NE(view->GetText().find('\n'), std::string::npos);
    // Breaking anew sets the text again, which must neither lose the picture, nor add a second
    // one, nor leave it hidden.
    ASSERT_EQ(Pictures(view).size(), 1u);
    EXPECT_TRUE(Pictures(view)[0]->IsEnabled());
}

// Size and breaks depend on each other: breaks worked out for the small letters of the old box
// would be wrong for letters of size 40. At 300 units only 7 of those fit on a line.
TEST_F(TextTest, ANewRoomFitsTheLettersBeforeItBreaksTheLines) {
    auto* breaker = Make<TextHyphenation>(R"({ "size": [60, 30], "components": {
        "Text": {}, "ZLKIT.GUI.TextHyphenation": {}, "ZLKIT.GUI.TextFitHeight": { "minSize": 5, "maxSize": 40 } } })");
    const std::string text = "あいうえおかきくけこさしすせそたちつてと";
    breaker->SetText(text);
    Step();
    breaker->transform->SetSize({300, 200});
    Step();
    auto* view = breaker->GetComponent<Text>();
    const std::string shown = view->GetText();
    EXPECT_EQ(view->Style().size, 40);
    // Setting the text again in the unchanged box gives the reference. If the resize had used an
    // outdated font size, the two results would differ.
    breaker->SetText(text);
    EXPECT_EQ(shown, view->GetText()) << "as if the room had always been this large";
}

// The size found is the one that lets the wrapped text fit into 60 units of height, held between
// minSize and maxSize.
TEST_F(TextTest, TheHeightDecidesTheSize) {
    const auto fittedSize = [this](int minSize, int maxSize, const std::string& text) {
        auto* fitter = Make<TextFitHeight>(
            R"({ "size": [200, 60], "components": { "Text": {}, "ZLKIT.GUI.TextFitHeight": {} } })");
        fitter->minSize = minSize;
        fitter->maxSize = maxSize;
        auto* view = fitter->GetComponent<Text>();
        view->SetText(text);
        Step();
        return view->Style().size;
    };
    // The length is counted in bytes, and each of these letters takes 3. The loop goes from 12
    // bytes to 207, which is 69 letters; at size 20 they need 7 lines of 10, far more than the
    // height allows.
    std::string text = "みじかい";
    EXPECT_EQ(fittedSize(10, 20, text), 20);
    while (text.size() < 200) text += "ながくなる";
    const int middle = fittedSize(2, 20, text);
    EXPECT_GT(middle, 2);
    EXPECT_LT(middle, 20);
    // With a smallest size just above the fitting one the text overflows, and the smallest size
    // still holds. In the next check the limits are crossed, and the smallest wins over the
    // largest.
    EXPECT_EQ(fittedSize(middle + 1, 20, text), middle + 1) << "never below the smallest";
    EXPECT_EQ(fittedSize(middle + 2, middle + 1, text), middle + 2) << "whatever the largest";
}

TEST_F(TextTest, TheWidthSqueezesTheLine) {
    // Gives the gaps between the drawn letters and the left and right edges of the box. The box is
    // the text's natural width times the factor, so 0.5 forces a squeeze and 2 leaves half of the
    // box empty.
    const auto extent = [this](const char* anchor, float pivot, float factor) {
        auto* fitter = Make<TextFitWidth>(
            std::string(
                R"({ "components": { "Text": { "text": "ああああああああああ", "style": { "size": 20, "anchor": ")") +
            anchor + R"(" } }, "ZLKIT.GUI.TextFitWidth": {} } })");
        auto* view = fitter->GetComponent<Text>();
        const float width = view->PreferredWidth() * factor;
        view->transform->SetPivot({pivot, 0.5f});
        view->transform->SetSize({width, 40});
        float left = 1e9f, right = -1e9f;
        for (const Engine::Vertex& vertex : view->Mesh().Vertices()) {
            // Vertex positions are relative to the pivot. Adding pivot * width measures them from
            // the left edge, which makes the results for different pivots comparable.
            left = std::min(left, vertex.position.x + pivot * width);
            right = std::max(right, vertex.position.x + pivot * width);
        }
        return std::pair(left, width - right);
    };
    for (const char* anchor : {"MiddleLeft", "MiddleRight", "MiddleCenter"}) {
        for (const float pivot : {0.f, 0.5f, 1.f}) {
            // Centred text is checked only with the pivot in the middle.
            if (std::string(anchor) == "MiddleCenter" && pivot != 0.5f) continue;
            const auto [left, right] = extent(anchor, pivot, 0.5f);
            EXPECT_NEAR(left, 0, 2) << anchor << pivot;
            EXPECT_NEAR(right, 0, 2) << anchor << pivot;
        }
    }
    // Ten letters of size 20 in a box twice as wide leave about 200 units free on the right;
    // stretched letters would leave none.
    EXPECT_GT(extent("MiddleLeft", 0, 2).second, 100) << "a short text keeps its width";
}

TEST_F(TextTest, IconsAndColours) {
    TextWithIcon* view = MakeView();
    // An icon tag turns into a transparent full-width letter that keeps the room for the picture.
    // An empty or unknown name, such as Coin with a capital, still leaves that letter but gets no
    // picture. Tags with an unknown colour or an unknown word stay as written, and so do braces,
    // because raw text isn't formatted. A colour part of 0.5 is 127.5 of 255 and comes out as 7f.
    const struct {
        const char* text;
        const char* shown;
        std::vector<std::string> icons;
    } cases[] = {
        {"A[cus icon=coin]B", "A<color=#00000000>＠</color>B", {"coin"}},
        {"[cus color=warn]x[cus color=end]", "<color=#ff7f00ff>x</color>", {}},
        {"[cus color=nosuch][cus size=3]", "[cus color=nosuch][cus size=3]", {}},
        {"[cus icon=]", "<color=#00000000>＠</color>", {}},
        {"[cus icon=Coin][cus icon=star]", "<color=#00000000>＠</color><color=#00000000>＠</color>", {"star"}},
        {"{name} {{x}} {0}", "{name} {{x}} {0}", {}},
    };
    for (const auto& [text, shown, icons] : cases) {
        TextManager::SetTextRaw(view, text);
        EXPECT_EQ(view->GetText(), shown);
        std::vector<std::string> names;
        // The same view serves all cases, so this also shows that the pictures of the case before
        // are gone from it.
        for (const Engine::Image* picture : Pictures(view)) {
            names.push_back(picture->gameObject->name);
            EXPECT_FALSE(picture->IsEnabled()) << "hidden until it has its place";
        }
        EXPECT_EQ(names, icons) << text;
        Step();
    }
    // A text that can't be formatted reaches the caller, and leaves nothing behind.
    TextTable::SetJson(R"({ "bad": "{0}" })");
    // The text wants an argument that isn't given, so the formatting throws. The exception must
    // not leave a change handler on the view or the tag handling switched on in the text table,
    // which the two checks after it look at.
    EXPECT_THROW(TextManager::SetText(view, "bad"), std::invalid_argument);
    EXPECT_FALSE(view->onChange);
    EXPECT_EQ(TextTable::ProcessTags("[cus icon=coin]"), "[cus icon=coin]");
}

TEST_F(TextTest, APictureLiesOnItsPlaceholder) {
    TextWithIcon* view = MakeView();
    // The bold tags draw no letter, and 𠮷 takes four bytes in UTF-8 and two units in UTF-16. A
    // placeholder looked up by bytes or units instead of drawn letters would put the picture in
    // the wrong place.
    TextManager::SetTextRaw(view, "<b>ああ</b>𠮷[cus icon=coin]う[cus icon=star]");
    Wait(0.1f);
    const auto pictures = Pictures(view);
    ASSERT_EQ(pictures.size(), 2u);
    // Letters of the width of the font's size, in the middle of the view: ああ𠮷＠う＠
    const float size = 20;
    // Six letters of 20 are 120 wide and run from -60 to 60. The fourth has its middle at -60 + 70
    // = 10, the sixth at -60 + 110 = 50, which are 0.5 and 2.5 times the size.
    const auto x = [&](int picture) { return pictures[picture]->transform->AnchoredPosition().x; };
    EXPECT_NEAR(x(0), 0.5f * size, 2);
    EXPECT_NEAR(x(1), 2.5f * size, 2);
    EXPECT_NEAR(pictures[0]->transform->AnchoredPosition().y, 0, 5);
    const Engine::Vector2 shown = pictures[0]->transform->Size();
    EXPECT_NEAR(shown.x, size, 4);
    EXPECT_NEAR(shown.y, shown.x / 2, 0.01f) << "the sprite's proportions";
    // The icon's own scale goes to the transform and not into the size, which is why the size
    // above stays near 20.
    EXPECT_EQ(pictures[0]->transform->LocalScale().x, 1.5f);
    EXPECT_TRUE(pictures[0]->IsEnabled());

    view->SetIconScale(2);
    Step();
    EXPECT_NEAR(pictures[0]->transform->Size().x, 2 * shown.x, 0.01f);
    // A new colour draws the text again, but that must not create further icons.
    view->SetColor({1, 0, 0, 1});
    Wait(0.1f);
    EXPECT_EQ(view->Icons().size(), 2u);

    // The same text keeps the pictures, another one must not get the old ones, whenever it comes.
    const Engine::Ref<Engine::Image> coin = pictures[0];
    TextManager::SetTextRaw(view, "<b>ああ</b>𠮷[cus icon=coin]う[cus icon=star]");
    EXPECT_EQ(Pictures(view).size(), 2u);
    TextManager::SetTextRaw(view, "[cus icon=star]");
    // Brings the canvas up to date within the same frame, before the removed pictures are finally
    // destroyed. Even then the list may hold only the star.
    Engine::Canvas::ForceUpdate();
    ASSERT_EQ(view->Icons().size(), 1u);
    EXPECT_EQ(view->Icons()[0].img->gameObject->name, "star");
    Step();
    EXPECT_FALSE(coin);
    TextManager::AddTextRaw(view, "[cus icon=coin]");
    Wait(0.1f);
    EXPECT_EQ(view->Icons().size(), 2u);
}

TEST_F(TextTest, PicturesFollowASqueezedText) {
    auto* view = Make<TextWithRawImage>(R"({ "components": {
        "ZLKIT.GUI.TextWithRawImage": { "style": { "size": 20, "anchor": "MiddleLeft" } }, "ZLKIT.GUI.TextFitWidth": {} } })");
    const auto texture = std::make_shared<Engine::Texture>(4, 4);
    // The hook fills the picture for whatever icon name the text has, so the names here need not
    // be registered.
    TextManager::onCreateRawImage = [texture](TextWithRawImage&, Engine::RawImage& image, const std::string&) {
        image.SetTexture(texture);
    };
    view->transform->SetSize({100, 40});
    TextManager::SetTextRaw(view, "[cus icon=any]ああああああああ[cus icon=other]");
    Wait(0.2f);
    // The hook is static and has to be cleared before the first ASSERT, which would leave the test
    // at once.
    TextManager::onCreateRawImage = nullptr;
    ASSERT_EQ(view->Icons().size(), 2u);
    const Engine::Transform& first = *view->Icons()[0].img->transform;
    // Two placeholders and eight letters are 200 wide and get squeezed to 100, 10 for each. The
    // middles of the first and last are thus at -45 and 45, and a picture is 10 wide but still 20
    // high.
    EXPECT_NEAR(first.AnchoredPosition().x, -45, 1);
    EXPECT_NEAR(view->Icons()[1].img->transform->AnchoredPosition().x, 45, 1);
    EXPECT_NEAR(first.Size().x, first.Size().y / 2, 1) << "only the width is squeezed";
    // While squeezed the text is centred, and a text that fits gets back the anchor from the
    // template.
    EXPECT_EQ(view->Style().anchor, Engine::TextStyle::Anchor::MiddleCenter);
    TextManager::SetTextRaw(view, "あ");
    EXPECT_EQ(view->Style().anchor, Engine::TextStyle::Anchor::MiddleLeft);
}

TEST_F(TextTest, TextLocalizeShowsItsKey) {
    const char* json = R"({ "size": [400, 40], "components": { "Text": { "text": "drawn" },
        "ZLKIT.GUI.TextLocalize": { "key": "hello", "args": ["Ori"] } } })";
    auto* early = Make<TextLocalize>(json);
    Step();
    const auto shown = [](const TextLocalize* text) { return text->GetComponent<Text>()->GetText(); };
    EXPECT_EQ(shown(early), "drawn") << "without texts the view keeps its own";

    TextTable::SetJson(R"({ "hello": "Hello {0}", "bye": "Bye" })");
    // With the texts loaded, a new view shows its text without waiting for a frame, while changes
    // of key or arguments show after the next Step.
    EXPECT_EQ(shown(Make<TextLocalize>(json)), "Hello Ori");
    early->SetKey("bye");
    Step();
    EXPECT_EQ(shown(early), "Bye");
    early->SetKey("hello");
    early->SetArgs({"Kami"});
    Step();
    EXPECT_EQ(shown(early), "Hello Kami");
    early->SetKey("unknown");
    Step();
    EXPECT_EQ(shown(early), "[未設定]");
    // An unknown key is logged as an error. The exchange empties the list, as the fixture's
    // destructor fails a test that leaves faults behind.
    EXPECT_THAT(std::exchange(faults, {}), testing::ElementsAre("There is no text \"unknown\""));
}

}  // namespace
