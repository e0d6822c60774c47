#pragma once

#include <array>
#include <functional>

#include "engine/ui/Toggle.h"
#include "scenes/stamps/editor/StampIconView.h"

namespace Ivra::Scenes::Common::Stamp::Edit {

// The twelve places of one deck.
class StampDeckDetailView : public Engine::Component {
public:
    std::array<Engine::Ref<StampIconView>, StampDeckData::MAX_DECK_STAMP_NUM> icons;
    RECORD(StampDeckDetailView, icons)

    // `selected` is the place that is picked, or -1.
    void UpdateDeck(const StampDeckData& deck, int32_t selected);
};

// The three decks, of which tabs show one.
class StampDeckView : public Engine::Component {
public:
    template <class T>
    using Each = std::array<Engine::Ref<T>, StampDeckData::MAX_DECK_NUM>;

    Each<Engine::Toggle> _deckSelectToggle;
    Each<StampDeckDetailView> _stampDeckDetails;
    RECORD(StampDeckView, _deckSelectToggle, _stampDeckDetails)

    std::function<void(int32_t index)> onSelectDeck;
    void SetPressEvents(const StampIconView::Pressed& press, const StampIconView::Pressed& longPress);
    void ChangeSelectDeck(int32_t index);

protected:
    void OnCreate() override;
};

}  // namespace Ivra::Scenes::Common::Stamp::Edit
