#include "engine/assets/Resources.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/frame/Runtime.h"
#include "engine/object/ClassRegistry.h"

using namespace Engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class LaterDrawn : public Component {
public:
    RECORD(LaterDrawn)
};

class ResourcesTest : public testing::Test {
protected:
    void SetUp() override {
        Resources::UnloadUnused();
        Log::SetListener([this](Log::Level, std::string_view text) { lines_.emplace_back(text); });
        content_ = Files::ContentFolder();
        folder_ = std::filesystem::path(testing::TempDir()) / "resources-test";
        Files::SetContentFolder(folder_);
    }
    void TearDown() override {
        Runtime::Instance().Shutdown();
        Resources::UnloadUnused();
        Files::SetContentFolder(content_);
        std::filesystem::remove_all(folder_);
        Log::SetListener(nullptr);
    }
    void Write(const std::string& file, const std::string& bytes) { Files::WriteWhole(folder_ / file, bytes); }
    template <class Handle>
    auto Finish(const Handle& loading) {
        EXPECT_FALSE(loading->isDone);
        Resources::FinishLoading();
        EXPECT_FALSE(loading->isDone) << "things change between frames only";
        Runtime::Instance().Step(0.1f);
        EXPECT_TRUE(loading->isDone);
        return loading->result;
    }

    std::filesystem::path folder_, content_;
    std::vector<std::string> lines_;
};

TEST_F(ResourcesTest, NamesWhatIsMissingOnceAndGoesOn) {
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(Resources::LoadSprite("icons/fire"), nullptr);
        EXPECT_EQ(Resources::LoadTemplate("Prefabs/none"), nullptr);
        EXPECT_EQ(Finish(Resources::LoadTextAsync("Texts/none")), nullptr);
    }
    EXPECT_THAT(lines_, ElementsAre(HasSubstr("icons/fire"), HasSubstr("Prefabs/none"), HasSubstr("Texts/none")));
    Write("outside.txt", "secret");
    Files::SetContentFolder(folder_ / "texts");
    EXPECT_EQ(Resources::ReadBytes("../outside.txt"), std::nullopt);
}

TEST_F(ResourcesTest, CutsPicturesAsTheirFileSays) {
    Write("pictures/icons.png", Texture(40, 20).ToPng());
    Write("pictures/icons.json",
          R"({ "pixelsPerUnit": 2, "sprites": { "fire": { "rect": [0, 0, 10, 5], "border": [1, 2, 3, 4] },
                                                                        "water": { "rect": [30, 10, 10, 10], "pivot": [0, 1] } } })");
    const SpriteAsset fire = Resources::LoadSprite("icons/fire");
    ASSERT_NE(fire, nullptr);
    EXPECT_EQ(fire->rect, (Rect{0, 15, 10, 5}));
    EXPECT_EQ(fire->top, 4);
    EXPECT_EQ(fire->Size(), (Vector2{5, 2.5f}));
    EXPECT_EQ(Resources::LoadSheet("icons").size(), 2u);
    EXPECT_EQ(Resources::LoadSprite("icons")->texture, Resources::LoadTexture("icons"));
    EXPECT_EQ(Finish(Resources::LoadSpriteAsync("icons/water"))->pivot, (Vector2{0, 1}));

    Write("pictures/icons.png", "damaged");
    EXPECT_EQ(Resources::LoadSprite("icons/fire"), fire) << "loaded once";
    EXPECT_THAT(lines_, ElementsAre());
}

TEST_F(ResourcesTest, ForgetsWhatNobodyHolds) {
    Write("texts/a.txt", "one");
    Write("pictures/a.png", Texture(1, 1).ToPng());
    const auto held = Resources::LoadText("a");
    const std::weak_ptr<Texture> texture = Resources::LoadTexture("a");
    Write("texts/a.txt", "two");
    EXPECT_TRUE(Finish(Resources::UnloadUnusedAsync()));
    EXPECT_EQ(*Resources::LoadText("a"), "one");
    EXPECT_TRUE(texture.expired());
}

TEST_F(ResourcesTest, AsksOtherSourcesToo) {
    const int source = Resources::AddSource([](const std::string& file) -> std::optional<std::string> {
        if (file == "texts/ab.txt") return "from a bundle";
        return std::nullopt;
    });
    EXPECT_EQ(*Finish(Resources::LoadTextAsync("ab")), "from a bundle");
    Resources::RemoveSource(source);
    Resources::UnloadUnused();
    EXPECT_EQ(Resources::LoadText("ab"), nullptr);
}

TEST_F(ResourcesTest, AViewNeedsNoTemplateOfItsOwn) {
    EXPECT_TRUE(Resources::LoadTemplate("Prefabs/Later/drawn")->Instantiate<LaterDrawn>());
    Resources::UnloadUnused();
    Write("templates/Prefabs/Later/drawn.json", R"({ "name": "drawn by hand", "template": "Prefabs/base", "changes": {
        "a/b": { "tag": "changed" } }, "children": [ { "name": "own" } ], "components": { "LaterDrawn": {} } })");
    Write("templates/Prefabs/base.json",
          R"({ "size": [10, 20], "children": [ { "name": "a", "children": [ { "name": "b" } ] } ] })");
    auto* view = Resources::LoadTemplate("Prefabs/Later/drawn")->Instantiate<LaterDrawn>();
    ASSERT_TRUE(view);
    EXPECT_EQ(view->gameObject->name, "drawn by hand(Clone)");
    EXPECT_EQ(view->transform->Size(), (Vector2{10, 20}));
    EXPECT_EQ(view->transform->Find("a/b")->gameObject->tag, "changed");
    EXPECT_TRUE(view->transform->Find("own"));
    EXPECT_THAT(lines_, ElementsAre());

    Write("templates/loop.json", R"({ "children": [ { "template": "loop" } ] })");
    EXPECT_TRUE(Resources::LoadTemplate("loop")->Instantiate());
    EXPECT_THAT(lines_, ElementsAre(HasSubstr("contains itself")));
}

}  // namespace

REGISTER_COMPONENT(LaterDrawn)
VIEW_TEMPLATE("Prefabs/Later/drawn", LaterDrawn)
