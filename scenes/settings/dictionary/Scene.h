#pragma once

#include <functional>
#include <vector>

#include "engine/ui/Image.h"
#include "framework/ui/scene/ProjectScene.h"
#include "framework/ui/widgets/ButtonCommon.h"
#include "scenes/settings/dictionary/Detail.h"
#include "scenes/settings/dictionary/OrderBy.h"

// The scene "Setting.WordDictionary": all words that the player has formed, by their readings.
namespace Ivra::Scenes::Setting::WordDictionary {

// One reading in the list.
class WordListColumn : public Engine::Component {
public:
    using Clicked = std::function<void(WordListColumn&)>;

    Engine::Ref<Engine::Text> buttonText;
    Engine::Ref<Engine::Image> buttonImage, dictionaryImage;  // the latter: there is a meaning
    Engine::Ref<Engine::Button> button;
    Engine::Ref<Engine::SceneObject> newLabel, selectLabel;
    std::vector<Engine::SpriteAsset> sprites;  // by status
    RECORD(WordListColumn, buttonText, buttonImage, dictionaryImage, button, newLabel, selectLabel, sprites)

    void SetUp(WordListData* data, const Clicked& click);  // nullptr: there is nothing
    void SetStatus(WordListData::WordListDataStatus status);
    void SetActive();  // as a tap does, without its sound
    WordListData* Data() const { return data_; }

private:
    WordListData* data_ = nullptr;
    Clicked click_;
};

// Two readings side by side.
class WordListRow : public Engine::Component {
public:
    Engine::Ref<WordListColumn> wordListColumnLeft, wordListColumnRight;
    Engine::Ref<Engine::Text> limitText;  // says that there is more than the list holds
    RECORD(WordListRow, wordListColumnLeft, wordListColumnRight, limitText)
};

class View : public IVKT::Scene::ViewBase {
public:
    static constexpr size_t ROW_COLUMN_CNT = 2;

    std::function<void()> onClickBack, onClickWordSearch, onClickOrderBy;

    Engine::Ref<WordDetailView> wordDetailView;
    Engine::Ref<ZLKIT::GUI::ReuseScroll> wordListScroll;
    Engine::TemplateOf<WordListRow> wordListRow;
    Engine::Ref<IVKT::Scene::UI::ButtonAnimation> btnBack;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnWordSearch, btnOrderBy;
    Engine::Ref<Engine::SceneObject> searchOn;  // not all words are listed
    Engine::Ref<Engine::Text> wordCountText, noHitText;
    RECORD(View, wordDetailView, wordListScroll, wordListRow, btnBack, btnWordSearch, btnOrderBy, searchOn,
           wordCountText, noHitText)

    static View* Create();
    void UpdateWordListDataList(std::vector<WordListData> list, int32_t total, bool isLimit);

private:
    void Fill(int row, WordListRow& item);
    WordListData* GetWordListData(size_t index) { return index < list_.size() ? &list_[index] : nullptr; }
    void OnClickWordListColumn(WordListColumn& column);

    std::vector<WordListData> list_;
};

class Control : public IVKT::Scene::ControlBase {
public:
    void OnStart();

private:
    void Setup();
    Engine::Routine LoadWords();
    void OnClickBtnWordSearch();
    void OnClickBtnOrderBy();
    void SetUpUserWordList();

    Engine::Ref<View> view_;
    Dialog::OrderBy::Order order_;
};

class Scene : public IVKT::Scene::SceneBase {
public:
    Engine::Ref<Control> control_;

    void OnInitScene() override;
    void OnStartScene() override { control_->OnStart(); }
    void OnStartControl() override;
    void OnStopControl() override;
    void OnBackScene() override;
};

}  // namespace Ivra::Scenes::Setting::WordDictionary
