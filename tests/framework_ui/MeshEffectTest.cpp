#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/ColorEffects.h"
#include "framework/ui/effects/GUILocalRandom.h"
#include "framework/ui/effects/GUITextUniqLayout.h"
#include "framework/ui/effects/GUIUniqListPool.h"
#include "framework/ui/effects/ImageMesh.h"
#include "framework/ui/effects/TextEffects.h"
#include "framework/ui/effects/VertexEffects.h"
#include "tests/framework_ui/UiTest.h"

using Engine::Color32;
using Engine::Graphic;
using Engine::Vector2;
using Engine::Vertex;

namespace {

using Stream = std::vector<Vertex>;

MATCHER_P2(IsAt, x, y, "") {
    *result_listener << arg.x << ", " << arg.y;
    return std::abs(arg.x - x) < 0.01f && std::abs(arg.y - y) < 0.01f;
}

class MeshEffectTest : public UiTest {
protected:
    // The corners of the graphic's quads, one after the other.
    static std::vector<Vector2> CornersOf(Graphic& graphic) {
        std::vector<Vector2> corners;
        for (const Vertex& vertex : graphic.Mesh().Vertices()) corners.push_back(vertex.position);
        return corners;
    }
    static Stream StreamOf(const Engine::Component& component) {
        Stream stream;
        component.gameObject->GetComponent<Graphic>()->Mesh().GetTriangleStream(stream);
        return stream;
    }
    // A square letter or picture of 20 by 20 around each of the places, all opaque.
    static Stream Letters(std::initializer_list<Vector2> places) {
        Stream stream;
        for (const Vector2 at : places) {
            for (const Vector2 corner : {Vector2{-10, 10}, {10, 10}, {10, -10}, {10, -10}, {-10, -10}, {-10, 10}}) {
                stream.push_back({at + corner, {}, {}, {}});
            }
        }
        return stream;
    }
    static Vector2 CentreOf(const Stream& stream, size_t letter) {
        return (stream[letter * 6].position + stream[letter * 6 + 3].position) / 2;
    }
};

TEST_F(MeshEffectTest, AStripOfTilesFollowsItsCurves) {
    const struct {
        const char* fields;
        std::vector<Vector2> corners;  // the lower right and the upper right one of each tile
    } cases[] = {
        {R"("_ResoLution": 3)", {{-50, -50}, {-50, 50}, {50, -50}, {50, 50}, {150, -50}, {150, 50}}},
        {R"("_ResoLution": 2, "_High": 100)", {{0, 0}, {0, 100}, {150, 50}, {150, 150}}},
        {R"("_ResoLution": 1, "_BX": 10)", {{160, -40}, {150, 50}}},
        {R"("_ResoLution": 0)", {}},
    };
    for (const auto& [fields, corners] : cases) {
        auto& image = *Make<Graphic>(R"({ "size": [300, 100], "components": { "GuiImageCurvedTile": { )" +
                                     std::string(fields) + " } } }");
        const auto made = CornersOf(image);
        ASSERT_EQ(made.size(), corners.size() * 2) << fields;
        for (size_t i = 0; i < corners.size(); ++i) {
            EXPECT_THAT(made[i / 2 * 4 + 1 + i % 2], IsAt(corners[i].x, corners[i].y)) << fields << i;
        }
    }
}

TEST_F(MeshEffectTest, AFlippedImageIsMadeOfCopies) {
    const struct {
        const char* mode;
        size_t quads;
        std::vector<Vector2> last;
    } cases[] = {
        {"0", 1, {{-100, -50}, {100, -50}, {100, 50}, {-100, 50}}},
        {"\"Symmetri\"", 2, {{100, -50}, {0, -50}, {0, 50}, {100, 50}}},
        {"\"MultipleSym\"", 4, {{-100, 0}, {0, 0}, {0, -50}, {-100, -50}}},
        {"\"MirrorRot\"", 2, {{0, 50}, {0, -50}, {100, -50}, {100, 50}}},
        {"\"MirrorMulti\"", 4, {{0, -50}, {0, 0}, {-100, 0}, {-100, -50}}},
    };
    for (const auto& [mode, quads, last] : cases) {
        auto& image = *Make<Graphic>(R"({ "size": [200, 100], "components": { "GuiImageFlip": { "_FlipMode": )" +
                                     std::string(mode) + " } } }");
        const auto corners = CornersOf(image);
        ASSERT_EQ(corners.size(), quads * 4) << mode;
        EXPECT_EQ(std::vector(corners.end() - 4, corners.end()), last) << mode;
        EXPECT_EQ(image.Mesh().Vertices()[corners.size() - 2].uv, (Vector2{1, 1}));
    }
}

TEST_F(MeshEffectTest, TheInverseSliceKeepsTheMiddle) {
    class Slice : public GuiImageInverseSlice {
    public:
        void Show(Vector2 size) {
            auto sprite = std::make_shared<Engine::Sprite>();
            sprite->texture = std::make_shared<Engine::Texture>(200, 200);
            sprite->rect = {0, 0, 100, 100};
            sprite->left = sprite->right = sprite->top = sprite->bottom = 10;
            _spr = sprite;
            transform->SetSize(size);
            MarkMesh();
        }
        void ResetSize() { _SetNativeSize = true; }
    };
    auto& image = *Engine::SceneObject::Create("slice", canvas->transform)->AddComponent<Slice>();
    image.Show({300, 200});
    auto corners = CornersOf(image);
    ASSERT_EQ(corners.size(), 36u);
    EXPECT_EQ(corners[0], (Vector2{-40, -40}));
    EXPECT_EQ(corners[4], (Vector2{-150, 40})) << "the upper left piece comes next";
    EXPECT_EQ(corners[6], (Vector2{-40, 100}));
    EXPECT_THAT(image.Mesh().Vertices()[6].uv, IsAt(0.05f, 0.5f));
    image.Show({60, 60});
    EXPECT_EQ(CornersOf(image).size(), 4u);
    EXPECT_EQ(CornersOf(image)[0], (Vector2{-30, -30}));
    image.Show({80, 200});
    EXPECT_EQ(CornersOf(image).size(), 12u) << "no room beside the middle";
    image.ResetSize();
    Step();
    EXPECT_EQ(image.transform->Size(), (Vector2{100, 100}));
}

TEST_F(MeshEffectTest, LettersFlyIn) {
    auto& effect = *Make<TextEffectMorphVert>(
        R"({ "components": { "Text": { "text": "おり" }, "TextEffectMorphVert": { "_autoMode": false } } })");
    Stream stream = Letters({{0, 0}, {30, 0}});
    effect.modify(stream);
    EXPECT_THAT(CentreOf(stream, 0), IsAt(0, 256));
    EXPECT_NEAR((stream[0].position - stream[1].position).Length(), 40, 0.01f) << "twice the size";
    EXPECT_EQ(stream[0].color.a, 0);

    effect._fade = 1;
    const Stream inPlace = Letters({{0, 0}, {30, 0}});
    stream = inPlace;
    effect.modify(stream);
    for (size_t i = 0; i < stream.size(); ++i) {
        EXPECT_THAT(stream[i].position, IsAt(inPlace[i].position.x, inPlace[i].position.y));
        EXPECT_EQ(stream[i].color.a, 255);
    }

    effect._fade = 0.3f;
    effect._posRandom = effect._angleRandom = effect._scaleRandom = true;
    Stream again = inPlace;
    stream = inPlace;
    effect.modify(stream);
    effect.modify(again);
    for (size_t i = 0; i < stream.size(); ++i) EXPECT_EQ(stream[i].position, again[i].position);
}

TEST_F(MeshEffectTest, AnAutomaticFlightRunsByItsPlayType) {
    const struct {
        const char* type;
        float duration, seconds, fade;
    } cases[] = {{"_Default", 1, 1.5f, 1.5f}, {"_Loop", 1, 1.5f, 0.5f}, {"_Loop", 0, 1, 0}};
    for (const auto& [type, duration, seconds, fade] : cases) {
        auto& effect = *Make<TextEffectMorphVert>(R"({ "components": { "Text": {}, "TextEffectMorphVert": {
            "_playType": ")" + std::string(type) + R"(", "_Duration": )" +
                                                  std::to_string(duration) + " } } }");
        Wait(seconds);
        EXPECT_NEAR(effect._fade, fade, 0.05f) << type;
    }
}

TEST_F(MeshEffectTest, CopiesLieBelowTheGraphic) {
    const Stream letter = Letters({{0, 0}});
    Stream outlined = letter;
    Make<Outline8>(R"({ "components": { "Text": {}, "Outline8": { "effectDistance": [3, 2] } } })")
        ->ModifyVertices(outlined);
    ASSERT_EQ(outlined.size(), 42u);
    const Vector2 offsets[] = {{3, 2}, {3, -2}, {-3, 2}, {-3, -2}, {3, 0}, {-3, 0}, {0, 0}};
    for (size_t i = 0; i < 7; ++i) EXPECT_EQ(CentreOf(outlined, i), offsets[i]);
    EXPECT_EQ(outlined[0].color, Color32(0, 0, 0, 127));
    EXPECT_EQ(outlined[36].color, Color32());

    auto& blur = *Make<GuiSimpleBlur>(R"({ "components": { "Image": {}, "GuiSimpleBlur": {
        "effectDistance": [10, 0], "effectColor": [1, 1, 1, 0.2], "usesGraphicAlpha": false } } })");
    Stream blurred = letter;
    blur.ModifyVertices(blurred);
    ASSERT_EQ(blurred.size(), 42u);
    const float places[] = {-2, -4, -6, 2, 4, 6, 0};
    const int alphas[] = {153, 76, 51, 153, 76, 51, 63};
    for (size_t i = 0; i < 7; ++i) {
        EXPECT_THAT(CentreOf(blurred, i), IsAt(places[i], 0));
        EXPECT_NEAR(blurred[i * 6].color.a, alphas[i], 1);
    }
    blur._BlurResolution = 0;
    blurred = letter;
    blur.ModifyVertices(blurred);
    EXPECT_EQ(blurred.size(), 6u);
    EXPECT_EQ(blurred[0].color.a, 255);

    auto& shadow = *Make<GuiSoftShadow>(R"({ "components": { "Image": {}, "GuiSoftShadow": {
        "_OutLineResolution": 4, "_BlurResolution": 3, "effectDistance": [0, 0], "effectColor": [0, 0, 0, 1] } } })");
    Stream shadowed = letter;
    shadow.ModifyVertices(shadowed);
    ASSERT_EQ(shadowed.size(), 9 * 6u);
    EXPECT_THAT(CentreOf(shadowed, 0), IsAt(0, 3));
    EXPECT_THAT(CentreOf(shadowed, 1), IsAt(0, 6));
    EXPECT_THAT(CentreOf(shadowed, 2), IsAt(3, 0));
    EXPECT_NEAR(shadowed[0].color.a, 153, 1);
    EXPECT_NEAR(shadowed[6].color.a, 85, 1);
}

TEST_F(MeshEffectTest, LettersFollowCurvesAndGrowAsTheyFade) {
    auto& curve = *Make<GuiTextCurve>(
        R"({ "components": { "Text": { "text": "おりこ" }, "GuiTextCurve": { "_High": 40, "_Width": 10 } } })");
    Stream stream = Letters({{0, 0}, {20, 0}, {40, 0}});
    curve.CurveTarget(stream);
    EXPECT_THAT(CentreOf(stream, 0), IsAt(0, 0));
    EXPECT_THAT(CentreOf(stream, 1), IsAt(25, 20));
    EXPECT_THAT(CentreOf(stream, 2), IsAt(50, 40));
    curve.GetComponent<Engine::Text>()->SetText("お");
    stream = Letters({{5, 0}});
    curve.CurveTarget(stream);
    EXPECT_THAT(CentreOf(stream, 0), IsAt(5, 0)) << "one letter has no step";

    auto& fade = *Make<GUITextFadeAnimation>(R"({ "components": { "Text": {}, "GUITextFadeAnimation": {} } })");
    stream = Letters({{0, 0}, {50, 0}});
    for (size_t i = 0; i < 6; ++i) stream[i].color.a = 0;
    fade.ModifyVertices(stream);
    EXPECT_THAT(stream[0].position, IsAt(-20, 20));
    EXPECT_THAT(stream[6].position, IsAt(40, 10));
}

TEST_F(MeshEffectTest, LettersGlideToTheLayoutOfTheNewLength) {
    using GUIDesHelper::GUITextUniqLayout;
    auto& layout = *Make<GUITextUniqLayout>(R"({ "size": [400, 60], "components": {
        "Text": { "text": "おり", "style": { "anchor": "MiddleLeft" } },
        "GUIDesHelper.GUITextUniqLayout": { "_AddTextFade": true, "_TextValue": [
            { "_TextOffset": [{ "_pos": [0, 5] }] },
            { "_TextOffset": [{ "_pos": [0, 10] }, {}] },
            { "_TextOffset": [{ "_pos": [0, 40] }, {}, {}] } ] } } })");
    auto& text = *layout.GetComponent<Engine::Text>();
    const float line = [&] {
        auto& plain = *Make<Engine::Text>(
            R"({ "size": [400, 60], "components": { "Text": { "text": "おり", "style": { "anchor": "MiddleLeft" } } } })");
        return CentreOf(StreamOf(plain), 0).y;
    }();
    Wait(0.2f);
    EXPECT_NEAR(CentreOf(StreamOf(layout), 0).y - line, 10, 0.01f);

    text.SetText("おりこ");
    Wait(0.5f);
    EXPECT_NEAR(layout.cc, 0.5f, 0.1f);
    EXPECT_NEAR(CentreOf(StreamOf(layout), 0).y - line, 10 + 30 * layout.cc, 0.01f);
    EXPECT_LT(StreamOf(layout)[12].color.a, 160) << "the new letter fades in";
    Wait(0.7f);
    EXPECT_NEAR(layout.cc, 1, 0.01f);
    EXPECT_FALSE(text.IsMeshStale()) << "at rest";

    text.SetText("おりことば");
    Wait(0.1f);
    EXPECT_NEAR(CentreOf(StreamOf(layout), 0).y, line, 0.01f) << "no layout for this length";
}

TEST_F(MeshEffectTest, CornersArePulled) {
    const char* fields = R"({ "VertPosLB": [-5, -7] })";
    const auto make = [&](const std::string& effect, const std::string& graphic) -> CornerEffect& {
        return *Make<CornerEffect>(R"({ "size": [40, 40], "components": { ")" + graphic + R"(": {}, ")" + effect +
                                   "\": " + fields + " } }");
    };
    for (const std::string effect : {"GuiVertexMove", "GuiVertexReposition"}) {
        CornerEffect& image = make(effect, "Image");
        const Stream pulled = StreamOf(image);
        ASSERT_EQ(pulled.size(), 6u);
        EXPECT_THAT(pulled[0].position, IsAt(-25, -27)) << effect;
        EXPECT_THAT(pulled[5].position, IsAt(-25, -27)) << effect;
        EXPECT_THAT(pulled[1].position, IsAt(-20, 20)) << effect;
        image._reset = true;
        Step();
        EXPECT_THAT(StreamOf(image)[0].position, IsAt(-20, -20)) << effect;

        Stream letters = Letters({{0, 0}, {100, 0}});
        make(effect, "Text").VertexMove(letters);
        EXPECT_THAT(letters[4].position, IsAt(-15, -17)) << effect;
        EXPECT_THAT(letters[10].position, IsAt(85, -17)) << effect;
        EXPECT_THAT(letters[9].position, IsAt(110, -10)) << effect;
    }
}

TEST_F(MeshEffectTest, ColoursGoAlongTheGraphic) {
    using UiEffect::GradientColor;
    auto& gradient = *Make<GradientColor>(
        R"({ "size": [40, 40], "pivot": [0, 0], "components": { "Image": {}, "UiEffect.GradientColor": {} } })");
    Stream stream = StreamOf(gradient);
    EXPECT_EQ(stream[1].color, Color32(255, 0, 0, 255)) << "upper left: white by red";
    EXPECT_EQ(stream[2].color, Color32(0, 0, 255, 255));
    EXPECT_EQ(stream[0].color, Color32(0, 0, 0, 255));
    gradient.area = GradientColor::Area::Solo;
    stream = Letters({{0, 0}, {100, 50}});
    gradient.ModifyVertices(stream);
    for (const size_t letter : {0, 6}) {
        EXPECT_EQ(stream[letter].color, Color32(255, 0, 0, 255));
        EXPECT_EQ(stream[letter + 1].color, Color32(0, 0, 255, 255));
        EXPECT_EQ(stream[letter + 4].color, Color32(0, 0, 0, 255));
    }
    gradient.SetEnabled(false);
    EXPECT_EQ(StreamOf(gradient)[0].color, Color32());

    auto& fade =
        *Make<UiEffect::FadeAlpha>(R"({ "size": [40, 40], "components": { "Image": {}, "UiEffect.FadeAlpha": {} } })");
    EXPECT_EQ(StreamOf(fade)[0].color.a, 255);
    EXPECT_EQ(StreamOf(fade)[2].color.a, 0) << "gone at the right edge";
    fade.direction = UiEffect::FadeAlpha::DIRECTION::Vertical;
    fade.Refresh();
    EXPECT_EQ(StreamOf(fade)[2].color.a, 255);
    fade.transform->SetSize({0, 0});
    EXPECT_EQ(StreamOf(fade).size(), 6u) << "nothing to divide by";
}

TEST_F(MeshEffectTest, ChanceAndListsAreUsedAgain) {
    GUILocalRandom none(0), some(1);
    EXPECT_EQ(none.Range(3.f, 9.f), 3);
    EXPECT_EQ(none.Range(3, 9), 3);
    EXPECT_EQ(some.Range(0, 1000000), 270369);
    EXPECT_EQ(some.Range(5, 5), 5);

    using Pool = GUIUniqListPool<int>;
    std::vector<int>& list = Pool::Get();
    list.push_back(1);
    Pool::Release(list);
    Pool::Release(list);
    EXPECT_THAT(faults,
                testing::ElementsAre("Internal error. Trying to destroy object that is already released to pool."));
    faults.clear();
    std::vector<int>&first = Pool::Get(), &second = Pool::Get();
    EXPECT_EQ(&first, &list);
    EXPECT_NE(&second, &list);
    EXPECT_TRUE(first.empty());
}

}  // namespace
