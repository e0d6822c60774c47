#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Routine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "scenes/settings/dictionary/WordList.h"
#include "widgets/ScrollFixed.h"

// What the word dictionary tells about a reading: its words, a page each.
namespace Ivra::Scenes::Setting::WordDictionary {

class WordDetailTheme : public Engine::Component {
public:
    Engine::Ref<Engine::Text> themeText;
    RECORD(WordDetailTheme, themeText)
};

// One word: reading, writing, meaning and themes. A writing that is too wide runs by once, and is then cut.
class WordDetailContent : public Engine::Component {
public:
    using Word = std::shared_ptr<const WordMaster::Param>;
    static constexpr float WORD_MAX_WIDTH = 458, WORD_WAKU_ADD_WIDTH_SIZE = 100;

    Engine::Ref<Engine::Text> wordText, displayWordText, meaningText, authoryText;
    Engine::Ref<Engine::Transform> displayWordTextWaku;  // the frame around the writing
    Engine::Ref<Engine::SceneObject> underLine;
    Engine::Ref<Engine::Transform> themeParent;
    Engine::TemplateOf<WordDetailTheme> theme;
    float wordAnimationSpeed = 100, wordAnimationDelay = 2;  // units a second, seconds
    RECORD(WordDetailContent, wordText, displayWordText, meaningText, authoryText, displayWordTextWaku, underLine,
           themeParent, theme, wordAnimationSpeed, wordAnimationDelay)

    void Clear();
    void SetUp(const Word& word);
    void ResetUp();  // shows the whole writing, at rest
    void TextAnimationCheck();
    bool Shows(const Word& word) const { return word && word_ && word->id == word_->id; }

private:
    void ShowThemes();
    Engine::Routine RunBy();
    std::string CutWriting() const;

    Word word_;
    Engine::RoutineHandle running_;
    std::vector<Engine::Ref<WordDetailTheme>> themes_;
};

class WordDetailView : public Engine::Component {
public:
    static constexpr const char* LIST_COUNT_FORMAT = "{0} / {1}";

    Engine::Ref<ZLKIT::GUI::ReuseScroll> wordDetailScroll;
    Engine::Ref<Common::ScrollFixed> scrollFixed;  // on the same object
    Engine::TemplateOf<WordDetailContent> content;
    Engine::Ref<Engine::Text> wordPageText;
    Engine::Ref<Engine::Button> leftArrowButton, rightArrowButton;
    Engine::Ref<Engine::SceneObject> noHit;
    RECORD(WordDetailView, wordDetailScroll, scrollFixed, content, wordPageText, leftArrowButton, rightArrowButton,
           noHit)

    void SetUp();
    void UpdateWordListData(const WordListData* entry);  // nullptr: nothing
    void SetNoHit();

private:
    size_t CalcDataIndex(int32_t page) const;
    void Fill(int32_t page, WordDetailContent& item);
    void Turn(int32_t by);
    void OnScrollStop(int32_t page);

    std::vector<WordDetailContent::Word> words_;
    int32_t page_ = 0;
    bool isScrolling_ = false;
};

}  // namespace Ivra::Scenes::Setting::WordDictionary
