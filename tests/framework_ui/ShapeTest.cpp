#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Scrollbar.h"
#include "framework/ui/mesh/Lattice.h"
#include "framework/ui/widgets/AlphaMask.h"
#include "framework/ui/widgets/ColliderEx.h"
#include "framework/ui/widgets/Italic.h"
#include "framework/ui/widgets/PolygonalImage2D.h"
#include "framework/ui/widgets/ScreenAdjuster.h"
#include "tests/framework_ui/UiTest.h"

using namespace ZLKIT::GUI;
using Engine::Vector2;
using Engine::Vector3;

namespace {

using ShapeTest = UiTest;

TEST_F(ShapeTest, ItalicLeans) {
    using Adjust = Italic::Adjust;
    const struct {
        Adjust adjust;
        bool italicRight;
        float angle;
        Vector2 across, upwards;  // what becomes of (1, 0) and (0, 1)
    } cases[] = {
        {Adjust::Type1, true, 60, {1.4142f, 0}, {0.7071f, 1.2247f}},
        {Adjust::Type1, true, 90, {1, 0}, {0, 1}},
        {Adjust::Type2, false, 60, {1.4142f, 0}, {-0.7071f, 1.2247f}},
        {Adjust::Type3, true, 60, {1.2247f, 0.7071f}, {0, 1.4142f}},
        {Adjust::None, true, 60, {1.2247f, -0.7071f}, {1.2247f, 0.7071f}},
    };
    auto* italic = Make<Italic>(R"({ "components": { "Image": {}, "ZLKIT.GUI.Italic": {} } })");
    for (const auto& [adjust, italicRight, angle, across, upwards] : cases) {
        italic->adjust = adjust;
        italic->italicRight = italicRight;
        italic->targetAngle = angle;
        const auto slant = italic->GetTransformItalic();
        EXPECT_LT((slant.transform({1, 0}) - across).Length(), 1e-3f) << Engine::EnumName(adjust) << angle;
        EXPECT_LT((slant.transform({0, 1}) - upwards).Length(), 1e-3f) << Engine::EnumName(adjust) << angle;
    }
}

TEST_F(ShapeTest, TheLatticeBendsSmallCells) {
    auto* lattice = Make<Lattice>(R"({ "size": [120, 40], "components": { "Image": { "color": "#123456FF" },
        "ZLKIT.GUI.Lattice": { "upperLeft": [-20, 0] } } })");
    auto* image = lattice->GetComponent<Engine::Image>();
    const auto& vertices = image->Mesh().Vertices();
    ASSERT_EQ(vertices.size(), 12u) << "three cells";
    EXPECT_EQ(vertices[1].position, Vector3(-80, 20));
    EXPECT_EQ(vertices[0].position, Vector3(-60, -20));
    EXPECT_NEAR(vertices[2].position.x, -20 - 20 * 2 / 3.f, 1e-3f);
    EXPECT_NEAR(vertices[2].uv.x, 1 / 3.f, 1e-6f);
    for (const Engine::Vertex& vertex : vertices) EXPECT_EQ(vertex.color, Engine::Color32(0x12, 0x34, 0x56, 0xff));

    lattice->subdivideLength = 0;
    lattice->Refresh();
    EXPECT_EQ(image->Mesh().Vertices().size(), 4u);
    image->transform->SetSizeDelta({0, 40});
    lattice->Refresh();
    for (const Engine::Vertex& vertex : image->Mesh().Vertices()) EXPECT_TRUE(std::isfinite(vertex.position.x));
}

TEST_F(ShapeTest, APolygonIsSeenAndTouchedInsideOnly) {
    auto* image =
        Make<PolygonalImage2D>(R"({ "size": [100, 50], "components": { "ZLKIT.GUI.PolygonalImage2D": {} } })");
    const auto& vertices = image->Mesh().Vertices();
    ASSERT_EQ(vertices.size(), 4u);
    EXPECT_EQ(vertices[0].position, Vector3(-50, 25));
    EXPECT_EQ(vertices[0].uv, (Vector2{0, 1}));
    EXPECT_EQ(vertices[2].uv, (Vector2{1, 0}));
    EXPECT_THAT(image->Mesh().Indices(), testing::ElementsAre(0, 1, 2, 0, 2, 3));

    image->points = {{-50, -25}, {0, 25}, {50, -25}};
    image->MarkMesh();
    Step();
    const auto isHit = [&](Vector2 local) {
        return Engine::EventSystem::ObjectAt(PointOf(*image) + local * 1.125f) == image->gameObject;
    };
    EXPECT_TRUE(isHit({0, 0}));
    EXPECT_FALSE(isHit({-40, 10}));
    EXPECT_FALSE(isHit({40, 10}));
    image->dontDraw = true;
    image->MarkMesh();
    EXPECT_EQ(image->Mesh().VertexCount(), 0u);
    EXPECT_TRUE(isHit({0, 0}));
    image->points = {{0, 0}, {1, 1}};
    image->dontDraw = false;
    image->MarkMesh();
    EXPECT_EQ(image->Mesh().VertexCount(), 0u);
}

TEST_F(ShapeTest, TheScreenIsCovered) {
    using Mode = ScreenAdjuster::ScalingMode;
    const struct {
        Vector2 canvas;
        Mode mode;
        float scale;
    } cases[] = {
        {{640, 1136}, Mode::BothCase, 1},
        {{768, 1136}, Mode::BothCase, 1.2f},
        {{640, 1386}, Mode::BothCase, 1386 / 1136.f},
        {{768, 1136}, Mode::LongerWidthCase, 1.2f},
        {{768, 1136}, Mode::LongerHeightCase, 1},
        {{640, 1386}, Mode::LongerWidthCase, 1},
    };
    for (const auto& [size, mode, scale] : cases) {
        auto* adjuster =
            Make<ScreenAdjuster>(R"({ "scale": [2, 2, 3], "components": { "ZLKIT.GUI.ScreenAdjuster": {} } })");
        adjuster->scaleMode = mode;
        canvas->transform->SetSizeDelta(size);
        Step();
        EXPECT_EQ(adjuster->transform->LocalScale(), Vector3(2 * scale, 2 * scale, 3)) << size.x << " " << size.y;
    }
}

TEST_F(ShapeTest, OneMaskMaterialForAllOfAKind) {
    auto* mask = Make<AlphaMask>(
        R"({ "at": [100, 50], "size": [200, 100], "components": { "ZLKIT.GUI.AlphaMask": { "texture": "ui/star" } },
        "children": [ { "name": "a", "components": { "Image": {} } }, { "name": "b", "components": { "Image": {} } },
            { "name": "other", "components": { "Image": { "material": "Particles/Additive" } } } ] })");
    const auto materialOf = [&](const char* name) {
        return mask->transform->Find(name)->gameObject->GetComponent<Engine::Image>()->GetMaterial();
    };
    mask->transform->Find("a")->gameObject->AddComponent<AlphaMaskItem>();
    mask->transform->Find("b")->gameObject->AddComponent<AlphaMaskItem>();
    const auto unmaskable = Engine::Material::FromShader("Particles/Additive");
    mask->transform->Find("other")->gameObject->GetComponent<Engine::Image>()->SetMaterial(unmaskable);
    Step();
    ASSERT_TRUE(materialOf("a"));
    EXPECT_EQ(materialOf("a"), materialOf("b"));
    // The mask's lower left corner and its middle, by their places in the world.
    const Vector2 offset = materialOf("a")->GetTextureOffset("_AlphaTex"),
                  scale = materialOf("a")->GetTextureScale("_AlphaTex");
    EXPECT_NEAR(0 * scale.x + offset.x, 0, 1e-5f);
    EXPECT_NEAR(50 * scale.y + offset.y, 0.5f, 1e-5f);

    const auto masked = materialOf("a");
    mask->Apply(*mask->gameObject);
    EXPECT_EQ(materialOf("a"), masked);
    EXPECT_EQ(materialOf("other"), unmaskable);
    auto red = Engine::Material::FromShader("UI/Default");
    red->SetColor("_Color", {1, 0, 0, 1});
    const auto redMasked = mask->ReplaceShaderToAlphaMask(red);
    EXPECT_NE(redMasked, masked);
    EXPECT_EQ(redMasked->GetColor("_Color"), red->GetColor("_Color"));
}

TEST_F(ShapeTest, AColliderWidensTheTouchableArea) {
    auto* button = Make<Engine::Button>(R"({ "size": [40, 40], "components": { "Image": {}, "Button": {},
        "ZLKIT.GUI.ColliderEx": { "Scale": [2, 2], "Offset": [20, 0] } } })");
    int clicks = 0;
    button->onClick.Add([&clicks] { ++clicks; });
    const auto tap = [&](Vector2 local) {
        const Vector2 point = PointOf(*button) + local * 1.125f;
        Press(point);
        Release(point);
    };
    tap({55, 35});
    EXPECT_EQ(clicks, 1);
    tap({-25, 0});
    EXPECT_EQ(clicks, 1);

    auto* bar =
        Make<Engine::Scrollbar>(R"({ "at": [0, -200], "size": [200, 10], "components": { "Image": {}, "Scrollbar": {},
        "ZLKIT.GUI.ColliderExForScrollbar": { "Scale": [1, 8] } } })");
    Step();
    const Vector2 below = PointOf(*bar) + Vector2{100, -30};
    Press(below);
    Release(below);
    EXPECT_GT(bar->Value(), 0.5f);
}

}  // namespace
