/*
 * Checks the small helpers around engine objects, strings, collections and text files. The object
 * tests share a little scene tree that is built anew for every test and goes with the runtime's
 * shutdown, while the file tests write into a temporary folder of their own. Much of the weight
 * lies on edge input: indexes out of range, unknown names, numbers that don't fit, null entries
 * and missing folders are answered with a default or false.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <memory>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "framework/core/util/AnimationExtensions.h"
#include "framework/core/util/CameraExtensions.h"
#include "framework/core/util/CollectionExtensions.h"
#include "framework/core/util/GameObjectExtensions.h"
#include "framework/core/util/StringExtensions.h"
#include "framework/core/util/TextUtil.h"
#include "framework/core/util/TransformExtensions.h"

using namespace ZLKIT::Common;
using Engine::SceneObject;
using testing::ElementsAre;
using testing::IsEmpty;
using Objects = GameObjectExtensions;
namespace fs = std::filesystem;

namespace {

class Mark : public Engine::Component {};

class ExtensionsTest : public testing::Test {
protected:
    void TearDown() override { Engine::Runtime::Instance().Shutdown(); }

    // The tree is Canvas with the children Panel and Footer, and Button below Panel. Members are
    // initialized in the order of their declaration, so a parent has to stand before its children.
    SceneObject* canvas = SceneObject::Create("Canvas");
    SceneObject* panel = SceneObject::Create("Panel", canvas->transform);
    SceneObject* button = SceneObject::Create("Button", panel->transform);
    SceneObject* footer = SceneObject::Create("Footer", canvas->transform);
};

TEST_F(ExtensionsTest, WalksTheTree) {
    EXPECT_EQ(Objects::GetHierarchyPath(*button), "Canvas/Panel/Button");
    EXPECT_EQ(Objects::GetRootObject(*button), canvas);
    EXPECT_EQ(Objects::GetParent(*canvas), nullptr);
    // The flag chooses between direct children and all descendants, parents before their children.
    // The object itself is left out here, but GetChildListRecursively puts it first.
    EXPECT_THAT(Objects::GetNamesInChildren(*canvas, false), ElementsAre("Panel", "Footer"));
    EXPECT_THAT(Objects::GetNamesInChildren(*canvas, true), ElementsAre("Panel", "Button", "Footer"));
    EXPECT_THAT(Objects::GetChildListRecursively(*canvas), ElementsAre(canvas, panel, button, footer));
    EXPECT_EQ(Objects::GetChildGameObject(*canvas, 1), footer);
    // The canvas has the children 0 and 1, so -1 and 2 lie just outside on either side and give
    // null.
    EXPECT_EQ(Objects::GetChildGameObject(*canvas, -1), nullptr);
    EXPECT_EQ(Objects::GetChildGameObject(*canvas, 2), nullptr);

    Objects::SetLayerRecrusively(*panel, 5);
    EXPECT_EQ(button->layer, 5);
    EXPECT_EQ(footer->layer, 0);
}

TEST_F(ExtensionsTest, FindsComponentsUpwards) {
    auto* lower = button->AddComponent<Mark>();
    auto* upper = canvas->AddComponent<Mark>();
    // The button has a Mark already, so that one is returned and no second one is added.
    EXPECT_EQ(Objects::AddComponentOnce<Mark>(*button), lower);
    EXPECT_EQ(Objects::GetComponentInParent<Mark>(*button, false), lower);
    button->SetActive(false);
    // The search begins at the object itself. With false it passes over an object that is switched
    // off and goes on upwards; with true it takes it.
    EXPECT_EQ(Objects::GetComponentInParent<Mark>(*button, false), upper);
    EXPECT_EQ(Objects::GetComponentInParent<Mark>(*button, true), lower);
    // Only the object's own switch counts, not those above it.
    button->SetActive(true);
    panel->SetActive(false);
    EXPECT_EQ(Objects::GetComponentInParent<Mark>(*button, false), lower);
}

TEST_F(ExtensionsTest, MovesOneAxisAtATime) {
    TransformExtensions::SetPosition(*panel->transform, 10, 20, 30);
    TransformExtensions::SetLocalPosition(*button->transform, 1, 2, 3);
    // Sets the world position: the panel lies at x 10, so 100 becomes the local 90, and y and z
    // stay as they were.
    TransformExtensions::SetPositionX(*button->transform, 100);
    EXPECT_EQ(button->transform->LocalPosition(), Engine::Vector3(90, 2, 3));
    // The cast gives the null a type, so that it is taken as a SceneObject. Leaving the parent
    // keeps the place in the world: 10 + 90, 20 + 2 and 30 + 3 become the new local position.
    Objects::SetParent(*button, static_cast<SceneObject*>(nullptr));
    EXPECT_EQ(button->transform->LocalPosition(), Engine::Vector3(100, 22, 33));
    TransformExtensions::SetLocalTransform(*footer->transform, *button->transform);
    EXPECT_EQ(footer->transform->LocalPosition(), Engine::Vector3(100, 22, 33));
    Objects::ResetLocalTransform(*button);
    EXPECT_EQ(button->transform->LocalPosition(), Engine::Vector3());
}

TEST_F(ExtensionsTest, CamerasSeeLayersByName) {
    auto* camera = canvas->AddComponent<Engine::Camera>();
    // An unknown layer changes no bit of the mask, and asking for it gives false even though all
    // 32 bits are set.
    CameraExtensions::SetCullingMask(*camera, "no such layer", false);
    EXPECT_FALSE(CameraExtensions::IsCullingMaskEnable(*camera, "no such layer"));
    EXPECT_EQ(camera->cullingMask, 0xffffffffu);
    CameraExtensions::SetCullingMask(*camera, "UI", false);
    EXPECT_FALSE(CameraExtensions::IsCullingMaskEnable(*camera, "UI"));
    EXPECT_TRUE(CameraExtensions::IsCullingMaskEnable(*camera, "Default"));
}

TEST_F(ExtensionsTest, TellsWhichClipPlays) {
    auto* animation = canvas->AddComponent<Engine::Animation>();
    for (const char* name : {"open", "idle", "close"}) animation->AddClip(name, {});
    EXPECT_THAT(AnimationExtensions::GetClipNameList(*animation), ElementsAre("open", "idle", "close"));
    EXPECT_TRUE(AnimationExtensions::HasClip(*animation, "idle"));
    EXPECT_FALSE(AnimationExtensions::HasClip(*animation, "Idle"));
    EXPECT_EQ(AnimationExtensions::GetPlayingName(*animation), "");
    // "open" has the greatest weight but is disabled, so it doesn't count. "idle" and "close" tie
    // at 0.5, and the clip added first wins.
    const auto set = [&](const char* name, bool isEnabled, float weight) {
        animation->State(name)->isEnabled = isEnabled;
        animation->State(name)->weight = weight;
    };
    set("open", false, 1);
    set("idle", true, 0.5f);
    set("close", true, 0.5f);
    EXPECT_EQ(AnimationExtensions::GetPlayingName(*animation), "idle");
}

TEST(StringExtensionsTest, ReadsNumbersOrGivesTheDefault) {
    // Spaces around the number and a single sign are fine. Anything else that isn't wholly an int
    // gives the default 7, and so does 2147483648, which is one above the greatest 32-bit int.
    for (const auto& [text, number] : {std::pair{"12a", 7},
                                       {" -3 ", -3},
                                       {"+4", 4},
                                       {"", 7},
                                       {"2147483648", 7},
                                       {"+-4", 7},
                                       {"1 2", 7},
                                       {"1.0", 7}}) {
        EXPECT_EQ(StringExtensions::ToInt(text, 7), number) << text;
    }
    // The decimal sign is a point whatever the locale may be. 1e99 is too large for a float, and
    // "nan" isn't taken as a number, so both give the default.
    for (const auto& [text, number] : {std::pair{"1.5", 1.5f}, {" 1e2 ", 100}, {"1,5", 7}, {"1e99", 7}, {"nan", 7}}) {
        EXPECT_EQ(StringExtensions::ToFloat(text, 7), number) << text;
    }
}

TEST(StringExtensionsTest, ComparesWithSeveralPatterns) {
    EXPECT_TRUE(StringExtensions::IsMatchAny("ab", {"a", "ab"}));
    EXPECT_FALSE(StringExtensions::IsMatchAny("ab", {"AB", "b"}));
    // With no patterns, "any" is false, while "all" further down is true.
    EXPECT_FALSE(StringExtensions::IsMatchAny("", {}));
    EXPECT_TRUE(StringExtensions::ContainsAny("かきく", {"x", "き"}));
    EXPECT_TRUE(StringExtensions::StartsWithAny("ab", {"b", "a"}));
    EXPECT_TRUE(StringExtensions::EndsWithAny("ab", {"b"}));
    EXPECT_TRUE(StringExtensions::ContainsAll("abc", {"c", "a"}));
    EXPECT_FALSE(StringExtensions::ContainsAll("abc", {"c", "d"}));
    EXPECT_TRUE(StringExtensions::ContainsAll("abc", {}));
}

TEST(CollectionExtensionsTest, AddsOnlyWhatIsNew) {
    std::map<std::string, int> numbers{{"a", 1}};
    // The key is taken, so the old value stays, as the GetSafely below shows with 1 instead of 2.
    EXPECT_FALSE(DictionaryExtensions::AddSafely(numbers, "a", 2));
    EXPECT_TRUE(DictionaryExtensions::AddSafely(numbers, "b", 3));
    EXPECT_EQ(DictionaryExtensions::GetSafely(numbers, "a", 9), 1);
    EXPECT_EQ(DictionaryExtensions::GetSafely(numbers, "c", 9), 9);

    std::vector<std::shared_ptr<int>> list;
    const auto one = std::make_shared<int>(1);
    // The null pointer and the second `one` are both skipped.
    ListExtensions::AddRangeSafely(list, std::vector{one, std::shared_ptr<int>(), one});
    EXPECT_THAT(list, ElementsAre(one));
}

class TextUtilTest : public testing::Test {
protected:
    void SetUp() override { fs::create_directories(folder); }
    void TearDown() override { fs::remove_all(folder); }
    // The process id keeps test runs at the same time out of each other's files. `file` is built
    // from `folder` and must stay below it.
    const fs::path folder = fs::temp_directory_path() / ("text-test-" + std::to_string(getpid()));
    const fs::path file = folder / "file.txt";
};

TEST_F(TextUtilTest, KeepsTextsInAnyEncoding) {
    for (const auto encoding : {TextEncoding::Utf8, TextEncoding::Utf16, TextEncoding::Utf16BigEndian}) {
        // Without the file, the first append has to create it.
        fs::remove(file);
        EXPECT_TRUE(TextUtil::AppendText(file, "か𠮟", encoding));
        EXPECT_TRUE(TextUtil::AppendText(file, "\n2", encoding));
        // The reader is told UTF-8 in every round and still gets the text right, so it must go by
        // what the file itself shows. The second append must not put another byte order mark in
        // the middle, or it would turn up in this text. The second character lies beyond 16 bits
        // and takes a surrogate pair in UTF-16.
        EXPECT_EQ(TextUtil::ReadText(file, TextEncoding::Utf8), "か𠮟\n2");
        EXPECT_TRUE(TextUtil::WriteText(file, "new", encoding));
        EXPECT_EQ(TextUtil::ReadText(file, TextEncoding::Utf8), "new");
    }
    EXPECT_TRUE(TextUtil::WriteText(file, "a"));
    // The literal is split because "a" is a hex digit too and would be read as part of the last
    // escape.
    EXPECT_EQ(Engine::Files::ReadWhole(file),
              "\xEF\xBB\xBF"
              "a");

    // A missing folder isn't created; writing and appending report false, and reading gives an
    // empty text.
    EXPECT_FALSE(TextUtil::WriteText(folder / "missing" / "file", "a"));
    EXPECT_FALSE(TextUtil::AppendText(folder / "missing" / "file", "a", TextEncoding::Utf8));
    EXPECT_EQ(TextUtil::ReadText(folder / "missing", TextEncoding::Utf8), "");
}

TEST_F(TextUtilTest, ReadsLinesUpToANulCharacter) {
    const auto lines = [this](std::string_view text) {
        // The stream is a temporary that closes at the end of this statement, so the bytes are in
        // the file before it is read.
        std::ofstream(file, std::ios::binary) << text;
        return TextUtil::ReadLines(file, TextEncoding::Utf8);
    };
    // "\r\n", "\n" and "\r" each end one line. The break at the very end adds no empty line.
    EXPECT_THAT(lines("a\r\n\nb\rc\n"), ElementsAre("a", "", "b", "c"));
    // The length is given because the view would otherwise end at the NUL. Reading stops there, so
    // neither "b" nor "c" is returned.
    EXPECT_THAT(lines(std::string_view("a\n\0b\nc", 6)), ElementsAre("a"));
    EXPECT_THAT(lines(""), IsEmpty());
}

}  // namespace
