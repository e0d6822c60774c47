/*
 * Runs the card list dialog, for looking at cards or picking one. ReceiveArgument copies the
 * options into the model, and OnStart builds the view from them, with a CardCollectionView inside.
 * With enableFilter the cards go through SortTool and the sort and filter controls appear;
 * otherwise they are shown in the given order. Between StartControl and StopControl, taps on icons
 * lead to the card's detail or to the caller's callback, depending on the type. The sort and
 * filter buttons open scenes of their own.
 */
#include "scenes/cards/collection/Scene.h"

#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/filter/Scene.h"
#include "scenes/cards/sort/Scene.h"
#include "scenes/detail/Argument.h"

namespace Ivra::Scenes::Common::CardCollection {

using CardFilter::FilterConditionTool;
using CardSort::SortTool;
using ZLKIT::Scene::Manager;

View* View::Create(const std::string& titleKey) {
    return CreateReady<View>("Prefabs/_Common/card_collection_dialog", [&titleKey](View& view) {
        view.Setup(ZLKIT::Text::Manager::GetText(titleKey), "", {}, Dialog::Size::Large, false, {});
        // Creating the list also makes it the newest open one, which is how SortTool finds it in
        // SetCollectionData.
        view.collectionView = CardCollectionView::Create(view.collectionAnchorPoint);
        SetupButton(*view.btnSort, "collection_sort", view.onClickSort);
        SetupButton(*view.btnFilter, "collection_filter_btn", view.onClickFilter);
    });
}

void View::SetCollectionData(const Options& options) {
    // Must be set before SetDispOrderType, which takes the state of this button as the sign of
    // whether sorting is offered.
    btnSort->gameObject->SetActive(options.enableFilter);
    btnFilter->gameObject->SetActive(options.enableFilter);
    txtSortType->gameObject->SetActive(options.enableFilter);
    SetDispOrderType();
    if (options.enableFilter) {
        // This way unowned cards are always masked, whatever maskUnpossess says; the other branch
        // follows the option.
        SortTool::CreateCharaIconList(options.listupCards, options.default_select_card);
    } else {
        collectionView->SetCardData({.cardDataList = options.listupCards,
                                     .param_type = CharaIconView::ParamType::ALL_OFF,
                                     .maskUnpossess = options.maskUnpossess});
    }
}

void View::SetDispOrderType() {
    // At most one of the two arrows is visible, and none if the sort button is hidden. The filter
    // sign likewise needs the button, besides at least one stored choice.
    const bool isAscending = SortTool::IsAscending(), isShown = btnSort->gameObject->IsActiveSelf();
    imgSortAsc->gameObject->SetActive(isShown && isAscending);
    imgSortDesc->gameObject->SetActive(isShown && !isAscending);
    txtSortType->SetText(SortTool::GetSortTypeText());
    imgFilter->gameObject->SetActive(isShown && FilterConditionTool::CheckIsAnySelected());
}

void Control::OnStart() {
    // A later start keeps the view with its cards and scroll position.
    if (!view_) {
        View* view = View::Create(Own<Model>().options.titleKey);
        view_ = view;
        view->SetCollectionData(Own<Model>().options);
    }
    // A card's detail may have sent the player on to its growth.
    if (!repository->AddAppointmentScene("BringUp.Target")) OwnView<View>()->SetDispOrderType();
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    OwnView<View>()->onClickSort = [this] { OnClickSort(); };
    OwnView<View>()->onClickFilter = [this] { OnClickFilter(); };
    // Icons that are already filled follow this too, because they look the callback up when
    // tapped.
    OwnView<View>()->CollectionView()->onClickIcon = [this](CharaIconView& icon) { OnClickCollectionIcon(icon); };
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    // Without a view there are no callbacks to clear.
    if (!view_) return;
    OwnView<View>()->onClickSort = OwnView<View>()->onClickFilter = nullptr;
    OwnView<View>()->CollectionView()->onClickIcon = nullptr;
}

void Control::OnClickCollectionIcon(CharaIconView& icon) {
    // Saved before anything else happens, so that the next SetCardData on this list can return to
    // the same place.
    OwnView<View>()->CollectionView()->SavePanelOffset();
    const Options& options = Own<Model>().options;
    if (options.type == Type::List) return OpenDetail(icon.cardData());
    // Mirrors the two branches of SetCollectionData: a list with sorting always greys unowned
    // cards, a plain one only with maskUnpossess. Where they are grey, a tap on one neither picks
    // it nor closes the dialog.
    const bool isUnownedGrey = options.enableFilter || options.maskUnpossess;
    if (isUnownedGrey && icon.cardData() && !CardCollectionView::IsPossessed(*icon.cardData())) return;
    // The caller gets the icon before the dialog closes. Without a callback the tap just closes
    // it.
    if (const auto callback = options.onClickIcon) callback(icon);
    OnClickClose();
}

void Control::OpenDetail(const std::shared_ptr<CardData>& card) {
    if (!card) return;
    const bool isOwned = CardCollectionView::IsPossessed(*card);
    // In the order of the struct's fields: an owned card gives true, false, false, true, an
    // unowned one false, true, true, true. The list's own detailOption replaces all four together.
    const CharaDetailOption usual{isOwned, !isOwned, !isOwned, true};
    const CharaDetailOption option = Own<Model>().options.detailOption.value_or(usual);
    Charadetail::Options detail{.card = card,
                                .enableBringup = option.isEnableBringup,
                                .enableHowToGet = option.isEnableHowToGet,
                                .isSampleChara = option.isSampleChara,
                                .doSwitchModeShiftRequest = option.doSwitchModeShiftRequest,
                                .enableInfoButton = true};
    Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(detail)), {}, true);
}

void Control::OnClickSort() {
    // The checked cards go along with the request; the filter scene gets them in the same way.
    const auto& checked = Own<Model>().options.default_select_card;
    Manager::AddScene("Common.CardSort", std::make_shared<CardSort::Argument>(checked, nullptr), {}, true);
}

void Control::OnClickFilter() {
    const auto& checked = Own<Model>().options.default_select_card;
    Manager::AddScene("Common.CardFilter", std::make_shared<CardFilter::Argument>(checked, nullptr), {}, true);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    // Copies the options, so the model doesn't depend on the argument afterwards. This has to come
    // before OnStart, which builds the view from them, and the argument must not be null.
    Own<Model>().options = *argument;
}

}  // namespace Ivra::Scenes::Common::CardCollection

REGISTER_COMPONENT(Ivra::Scenes::Common::CardCollection::View)
VIEW_TEMPLATE("Prefabs/_Common/card_collection_dialog", Ivra::Scenes::Common::CardCollection::View)
REGISTER_SCENE(Ivra::Scenes::Common::CardCollection)
