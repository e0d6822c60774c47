#include <gmock/gmock.h>

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Painter.h"
#include "engine/frame/Runtime.h"
#include "engine/frame/Screen.h"
#include "engine/ui/Image.h"

using namespace Engine;

namespace {

const Color kRed{1, 0, 0, 1}, kGreen{0, 1, 0, 1}, kBlue{0, 0, 1, 1}, kWhite{1, 1, 1, 1}, kBlack{0, 0, 0, 1};

// Colours as they come back from a picture, a step of rounding allowed.
MATCHER_P(IsColor, expected, "") {
    const Color32 e(expected);
    const auto near = [](int a, int b) { return std::abs(a - b) <= 2; };
    *result_listener << int(arg.r) << ' ' << int(arg.g) << ' ' << int(arg.b) << ' ' << int(arg.a);
    return near(arg.r, e.r) && near(arg.g, e.g) && near(arg.b, e.b) && near(arg.a, e.a);
}

Color32 PixelOf(const Texture& picture, int x, int y) {
    const uint8_t* pixel = picture.Pixels() + (static_cast<size_t>(picture.Height() - 1 - y) * picture.Width() + x) * 4;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}

class DrawTest : public testing::Test {
protected:
    void TearDown() override {
        Runtime::Instance().Shutdown();
        Screen::SetSize(720, 1280);
    }

    Canvas* MakeCanvas(int order = 0) {
        auto* canvas = SceneObject::Create("canvas")->AddComponent<Canvas>();
        canvas->sortingOrder = order;
        return canvas;
    }
    template <class T = Image>
    T* MakeGraphic(const Component* parent, Rect around, Color color) {
        SceneObject* object = SceneObject::Create("graphic", parent->transform);
        object->transform->SetSize(around.Size());
        object->transform->SetAnchoredPosition({around.x, around.y});
        T* graphic = object->AddComponent<T>();
        graphic->SetColor(color);
        return graphic;
    }
    // A square of 2 by 2 units, facing the viewer.
    MeshRenderer* MakeSquare(Vector3 at, Color color) {
        auto* square = SceneObject::Create("square")->AddComponent<MeshRenderer>();
        square->SetFacets({{color, {{-1, -1}, {-1, 1}, {1, 1}, {1, -1}}, {}}});
        square->transform->SetPosition(at);
        return square;
    }
    Camera* MakeCamera(Vector3 at) {
        auto* camera = SceneObject::Create("camera")->AddComponent<Camera>();
        camera->transform->SetPosition(at);
        return camera;
    }
    // The screen's colour at a point of the canvas.
    Color32 At(float x, float y) {
        const TextureAsset picture = Screen::TakePicture();
        return PixelOf(*picture, static_cast<int>(360 + x * 1.125f), static_cast<int>(640 + y * 1.125f));
    }
};

TEST_F(DrawTest, LayerThenOrderThenTreeDecideWhatIsOnTop) {
    struct Case {
        const char *firstLayer, *secondLayer;
        int firstOrder, secondOrder;
        Color top;
    };
    const Case cases[] = {{"Default", "Default", 0, 0, kGreen},
                          {"Default", "Default", 1, 0, kRed},
                          {"FgUI", "Default", 0, 900, kRed},
                          {"Sky", "BgObj", 5, 0, kGreen},
                          {"no such layer", "FgEff", 0, 0, kGreen}};
    for (const Case& c : cases) {
        Canvas *first = MakeCanvas(c.firstOrder), *second = MakeCanvas(c.secondOrder);
        first->sortingLayer = c.firstLayer;
        second->sortingLayer = c.secondLayer;
        MakeGraphic(first, {0, 0, 100, 100}, kRed);
        MakeGraphic(second, {0, 0, 100, 100}, kGreen);
        EXPECT_THAT(At(0, 0), IsColor(c.top)) << c.firstLayer << c.firstOrder << ' ' << c.secondLayer << c.secondOrder;
        Runtime::Instance().Shutdown();
    }
}

TEST_F(DrawTest, MasksClipByTheirCommonPartAndGroupsFadeAllBelow) {
    Canvas* canvas = MakeCanvas();
    MakeGraphic(canvas, {0, 0, 600, 600}, kWhite);
    auto* outer = MakeGraphic<Graphic>(canvas, {0, 0, 200, 200}, {0, 0, 0, 0})->gameObject->AddComponent<RectMask>();
    auto* inner = MakeGraphic<Graphic>(outer, {100, 0, 200, 100}, {0, 0, 0, 0})->gameObject->AddComponent<RectMask>();
    outer->gameObject->AddComponent<CanvasGroup>()->alpha = 0.5f;
    inner->gameObject->AddComponent<CanvasGroup>()->alpha = 0.5f;
    MakeGraphic(inner, {0, 0, 600, 600}, kBlack);
    EXPECT_THAT(At(50, 0), IsColor(Color{0.75f, 0.75f, 0.75f, 1}));
    EXPECT_THAT(At(-50, 0), IsColor(kWhite));  // outside the inner mask
    EXPECT_THAT(At(150, 0), IsColor(kWhite));  // outside the outer one
    EXPECT_THAT(At(50, 70), IsColor(kWhite));
    inner->SetEnabled(false);
    EXPECT_THAT(At(50, 70), IsColor(Color{0.75f, 0.75f, 0.75f, 1}));
}

TEST_F(DrawTest, FartherMeshesLieBehindNearerOnesOfTheSameOrder) {
    MakeCamera({0, 0, -5});
    MeshRenderer* nearer = MakeSquare({0, 0, 0}, kRed);
    MakeSquare({0, 0, 3}, kGreen);
    EXPECT_THAT(At(0, 0), IsColor(kRed));
    nearer->sortingOrder = -1;
    EXPECT_THAT(At(0, 0), IsColor(kGreen));
}

TEST_F(DrawTest, AGroupKeepsItsPartsTogetherInTheOrder) {
    MakeCamera({0, 0, -5});
    auto* group = SceneObject::Create("figure")->AddComponent<SortingGroup>();
    MeshRenderer* part = MakeSquare({0, 0, 0}, kRed);
    part->sortingOrder = 100;
    part->transform->SetParent(group->transform);
    MakeSquare({0, 0, 3}, kGreen)->sortingOrder = 1;
    EXPECT_THAT(At(0, 0), IsColor(kGreen));
    group->sortingOrder = 2;
    EXPECT_THAT(At(0, 0), IsColor(kRed));
}

TEST_F(DrawTest, AMeshThatReachesBehindTheViewerIsCutThere) {
    MakeCamera({0, 1, 0});
    auto* ground = SceneObject::Create("ground")->AddComponent<MeshRenderer>();
    ground->SetFacets({{kGreen, {{-50, 0, -50}, {-50, 0, 50}, {50, 0, 50}, {50, 0, -50}}, {}}});
    EXPECT_THAT(At(0, -300), IsColor(kGreen));
    EXPECT_THAT(At(0, 300), IsColor(kBlack));
}

TEST_F(DrawTest, PointsOfTheWorldAndOfTheScreenBelongTogether) {
    Camera* camera = MakeCamera({3, 2, -10});
    for (const bool isFlat : {true, false}) {
        camera->isOrthographic = isFlat;
        camera->transform->SetLocalAngles({});
        const Vector3 ahead = camera->WorldToScreen({3, 2, 5});
        EXPECT_NEAR(ahead.x, 360, 0.01f);
        EXPECT_NEAR(ahead.y, 640, 0.01f);
        EXPECT_NEAR(ahead.z, 15, 0.01f);
        EXPECT_GT(camera->WorldToScreen({4, 3, 5}).x, 360);
        EXPECT_GT(camera->WorldToScreen({4, 3, 5}).y, 640);
        camera->transform->SetLocalAngles({10, 20, 30});
        const Vector3 there{1, 4, 7}, back = camera->ScreenToWorld(camera->WorldToScreen(there));
        EXPECT_NEAR((back - there).Length(), 0, 1e-3f);
    }
}

TEST_F(DrawTest, ACameraLooksAtItsPartOfTheScreenAndTheWorldGoesOnAroundIt) {
    Camera* camera = MakeCamera({0, 0, -5});
    camera->isOrthographic = true;
    camera->orthographicSize = 2;
    camera->viewport = {0, 0.5f, 1, 0.5f};
    MakeSquare({0, 0, 0}, kRed)->transform->SetLocalScale({100, 100, 1});
    EXPECT_THAT(At(0, 10), IsColor(kRed));
    EXPECT_THAT(At(0, -10), IsColor(kRed));
    // The upper half of 1280 pixels shows 4 units.
    EXPECT_NEAR(camera->WorldToScreen({1, 1, 0}).x, 360 + 160, 0.01f);
    EXPECT_NEAR(camera->WorldToScreen({1, 1, 0}).y, 960 + 160, 0.01f);
}

TEST_F(DrawTest, ATargetKeepsItsColoursWhereItIsTransparent) {
    Camera* camera = MakeCamera({0, 0, -5});
    camera->isOrthographic = true;
    camera->orthographicSize = 2;
    camera->background = {0, 0, 0, 0};
    camera->target = Texture::MakeTarget(64, 64);
    camera->cullingMask = 1u << 3;
    MeshRenderer* square = MakeSquare({0, 0, 0}, {1, 0, 0, 0.5f});
    square->gameObject->layer = 3;
    MakeSquare({0, 0, -1}, kBlue);  // on another layer
    camera->Render();
    const TextureAsset copy = camera->target->Copy();
    EXPECT_THAT(PixelOf(*copy, 32, 32), IsColor(Color{1, 0, 0, 0.5f}));
    EXPECT_THAT(PixelOf(*copy, 2, 2), IsColor(Color{0, 0, 0, 0}));

    Canvas* canvas = MakeCanvas();
    MakeGraphic(canvas, {0, 0, 200, 200}, kWhite);
    MakeGraphic<RawImage>(canvas, {0, 0, 100, 100}, kWhite)->SetTexture(camera->target);
    EXPECT_THAT(At(0, 0), IsColor(Color{1, 0.5f, 0.5f, 1}));
    EXPECT_THAT(At(-45, -45), IsColor(kWhite));
}

TEST_F(DrawTest, ACanvasFillsThePictureOfItsCameraAndOfNoOther) {
    MakeCamera({500, 0, 0})->depth = 5;
    Camera* camera = MakeCamera({7, 8, 9});
    camera->transform->SetLocalAngles({20, 30, 0});
    Canvas* canvas = MakeCanvas();
    canvas->camera = camera;
    MakeGraphic(canvas, {0, 0, 640, 1136}, kGreen);
    for (const float x : {-318.f, 318.f}) {
        for (const float y : {-566.f, 566.f}) EXPECT_THAT(At(x, y), IsColor(kGreen)) << x << ' ' << y;
    }
    camera->SetEnabled(false);
    EXPECT_THAT(At(0, 0), IsColor(kBlack));
}

TEST_F(DrawTest, ATextureRepeatsBeyondItsEdges) {
    auto stripes = std::make_shared<Texture>(64, 64);  // the left half red, the right half green
    for (int i = 0; i < 64 * 64; ++i)
        std::copy_n(i % 64 < 32 ? "\xff\x00\x00\xff" : "\x00\xff\x00\xff", 4, stripes->Edit() + i * 4);
    auto* image = MakeGraphic<RawImage>(MakeCanvas(), {0, 0, 400, 100}, kWhite);
    image->SetTexture(stripes);
    image->SetUvRect({-0.5f, 0, 2, 1});  // green, red, green, red
    EXPECT_THAT(At(-150, 0), IsColor(kGreen));
    EXPECT_THAT(At(-50, 0), IsColor(kRed));
    EXPECT_THAT(At(50, 0), IsColor(kGreen));
    EXPECT_THAT(At(150, 0), IsColor(kRed));
}

TEST_F(DrawTest, AMaskPictureCutsByItsAlpha) {
    auto mask = std::make_shared<Texture>(2, 1);
    std::copy_n("\x00\x00\x00\xff\x00\x00\x00\x00", 8, mask->Edit());
    const MaterialAsset material = Material::FromShader("Hidden/UI/Default");
    material->SetTexture("_AlphaTex", mask);
    material->SetTextureScale("_AlphaTex", {1 / 200.f, 1 / 200.f});  // over the 200 units around the middle
    material->SetTextureOffset("_AlphaTex", {0.5f, 0.5f});
    Canvas* canvas = MakeCanvas();
    MakeGraphic(canvas, {0, 0, 400, 100}, kRed)->SetMaterial(material);
    EXPECT_THAT(At(-50, 0), IsColor(kRed));
    EXPECT_THAT(At(50, 0), IsColor(kBlack));
    EXPECT_THAT(At(-150, 0), IsColor(kBlack));
    for (const float x : {-50.f, 50.f}) MakeGraphic(canvas, {x, 0, 40, 40}, kGreen)->SetMaterial(material);
    EXPECT_THAT(At(-50, 0), IsColor(kGreen)) << "nothing of it is cut";
    EXPECT_THAT(At(50, 0), IsColor(kBlack)) << "all of it is cut";
}

TEST_F(DrawTest, MaterialsTintAndMixWithWhatLiesBelow) {
    struct Case {
        const char* shader;
        Color color, expected;
    };
    const Color below{0.5f, 0.5f, 0.5f, 1};
    const Case cases[] = {{"Sprites/Default", {1, 0, 0, 0.5f}, {0.75f, 0.25f, 0.25f, 1}},
                          {"Particles/Additive", {0.25f, 0, 0, 1}, {0.75f, 0.5f, 0.5f, 1}},
                          {"Particles/Multiply", {0, 1, 1, 0.5f}, {0.25f, 0.5f, 0.5f, 1}}};
    Canvas* canvas = MakeCanvas();
    MakeGraphic(canvas, {0, 0, 200, 200}, below);
    Image* image = MakeGraphic(canvas, {0, 0, 100, 100}, kWhite);
    for (const Case& c : cases) {
        const MaterialAsset material = Material::FromShader(c.shader);
        material->SetColor("_Color", c.color);
        image->SetMaterial(material);
        EXPECT_THAT(At(0, 0), IsColor(c.expected)) << c.shader;
    }
    EXPECT_EQ(Material::FromShader("no such shader"), nullptr);
}

class Negative : public Component, public CameraEffect {
public:
    bool ChangesPicture() const override { return true; }
    void ChangePicture(const TextureAsset& picture, const TextureAsset& result) override {
        Material onlyRed("Sprites/Default");
        onlyRed.SetColor("_Color", kRed);
        Painter::Instance().DrawPicture(*picture, *result, &onlyRed);
    }
    void OnBeforeDraw(Camera& camera) override { camera.orthographicSize = 1; }
    void OnAfterDraw(Camera& camera) override { camera.orthographicSize = 1000; }
};

TEST_F(DrawTest, AnEffectChangesTheCameraAndItsFinishedPicture) {
    Camera* camera = MakeCamera({0, 0, -5});
    camera->isOrthographic = true;
    MakeSquare({0, 0, 0}, kWhite);
    camera->gameObject->AddComponent<Negative>();
    EXPECT_THAT(At(0, 300), IsColor(kRed));
    EXPECT_EQ(camera->orthographicSize, 1000);
}

TEST_F(DrawTest, DamagedPicturesAreRefused) {
    Texture picture(3, 2);
    for (int i = 0; i < 24; ++i) picture.Edit()[i] = static_cast<uint8_t>(i * 10 + 5);
    const std::string png = picture.ToPng();
    const TextureAsset read = Texture::FromPng(png);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->Width(), 3);
    EXPECT_TRUE(std::equal(picture.Pixels(), picture.Pixels() + 24, read->Pixels()));
    EXPECT_FALSE(Texture::FromPng(png.substr(0, png.size() / 2)));
    EXPECT_FALSE(Texture::FromPng("no picture"));
    EXPECT_FALSE(Texture::FromPng(""));
}

}  // namespace
