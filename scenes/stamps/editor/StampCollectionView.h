#pragma once

#include <array>
#include <vector>

#include "framework/ui/widgets/ReuseScroll.h"
#include "scenes/stamps/editor/StampIconView.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

// One row of the collection.
class StampCollectionRowView : public Engine::Component {
public:
    static constexpr size_t STAMP_ROW_NUM = 4;

    std::array<Engine::Ref<StampIconView>, STAMP_ROW_NUM> _stampIconViews;
    RECORD(StampCollectionRowView, _stampIconViews)
};

// The stamps from which the player chooses.
class StampCollectionView : public Engine::Component {
public:
    Engine::Ref<ZLKIT::GUI::ReuseScroll> _reuseScroll;
    RECORD(StampCollectionView, _reuseScroll)

    StampIconView::Pressed onPressStamp, onLongPressStamp;

    void ScrollSetup(std::vector<StampDeckDetailData> stamps);
    // Marks those that are in the deck.
    void UpdateStatus(const StampDeckData& deck);

private:
    void FillRow(int32_t row, Engine::SceneObject& object) const;

    std::vector<StampDeckDetailData> stamps_;
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
