#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "scenes/common/dialog/Scene.h"

// The overlay "Setting.WordDictionary.Dialog.Search": which of the formed words are to be listed.
namespace Ivra::Scenes::Setting::WordDictionary::Dialog::Search {

// Where in a word the search word must stand.
enum class WordMatchPattern : int32_t { Forward = 1, BackWard = 2, Partial = 3 };

struct SearchParameter {
    std::string word;  // in hiragana; ● stands for any letter
    WordMatchPattern matchPattern = WordMatchPattern::Partial;
    std::vector<int32_t> wordLength;  // none: all

    SearchParameter() = default;
    SearchParameter(std::string word, int32_t pattern, std::vector<int32_t> lengths);
    bool operator==(const SearchParameter&) const = default;

    bool IsOn() const { return !word.empty() || !wordLength.empty(); }  // leaves words out
    static SearchParameter LoadPrefs();
    void SavePrefs() const;
};

namespace WordSearchValidator {

constexpr char16_t DISPLAY_WILDCARD_ATTRIBUTE = u'●';
constexpr char16_t VALIDATE_START_WORD = u'ぁ', VALIDATE_END_WORD = u'ん', VALIDATE_EMPTY_WORD = 0;

// What a typed letter becomes; 0 refuses it.
char16_t Validate(char16_t letter);
std::string TranslateToServerSendWord(const std::string& word);

}  // namespace WordSearchValidator

struct Argument : Engine::Boxed {
    explicit Argument(std::function<void()> clickSearch) : clickSearch(std::move(clickSearch)) {}

    std::function<void()> clickSearch;  // the new list is there
};

class Model : public Common::Dialog::Model {
public:
    std::function<void()> onClickSearch;
};

// One of the things to choose from. Where the object around them is a group, only one can be chosen.
class WordSearchToggleButton : public Engine::Component {
public:
    Engine::Ref<Engine::Toggle> toggle;
    int32_t value = 0;
    RECORD(WordSearchToggleButton, toggle, value)

protected:
    void OnCreate() override { toggle->SetGroup(transform->Parent()->gameObject->GetComponent<Engine::ToggleGroup>()); }
};

// Of the one that is on; -1 when none is.
int32_t GetActiveToggleValue(const Engine::Transform& group);

class View : public Common::Dialog::View {
public:
    std::function<void(SearchParameter)> onClickOk;

    Engine::Ref<Engine::Transform> searchTypes, wordCounts;  // their toggles
    Engine::Ref<Engine::InputField> searchStringInputField;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnAllOff, btnOK;
    DERIVED_RECORD(View, Common::Dialog::View, searchTypes, wordCounts, searchStringInputField, btnAllOff, btnOK)

    static View* Create();
    void SetUpInitialSearchParameter(const SearchParameter& parameter);
    SearchParameter Chosen() const;

private:
    std::function<void()> allOff_ = [this] { SetUpInitialSearchParameter({}); };
    std::function<void()> confirm_ = [this] {
        if (const auto search = onClickOk) search(Chosen());
    };
};

class Control : public Common::Dialog::Control {
public:
    void OnStart() override;

private:
    void OnClickOK(const SearchParameter& parameter);

    SearchParameter shown_;  // that the present list answers
};

class Scene : public Common::Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Setting::WordDictionary::Dialog::Search
