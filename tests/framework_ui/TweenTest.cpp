/*
 * Tests the components that animate a property over time, and a few small helpers: a sprite
 * sequence, an enlarged touch area and controls that write numbers into materials. Each test
 * builds an object from JSON, advances the runtime by chosen time steps and compares the property
 * with the value due at that moment. Steps of a quarter second make the values exact, while waits
 * in ordinary frames serve where only a range or the final state matters.
 */
#include "engine/draw/MeshRenderer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/effects/SpriteControls.h"
#include "framework/ui/effects/Tweens.h"
#include "tests/framework_ui/UiTest.h"

using Engine::Vector2;
using Engine::Vector3;
using PlayType = GUITween::PlayType;

namespace {

using TweenTest = UiTest;

TEST_F(TweenTest, EachPlayTypeGoesItsWay) {
    const struct {
        const char* type;
        // The first step shows the start value and each further one adds a quarter. _Default stays
        // at 1 and _PingPong turns round there. _Loop never shows 1: it wraps to 0.001 and goes on
        // from that, hence 0.251.
        std::vector<float> alphas;  // frame after frame, four frames a run
    } cases[] = {
        {"_Default", {0, 0.25f, 0.5f, 0.75f, 1, 1, 1}},
        {"_PingPong", {0, 0.25f, 0.5f, 0.75f, 1, 0.75f, 0.5f, 0.25f, 0, 0.25f}},
        {"_Loop", {0, 0.25f, 0.5f, 0.75f, 0.001f, 0.251f}},
    };
    for (const auto& [type, alphas] : cases) {
        auto& image = *Make<Engine::Image>(
            R"({ "components": { "Image": { "color": "#80404040" }, "GUITweenAlpha": { "_To": 1, "_Duration": 1, "_playType": ")" +
            std::string(type) + "\" } } }");
        for (int round = 0; round < 2; ++round) {  // becoming active starts anew
            for (const float alpha : alphas) {
                Step(0.25f);
                EXPECT_NEAR(image.GetColor().a, alpha, 1e-4f) << type;
            }
            image.gameObject->SetActive(false);
            image.gameObject->SetActive(true);
            // The second round expects the same values as the first, so the trigger is set back by
            // hand.
            image.GetComponent<GUITweenAlpha>()->_ReverceTrigger = false;
        }
        // The tween owns only the alpha; red keeps the value from the template.
        EXPECT_NEAR(image.GetColor().r, 0x80 / 255.f, 1e-4f);
        image.gameObject->SetActive(false);
    }
}

TEST_F(TweenTest, AGroupFadesOnRequestAndReportsOnce) {
    auto& tween = *Make<GUITweenAlphaCanvasGroup>(
        R"({ "components": { "CanvasGroup": { "alpha": 0.5 }, "GUITweenAlphaCanvasGroup": { "_From": 0.5, "_To": 0.5 } } })");
    // A reference, so that each later check reads the current value.
    const float& alpha = tween.GetComponent<Engine::CanvasGroup>()->alpha;
    Step();
    int ends = 0;
    // Restart goes from the present alpha, 0.5, to the given one. Halfway through the 0.2 seconds
    // it is near 0.75, which the wide limits below allow for.
    tween.Restart(1, 0.2f, PlayType::_Default, [&] {
        ++ends;
        // Goes back; what it is given to call at its end is dropped.
        tween.Restart(0, 0.2f, PlayType::_Default, [&] { ends += 100; });
    });
    EXPECT_TRUE(tween.IsPlaying());
    Wait(0.1f);
    EXPECT_GT(alpha, 0.55f);
    EXPECT_LT(alpha, 0.95f);
    // Covers the remaining 0.1 seconds and the 0.2 of the way back. A count of 1 shows that the
    // inner callback, which would add 100, was not called.
    Wait(0.5f);
    EXPECT_EQ(ends, 1);
    EXPECT_EQ(alpha, 0);
    EXPECT_FALSE(tween.IsPlaying());

    tween.Restart(1, 0.2f, PlayType::_Default, [&] { ++ends; });
    Wait(0.1f);
    // Stop freezes the value where it is and doesn't count as an end, so the callback isn't
    // called, however long the wait.
    tween.Stop();
    const float stopped = alpha;
    Wait(0.5f);
    EXPECT_EQ(alpha, stopped);
    EXPECT_GT(alpha, 0);
    EXPECT_EQ(ends, 1);
    tween.Restart(0, 0, PlayType::_Default, [&] { ++ends; });
    Step();
    EXPECT_EQ(ends, 2) << "without a duration it is over at once";
}

TEST_F(TweenTest, EveryPropertyArrives) {
    // The common tail of the templates: it closes the tween, the components and the object, so
    // each string before it has to end inside the tween with a comma.
    const std::string run = R"("_playType": "_Default", "_Duration": 0.1 } } })";
    auto* text = Make<Engine::Text>(R"({ "components": { "Text": {}, "GUITweenColor": { "_To": "#FF000080", )" + run);
    auto* place = Make(R"({ "components": { "Image": {}, "GUITweenPosition": { "_To": [30, 40, 5], )" + run);
    auto* turned = Make(R"({ "components": { "Image": {}, "GUITweenRotation": { "_To": [0, 0, 90], )" + run);
    auto* scaled = Make(R"({ "components": { "Image": {}, "GUITweenScale": { "_To": [2, 3, 1], )" + run);
    auto* sized =
        Make(R"({ "components": { "Image": {}, "GUITweens.GUITweenRectTransform": { "_ToSize": [10, 20], )" + run);
    auto* mesh = Make<Engine::MeshRenderer>(R"({ "components": { "MeshRenderer": {
        "facets": [{ "points": [[0, 0], [0, 1], [1, 1]] }] }, "GUITweenMeshColor": { "_To": "#0000FF", )" +
                                            run);
    Wait(0.3f);
    // Compared as bytes, since 0x80 can't be met exactly as a float; it must come back as 128.
    EXPECT_EQ(Engine::Color32(text->GetColor()), Engine::Color32(255, 0, 0, 128));
    EXPECT_EQ(place->transform->AnchoredPosition(), (Vector2{30, 40}));
    EXPECT_NEAR(turned->transform->LocalAngles().z, 90, 0.01f);
    EXPECT_EQ(scaled->transform->LocalScale(), Vector3(2, 3, 1));
    EXPECT_EQ(sized->transform->SizeDelta(), (Vector2{10, 20}));
    EXPECT_EQ(mesh->Mesh().Vertices()[0].color, Engine::Color32(0, 0, 255, 255));
}

TEST_F(TweenTest, AnObjectMovesToAnother) {
    auto& tween =
        *Make<GUITweenTransform>(R"({ "at": [0, 0], "components": { "Image": {}, "GUITweenTransform": {} } })");
    Step();
    // Taken after a first frame and compared after a second, so the comparison concerns only what
    // the tween does without a target.
    const Vector3 start = tween.transform->Position();
    Step();
    EXPECT_EQ(tween.transform->Position(), start) << "nowhere to go";
    tween._target = Make(R"({ "at": [100, 0], "components": { "Image": {} } })");
    // The target was set after the tween had begun, so it is started again. Half a second then
    // covers half of the 100 units, and at the end the tween clears its play flag.
    tween.TweenPlay();
    Step(0.5f);
    EXPECT_NEAR(tween.transform->AnchoredPosition().x, 50, 0.1f);
    Step(0.5f);
    EXPECT_NEAR(tween.transform->AnchoredPosition().x, 100, 0.1f);
    EXPECT_FALSE(tween._play);
}

TEST_F(TweenTest, PicturesFollowEachOther) {
    auto& animation =
        *Make<GUISpritAnimation>(R"({ "components": { "GUISpritAnimation": { "ResetCountOnEnable": true } } })");
    Engine::Sprite picture;
    picture.texture = std::make_shared<Engine::Texture>(1, 1);
    // Each entry is a copy of its own with equal content. They differ only by pointer, and that is
    // how the lambda below finds the one on show.
    for (int i = 0; i < 4; ++i) animation._image.push_back(std::make_shared<Engine::Sprite>(picture));
    const auto shown = [&] {
        // The template names no Image, so the animation has to bring one along. A sprite that
        // isn't in the list would give 4.
        const auto& sprite = animation.GetComponent<Engine::Image>()->GetSprite();
        return std::find(animation._image.begin(), animation._image.end(), sprite) - animation._image.begin();
    };
    std::vector<ptrdiff_t> frames;
    for (int i = 0; i < 11; ++i) {
        Step(0.25f);
        frames.push_back(shown());
    }
    // A picture lasts two steps of a quarter second. The very first one lasts a step longer, but
    // when the sequence comes round again there is no such delay.
    EXPECT_THAT(frames, testing::ElementsAre(0, 0, 0, 1, 1, 2, 2, 3, 3, 0, 0)) << "half a second's wait, only once";
    Step(0.5f);
    EXPECT_EQ(shown(), 1);
    // Switching off and on starts from the first picture, as ResetCountOnEnable asks.
    animation.SetEnabled(false);
    animation.SetEnabled(true);
    Step(0.25f);
    EXPECT_EQ(shown(), 0);

    auto& still = *Make<GUISpritAnimation>(R"({ "components": { "GUISpritAnimation": { "LTime": 0 } } })");
    Step();
    EXPECT_FALSE(still.IsEnabled());
}

TEST_F(TweenTest, TheTouchedAreaGrows) {
    auto* button = Make(
        R"({ "size": [100, 50], "components": { "Button": {}, "UICollisionEx": { "area": [40, 20], "rotate": 370 } } })");
    Step();
    ASSERT_EQ(button->transform->ChildCount(), 1u);
    const Engine::Transform& cast = *button->transform->Child(0);
    EXPECT_EQ(cast.gameObject->name, "GraphicCast");
    // The area is added to the size once and not per side: 100 + 40 by 50 + 20. The turn of 370
    // degrees is the same as one of 10.
    EXPECT_EQ(cast.Size(), (Vector2{140, 70}));
    EXPECT_NEAR(cast.LocalAngles().z, 10, 0.01f);
    const Vector2 middle = Engine::EventSystem::ScreenPoint(*button);
    // The point is 20 units outside the button itself. Seen along the turned area's own axes it is
    // about 69 along and 12 across, within its half sizes of 70 and 35.
    EXPECT_EQ(Engine::EventSystem::ObjectAt(middle + Vector2{70, 0}), cast.gameObject);
}

TEST_F(TweenTest, MaterialsFollowTheirNumbers) {
    auto& image = *Make<Engine::Image>(
        R"({ "components": { "Image": {}, "GuiShCntrlRadialBlur": { "_BlurPow": 2, "_uvPos": [0.5, 0.25] } } })");
    auto& raw =
        *Make<Engine::RawImage>(R"({ "components": { "RawImage": {}, "GuiShCntrlEdgeLight": { "_Range": 3 } } })");
    // Two separate materials, so that each number can only come from the control on the same
    // object.
    const auto material = std::make_shared<Engine::Material>("UI/Default"),
               other = std::make_shared<Engine::Material>("UI/Default");
    image.SetMaterial(material);
    raw.SetMaterial(other);
    Step();
    EXPECT_EQ(material->GetFloat("_BlurPow"), 2);
    // The two numbers fill the first parts of a colour, and the rest is zero.
    EXPECT_EQ(material->GetColor("_uvPos"), (Engine::Color{0.5f, 0.25f, 0, 0}));
    EXPECT_EQ(other->GetFloat("_Range"), 3);
}

}  // namespace
