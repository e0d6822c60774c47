/*
 * Runs the visual effect components on small scenes built from JSON and compares what they leave
 * behind: particles, transforms, cameras, materials, meshes, sorting layers and pixels. A test
 * makes its objects, sets what JSON doesn't give, such as pointers and shared materials, and then
 * steps a frame or calls the effect directly. The order matters: several components need one frame
 * to find their targets and another to act on them. Many checks come in pairs, one for what must
 * change and one for what must stay as it was.
 */
#include "engine/object/ClassRegistry.h"
#include "engine/ui/Image.h"
#include "framework/ui/effects/CameraOffset.h"
#include "framework/ui/effects/CameraPictures.h"
#include "framework/ui/effects/FigureColors.h"
#include "framework/ui/effects/MaterialChanger.h"
#include "framework/ui/effects/ParticleModifiers.h"
#include "framework/ui/effects/SortingControls.h"
#include "framework/ui/effects/StageControls.h"
#include "framework/ui/effects/UseSpriteToMeshUV.h"
#include "tests/framework_ui/UiTest.h"

using namespace ZLKIT::Art::Particle;
using Engine::Color;
using Engine::Color32;
using Engine::Material;
using Engine::ParticleSystem;
using Engine::SceneObject;
using Engine::Vector2;
using Engine::Vector3;

namespace {

MATCHER_P3(IsAt, x, y, z, "") {
    *result_listener << arg.x << ", " << arg.y << ", " << arg.z;
    // The length of the whole difference is measured, so the errors of the three axes together
    // must stay under 0.01. The argument needs a z, which is why two-part values are wrapped in
    // Vector3 by the callers.
    return (Vector3(arg) - Vector3(x, y, z)).Length() < 0.01f;
}

// Particle tests go through three calls: MakeModifier builds a silent system, Put fills it, and
// Take reads it back after a step. Put and Take reach the system through the modifier's own
// object, so both components must sit on the same one.
class ArtEffectTest : public UiTest {
protected:
    // A modifier on a system of its own, whose particles stand where the test puts them.
    template <class T>
    T& MakeModifier(const std::string& fields = "") {
        // The JSON names components with dots, so the C++ name is converted first. Emission is off
        // and the start speed is 0, which leaves the particles from Put as the only ones in the
        // system.
        const std::string name = Engine::ClassRegistry::DottedName("ZLKIT::Art::Particle::" + T::Fields().Name());
        return *Make<T>(R"({ "position": [0, 0, 0], "components": { "ParticleSystem": {
            "main": { "maxParticles": 10, "simulationSpace": "World", "startSpeed": 0 }, "emission": { "isEnabled": false } }, ")" +
                        name + "\": {" + fields + "} } }");
    }
    static void Put(const Modifier& modifier, std::vector<Engine::Particle> particles) {
        // A remaining life of 100 seconds keeps the particles from dying during the few frames of
        // a test.
        for (auto& particle : particles) particle.startLifetime = particle.remainingLifetime = 100;
        modifier.GetComponent<ParticleSystem>()->SetParticles(particles, particles.size());
    }
    static std::vector<Engine::Particle> Take(const Modifier& modifier) {
        // The buffer has room for the 10 particles that maxParticles allows, and is then cut to
        // the number really copied.
        std::vector<Engine::Particle> particles(10);
        particles.resize(modifier.GetComponent<ParticleSystem>()->GetParticles(particles));
        return particles;
    }
};

// Five modifiers are prepared first and share a single step, each on its own system. Places are
// measured from the modifier's transform where it matters, so the checks don't depend on where
// Make puts the object.
TEST_F(ArtEffectTest, ParticlesAreSteered) {
    auto& aim = MakeModifier<AimToVelocity>();
    Put(aim, {{{}, {3, 0, 0}}, {{}, {0, 2, 2}}});
    auto& bounce = MakeModifier<BounceInSphere>(R"("bounceRadius": 2)");
    const Vector3 middle = bounce.transform->Position();
    Put(bounce, {{middle + Vector3{5, 0, 0}, {1, 0, 0}}, {middle + Vector3{0, 5, 0}, {}}});
    auto& magnet = MakeModifier<MagnetToTarget>(R"("magnetPowerScale": 300, "maxSpeedScale": 4)");
    Put(magnet, {{{10, 0, 0}, {}}});
    auto& tween = MakeModifier<TweenToTarget>();
    Put(tween, {{{10, 0, 0}, {}}});
    auto& tornado = MakeModifier<Tornado>(R"("rotateVector": [0, 0, 1], "velocityScale": 2700)");
    const Vector3 eye = tornado.transform->Position();
    Put(tornado, {{eye + Vector3{1, 0, 0}, {}}});
    Step();

    for (const auto& particle : Take(aim)) {
        // The particle's rotation is applied to the forward axis, which must then point along the
        // velocity: (0, 2, 2) asks for about (0, 0.71, 0.71).
        const Vector3 ahead = Engine::Quaternion::FromDegrees(particle.rotation) * Vector3{0, 0, 1};
        const Vector3 way = particle.velocity.Normalised();
        EXPECT_THAT(ahead, IsAt(way.x, way.y, way.z));
    }
    // A particle outside the radius of 2 is set back onto the sphere in its own direction, from 5
    // to 2, and its outward velocity is turned round. The second one has no velocity and is still
    // set back.
    EXPECT_THAT(Take(bounce)[0].position - middle, IsAt(2, 0, 0));
    EXPECT_THAT(Take(bounce)[0].velocity, IsAt(-1, 0, 0));
    EXPECT_THAT(Take(bounce)[1].position - middle, IsAt(0, 2, 0));
    EXPECT_THAT(Take(magnet)[0].velocity, IsAt(-4, 0, 0)) << "no faster than allowed";
    EXPECT_EQ(Take(tween)[0].position, tween.transform->Position());
    EXPECT_THAT(Take(tornado)[0].position - eye, IsAt(0, 1, 0)) << "a quarter turn";
}

// Modifiers that choose places by themselves. PlaceToGrid is checked with set seeds and its random
// option off, while for the sphere only the distance of 3 is checked, not the direction.
TEST_F(ArtEffectTest, ParticlesAreGivenPlaces) {
    auto& grid = MakeModifier<PlaceToGrid>(R"("random": false)");
    Put(grid, {{}, {}, {}});
    auto particles = Take(grid);
    // The seed decides the cell. The largest unsigned value is included because it is -1 when read
    // as a signed number, and it must still land inside the grid.
    for (uint32_t i = 0; i < 3; ++i) particles[i].randomSeed = std::array<uint32_t, 3>{0, 21, uint32_t(-1)}[i];
    Put(grid, particles);
    auto& sphere = MakeModifier<PlaceToSphere>(R"("radius": 3)");
    Put(sphere, {{}, {}});
    auto& warp = MakeModifier<WarpToSide>(R"("frequency": -1, "twistAngleMax": 0)");
    Put(warp, {{}});
    auto& still = MakeModifier<WarpToSide>(R"("frequency": 1)");
    Put(still, {{}});
    Step();
    EXPECT_THAT(Take(grid)[0].position, IsAt(-1, -1, 0));
    // Rows lie 0.1 apart and the second one is moved by 0.05 to the right: x is -0.9 + 0.05 =
    // -0.85 here and -1 + 0.05 for the next particle.
    EXPECT_THAT(Take(grid)[1].position, IsAt(-0.85f, -0.9f, 0)) << "odd rows are shifted";
    EXPECT_THAT(Take(grid)[2].position, IsAt(-1 + 0.05f, -0.9f, 0));
    for (const auto& particle : Take(sphere)) EXPECT_NEAR(particle.position.Length(), 3, 0.001f);
    // A frequency of -1 makes the particle jump in both frames, to the side and back again, while
    // with 1 it stays where it is. The twist angle is 0 so that the jump goes straight along x.
    EXPECT_THAT(Take(warp)[0].position, IsAt(1, 0, 0));
    EXPECT_THAT(Take(still)[0].position, IsAt(0, 0, 0));
    Step();
    EXPECT_THAT(Take(warp)[0].position, IsAt(0, 0, 0)) << "to and fro";
}

TEST_F(ArtEffectTest, ObjectsFollowParticles) {
    auto& transfer = MakeModifier<TransferTransformToOtherObject>(R"("transferScale": true)");
    // Three followers for two particles: the one without a particle must be switched off, not left
    // standing at an old place.
    for (int i = 0; i < 3; ++i) transfer.transforms.push_back(SceneObject::Create("follower")->transform);
    Put(transfer, {{{1, 2, 3}, {}}, {{4, 5, 6}, {}}});
    Step();
    EXPECT_THAT(transfer.transforms[1]->Position(), IsAt(4, 5, 6));
    EXPECT_TRUE(transfer.transforms[1]->gameObject->IsActive());
    EXPECT_FALSE(transfer.transforms[2]->gameObject->IsActive());
}

TEST_F(ArtEffectTest, EffectsAreScaledWithAllTheyHave) {
    auto* parent = Make(
        R"({ "position": [1, 0, 0], "components": { "ParticleSystem": { "main": { "startSize": 2, "scalingMode": "Shape" } } },
        "children": [{ "name": "child", "position": [2, 0, 0], "components": { "ParticleSystem": { "main": { "startSize": 2 } } } }] })");
    // Scaling by 3 turns the parent's size 2 into 6. The child has no scaling mode of its own in
    // the JSON, so its size stays 2, but its local place goes from 2 to 6.
    Utility::ScaleParticle(*parent->transform, 3, true);
    EXPECT_EQ(parent->GetComponent<ParticleSystem>()->main.startSize.constant, 6);
    const SceneObject& child = *parent->transform->Child(0)->gameObject;
    EXPECT_EQ(child.GetComponent<ParticleSystem>()->main.startSize.constant, 2) << "grows with its parents anyway";
    EXPECT_EQ(child.transform->LocalPosition().x, 6);
}

// The offset is meant for a 16:9 picture and the target here is 4:3. Without keepDataApperance the
// x part grows by (16/9) / (4/3), from 0.3 to 0.4, and y stays. With it x stays and y shrinks by
// the same ratio, from 0.4 to 0.3.
TEST_F(ArtEffectTest, TheCameraKeepsTheWholePicture) {
    using ZLKIT::Art::Camera::CameraOffset;
    auto* camera = SceneObject::Create("camera")->AddComponent<Engine::Camera>();
    camera->target = Engine::Texture::MakeTarget(400, 300);
    auto* effect = camera->gameObject->AddComponent<CameraOffset>();
    effect->offset = {0.3f, 0.4f};
    effect->OnBeforeDraw(*camera);
    EXPECT_THAT(Vector3(camera->shift), IsAt(0.4f, 0.4f, 0));
    effect->OnAfterDraw(*camera);
    effect->keepDataApperance = true;
    effect->OnBeforeDraw(*camera);
    EXPECT_THAT(Vector3(camera->shift), IsAt(0.3f, 0.3f, 0));
    const auto halfAngle = [](float degrees) { return std::tan(degrees * Engine::kDegreesToRadians / 2); };
    // The camera is widened until it shows as much to the sides as a 16:9 picture does at 60
    // degrees, which takes about 75 degrees. OnAfterDraw must follow each OnBeforeDraw, as it puts
    // the 60 back.
    EXPECT_NEAR(halfAngle(camera->fieldOfView) * 4 / 3, halfAngle(60) * 16 / 9, 1e-4f);
    effect->OnAfterDraw(*camera);
    EXPECT_EQ(camera->fieldOfView, 60);
}

TEST_F(ArtEffectTest, MaterialsAreChangedAndChangedBack) {
    using namespace ZLKIT::Art::GUI;
    // The object starts inactive so that the material pairs and the masked image's material are in
    // place before the changer is first enabled.
    auto* object = Make(
        R"({ "active": false, "components": { "Image": {}, "ZLKIT.Art.GUI.MaterialChanger": { "color": "#FF0000" } },
        "children": [{ "name": "left", "components": { "Image": {}, "ZLKIT.Art.GUI.DisabledChangeMaterial": {} } },
                     { "name": "masked", "components": { "Image": {} } }] })");
    auto& changer = *object->GetComponent<MaterialChanger>();
    const auto glowing = std::make_shared<Material>("Particles/Additive");
    // The null on the left stands for graphics without a material. The image with the
    // Hidden/UI/Default material gets the same replacement.
    changer.materials = {{nullptr, glowing}};
    auto& masked = *object->transform->Find("masked")->gameObject->GetComponent<Engine::Image>();
    masked.SetMaterial(std::make_shared<Material>("Hidden/UI/Default"));
    object->SetActive(true);
    const auto& image = *object->GetComponent<Engine::Image>();
    ASSERT_TRUE(image.GetMaterial());
    EXPECT_NE(image.GetMaterial(), glowing) << "shared materials stay as they are";
    EXPECT_EQ(image.GetMaterial()->GetColor("_Color"), (Color{1, 0, 0, 1}));
    // Both images share one tinted copy, while the child with DisabledChangeMaterial is passed
    // over.
    EXPECT_EQ(masked.GetMaterial(), image.GetMaterial());
    EXPECT_FALSE(object->transform->Find("left")->gameObject->GetComponent<Engine::Image>()->GetMaterial());
    changer.SetEnabled(false);
    EXPECT_FALSE(image.GetMaterial());
}

TEST_F(ArtEffectTest, AStretchedGraphicCoversTheScreen) {
    auto& image = *Make<Engine::Image>(
        R"({ "at": [50, 60], "size": [10, 10], "components": { "Image": {}, "ZLKIT.Art.GUI.Stretch": {} } })");
    const auto& vertices = image.Mesh().Vertices();
    // The corners are relative to the image: a screen of 640 x 1136 reaches from -320 to 320 and
    // from -568 to 568, and taking away the image's place of (50, 60) gives these numbers.
    EXPECT_THAT(vertices[0].position, IsAt(-370, -628, 0));
    EXPECT_THAT(vertices[2].position, IsAt(270, 508, 0));
}

TEST_F(ArtEffectTest, AMeshShowsItsSprite) {
    auto sprite = std::make_shared<Engine::Sprite>();
    sprite->texture = std::make_shared<Engine::Texture>(100, 100);
    sprite->rect = {50, 0, 50, 20};
    Engine::MeshBuffer mesh;
    mesh.AddVertex({{}, {}, {0, 0}, {}});
    mesh.AddVertex({{}, {}, {1, 1}, {}});
    const auto mapped = ZLKIT::Art::GUI::UseSpriteToMeshUV::CreateMesh(mesh, *sprite);
    // Corners of the mesh are mapped into the sprite's part of the texture: u = 1 becomes (50 +
    // 50) / 100 = 1 and v = 1 becomes 20 / 100 = 0.2.
    EXPECT_THAT(Vector3(mapped.Vertices()[0].uv), IsAt(0.5f, 0, 0));
    EXPECT_THAT(Vector3(mapped.Vertices()[1].uv), IsAt(1, 0.2f, 0));
}

// The same number means different layers in different classes: 12 is "Menu" for the mesh control
// and unknown to the trail control, which reports it and leaves the renderer on "Default".
TEST_F(ArtEffectTest, EachSortingControlCountsItsOwnLayers) {
    auto& mesh = *Make<Engine::Renderer>(
        R"({ "components": { "MeshRenderer": {}, "MeshOderInLayerCntrl": { "_oiln": 12, "_SortLayerValue": 3 } } })");
    auto& trail = *Make<Engine::Renderer>(R"({ "components": { "Trail": {}, "TrailOderInLayerCntrl": {} } })");
    trail.GetComponent<TrailOderInLayerCntrl>()->SetLayer(12);
    auto& sparks = *Make<ParSys_SortingLayerCntrl>(
        R"({ "components": { "ParticleSystem": {}, "ParSys_SortingLayerCntrl": { "_oilnF": 7 } } })");
    sparks._ParSysRendFront = {sparks.GetComponent<ParticleSystem>()};
    Step();
    EXPECT_EQ(mesh.sortingLayer, "Menu");
    EXPECT_EQ(mesh.sortingOrder, 3);
    EXPECT_EQ(trail.sortingLayer, "Default");
    EXPECT_THAT(faults, testing::ElementsAre(testing::HasSubstr("No sorting layer has the number 12")));
    faults.clear();
    EXPECT_EQ(sparks._ParSysRendFront[0]->sortingLayer, "FgUI");
}

TEST_F(ArtEffectTest, OnlyTheStageIsTinted) {
    auto& stage = *Make<StageColorCntrl>(R"({ "components": { "StageColorCntrl": { "isColorUpdate": true } },
        "children": [{ "name": "ground", "components": { "MeshRenderer": {} } }, { "name": "figure", "components": { "MeshRenderer": {} } }] })");
    // Both objects get a material below the same stage, and they differ in their shaders. The tint
    // is written into the ground's material itself, not into a copy.
    const auto ground = std::make_shared<Material>("Ivra/Stage/Default"),
               figure = std::make_shared<Material>("UI/Default");
    stage.transform->Child(0)->gameObject->GetComponent<Engine::Renderer>()->material = ground;
    stage.transform->Child(1)->gameObject->GetComponent<Engine::Renderer>()->material = figure;
    Step();
    // Switching the stage off and on again must not lose the materials found in the first frame.
    stage.gameObject->SetActive(false);
    stage.gameObject->SetActive(true);
    stage.matColor = {0.5f, 0.5f, 0.5f, 1};
    Step();
    EXPECT_EQ(ground->GetColor("_Color"), stage.matColor);
    EXPECT_EQ(figure->GetColor("_Color"), Color());
}

TEST_F(ArtEffectTest, TheCameraPictureIsGradedAndDrawnOut) {
    using Quality = PostEffectColorGrading::ImageEffectQuality;
    // The limits belong to the better quality: 1024 is still High and 2048 is still Middle.
    EXPECT_EQ(PostEffectColorGrading::QualityFor(1024), Quality::High);
    EXPECT_EQ(PostEffectColorGrading::QualityFor(2048), Quality::Middle);
    EXPECT_EQ(PostEffectColorGrading::QualityFor(2049), Quality::Low);

    // A white picture with a black left half.
    auto picture = std::make_shared<Engine::Texture>(6, 6);
    for (int i = 0; i < 36; ++i) {
        uint8_t* pixel = picture->Edit() + i * 4;
        pixel[0] = pixel[1] = pixel[2] = i % 6 < 3 ? 0 : 255;
        pixel[3] = 255;
    }
    const auto result = Engine::Texture::MakeTarget(6, 6);
    // Reads the red byte in row 3 of the 6 x 6 result, with four bytes to a pixel. Copy is called
    // anew each time, so it shows the latest drawing.
    const auto redAt = [&](int x) { return static_cast<int>(result->Copy()->Pixels()[(3 * 6 + x) * 4]); };
    auto* camera = SceneObject::Create("target")->AddComponent<Engine::Camera>();
    auto& grading = *camera->gameObject->AddComponent<PostEffectColorGrading>();
    // Without a material the effect reports that it changes nothing.
    EXPECT_FALSE(grading.ChangesPicture());
    grading._material = std::make_shared<Material>("UI/Default");
    grading._material->SetColor("_Color", {0.5f, 1, 1, 1});
    grading.AutoResize = false;
    for (const auto& [quality, red] : {std::pair{Quality::High, 127}, {Quality::Lowest, 127}}) {
        grading._QualityType = quality;
        grading.ChangePicture(picture, result);
        // White times a red of 0.5 gives about 127, and black stays 0. Columns 5 and 0 are the
        // farthest from the edge in the middle, where a smaller working picture would blur the
        // halves together.
        EXPECT_NEAR(redAt(5), red, 3) << "a picture this small is halved once";
        EXPECT_NEAR(redAt(0), 0, 3);
    }

    auto* control = SceneObject::Create("radial")->AddComponent<CamEffectRadialCntrl>();
    // SetUp puts the CamEffectRadial on the camera, so it has to come before the component is
    // fetched. The control hands its values on in a step, but being disabled takes effect at once.
    control->SetUp(camera);
    auto& radial = *camera->GetComponent<CamEffectRadial>();
    Step();
    EXPECT_FALSE(radial.ChangesPicture());
    control->_Width = 1;
    control->_BlurPower = 4;
    Step();
    ASSERT_TRUE(radial.ChangesPicture());
    radial.ChangePicture(picture, result);
    EXPECT_NEAR(redAt(5), 255, 3);
    EXPECT_NEAR(redAt(0), 0, 3);
    control->SetEnabled(false);
    EXPECT_FALSE(radial.ChangesPicture());
    // With a shader that can't be found the effect stays off, even when it is given the width 1
    // and power 4 that turned it on before.
    radial._shader = "no such shader";
    radial.SetUp();
    radial.materiSetter(1, 4, 0, {}, 0);
    EXPECT_FALSE(radial.ChangesPicture()) << "the picture is shown as it is";
}

TEST_F(ArtEffectTest, ACanvasGetsItsCamera) {
    auto* camera = SceneObject::Create("view")->AddComponent<Engine::Camera>();
    camera->depth = 2;
    auto* object = Make(R"({ "components": { "Canvas": {}, "GUICanvasCameraSetting": {
        "CameraName": "view", "CameraInstance": true, "DepthAddition": 5 } } })");
    // The canvas gets a camera of its own, with the depth 2 + 5 = 7. The copy belongs to the
    // canvas's object and must be gone two frames after that is destroyed.
    Engine::Camera* copy = object->GetComponent<Engine::Canvas>()->camera;
    ASSERT_TRUE(copy);
    EXPECT_NE(copy, camera);
    EXPECT_EQ(copy->gameObject->name, "view_Dupulicate");
    EXPECT_EQ(copy->depth, 7);
    SceneObject::Destroy(object);
    Step();
    Step();
    EXPECT_FALSE(SceneObject::Find("view_Dupulicate"));

    auto* grading = SceneObject::Create("grading")->AddComponent<PostEffectColorGradingAddTargetCamera>();
    grading->CameraName = "view";
    grading->mat = std::make_shared<Material>("UI/Default");
    Step();
    EXPECT_TRUE(camera->GetComponent<PostEffectColorGrading>());
    // Switching the helper off takes the effect from the camera again, while the camera itself
    // stays.
    grading->gameObject->SetActive(false);
    Step();
    EXPECT_FALSE(camera->GetComponent<PostEffectColorGrading>());
}

TEST_F(ArtEffectTest, FiguresAreColoured) {
    const std::string facets = R"("facets": [{ "points": [[0, 0], [0, 1], [1, 1]] }])";
    auto* figure = Make(R"({ "position": [0, 0, 0], "components": {
        "A2D_SpriteMeshColor": { "_AddColor": [0.05, 0, 0, 1] }, "A2D_VertexColor": { "SelectSpriteMeshInstance": false } },
        "children": [
            { "name": "sprite", "position": [0, 0, 0], "components": { "SpriteMesh": { )" +
                        facets + R"( } } },
            { "name": "skin", "position": [0, 0, 0], "components": { "SkinnedMesh": { )" +
                        facets + R"( } } },
            { "name": "bone", "position": [0, 0, 0], "components": { "SpriteBone": { "color": [1, 1, 1, 0.5] } } } ] })");
    auto& sprite = *figure->GetComponentInChildren<SpriteMesh>();
    auto& skin = *figure->transform->Find("skin")->gameObject->GetComponent<SkinnedMesh>();
    Step();
    EXPECT_EQ(sprite.color, Color()) << "the first frame only looks for them";
    Step();
    // An added red of 0.05 raises the sprite's red to 1.5, so the colour isn't cut off at 1. Alpha
    // is compared in place of blue.
    EXPECT_THAT((Vector3{sprite.color.r, sprite.color.g, sprite.color.a}), IsAt(1.5f, 1, 1));

    figure->GetComponent<A2D_VertexColor>()->col = {0, 1, 0, 1};
    Step();
    // SelectSpriteMeshInstance is false, so the green goes to the corners of the skinned mesh and
    // the sprite mesh keeps its own.
    EXPECT_EQ(skin.Mesh().Vertices()[0].color, Color32(0, 255, 0, 255));
    EXPECT_EQ(sprite.Mesh().Vertices()[0].color, Color32());

    // Corners follow the joints that hold them, in alpha and place.
    auto* bone = figure->GetComponentInChildren<SpriteBone>();
    skin.bones = {bone};
    // One pair of joint numbers for each corner. Only joint 0 exists, so the 7 is out of range on
    // purpose.
    skin.holds = {{0, 0}, {0, 0}, {0, 7}};
    auto& follow = *figure->AddComponent<A2D_SyncroBoneColorToVert>();
    follow.skin = {&skin};
    Step();
    // The joint's alpha of 0.5 counts once for each of the two holds: 0.5 * 0.5 * 255 = 63.75, cut
    // to 63.
    EXPECT_EQ(skin.Mesh().Vertices()[0].color.a, 63);
    EXPECT_EQ(skin.Mesh().Vertices()[2].color.a, 255) << "held by a joint that isn't there";
    Engine::MeshBuffer drawn;
    skin.BuildMesh(drawn, {});
    // The place is copied because the next BuildMesh fills the same buffer anew.
    const Vector3 before = drawn.Vertices()[1].position;
    bone->transform->SetPosition(bone->transform->Position() + Vector3{0, 10, 0});
    skin.BuildMesh(drawn, {});
    EXPECT_THAT(drawn.Vertices()[1].position - before, IsAt(0, 10, 0));
}

TEST_F(ArtEffectTest, TheEdgeLightIsACopyOfItsSource) {
    auto* figure = Make(R"({ "components": { "SpriteMesh": {}, "A2D_FadeAlphaEdgeLight": { "_Range": 3 } } })");
    auto& light = *figure->GetComponent<A2D_FadeAlphaEdgeLight>();
    const auto& mesh = *figure->GetComponent<SpriteMesh>();
    light._MatSource = std::make_shared<Material>("Ivra/A2D/EdgeLightCutout");
    Step();
    Step();
    ASSERT_TRUE(mesh.material);
    EXPECT_NE(mesh.material, light._MatSource);
    // The range of 3 goes into the figure's copy, so the source, which other figures may share,
    // keeps its 0.
    EXPECT_EQ(mesh.material->GetFloat("_Range"), 3);
    EXPECT_EQ(light._MatSource->GetFloat("_Range"), 0);
}

}  // namespace
