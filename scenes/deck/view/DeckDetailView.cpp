#include "scenes/deck/view/DeckDetailView.h"

#include <algorithm>

#include "api/card/Card.h"
#include "api/master/Card.h"
#include "data/cards/AbilityData.h"
#include "data/cards/CardData.h"
#include "data/cards/CharaData.h"
#include "data/cards/CharaLuck.h"
#include "data/context/Context.h"
#include "data/store/IDataRepository.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/factory/Manager.h"
#include "framework/ui/text/Manager.h"

namespace Ivra::Scenes::Common {

namespace {

// The same card of the player, whatever its form.
bool IsSame(const CardData* one, const CardData* other) {
    return one && other && one->individual && other->individual &&
           one->individual->card_id == other->individual->card_id;
}

}  // namespace

DeckDetailView* DeckDetailView::Create(int32_t deckNo, CardEvent press, CardEvent longPress,
                                       std::function<void()> ready) {
    auto* page = ZLKIT::GUI::Manager::Create<DeckDetailView>("Prefabs/_Common/DeckDetailView");
    page->deckNo = deckNo;
    page->onClickIcon = std::move(press);
    page->onLongClickIcon = std::move(longPress);
    page->repository = &Util::Context::data();
    page->ViewSetup(std::move(ready));
    return page;
}

void DeckDetailView::ViewSetup(std::function<void()> ready) {
    isCardViewCreate = static_cast<int32_t>(objDeckIconFrameList.size());
    const auto shared = std::make_shared<std::function<void()>>(std::move(ready));
    for (size_t slot = 0; slot < objDeckIconFrameList.size(); ++slot) StartRoutine(CreateIcon(slot, shared));
}

Engine::Routine DeckDetailView::CreateIcon(size_t slot, std::shared_ptr<std::function<void()>> ready) {
    CharaIconView* made = CharaIconView::Create(objDeckIconFrameList[slot]->transform, "deckMember",
                                                CharaIconView::DisplayType::DISPLAY_TYPE_Z);
    charaIconViewList[slot] = made;
    made->onClick = [this](CharaIconView& icon) { Report(onClickIcon, icon); };
    made->onLongClick = [this](CharaIconView& icon) { Report(onLongClickIcon, icon); };
    objEmptyTextList[slot]->transform->SetAsLastSibling();  // the empty icon lies beneath
    objEmptyTextList[slot]->SetActive(false);
    co_await Engine::NextFrame{};
    if (--isCardViewCreate == 0) updateDeckDetailView(nullptr, *ready);
}

void DeckDetailView::OnFrame() {
    Engine::Vector3 place = transform->LocalPosition();
    if (place.z == 0) return;
    place.z = 0;
    transform->SetLocalPosition(place);
}

void DeckDetailView::updateDeckDetailView(const DeckData* deck, const std::function<void()>& completion) {
    if (auto own = repository->GetUserDeck(deckNo)) deckData = std::move(own);
    if (deck && !deckData) deckData = std::make_shared<DeckData>();
    if (deck) deckData->Update(deck);
    if (deckData) {
        for (size_t slot = 0; slot < charaIconViewList.size(); ++slot) SetCardData(deckData->cards[slot], slot);
    }
    if (completion) completion();
}

void DeckDetailView::SetCardData(std::shared_ptr<CardData> card, size_t slot) {
    CharaIconView* icon = charaIconViewList[slot];
    if (!icon) return;
    objEmptyIconList[slot]->SetActive(card == nullptr);
    if (card) icon->SetParamType(CharaParamPart::ParamType::LEVEL_AND_LUK);
    icon->SetCardData(std::move(card));
}

void DeckDetailView::switchBlankView(bool status) {
    if (!deckData) return;
    bool isHintDue = status;
    for (size_t slot = 0; slot < objEmptyTextList.size(); ++slot) {
        const bool isEmpty = deckData->cards[slot] == nullptr;
        if (status && isEmpty) SetCardData(nullptr, slot);
        objEmptyTextList[slot]->SetActive(isHintDue && isEmpty);
        if (isEmpty) isHintDue = false;
    }
}

void DeckDetailView::updateDeckParamType(CharaParamPart::ParamType type) {
    for (const auto& icon : charaIconViewList) {
        if (icon) icon->ChangeAddParts(type);
    }
}

void DeckDetailView::UserCardByDeckParamType() {
    for (const auto& icon : charaIconViewList) {
        if (!icon) continue;
        const auto& card = icon->cardData();
        icon->SetAbilityIconActive(card != nullptr);
        if (!card) continue;
        icon->SetActive(repository->GetCardDataByEvolveId(card->Family()) != nullptr);
    }
}

void DeckDetailView::SetActive(const CardData* card, bool isActive) {
    const auto found = std::ranges::find_if(
        charaIconViewList, [card](const auto& icon) { return icon && IsSame(icon->cardData().get(), card); });
    if (found != charaIconViewList.end()) (*found)->SetActive(isActive);
}

void DeckDetailView::SetCheckMark(const CardData* card, size_t slot, bool isChecked) {
    CharaIconView* icon = charaIconViewList.at(slot);
    if (icon && IsSame(icon->cardData().get(), card)) icon->SetCheck(isChecked);
}

void DeckDetailView::playLeaderAbilityTargetEffect() {
    for (size_t slot = 0; slot < charaIconViewList.size(); ++slot) {
        const auto member = deckData ? deckData->charaDatas[slot] : nullptr;
        if (charaIconViewList[slot]) {
            charaIconViewList[slot]->SetLeaderAbilityActiveEffect(member && deckData->IsTargetOfLeaderAbility(*member));
        }
    }
}

void DeckDetailView::resetLeaderAbilityTargetEffect() {
    for (const auto& icon : charaIconViewList) {
        if (icon) icon->SetLeaderAbilityActiveEffect(false);
    }
}

void DeckDetailView::deleteAddParts() {
    for (const auto& icon : charaIconViewList) {
        if (!icon) continue;
        icon->SetCheck(false);
        icon->EnableStageBadge(false);
    }
}

std::shared_ptr<CharaData> DeckDetailView::getDeckLeader() const { return deckData ? deckData->leader() : nullptr; }

std::string DeckDetailView::getLeaderSkillName() const {
    const auto leader = getDeckLeader();
    std::string name;
    if (leader && leader->leaderAbility)
        name = CharaLuck::ChangeLuckBoostText(leader->param.get(), leader->leaderAbility.get(), true);
    return name.empty() ? ZLKIT::Text::Manager::GetText("common_leader_ability_none") : name;
}

void DeckDetailView::Report(const CardEvent& event, const CharaIconView& icon) const {
    if (!event) return;
    DeckCardData pressed;
    if (deckData) {
        pressed.DeckNo = deckData->deckNo;
        pressed.EquipId = deckData->equipId;
        // By its place: another card may be in the same form.
        const auto place = std::ranges::find(charaIconViewList, &icon, &Engine::Ref<CharaIconView>::Get);
        const auto slot = static_cast<size_t>(place - charaIconViewList.begin());
        if (slot < deckData->cards.size() && deckData->cards[slot]) {
            pressed.DeckIndex = static_cast<int32_t>(slot);
            pressed.CardData = deckData->cards[slot];
        }
    }
    event(pressed);
}

}  // namespace Ivra::Scenes::Common

REGISTER_COMPONENT(Ivra::Scenes::Common::DeckDetailView)
VIEW_TEMPLATE("Prefabs/_Common/DeckDetailView", Ivra::Scenes::Common::DeckDetailView)
