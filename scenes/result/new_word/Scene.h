#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"
#include "scenes/result/Arguments.h"
#include "scenes/result/StepControl.h"
#include "words/facts/WordCheckResult.h"

// The overlay "Result.NewWord": all words of the battle, those first that the player has never formed before.
namespace Ivra::Scenes::Result::NewWord {

using Words = std::vector<WordParam>;
using WordEvent = std::function<void(const WordParam&)>;

class Model : public Common::Dialog::Model {
public:
    std::function<void()> callback;
    std::vector<int32_t> NewWordIds;

    void Initialize(std::function<void()> callback, std::vector<int32_t> allMakeWordIds,
                    std::vector<int32_t> newWordIds);
    // The other words of the battle, each once.
    std::vector<int32_t> ReleasedWordIds() const;
    bool IsNewWord(int32_t wordId) const;

private:
    std::vector<int32_t> _allWordIds;
};

namespace Item {

// The reading above a word, where the word doesn't spell it out itself.
class Furigana : public Engine::Component {
public:
    Engine::Ref<Engine::Text> furigana;
    RECORD(Furigana, furigana)

    void Set(const WordParam& word);
    static bool IsKanji(char16_t letter);
};

}  // namespace Item

// A word in the list.
class MakeWordContentView : public Engine::Component {
public:
    Engine::Ref<Engine::Text> _displayText;
    Engine::Ref<Item::Furigana> _furigana;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> _detailButton;
    Engine::Ref<Engine::Toggle> _toggle;
    Engine::Ref<Engine::SceneObject> _isNewDisp;
    Engine::Ref<Engine::Image> _dictionaryLabel;  // there is more to read about it
    RECORD(MakeWordContentView, _displayText, _furigana, _detailButton, _toggle, _isNewDisp, _dictionaryLabel)

    void SetUp(const WordParam& word, WordEvent onSelected, WordEvent onDetailClick, Engine::ToggleGroup* group,
               bool isNew);
    void Select() { _toggle->SetOn(true); }
};

// All about one word, in a window of its own.
class WordDetailContentView : public Engine::Component {
public:
    static constexpr size_t THEME_NUM = 4;
    static constexpr float WORD_MAX_WIDTH = 480;
    static constexpr float WORD_WAKU_ADD_WIDTH_SIZE = 100;

    Engine::Ref<Engine::Text> _displayWordText;
    Engine::Ref<Item::Furigana> _furigana;
    Engine::Ref<Engine::Text> _meaning, _source;
    std::array<Engine::Ref<Engine::SceneObject>, THEME_NUM> _objTheme;
    std::array<Engine::Ref<Engine::Text>, THEME_NUM> _txtTheme;
    Engine::Ref<Engine::Transform> _displayWordTextWaku;  // the frame around the word
    float _wordAnimationSpeed = 100;
    float _wordAnimationDelay = 2;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> _closeBtn;
    RECORD(WordDetailContentView, _displayWordText, _furigana, _meaning, _source, _objTheme, _txtTheme,
           _displayWordTextWaku, _wordAnimationSpeed, _wordAnimationDelay, _closeBtn)

    void SetUp(const WordParam& word);

private:
    // A word that is too long scrolls by once, and is cut then.
    Engine::Routine ScrollLongWord();
};

class View : public Common::Dialog::View {
public:
    std::function<void()> onClickCloseButton;
    WordEvent onSelectedMakeWord, onDetailClickMakeWord;

    Engine::TemplateAsset wordContentViewPrefab;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> closeBtn;
    Engine::Ref<Engine::Text> txtWordNum, SelectedWord;
    Engine::Ref<Engine::SceneObject> releasedWordContentRoot, newWordContentRoot;
    Engine::Ref<Engine::SceneObject> releasedWordContentLabel, newWordContentLabel;
    Engine::Ref<Engine::ToggleGroup> toggleGroup;
    Engine::Ref<Engine::SceneObject> bgBookNew, bgBookOld;
    DERIVED_RECORD(View, Common::Dialog::View, wordContentViewPrefab, closeBtn, txtWordNum, SelectedWord,
                   releasedWordContentRoot, newWordContentRoot, releasedWordContentLabel, newWordContentLabel,
                   toggleGroup, bgBookNew, bgBookOld)

    static View* Create();
    void ShowNewWord(const Words& words) { ShowWords(words, *newWordContentLabel, *newWordContentRoot, true); }
    void ShowReleasedWord(const Words& words) {
        ShowWords(words, *releasedWordContentLabel, *releasedWordContentRoot, false);
    }
    void SetWordNum(int32_t count);
    void SelectFirstMakeWordContent();
    void SetSelectedWord(const WordParam& word, bool isNew);
    void OnClickDetail(const WordParam& word);
    // The window with a word's meaning; false when none is open.
    bool CloseDetail();
    void OnAnimetionEvent(int32_t param) override;

private:
    void ShowWords(const Words& words, Engine::SceneObject& label, Engine::SceneObject& root, bool isNew);

    std::vector<Engine::Ref<MakeWordContentView>> _wordContents;
    Engine::Ref<WordDetailContentView> detail_;
};

class Control : public StepControl {
public:
    void OnStart() override;
    void Setup() override;
    void OnBack() override;
    void OnOverrideDestroy() override;

private:
    Words ToResultWordParams(const std::vector<int32_t>& wordIds) const;
    void OnClickCloseButton();
    void GetCpItem(int32_t count);
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Result::NewWord
