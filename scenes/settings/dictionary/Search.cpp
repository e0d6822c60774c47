#include "scenes/settings/dictionary/Search.h"

#include <algorithm>

#include "data/context/Context.h"
#include "data/settings/PrefsManager.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/settings/dictionary/WordList.h"

namespace Ivra::Scenes::Setting::WordDictionary::Dialog::Search {

using Prefs = PrefsManager::WordDictionary;
using Util::Context;

SearchParameter::SearchParameter(std::string word, int32_t pattern, std::vector<int32_t> lengths)
    : word(std::move(word)), wordLength(std::move(lengths)) {
    const bool isKnown = pattern >= 1 && pattern <= 3;
    matchPattern = isKnown ? static_cast<WordMatchPattern>(pattern) : WordMatchPattern::Partial;
}

SearchParameter SearchParameter::LoadPrefs() {
    return {PrefsManager::GetString(Prefs::SEARCH_WORD, Prefs::DEFAULT_SEARCH_WORD, true),
            PrefsManager::GetInt(Prefs::MATCHING_PATTERN, Prefs::DEFAULT_MATCHING_PATTERN, true),
            PrefsManager::GetList<int32_t>(Prefs::WORD_LENGTH).value_or(std::vector<int32_t>())};
}

void SearchParameter::SavePrefs() const {
    PrefsManager::ClearString(Prefs::SEARCH_WORD, word);  // none is a choice, too
    PrefsManager::SetInt(Prefs::MATCHING_PATTERN, static_cast<int32_t>(matchPattern));
    PrefsManager::SetList(Prefs::WORD_LENGTH, wordLength);
}

char16_t WordSearchValidator::Validate(char16_t letter) {
    constexpr char16_t kWideSpace = u'　';
    if (letter == u' ' || letter == kWideSpace) return DISPLAY_WILDCARD_ATTRIBUTE;
    const bool isHiragana = letter >= VALIDATE_START_WORD && letter <= VALIDATE_END_WORD;
    return isHiragana || letter == DISPLAY_WILDCARD_ATTRIBUTE ? letter : VALIDATE_EMPTY_WORD;
}

std::string WordSearchValidator::TranslateToServerSendWord(const std::string& word) {
    std::u16string letters = Engine::ToUtf16(word);
    std::ranges::replace(letters, DISPLAY_WILDCARD_ATTRIBUTE, u'*');
    return Engine::ToUtf8(letters);
}

int32_t GetActiveToggleValue(const Engine::Transform& group) {
    for (auto* button : group.gameObject->GetComponentsInChildren<WordSearchToggleButton>()) {
        if (button->toggle->IsOn()) return button->value;
    }
    return -1;
}

View* View::Create() {
    return CreateReady<View>("Prefabs/Setting/WordDictionary/word_search_dialog", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("word_dictionary_search"), "", {}, Common::Dialog::Size::Default, {});
        SetupButton(*view.btnAllOff, "word_dictionary_all_off", view.allOff_);
        SetupButton(*view.btnOK, "word_dictionary_search_ok", view.confirm_);
        view.searchStringInputField->onValidateInput = [](const std::string&, int, char16_t added) {
            return WordSearchValidator::Validate(added);
        };
    });
}

void View::SetUpInitialSearchParameter(const SearchParameter& parameter) {
    searchStringInputField->SetText(parameter.word);
    for (auto* button : searchTypes->gameObject->GetComponentsInChildren<WordSearchToggleButton>()) {
        if (button->value == static_cast<int32_t>(parameter.matchPattern)) button->toggle->SetOn(true);
    }
    for (auto* button : wordCounts->gameObject->GetComponentsInChildren<WordSearchToggleButton>())
        button->toggle->SetOn(std::ranges::find(parameter.wordLength, button->value) != parameter.wordLength.end());
}

SearchParameter View::Chosen() const {
    std::vector<int32_t> lengths;
    for (auto* button : wordCounts->gameObject->GetComponentsInChildren<WordSearchToggleButton>()) {
        if (button->toggle->IsOn()) lengths.push_back(button->value);
    }
    return {searchStringInputField->GetText(), GetActiveToggleValue(*searchTypes), lengths};
}

void Control::OnStart() {
    if (view_) return;
    View* const view = View::Create();
    view_ = view;
    shown_ = SearchParameter::LoadPrefs();
    view->SetUpInitialSearchParameter(shown_);
    view->onClickOk = [this](const SearchParameter& parameter) { OnClickOK(parameter); };
}

// The new conditions count once their list is there: who tries again after a failure searches again.
void Control::OnClickOK(const SearchParameter& parameter) {
    if (parameter == shown_) return OnClickClose();
    Connect::RequestGetUserWordList(parameter, [self = Engine::Ref<Control>(this), parameter](const auto& answer) {
        if (!answer) return;
        parameter.SavePrefs();
        Context::data().UserWordListResponse = answer;
        Context::data().UpdateUserWordListFlg = false;
        if (!self) return;
        self->shown_ = parameter;
        if (const auto search = self->template Own<Model>().onClickSearch) search();
        self->OnClickClose();
    });
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().onClickSearch = argument->clickSearch;
}

}  // namespace Ivra::Scenes::Setting::WordDictionary::Dialog::Search

REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::Dialog::Search::WordSearchToggleButton)
REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::Dialog::Search::View)
VIEW_TEMPLATE("Prefabs/Setting/WordDictionary/word_search_dialog",
              Ivra::Scenes::Setting::WordDictionary::Dialog::Search::View)
REGISTER_SCENE(Ivra::Scenes::Setting::WordDictionary::Dialog::Search)
