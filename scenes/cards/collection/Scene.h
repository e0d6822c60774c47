#pragma once

#include <memory>
#include <optional>
#include <string>

#include "scenes/cards/CardCollectionView.h"
#include "scenes/common/dialog/Scene.h"

// The scene "Common.CardCollection": a list of cards, to look at them or to pick one.
namespace Ivra::Scenes::Common::CardCollection {

using Cards = CardCollectionView::Cards;

enum class Type : int32_t { List, Select };  // a tap tells about the card; or it picks it and closes

// How "Common.Charadetail" opens for a card of the list.
struct CharaDetailOption {
    bool isEnableBringup = false, isEnableHowToGet = false, isSampleChara = false, doSwitchModeShiftRequest = false;
};

struct Options {
    Type type = Type::List;
    Cards listupCards;
    Cards default_select_card;  // with a check mark
    CharaIconView::Tapped onClickIcon;
    bool enableFilter = true;  // the player may sort and choose; otherwise the list is the given one
    bool maskUnpossess = false;
    std::optional<CharaDetailOption> detailOption;  // without one, it depends on whether the player has the card
    std::string titleKey = "collection_title";
};

struct Argument : Engine::Boxed, Options {
    explicit Argument(Options options) : Options(std::move(options)) {}
};

class Model : public Dialog::Model {
public:
    Options options;
};

class View : public Dialog::View {
public:
    std::function<void()> onClickSort, onClickFilter;

    Engine::Ref<Engine::Transform> collectionAnchorPoint;
    Engine::Ref<IVKT::Scene::UI::ButtonCommon> btnSort, btnFilter;
    Engine::Ref<Engine::Image> imgSortDesc, imgSortAsc;
    Engine::Ref<Engine::Image> imgFilter;  // some cards are left out
    Engine::Ref<Engine::Text> txtSortType;
    DERIVED_RECORD(View, Dialog::View, collectionAnchorPoint, btnSort, btnFilter, imgSortDesc, imgSortAsc, imgFilter,
                   txtSortType)

    static View* Create(const std::string& titleKey);
    void SetCollectionData(const Options& options);
    void SetDispOrderType();
    CardCollectionView* CollectionView() const { return collectionView; }

private:
    Engine::Ref<CardCollectionView> collectionView;
};

class Control : public Dialog::Control {
public:
    void OnStart() override;
    void StartControl() override;
    void StopControl() override;

private:
    void OnClickCollectionIcon(CharaIconView& icon);
    void OnClickSort();
    void OnClickFilter();
    void OpenDetail(const std::shared_ptr<CardData>& card);
};

class Scene : public Dialog::Scene {
public:
    RECEIVES_ARGUMENTS(Argument)
    void ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument);
};

}  // namespace Ivra::Scenes::Common::CardCollection
