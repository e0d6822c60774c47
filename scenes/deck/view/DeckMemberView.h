#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "data/store/model/DeckData.h"
#include "engine/ui/Text.h"
#include "widgets/CharaIconView.h"
#include "widgets/InfoScrollView.h"

namespace Ivra::Scenes::Common {

// A party in one line of icons, with its strength and what its leader does. Cards come and go one by one.
class DeckMemberView : public Engine::Component {
public:
    CharaIconView::Tapped onClickIcon, onLongClickIcon;

    std::array<Engine::Ref<Engine::Transform>, DeckData::MAX_CARD_NUM> transIcons;
    std::array<Engine::Ref<Engine::SceneObject>, DeckData::MAX_CARD_NUM> frames;  // of the empty places
    Engine::OptionalRef<Engine::Text> txtHP;
    Engine::OptionalRef<InfoScrollView> infoView;
    RECORD(DeckMemberView, transIcons, frames, txtHP, infoView)

    static DeckMemberView* Create(Engine::Transform* parent = nullptr);

    void SetDeckData(const DeckData& deck, bool playsAnimation = false);
    void SetDeckData(const DeckData& deck, CharaIconView::DisplayType type);
    void UpdateLeader(const CardData* card);
    void Clear();
    // Both answer the place, counted from 1, or 0 when there is none.
    int32_t AddCard(const std::shared_ptr<CardData>& card);
    int32_t RemoveCard(const CardData& card);

    int32_t GetDeckHp() const;
    std::vector<std::shared_ptr<CardData>> GetCards() const;
    void SetFrameActive(size_t slot, bool isActive) { frames.at(slot)->SetActive(isActive); }

private:
    void SetCard(size_t slot, const std::shared_ptr<CardData>& card, bool playsAnimation);
    void ShowText(const std::string& text);
    void ShowHp(const std::string& text);

    std::array<Engine::Ref<CharaIconView>, DeckData::MAX_CARD_NUM> iconViews;  // made when they are first needed
    CharaIconView::DisplayType iconDispType = CharaIconView::DisplayType::DISPLAY_TYPE_F;
};

}  // namespace Ivra::Scenes::Common
