#pragma once

#include <memory>
#include <utility>
#include <vector>

#include "scenes/common/dialog/Scene.h"
#include "scenes/result/new_word/Scene.h"
#include "words/facts/WordMaster.h"

// The scene "MiniGame.WordMaking.Dictionary": the words that have scored in the word game, one after the other, and all
// about each of them.
namespace Ivra::Scenes::MiniGame::WordMaking::Dictionary {

namespace Dialog = Common::Dialog;
using WordList = std::vector<std::shared_ptr<WordMaster::Param>>;

struct Argument : Engine::Boxed {
    explicit Argument(WordList words) : ResultHistoryList(std::move(words)) {}

    WordList ResultHistoryList;
};

class Model : public Dialog::Model {
public:
    WordList ResultHistoryList;
};

class View : public Dialog::View {
public:
    Engine::Ref<Engine::Text> pickupWord;  // the one that was tapped
    Engine::Ref<Engine::Transform> existingRoot;
    Engine::TemplateAsset dictionaryWord;
    Engine::Ref<Engine::ToggleGroup> wordGroup;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeDictionaryButton;
    DERIVED_RECORD(View, Dialog::View, pickupWord, existingRoot, dictionaryWord, wordGroup, closeDictionaryButton)

    using Dialog::View::Setup;
    void Setup(const WordList& words);
    void ShowDetailWindow(const WordParam& word);
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void OnBack() override {}
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::MiniGame::WordMaking::Dictionary
