#include "scenes/cards/filter/Scene.h"

#include "assets/sound/SePlayer.h"
#include "data/resources/ImageResourceManager.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Utf.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/filter/word/Scene.h"
#include "words/kana/KanaConfig.h"

namespace Ivra::Scenes::Common::CardFilter {

using Util::ItemUtil;

// Elements and peoples have their signs, all others words.
void FilterBtnView::Init() {
    gameObject->SetActive(FilterConditionTool::IsKnown(filterType));
    toggle->SetOnSilently(FilterConditionTool::IsSelected(filterType));
    toggle->onValueChanged.AddListener(this, [](bool) { SePlayer::Play(Sound::COMMON::SE_DECISION); });
    if (!icon) return;
    const int32_t number = static_cast<int32_t>(filterType) % 100 + 1;
    const bool isElement = filterType <= FilterType::HEAVEN;
    Util::ImageResourceManager::LoadFromAB(
        isElement ? ItemUtil::GetElementIconPath(number) : ItemUtil::GetRaceIconPath(number, ItemUtil::IconSize::SMALL),
        icon);
}

View* View::Create() {
    return CreateOnce<View>("Prefabs/_Common/Dialog/filter_window", [](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText("collection_filter"), "", {}, Dialog::Size::Default, false, {});
        SetupButton(*view.btnFilter, "collection_filter_exec", view.onClickExecFilter);
        SetupButton(*view.btnAllClear, "collection_filter_reset", view.onClickResetFilter);
        SetupButton(*view.btnWord, "collection_filter_word", view.onClickWord);
        for (FilterBtnView* button : view.GetFilterBtnList()) button->Init();
    });
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    SelectWords(FilterConditionTool::GetWordIds());
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickExecFilter = [this] { OnClickExecFilter(); };
    OwnView<View>()->onClickResetFilter = [this] { OnClickResetFilter(); };
    OwnView<View>()->onClickWord = [this] { OnClickWord(); };
}

void Control::OnClickResetFilter() {
    for (FilterBtnView* button : OwnView<View>()->GetFilterBtnList()) button->toggle->SetOnSilently(false);
    SelectWords({});
}

void Control::OnClickWord() {
    const auto chosen = [self = Engine::Ref<Control>(this)](const std::vector<int32_t>& ids) {
        if (self) self->SelectWords(ids);
    };
    ZLKIT::Scene::Manager::AddScene("Common.CardFilter.SubWindow.Word",
                                    std::make_shared<SubWindow::Word::Argument>(wordIds, chosen), {}, true);
}

void Control::SelectWords(const std::vector<int32_t>& ids) {
    wordIds = ids;
    std::u16string letters;
    for (const int32_t id : ids) letters += KanaConfig::ToChar(id, KanaConfig::Non);
    OwnView<View>()->txtWord->SetText(Engine::ToUtf8(letters));
}

void Control::OnClickExecFilter() {
    for (const FilterBtnView* button : OwnView<View>()->GetFilterBtnList())
        FilterConditionTool::Select(button->filterType, button->toggle->IsOn());
    FilterConditionTool::SelectWords(wordIds);
    CardSort::SortTool::CreateCharaIconList(FilterConditionTool::GetFilteredCardList(),
                                            Own<Model>().check_mark_card_list);
    OnClickClose();
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().check_mark_card_list = argument->check_mark_card_list;
    Own<Model>().closed = argument->closed;
}

}  // namespace Ivra::Scenes::Common::CardFilter

REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::FilterBtnView)
REGISTER_COMPONENT(Ivra::Scenes::Common::CardFilter::View)
VIEW_TEMPLATE("Prefabs/_Common/Dialog/filter_window", Ivra::Scenes::Common::CardFilter::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardFilter)
