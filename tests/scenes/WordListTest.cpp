#include "scenes/result/new_word/Scene.h"
#include "tests/scenes/SceneTest.h"

namespace Ivra::Scenes::Result::NewWord {

// More words than the list has room for: it has soft edges, once its dialog stands still.
TEST_F(SceneTest, ALongListOfWordsFadesAtItsEdges) {
    View* const view = View::Create();
    Words words;
    for (int32_t id = 1; id <= 20; ++id) {
        words.push_back(
            {.id = id, .yomiText = "おりがみ", .displayText = "折り紙" + std::to_string(id), .meaning = "paper"});
    }
    view->ShowNewWord(words);
    view->ShowReleasedWord({});
    Wait(0.6f);
    Show("word_list");
    for (const auto* graphic : view->newWordContentRoot->GetComponentsInChildren<Engine::Graphic>()) {
        ASSERT_TRUE(graphic->GetMaterial());
        EXPECT_THAT(graphic->GetMaterial()->Shader(), testing::StartsWith("Hidden/"));
    }
    Engine::SceneObject::Destroy(view->gameObject);
}

}  // namespace Ivra::Scenes::Result::NewWord
