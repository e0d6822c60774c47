/*
 * Shows the places for picked characters: ChoiceIcon draws one place, and ChoiceIcons makes a row
 * of them and spreads the cards over it. Setup has to create the places before lineups or cards
 * are set, and SetLineups has to come before SetCards if places are bound to groups. The cards
 * live in the places themselves, and Cards reads them back from there. Cards are compared by
 * family throughout, with the free functions at the top.
 */
#include "scenes/lottery/choice/ChoiceIcon.h"

#include <algorithm>

#include "api/gacha/SelectGacha.h"
#include "api/master/Card.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/ItemUtil.h"
#include "engine/base/Format.h"
#include "engine/object/ClassRegistry.h"
#include "scenes/detail/Scene.h"

namespace Ivra::Scenes::GachaList::Choice {

using Common::CharaIconView;
using Util::ImageResourceManager;
using Util::ItemUtil;

int32_t FamilyOf(const CardPtr& card) { return card ? card->Family() : 0; }

bool IsOwned(const CardPtr& card) {
    const auto families = Util::Context::data().GetUserCardEvolveIds();
    return std::ranges::find(families, FamilyOf(card)) != families.end();
}

// The check mark and the mask go on together while the icon turns inactive, and the other way
// round.
void Mark(CharaIconView& icon, bool isMarked) {
    icon.SetCheck(isMarked);
    icon.SetMask(isMarked);
    icon.SetActive(!isMarked);
}

void OpenDetail(const CardPtr& card) {
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    Common::Charadetail::Scene::OpenCharaDetail(FamilyOf(card));
}

void ChoiceIcon::OnCreate() {
    icon_ = CharaIconView::Create(trsIconPos, "", CharaIconView::DisplayType::DISPLAY_TYPE_F);
    icon_->SetParamType(CharaIconView::ParamType::ALL_OFF);
    // Leaves the touches to btnEvent, which lies with the place and not with the icon.
    icon_->SetIconCharaRaycastTarget(false);
    btnEvent->onClick.AddListener(this, [this] {
        if (const auto callback = onClick) callback(*this);
    });
    btnEvent->onLongPress.AddListener(this, [this] {
        // A long press needs a card, whereas a click is reported for an empty place too.
        if (const auto callback = onLongClick; callback && card_) callback(*this);
    });
    lowRarity->SetActive(false);
    objSelection->SetActive(false);
    imgRarity->gameObject->SetActive(false);
    imgTag->gameObject->SetActive(false);
    SetCard(nullptr);
}

void ChoiceIcon::SetCard(const CardPtr& card) {
    card_ = card;
    icon_->SetCardData(card);
    // The rarity picture stands in for a missing card, so it shows only while the place is empty.
    imgRarity->SetEnabled(!card);
    imgPossession->SetActive(card && IsOwned(card));
}

void ChoiceIcon::SetLineup(const Http::Gacha::CandidateLineup& lineup) {
    imgRarity->gameObject->SetActive(true);
    ImageResourceManager::LoadFromAB(ItemUtil::GetRarityIconPath(lineup.rarity + 1), imgRarity,
                                     [self = Engine::Ref<ChoiceIcon>(this)] {
                                         // The picture may arrive late, when a card has been set
                                         // or the icon is gone. So the reference is checked and
                                         // visibility settled again from the present card.
                                         if (self) self->imgRarity->SetEnabled(!self->card_);
                                     });
    imgTag->gameObject->SetActive(lineup.label >= 1);
    if (lineup.label >= 1) ImageResourceManager::LoadFromAB(ItemUtil::GetGachaCategoryImagePath(lineup.label), imgTag);
}

void ChoiceIcon::SetSelectNum(size_t current, int32_t max) {
    lowRarity->SetActive(true);
    // Too few picks turn the first number red: 2 of 3 is red, 3 of 3 is plain.
    const bool isComplete = static_cast<int32_t>(current) >= max;
    txtSelectNum->SetText(Engine::Format(isComplete ? "{0}/{1}" : "<color=#FF2323FF>{0}</color>/{1}",
                                         {static_cast<int32_t>(current), max}));
}

void ChoiceIcon::SetMarked(bool isMarked) {
    isMarked_ = isMarked;
    if (card_) Mark(*icon_, isMarked);
}

void ChoiceIcons::Setup(int32_t count, bool hasOthers) {
    for (int32_t i = 0; i < count; ++i) icons_.push_back(icon.Instantiate(transform));
    // Kept apart from icons_, so SetCards and Cards pass it by.
    if (hasOthers) others_ = icon.Instantiate(transform);
}

void ChoiceIcons::SetLineups(const std::vector<std::shared_ptr<Http::Gacha::CandidateLineup>>& lineups) {
    // Repeats each group once per pick, so that an index in lineups_ is also a place. Groups with
    // 2 and 1 picks give A, A, B for places 0 to 2. Setup must have made at least that many
    // places.
    for (const auto& lineup : lineups)
        lineups_.insert(lineups_.end(), static_cast<size_t>(lineup->num_of_selection), lineup);
    for (size_t i = 0; i < lineups_.size(); ++i) icons_[i]->SetLineup(*lineups_[i]);
}

bool ChoiceIcons::IsFor(size_t place, const CardPtr& card) const {
    // Without groups, each place takes any card.
    if (lineups_.empty()) return true;
    const auto& offered = lineups_[place]->lineup;
    return std::ranges::find(offered, FamilyOf(card)) != offered.end();
}

// Each card takes the first free place whose group offers it, and one that fits nowhere is
// dropped. With places A, A, B, the cards b, a1, a2 land on 2, 0 and 1. Places left over are
// emptied, so the call replaces the whole row.
void ChoiceIcons::SetCards(const std::vector<CardPtr>& cards) {
    std::vector<CardPtr> placed(icons_.size());
    for (const CardPtr& card : cards) {
        size_t place = 0;
        while (place < placed.size() && (placed[place] || !IsFor(place, card))) ++place;
        if (place < placed.size()) placed[place] = card;
    }
    for (size_t i = 0; i < icons_.size(); ++i) icons_[i]->SetCard(placed[i]);
}

// Goes by place and skips the empty ones, so the order can differ from the one given to SetCards:
// the cards above come back as a1, a2, b.
std::vector<CardPtr> ChoiceIcons::Cards() const {
    std::vector<CardPtr> cards;
    for (const auto& place : icons_) {
        if (place->Card()) cards.push_back(place->Card());
    }
    return cards;
}

}  // namespace Ivra::Scenes::GachaList::Choice

REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::ChoiceIcon)
REGISTER_COMPONENT(Ivra::Scenes::GachaList::Choice::ChoiceIcons)
