/*
 * Shows the stamps in a scroll list that reuses its rows. ScrollSetup keeps the list and counts
 * the rows, FillRow puts the stamps into a row whenever the scroll asks, and UpdateStatus changes
 * the marks and has the rows filled again.
 */
#include "scenes/stamps/editor/StampCollectionView.h"

#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

void StampCollectionView::ScrollSetup(std::vector<StampDeckDetailData> stamps) {
    stamps_ = std::move(stamps);
    _reuseScroll->Clear();
    // A new row and a reused one are filled alike, so FillRow must set everything that could be
    // left from before.
    _reuseScroll->onStartItem =
        _reuseScroll->onUpdateItem = [this](int row, Engine::SceneObject* object) { FillRow(row, *object); };
    constexpr size_t kColumns = StampCollectionRowView::STAMP_ROW_NUM;
    // Rounds up: 9 stamps in rows of 4 make (9 + 3) / 4 = 3 rows, and none make 0, for which the
    // scroll isn't set up.
    const auto rows = static_cast<int>((stamps_.size() + kColumns - 1) / kColumns);
    if (rows > 0) _reuseScroll->Setup(rows, 0);
}

void StampCollectionView::UpdateStatus(const StampDeckData& deck) {
    for (StampDeckDetailData& stamp : stamps_) {
        // A stamp for sale keeps its status, by which the control knows to offer the shop.
        if (stamp.Status == StampIconStatus::NotHave) continue;
        stamp.Status = deck.PlaceOf(stamp.StampId) < 0 ? StampIconStatus::Active : StampIconStatus::DeckSet;
    }
    if (!stamps_.empty()) _reuseScroll->Refresh();
}

void StampCollectionView::FillRow(int32_t row, Engine::SceneObject& object) const {
    const auto& icons = object.GetComponent<StampCollectionRowView>()->_stampIconViews;
    for (size_t column = 0; column < icons.size(); ++column) {
        const size_t index = static_cast<size_t>(row) * icons.size() + column;
        // Icons past the end are hidden: with 9 stamps, row 2 shows index 8 and hides the other
        // three.
        icons[column]->gameObject->SetActive(row >= 0 && index < stamps_.size());
        if (row < 0 || index >= stamps_.size()) continue;
        icons[column]->SetUpIconView(stamps_[index]);
        icons[column]->onPressStamp = onPressStamp;
        icons[column]->onLongPressStamp = onLongPressStamp;
    }
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit

REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::StampCollectionRowView)
REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::StampCollectionView)
