#include "scenes/stamps/editor/StampDeckView.h"

#include "assets/sound/SePlayer.h"
#include "engine/object/ClassRegistry.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

void StampDeckDetailView::UpdateDeck(const StampDeckData& deck, int32_t selected) {
    const int32_t firstEmpty = deck.PlaceOf(StampDeckData::EMPTY_ID);
    for (int32_t place = 0; place < static_cast<int32_t>(icons.size()); ++place) {
        const int32_t id = deck.StampIds[static_cast<size_t>(place)];
        StampIconView& icon = *icons[static_cast<size_t>(place)];
        icon.SetUpIconView({.StampDeckIndex = place,
                            .StampId = id,
                            .Status = place == selected               ? StampIconStatus::Selected
                                      : id == StampDeckData::EMPTY_ID ? StampIconStatus::None
                                                                      : StampIconStatus::DeckSet});
        if (icon.objEmptyText) icon.objEmptyText->SetActive(place == firstEmpty && place != selected);
    }
}

void StampDeckView::OnCreate() {
    for (int32_t index = 0; index < StampDeckData::MAX_DECK_NUM; ++index) {
        _deckSelectToggle[static_cast<size_t>(index)]->onValueChanged.AddListener(this, [this, index](bool isOn) {
            if (!isOn) return;
            SePlayer::Play(Sound::COMMON::SE_DECISION);
            if (const auto callback = onSelectDeck) callback(index);
        });
    }
}

void StampDeckView::SetPressEvents(const StampIconView::Pressed& press, const StampIconView::Pressed& longPress) {
    for (const auto& page : _stampDeckDetails) {
        for (const auto& icon : page->icons) {
            icon->onPressStamp = press;
            icon->onLongPressStamp = longPress;
        }
    }
}

void StampDeckView::ChangeSelectDeck(int32_t index) {
    for (size_t i = 0; i < _stampDeckDetails.size(); ++i) {
        _stampDeckDetails[i]->gameObject->SetActive(static_cast<int32_t>(i) == index);
    }
}

}  // namespace Ivra::Scenes::Common::Stamp::Edit

REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::StampDeckDetailView)
REGISTER_COMPONENT(Ivra::Scenes::Common::Stamp::Edit::StampDeckView)
