#include "scenes/settings/dictionary/Scene.h"

#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "data/util/IvraCommon.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"
#include "framework/ui/widgets/Indicator.h"
#include "scenes/settings/dictionary/Search.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "words/dictionary/WordDictionaryManager.h"

namespace Ivra::Scenes::Setting::WordDictionary {

using Map::MainMenuView;
using Util::Context;
using TextTable = ZLKIT::Text::Manager;
using Status = WordListData::WordListDataStatus;

namespace {

void BackToMenu() { IVKT::Scene::SceneBase::ChangeSceneTransition("Setting"); }

}  // namespace

void WordListColumn::SetUp(WordListData* data, const Clicked& click) {
    data_ = data;
    click_ = click;
    gameObject->SetActive(data != nullptr);
    if (!data) return;
    button->onClick.Clear();
    button->onClick.Add([this] {
        SePlayer::Play(Sound::COMMON::SE_DECISION);
        SetActive();
    });
    buttonText->SetText(data->Text());
    dictionaryImage->gameObject->SetActive(data->HaveMeaning);
    SetStatus(data->status);
}

void WordListColumn::SetStatus(Status status) {
    if (!data_) return;
    data_->status = status;
    const auto place = static_cast<size_t>(status);
    if (place < sprites.size()) buttonImage->SetSprite(sprites[place]);
    selectLabel->SetActive(status == Status::Selected);
    newLabel->SetActive(status == Status::New);
}

void WordListColumn::SetActive() {
    if (data_ && click_) click_(*this);
}

View* View::Create() {
    auto* const view = ZLKIT::GUI::Manager::Create<View>("Prefabs/Setting/WordDictionary/word_dictionary_top", nullptr,
                                                         "Setting.WordDictionary", "", ZLKIT::GUI::Layer::BG);
    view->wordDetailView->SetUp();
    const auto fill = [view](int row, Engine::SceneObject* item) {
        view->Fill(row, *item->GetComponent<WordListRow>());
    };
    view->wordListScroll->onStartItem = view->wordListScroll->onUpdateItem = fill;
    view->btnBack->onClick = [view] { view->onClickBack(); };
    view->btnWordSearch->Setup(TextTable::GetText("word_dictionary_search"), [view] { view->onClickWordSearch(); });
    view->btnOrderBy->Setup(TextTable::GetText("word_dictionary_order_button"), [view] { view->onClickOrderBy(); });
    view->noHitText->SetText(TextTable::GetText("word_dictionary_no_hit"));
    return view;
}

void View::UpdateWordListDataList(std::vector<WordListData> list, int32_t total, bool isLimit) {
    list_ = std::move(list);
    searchOn->SetActive(Dialog::Search::SearchParameter::LoadPrefs().IsOn());
    noHitText->gameObject->SetActive(list_.empty());
    list_.empty() ? wordDetailView->SetNoHit() : wordDetailView->UpdateWordListData(nullptr);
    wordCountText->SetText(
        TextTable::GetText("word_dictionary_total_word_count", {Util::IvraCommon::GroupedNumber(total)}));
    const size_t rows = (list_.size() + ROW_COLUMN_CNT - 1) / ROW_COLUMN_CNT + (isLimit ? 1 : 0);
    wordListScroll->Clear();
    if (rows == 0) return;
    wordListScroll->Setup(static_cast<int>(rows), wordListRow, 0);
    const auto shown = wordListScroll->GetComponentsInChildren<WordListRow>();
    if (!shown.empty()) shown.front()->wordListColumnLeft->SetActive();
}

void View::Fill(int row, WordListRow& item) {
    const size_t first = static_cast<size_t>(row) * ROW_COLUMN_CNT;
    const auto click = [this](WordListColumn& column) { OnClickWordListColumn(column); };
    item.wordListColumnLeft->SetUp(GetWordListData(first), click);
    item.wordListColumnRight->SetUp(GetWordListData(first + 1), click);
    const bool isLimit = first >= list_.size();
    item.limitText->gameObject->SetActive(isLimit);
    if (isLimit) item.limitText->SetText(TextTable::GetText("word_dictionary_limit"));
}

void View::OnClickWordListColumn(WordListColumn& column) {
    for (WordListData& data : list_) {
        if (data.status == Status::Selected) data.status = Status::None;
    }
    for (WordListColumn* shown : wordListScroll->GetComponentsInChildren<WordListColumn>()) {
        if (shown->Data()) shown->SetStatus(shown->Data()->status);
    }
    column.SetStatus(Status::Selected);
    wordDetailView->UpdateWordListData(column.Data());
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    view_->onClickBack = &BackToMenu;
    view_->onClickWordSearch = [this] { OnClickBtnWordSearch(); };
    view_->onClickOrderBy = [this] { OnClickBtnOrderBy(); };
    Setup();
}

void Control::OnClickBtnWordSearch() {
    const auto found = [self = Engine::Ref<Control>(this)] {
        if (self) self->SetUpUserWordList();
    };
    ZLKIT::Scene::Manager::AddScene("Setting.WordDictionary.Dialog.Search",
                                    std::make_shared<Dialog::Search::Argument>(found));
}

void Control::OnClickBtnOrderBy() {
    const auto chosen = [self = Engine::Ref<Control>(this)](const Dialog::OrderBy::Order& order) {
        if (!self) return;
        self->order_ = order;
        self->SetUpUserWordList();
    };
    ZLKIT::Scene::Manager::AddScene("Setting.WordDictionary.Dialog.OrderBy",
                                    std::make_shared<Dialog::OrderBy::Argument>(order_, chosen));
}

void Control::Setup() {
    MainMenuView::Create()->SetState(MainMenuView::State::Etc);
    Map::PlayerInfoManager::Show(Map::PlayerInfoManager::Type::Simple);
    if (Context::GetWordDictionaryManager().GetWordMaster()) return SetUpUserWordList();
    StartRoutine(LoadWords());
}

// Once in a run, unless a battle or a game has done it. A run that fails leads back to the title by itself.
Engine::Routine Control::LoadWords() {
    const IVKT::Scene::UI::Indicator::Shown indicator;
    auto& dictionary = Context::GetWordDictionaryManager();
    while (dictionary.IsExecute()) co_await Engine::NextFrame{};
    if (!dictionary.GetWordMaster()) {
        dictionary.Initialize();
        dictionary.LoadWordMaster();
        while (dictionary.IsExecute()) co_await Engine::NextFrame{};
    }
    if (dictionary.GetWordMaster()) SetUpUserWordList();
}

void Control::SetUpUserWordList() {
    const auto& answer = Context::data().UserWordListResponse;
    if (!answer) return;
    std::vector<WordListData> words = CreateWordList(answer.get());
    order_.Apply(words);
    view_->UpdateWordListDataList(std::move(words), answer->total_released_count, answer->is_limit);
}

void Scene::OnInitScene() {
    BgmPlayer::Play(Context::data().BgmHome);
    MainMenuView::SetEnableMenus(false);
}

void Scene::OnStartControl() {
    enableBack = true;
    MainMenuView::SetEnableMenus(true);
}

void Scene::OnStopControl() {
    enableBack = false;
    MainMenuView::SetEnableMenus(false);
}

void Scene::OnBackScene() { BackToMenu(); }

}  // namespace Ivra::Scenes::Setting::WordDictionary

REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::WordListColumn)
REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::WordListRow)
REGISTER_COMPONENT(Ivra::Scenes::Setting::WordDictionary::View)
VIEW_TEMPLATE("Prefabs/Setting/WordDictionary/word_dictionary_top", Ivra::Scenes::Setting::WordDictionary::View)
REGISTER_SCENE(Ivra::Scenes::Setting::WordDictionary)
