#pragma once

#include <array>
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/object/OptionalRef.h"
#include "engine/ui/ScrollView.h"
#include "framework/ui/widgets/ReuseScroll.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Scenes::Common {

// The scrolling list of card CharaIconViewList, four side by side, that the dialogs about cards show. Who sorts or
// filters the cards finds the newest of them here.
class CardCollectionView : public Engine::Component {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;

    // A card counts as part of one of these lists when any form of it is.
    struct Contents {
        Cards cardDataList;  // in their order
        Cards checkCardList;
        Cards maskCardList, unavailableList;  // shown in grey, like the checked ones
        CharaIconView::DisplayType chara_icon_type = CharaIconView::DisplayType::DISPLAY_TYPE_Z;
        CharaIconView::ParamType param_type = CharaIconView::ParamType::LEVEL_AND_LUK;
        bool maskUnpossess = false;
    };

    CharaIconView::Tapped onClickIcon, onLongClickIcon;

    static CardCollectionView* Create(Engine::Transform* parent);
    static CardCollectionView* GetInstance();

    void SetCardData(Contents contents);
    const Contents& GetContents() const { return contents_; }
    // Other check marks on the same cards.
    void SetChecked(Cards checked);
    // The next list begins where this one stands.
    void SavePanelOffset();
    void SetScrollEnable(bool status) { scroll_rect->vertical = status; }
    // The icon that shows the card now; nullptr for none.
    CharaIconView* FindIcon(int64_t cardId) const;

    static bool IsPossessed(const CardData& card);

protected:
    void OnCreate() override;
    void OnLateFrame() override;
    void OnDestroy() override { CharaIconView::isClickDisabled = false; }

    Engine::Ref<ZLKIT::GUI::ReuseScroll> scroll;
    Engine::Ref<Engine::ScrollView> scroll_rect;
    Engine::OptionalRef<Engine::SceneObject> noCardText;

public:
    RECORD(CardCollectionView, scroll, scroll_rect, noCardText)

private:
    void FillRow(int32_t row, Engine::SceneObject& object);
    void SetupIconView(CharaIconView& icon, const std::shared_ptr<CardData>& card);

    static inline std::vector<Engine::Ref<CardCollectionView>> open;  // each above the one before
    Contents contents_;
    float panelOffset = 0;
};

// One row of the list.
class CardItemView : public Engine::Component {
public:
    static constexpr int32_t POS_NUM = 4;

    std::array<Engine::Ref<Engine::Transform>, POS_NUM> rootIconPos;
    RECORD(CardItemView, rootIconPos)

    std::array<Engine::Ref<CharaIconView>, POS_NUM> CharaIconViewList;  // made when they are first needed
};

}  // namespace Ivra::Scenes::Common
