#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/assets/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "framework/ui/widgets/LongPressEvent.h"
#include "widgets/CharaIconView.h"

namespace Ivra::Http::Gacha {
struct CandidateLineup;
}

namespace Ivra::Scenes::GachaList::Choice {

using CardPtr = std::shared_ptr<Common::CardData>;

// The family that a character belongs to; lotteries name characters by it. 0 without a card.
int32_t FamilyOf(const CardPtr& card);
bool IsOwned(const CardPtr& card);

// A place for a character that the player picks. While it is free, it tells for whom it is.
class ChoiceIcon : public Engine::Component {
public:
    std::function<void(ChoiceIcon&)> onClick, onLongClick;

    Engine::Ref<Engine::Transform> trsIconPos;
    Engine::Ref<Engine::Image> imgRarity, imgTag;
    Engine::Ref<Engine::SceneObject> imgPossession, objSelection;
    Engine::Ref<IVKT::Scene::UI::LongPressEvent> btnEvent;
    // In place of a character, for all that have no place of their own: how many of them are picked.
    Engine::Ref<Engine::SceneObject> lowRarity;
    Engine::Ref<Engine::Text> txtSelectNum;
    RECORD(ChoiceIcon, trsIconPos, imgRarity, imgTag, imgPossession, objSelection, btnEvent, lowRarity, txtSelectNum)

    void SetCard(const CardPtr& card);
    const CardPtr& Card() const { return card_; }
    void SetLineup(const Http::Gacha::CandidateLineup& lineup);
    void SetSelectNum(size_t current, int32_t max);
    // The next character takes the place of this one.
    void SetMarked(bool isMarked);
    bool IsMarked() const { return isMarked_; }

protected:
    void OnCreate() override;

private:
    Engine::Ref<Common::CharaIconView> icon_;
    CardPtr card_;
    bool isMarked_ = false;
};

// All places of a lottery, four in a row.
class ChoiceIcons : public Engine::Component {
public:
    Engine::TemplateOf<ChoiceIcon> icon;
    RECORD(ChoiceIcons, icon)

    // With `hasOthers`, another place stands behind them for those that have none.
    void Setup(int32_t count, bool hasOthers);
    // Each group of candidates has its own places, one group behind the other.
    void SetLineups(const std::vector<std::shared_ptr<Http::Gacha::CandidateLineup>>& lineups);
    // Each gets the first free place that is for him. The others become free.
    void SetCards(const std::vector<CardPtr>& cards);

    const std::vector<Engine::Ref<ChoiceIcon>>& Icons() const { return icons_; }
    ChoiceIcon* Others() const { return others_; }
    std::vector<CardPtr> Cards() const;
    bool IsFull() const { return Cards().size() == icons_.size(); }

private:
    bool IsFor(size_t place, const CardPtr& card) const;

    std::vector<Engine::Ref<ChoiceIcon>> icons_;
    std::vector<std::shared_ptr<Http::Gacha::CandidateLineup>> lineups_;  // by place; none where all are for anybody
    Engine::Ref<ChoiceIcon> others_;
};

// Darkens a character's icon, with a check mark over it.
void Mark(Common::CharaIconView& icon, bool isMarked);
// Tells everything about a character that the player may pick.
void OpenDetail(const CardPtr& card);

}  // namespace Ivra::Scenes::GachaList::Choice
