#include "scenes/settings/dictionary/Detail.h"

#include <algorithm>

#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/base/Format.h"
#include "engine/base/Utf.h"
#include "engine/frame/Time.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Setting::WordDictionary {

using Util::Context;

void WordDetailContent::Clear() {
    word_ = nullptr;
    running_.Stop();
    for (Engine::Text* text : {wordText.Get(), displayWordText.Get(), meaningText.Get(), authoryText.Get()})
        text->SetText("");
    displayWordTextWaku->gameObject->SetActive(false);
    underLine->SetActive(false);
    for (const auto& label : themes_) label->gameObject->SetActive(false);
}

void WordDetailContent::SetUp(const Word& word) {
    constexpr int32_t kKoujien = 1;
    Clear();
    word_ = word;
    if (!word) return;
    underLine->SetActive(true);
    wordText->SetText(word->text);
    ResetUp();
    if (!word->displayText.empty()) {
        displayWordTextWaku->gameObject->SetActive(true);
        displayWordTextWaku->SetSize(
            {std::min(displayWordText->PreferredWidth(), WORD_MAX_WIDTH) + WORD_WAKU_ADD_WIDTH_SIZE,
             displayWordTextWaku->Size().y});
    }
    meaningText->SetText(word->meaning + (word->meaning_truncated ? "…" : ""));
    if (!word->meaning.empty() && word->author_id == kKoujien)
        authoryText->SetText(ZLKIT::Text::Manager::GetText("common_excerpt_from_kojien"));
    ShowThemes();
}

void WordDetailContent::ShowThemes() {
    constexpr size_t kMost = 10;
    while (themes_.size() < kMost) themes_.emplace_back(theme.Instantiate(themeParent));
    for (size_t i = 0; i < kMost; ++i) {
        const auto row = i < word_->theme_no.size() ? Context::data().GetThemeData(word_->theme_no[i]) : nullptr;
        themes_[i]->gameObject->SetActive(row != nullptr);
        if (row) themes_[i]->themeText->SetText(row->master->theme);
    }
}

void WordDetailContent::ResetUp() {
    running_.Stop();
    displayWordText->transform->SetAnchoredPosition({0, displayWordText->transform->AnchoredPosition().y});
    if (word_) displayWordText->SetText(word_->displayText);
}

void WordDetailContent::TextAnimationCheck() {
    if (word_ && displayWordText->PreferredWidth() > WORD_MAX_WIDTH) running_ = StartRoutine(RunBy());
}

Engine::Routine WordDetailContent::RunBy() {
    co_await Engine::Seconds{wordAnimationDelay};
    Engine::Transform& writing = *displayWordText->transform;
    const float width = displayWordText->PreferredWidth();
    while (writing.AnchoredPosition().x > -width) {
        writing.SetAnchoredPosition(writing.AnchoredPosition() -
                                    Engine::Vector2{wordAnimationSpeed * Engine::Time::Delta(), 0});
        co_await Engine::NextFrame{};
    }
    writing.SetAnchoredPosition({0, writing.AnchoredPosition().y});
    displayWordText->SetText(CutWriting());
}

std::string WordDetailContent::CutWriting() const {
    std::u16string letters = Engine::ToUtf16(word_->displayText);
    while (!letters.empty() && displayWordText->PreferredWidth(Engine::ToUtf8(letters) + "…") > WORD_MAX_WIDTH)
        letters.pop_back();
    return Engine::ToUtf8(letters) + "…";
}

void WordDetailView::SetUp() {
    const auto fill = [this](int page, Engine::SceneObject* item) {
        Fill(page, *item->GetComponent<WordDetailContent>());
    };
    wordDetailScroll->onStartItem = wordDetailScroll->onUpdateItem = fill;
    wordDetailScroll->Setup(1, content, 0);
    scrollFixed->onPageIndexDecided = [this](int32_t) { isScrolling_ = true; };
    scrollFixed->onScrollStopped = [this](int32_t page) { OnScrollStop(page); };
    leftArrowButton->onClick.Add([this] { Turn(-1); });
    rightArrowButton->onClick.Add([this] { Turn(1); });
    UpdateWordListData(nullptr);
}

void WordDetailView::UpdateWordListData(const WordListData* entry) {
    words_ = entry ? entry->wordParamList : std::vector<WordDetailContent::Word>();
    page_ = 0;
    isScrolling_ = false;
    const bool hasPages = words_.size() > 1;
    noHit->SetActive(false);
    scrollFixed->SetEnabled(hasPages);
    for (Engine::Button* arrow : {leftArrowButton.Get(), rightArrowButton.Get()})
        arrow->gameObject->SetActive(hasPages);
    wordPageText->gameObject->SetActive(hasPages);
    wordPageText->SetText(Engine::Format(LIST_COUNT_FORMAT, {1, words_.size()}));
    wordDetailScroll->Resize(static_cast<int>(std::max<size_t>(words_.size(), 1)), 0);
}

void WordDetailView::SetNoHit() {
    UpdateWordListData(nullptr);
    noHit->SetActive(true);
}

// The pages go round.
size_t WordDetailView::CalcDataIndex(int32_t page) const {
    const auto count = static_cast<int32_t>(words_.size());
    return static_cast<size_t>((page % count + count) % count);
}

void WordDetailView::Fill(int32_t page, WordDetailContent& item) {
    item.SetUp(words_.empty() ? nullptr : words_[CalcDataIndex(page)]);
    if (page == page_) item.TextAnimationCheck();
}

void WordDetailView::Turn(int32_t by) {
    if (!isScrolling_) scrollFixed->FocusPage(page_ + by, false);
}

void WordDetailView::OnScrollStop(int32_t page) {
    isScrolling_ = false;
    if (page == page_ || words_.empty()) return;
    page_ = page;
    wordPageText->SetText(Engine::Format(LIST_COUNT_FORMAT, {CalcDataIndex(page) + 1, words_.size()}));
    for (WordDetailContent* item : wordDetailScroll->GetComponentsInChildren<WordDetailContent>()) {
        item->ResetUp();
        if (item->Shows(words_[CalcDataIndex(page)])) item->TextAnimationCheck();
    }
}

}  // namespace Ivra::Scenes::Setting::WordDictionary

REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::WordDetailTheme)
REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::WordDetailContent)
REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::WordDetailView)
