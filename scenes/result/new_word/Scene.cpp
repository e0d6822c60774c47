#include "scenes/result/new_word/Scene.h"

#include <algorithm>

#include "api/master/ItemDef.h"
#include "api/master/Word.h"
#include "data/cards/BattleData.h"
#include "data/cards/CardRecords.h"
#include "data/cards/ItemData.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/AlphaMask.h"
#include "words/logic/WordLogic.h"

namespace Ivra::Scenes::Result::NewWord {

using TextTable = ZLKIT::Text::Manager;
using Util::Context;

void Model::Initialize(std::function<void()> callback, std::vector<int32_t> allMakeWordIds,
                       std::vector<int32_t> newWordIds) {
    this->callback = std::move(callback);
    _allWordIds = std::move(allMakeWordIds);
    NewWordIds = std::move(newWordIds);
}

bool Model::IsNewWord(int32_t wordId) const { return std::ranges::find(NewWordIds, wordId) != NewWordIds.end(); }

std::vector<int32_t> Model::ReleasedWordIds() const {
    std::vector<int32_t> released;
    for (const int32_t id : _allWordIds) {
        if (!IsNewWord(id) && std::ranges::find(released, id) == released.end()) released.push_back(id);
    }
    return released;
}

bool Item::Furigana::IsKanji(char16_t letter) {
    const bool isHiragana = letter >= u'ぁ' && letter <= u'ん';
    const bool isKatakana = letter >= u'ァ' && letter <= u'ヶ';
    return !isHiragana && !isKatakana;
}

void Item::Furigana::Set(const WordParam& word) {
    furigana->SetText(word.yomiText);
    furigana->SetEnabled(std::ranges::any_of(Engine::ToUtf16(word.displayText), &IsKanji));
}

void MakeWordContentView::SetUp(const WordParam& word, WordEvent onSelected, WordEvent onDetailClick,
                                Engine::ToggleGroup* group, bool isNew) {
    _displayText->SetText(word.displayText);
    _furigana->Set(word);
    _detailButton->onClick = [word, onDetailClick = std::move(onDetailClick)] { onDetailClick(word); };
    _toggle->SetGroup(group);
    _toggle->onValueChanged.AddListener(this, [word, onSelected = std::move(onSelected)](bool isOn) {
        if (isOn) onSelected(word);
    });
    _isNewDisp->SetActive(isNew);
    _dictionaryLabel->gameObject->SetActive(!word.meaning.empty());
}

void WordDetailContentView::SetUp(const WordParam& word) {
    _displayWordText->SetText(word.displayText);
    _displayWordTextWaku->SetSize(
        {std::min(_displayWordText->PreferredWidth(), WORD_MAX_WIDTH) + WORD_WAKU_ADD_WIDTH_SIZE,
         _displayWordTextWaku->Size().y});
    _furigana->Set(word);
    _meaning->SetText(word.meaning + (word.meaning_truncated ? "…" : ""));
    _source->SetText(WordCheckResult::GetSourceText(word.author_id));
    for (size_t i = 0; i < THEME_NUM; ++i) {
        const auto theme = i < word.theme_no.size() ? Context::data().GetThemeData(word.theme_no[i]) : nullptr;
        _objTheme[i]->SetActive(theme != nullptr);
        if (theme) _txtTheme[i]->SetText(theme->master->theme);
    }
    _closeBtn->onClick = [this] { Engine::SceneObject::Destroy(gameObject); };
    if (_displayWordText->PreferredWidth() > WORD_MAX_WIDTH) StartRoutine(ScrollLongWord());
}

Engine::Routine WordDetailContentView::ScrollLongWord() {
    Engine::Transform& place = *_displayWordText->transform;
    const Engine::Vector2 start = place.AnchoredPosition();
    const float width = _displayWordText->PreferredWidth();
    co_await Engine::Seconds{_wordAnimationDelay};
    for (float x = start.x; x > -width; x -= _wordAnimationSpeed * Engine::Time::Delta()) {
        place.SetAnchoredPosition({x, start.y});
        co_await Engine::NextFrame{};
    }
    place.SetAnchoredPosition(start);
    std::u16string text = Engine::ToUtf16(_displayWordText->GetText());
    do {
        text.pop_back();
        _displayWordText->SetText(Engine::ToUtf8(text) + "…");
    } while (text.size() > 1 && _displayWordText->PreferredWidth() > WORD_MAX_WIDTH);
}

View* View::Create() {
    return CreateReady<View>(
        "Prefabs/Result/battle_result_make_word",
        [](View& view) {
            view.Setup(TextTable::GetText("battle_result_created_word"), "", nullptr, Common::Dialog::Size::Default,
                       false, Common::Dialog::Buttons());
            SetupButton(*view.closeBtn, "battle_result_btn_newword_next", view.onClickCloseButton);
        },
        "NewWord");
}

void View::ShowWords(const Words& words, Engine::SceneObject& label, Engine::SceneObject& root, bool isNew) {
    label.SetActive(!words.empty());
    root.SetActive(!words.empty());
    for (const WordParam& word : words) {
        Engine::SceneObject* made = wordContentViewPrefab->Instantiate(root.transform);
        auto* content = made->GetComponentInChildren<MakeWordContentView>(true);
        content->SetUp(word, onSelectedMakeWord, onDetailClickMakeWord, toggleGroup, isNew);
        _wordContents.emplace_back(content);
    }
}

void View::SetWordNum(int32_t count) {
    txtWordNum->SetText(TextTable::GetText("battle_result_newword") + "　" +
                        TextTable::GetText("battle_result_newword_count", {count}));
}

void View::SelectFirstMakeWordContent() {
    if (!_wordContents.empty()) _wordContents.front()->Select();
}

void View::SetSelectedWord(const WordParam& word, bool isNew) {
    bgBookNew->SetActive(isNew);
    bgBookOld->SetActive(!isNew);
    SelectedWord->SetText(word.displayText);
}

void View::OnClickDetail(const WordParam& word) {
    detail_ = ZLKIT::GUI::Manager::Create<WordDetailContentView>("Prefabs/Result/make_word_datail_window", transform,
                                                                 "NewWord");
    if (detail_) detail_->SetUp(word);
}

bool View::CloseDetail() {
    if (!detail_) return false;
    Engine::SceneObject::Destroy(detail_->gameObject);
    return true;
}

// Once the dialog stands still, the list's edges become soft.
void View::OnAnimetionEvent(int32_t param) {
    constexpr int32_t kIsIn = 2;
    Common::Dialog::View::OnAnimetionEvent(param);
    if (param != kIsIn) return;
    for (const auto& part :
         {releasedWordContentLabel, releasedWordContentRoot, newWordContentLabel, newWordContentRoot}) {
        if (part->IsActive()) part->AddComponent<ZLKIT::GUI::AlphaMaskItem>();
    }
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
}

void Control::Setup() {
    View& view = *OwnView<View>();
    const Model& model = Own<Model>();
    view.onClickCloseButton = [this] { OnClickCloseButton(); };
    view.onSelectedMakeWord = [this](const WordParam& word) {
        OwnView<View>()->SetSelectedWord(word, Own<Model>().IsNewWord(word.id));
    };
    view.onDetailClickMakeWord = [&view](const WordParam& word) { view.OnClickDetail(word); };
    view.ShowNewWord(ToResultWordParams(model.NewWordIds));
    view.ShowReleasedWord(ToResultWordParams(model.ReleasedWordIds()));
    view.SetWordNum(static_cast<int32_t>(model.NewWordIds.size()));
    view.SelectFirstMakeWordContent();
}

Words Control::ToResultWordParams(const std::vector<int32_t>& wordIds) const {
    Words words;
    for (const int32_t id : wordIds) {
        const auto entry = repository->WordLogicInstance()->GetWordParamByWordId(id);
        if (!entry || entry->id != id) continue;
        words.push_back({entry->id, entry->text, entry->displayText, entry->theme_no, entry->frequency, entry->meaning,
                         entry->author_id, entry->is_disable, entry->meaning_truncated});
    }
    std::ranges::stable_sort(words, {}, &WordParam::yomiText);
    return words;
}

void Control::OnBack() {
    if (!OwnView<View>()->CloseDetail()) OnClickCloseButton();
}

void Control::OnClickCloseButton() {
    if (!repository->selectedBattleData) return;
    const int32_t earned = std::exchange(repository->selectedBattleData->AddCp, 0);  // announced once
    if (earned < 1) return OnClickClose();
    GetCpItem(earned);
}

void Control::GetCpItem(int32_t count) {
    const auto known = repository->GetItemData(ItemDef::RAINBOW_IVRA);
    if (!known) return OnClickClose();
    OwnView<View>()->closeBtn->EnableButton(false);
    const auto item = std::make_shared<Common::ItemData>(*known);
    item->num = count;
    const auto closed = [self = Engine::Ref<Control>(this)] {
        if (self) self->OnClickClose();
    };
    const auto reward = std::make_shared<Mission::Item::Argument>(item, closed);
    reward->title = "battle_result_newword_item";
    ZLKIT::Scene::Manager::AddScene("Result.Mission.Item", reward);
}

void Control::OnOverrideDestroy() {
    if (const auto callback = Own<Model>().callback) callback();
    DestroyView();
}

void Scene::ReceiveArgument(const std::string&, std::shared_ptr<Argument> argument) {
    const auto& store = Context::data();
    Own<Model>().Initialize(argument->callback, store.resultBattleData->words, store.selectedBattleData->NewWords);
}

}  // namespace Ivra::Scenes::Result::NewWord

REGISTER_COMPONENT(Ivra::Scenes::Result::NewWord::Item::Furigana)
REGISTER_COMPONENT(Ivra::Scenes::Result::NewWord::MakeWordContentView)
REGISTER_COMPONENT(Ivra::Scenes::Result::NewWord::WordDetailContentView)
REGISTER_COMPONENT(Ivra::Scenes::Result::NewWord::View)
VIEW_TEMPLATE("Prefabs/Result/make_word_datail_window", Ivra::Scenes::Result::NewWord::WordDetailContentView)
VIEW_TEMPLATE("Prefabs/Result/battle_result_make_word", Ivra::Scenes::Result::NewWord::View)
REGISTER_SCENE(Ivra::Scenes::Result::NewWord)
