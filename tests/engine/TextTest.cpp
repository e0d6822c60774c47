#include <gmock/gmock.h>

#include <algorithm>

#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Text.h"

using namespace Engine;

namespace {

class TextTest : public testing::Test {
protected:
    void TearDown() override { Runtime::Instance().Shutdown(); }

    Text* MakeText(const std::string& text, Vector2 size = {400, 100}, int letterSize = 20) {
        if (!canvas_) canvas_ = SceneObject::Create("canvas")->AddComponent<Canvas>();
        SceneObject* object = SceneObject::Create("text", canvas_->transform);
        object->transform->SetSize(size);
        auto* made = object->AddComponent<Text>();
        TextStyle style;
        style.size = letterSize;
        style.anchor = TextStyle::Anchor::UpperLeft;
        made->SetStyle(style);
        made->SetText(text);
        return made;
    }
    template <class Change>
    static void Restyle(Text* text, const Change& change) {
        TextStyle style = text->Style();
        change(style);
        text->SetStyle(style);
    }
    // The rectangles of the letters: one a UTF-16 unit.
    static std::vector<Rect> Letters(Text* text) {
        std::vector<Rect> letters;
        const auto& corners = text->Mesh().Vertices();
        for (size_t i = 0; i + 3 < corners.size(); i += 4) {
            const Vector3 &upperLeft = corners[i].position, &lowerRight = corners[i + 2].position;
            letters.push_back({upperLeft.x, lowerRight.y, lowerRight.x - upperLeft.x, upperLeft.y - lowerRight.y});
        }
        return letters;
    }
    static std::string Shown(Text* text) {  // which letters are drawn
        std::string shown;
        for (const Rect& letter : Letters(text)) shown += letter.width > 0 ? 'x' : '.';
        return shown;
    }
    static int LineCount(Text* text) {
        return static_cast<int>(std::lround(text->PreferredHeight() / Font::Default()->LineHeight(text->Style().size)));
    }

    Ref<Canvas> canvas_;
};

TEST_F(TextTest, EachUtf16UnitHasAQuadAndMarkUpAnEmptyOne) {
    const std::pair<const char*, const char*> cases[] = {{"あ1", "xx"},
                                                         {"a b\nc", "x.x.x"},
                                                         {"𠮷a", "x.x"},  // a pair of units
                                                         {"<b>あ</b>", "...x...."},
                                                         {"<color=#ff0000>あ</color>い", "...............x........x"},
                                                         {"<color=red>あ</color>い", "...........x........x"},
                                                         {"<size=30>あ</size>", ".........x......."},
                                                         {"1<2>0", "xxxxx"},   // none of ours
                                                         {"あ</b>", "xxxxx"},  // closes what nobody opened
                                                         {"<color=reddish>", "xxxxxxxxxxxxxxx"},
                                                         {"", ""}};
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(MakeText(text)), shown) << text;
}

TEST_F(TextTest, MarkUpColoursAndAWholeTextFades) {
    Text* text = MakeText("<color=#ff000080>あ</color>い");
    text->SetColor({0, 0, 1, 0.5f});
    const auto& corners = text->Mesh().Vertices();
    EXPECT_EQ(corners[17 * 4].color, (Color32{255, 0, 0, 64}));
    EXPECT_EQ(corners.back().color, (Color32{0, 0, 255, 127}));
}

TEST_F(TextTest, LinesBreakAtAnyLetterButNotInsideLatinWords) {
    const float em = 20;
    Text* text = MakeText("あいうえおか", {em * 4, 100});
    std::vector<Rect> letters = Letters(text);
    EXPECT_GT(letters[3].y, letters[4].Top());
    EXPECT_LT(letters[4].x, letters[1].x);

    text->SetText("ab cdef");
    text->transform->SetSize({text->PreferredWidth("ab cde"), 100});
    letters = Letters(text);
    EXPECT_GT(letters[1].y, letters[3].Top());  // "cdef" goes down whole
    EXPECT_NEAR(letters[3].x, letters[0].x, 3);

    text->SetText("abcdefghij");
    EXPECT_EQ(LineCount(text), 2);  // a word longer than the line
    Restyle(text, [](TextStyle& style) { style.wraps = false; });
    EXPECT_EQ(LineCount(text), 1);
}

TEST_F(TextTest, NoLineBeginsWithAClosingMark) {
    const std::vector<Rect> letters = Letters(MakeText("あいう。え", {20 * 3, 100}));
    EXPECT_GT(letters[1].y, letters[2].Top());  // う goes down with its full stop
    EXPECT_NEAR(letters[2].x, letters[0].x, 3);

    const std::vector<Rect> marked = Letters(MakeText("あい「<b>う</b>」", {20 * 3, 100}));
    EXPECT_GT(marked[1].y, marked[2].Top()) << "an opening mark ends no line, whatever mark-up follows";
}

TEST_F(TextTest, PhrasesStayWholeWhereThatTakesNoMoreLines) {
    const float em = 20;
    const auto secondLine = [this](const char* words, float width) {
        const std::vector<Rect> letters = Letters(MakeText(words, {width, 100}));
        const auto lower = std::ranges::find_if(
            letters, [&](const Rect& letter) { return letter.width > 0 && letter.Top() < letters[0].y; });
        return lower - letters.begin();
    };
    EXPECT_EQ(secondLine("ことばの 森へ行く", em * 7), 5);
    EXPECT_EQ(secondLine("ついた。森が見える", em * 7), 4);
    EXPECT_EQ(secondLine("あ ことばの森へ行く", em * 7), 7) << "no line is nearly empty";
    EXPECT_EQ(secondLine("ことばの 森へ行く日は、", em * 6), 6) << "three lines would be one too many";
}

TEST_F(TextTest, ATextFitsTheSizeThatItAskedFor) {
    for (const char* words : {"ことばの森へ", "a b c  ", "<size=33>大</size>小", "一行目\n二行目はながい"}) {
        Text* text = MakeText(words);
        const float height = text->PreferredHeight(words, 10000);
        EXPECT_EQ(text->PreferredHeight(words, text->PreferredWidth(words)), height) << words;
    }
}

TEST_F(TextTest, AnchorsPlaceTheBlock) {
    Text* text = MakeText("口", {200, 100});
    const auto centreFor = [&](TextStyle::Anchor anchor) {
        Restyle(text, [anchor](TextStyle& style) { style.anchor = anchor; });
        return Letters(text)[0].Centre();
    };
    const Vector2 middle = centreFor(TextStyle::Anchor::MiddleCenter);
    EXPECT_NEAR(middle.x, 0, 1);
    EXPECT_NEAR(middle.y, 0, 1.5f);  // a Japanese letter stands in the middle of its line
    const Vector2 upperRight = centreFor(TextStyle::Anchor::UpperRight),
                  lowerLeft = centreFor(TextStyle::Anchor::LowerLeft);
    EXPECT_NEAR(upperRight.x, 90, 1);
    EXPECT_NEAR(upperRight.y, 50 - 13.5f, 1.5f);
    EXPECT_NEAR(lowerLeft.x, -90, 1);
    EXPECT_NEAR(lowerLeft.y, -50 + 13.5f, 1.5f);
}

TEST_F(TextTest, TooMuchTextIsShrunkOrCut) {
    Text* text = MakeText("あいうえおかきくけこ", {100, 30}, 40);
    Restyle(text, [](TextStyle& style) { style.fitsBest = true; });
    const int fitted = text->FittedSize();
    EXPECT_EQ(fitted, 12);  // eight letters in a line of 100, and the letters of two lines in 30
    text->transform->SetSize({100, 1000});
    EXPECT_EQ(text->FittedSize(), 40);
    text->transform->SetSize({380, 1000});
    EXPECT_EQ(text->FittedSize(), 38);  // rather than a last letter on a line of its own

    Restyle(text, [](TextStyle& style) {
        style.fitsBest = false;
        style.isCut = true;
        style.size = 20;
    });
    text->transform->SetSize({100, 40});
    EXPECT_EQ(Shown(text), "xxxxx.....");
    text->transform->SetSize({100, 5});
    EXPECT_EQ(Shown(text), "xxxxx.....");
}

// The letters on the screen must stay right whatever else is drawn into the atlas.
TEST_F(TextTest, LettersStayRightWhenTheAtlasOverflows) {
    Text* text = MakeText("折紙");
    const auto inkOf = [&] {
        Canvas::ForceUpdate();
        const TextureAsset atlas = text->MainTexture();
        std::vector<int> ink;
        const auto& corners = text->Mesh().Vertices();
        for (size_t i = 0; i < corners.size(); i += 4) {
            const int left = static_cast<int>(std::lround(corners[i].uv.x * atlas->Width()));
            const int right = static_cast<int>(std::lround(corners[i + 2].uv.x * atlas->Width()));
            const int top = static_cast<int>(std::lround((1 - corners[i].uv.y) * atlas->Height()));
            const int bottom = static_cast<int>(std::lround((1 - corners[i + 2].uv.y) * atlas->Height()));
            for (int y = top; y < bottom; ++y) {
                for (int x = left; x < right; ++x) ink.push_back(atlas->Pixels()[(y * atlas->Width() + x) * 4 + 3]);
            }
        }
        return ink;
    };
    const std::vector<int> ink = inkOf();
    ASSERT_GT(ink.size(), 100u);
    const uint32_t arrangement = Font::Arrangement();
    for (int page = 0; page < 12; ++page) {
        std::string letters;
        for (int letter = 0; letter < 250; ++letter) {
            const int code = 0x4e00 + page * 250 + letter;
            letters += {static_cast<char>(0xe0 | code >> 12), static_cast<char>(0x80 | (code >> 6 & 0x3f)),
                        static_cast<char>(0x80 | (code & 0x3f))};
        }
        Text* filler = MakeText(letters, {600, 1000}, 48);
        ASSERT_EQ(inkOf(), ink) << page;
        SceneObject::Destroy(filler->gameObject);
        Runtime::Instance().Step(0.1f);
    }
    EXPECT_GT(Font::Arrangement(), arrangement + 2);
}

}  // namespace
