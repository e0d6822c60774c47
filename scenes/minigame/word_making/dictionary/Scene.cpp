#include "scenes/minigame/word_making/dictionary/Scene.h"

#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::MiniGame::WordMaking::Dictionary {

using Result::NewWord::MakeWordContentView;
using Result::NewWord::WordDetailContentView;

void View::Setup(const WordList& words) {
    Setup(ZLKIT::Text::Manager::GetText("mini_game_words_title"), "", {}, Dialog::Size::Default, false, false, {});
    closeDictionaryButton->Setup(ZLKIT::Text::Manager::GetText("common_close"), [this] { Close(0); });
    MakeWordContentView* first = nullptr;
    for (const auto& word : words) {
        auto* const entry =
            dictionaryWord->Instantiate(existingRoot)->GetComponentInChildren<MakeWordContentView>(true);
        entry->SetUp(
            {0, word->text, word->displayText, word->theme_no, 0, word->meaning, word->author_id, 0,
             word->meaning_truncated},
            [this](const WordParam& selected) { pickupWord->SetText(selected.displayText); },
            [this](const WordParam& selected) { ShowDetailWindow(selected); }, wordGroup, false);
        if (!first) first = entry;
    }
    if (first) first->Select();
}

void View::ShowDetailWindow(const WordParam& word) {
    auto* const window =
        ZLKIT::GUI::Manager::Create<WordDetailContentView>("Prefabs/Result/make_word_datail_window", transform);
    if (window) window->SetUp(word);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::CreateReady<View>("Prefabs/MiniGame/WordMaking/WordMaking_Dictionary",
                                    [this](View& view) { view.Setup(Own<Model>().ResultHistoryList); });
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().ResultHistoryList = std::move(argument->ResultHistoryList);
}

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Dictionary

REGISTER_COMPONENT(Ivra::Scenes::MiniGame::WordMaking::Dictionary::View)
VIEW_TEMPLATE("Prefabs/MiniGame/WordMaking/WordMaking_Dictionary", Ivra::Scenes::MiniGame::WordMaking::Dictionary::View)
REGISTER_SCENE(Ivra::Scenes::MiniGame::WordMaking::Dictionary)
