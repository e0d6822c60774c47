#include <algorithm>

#include "api/card/Card.h"
#include "api/card/DeckCalls.h"
#include "api/master/Card.h"
#include "api/tutorial/TutorialDef.h"
#include "api/user/User.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/store/IDataRepository.h"
#include "data/util/SceneReserver.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/text/Manager.h"
#include "scenes/cards/SortTool.h"
#include "scenes/cards/filter/Scene.h"
#include "scenes/cards/sort/Scene.h"
#include "scenes/common/requests/Connect.h"
#include "scenes/deck/Forms.h"
#include "scenes/deck/editor/Scene.h"
#include "scenes/detail/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::Common::DeckEdit {

using Tutorial::TutorialManager;
using TextTable = ZLKIT::Text::Manager;
using ZLKIT::Scene::Manager;

namespace {

int64_t IdOf(const CardData* card) { return card && card->individual ? card->individual->card_id : 0; }

int32_t PlaceOf(const DeckData& deck, const CardData& card) {
    const auto place = std::ranges::find(deck.cards, IdOf(&card), [](const auto& other) { return IdOf(other.get()); });
    return place == deck.cards.end() ? -1 : static_cast<int32_t>(place - deck.cards.begin());
}

bool StartLesson(int32_t step) {
    return TutorialManager::CheckStartTutorialMain(TutorialDef::TUTORIAL_DECK_UPDATE, step);
}

void PlayPut() { SePlayer::Play(Sound::SIM::OPEN_DROPITEM); }

}  // namespace

bool Model::IsAvailableCard(const CardData& card) const {
    return std::ranges::none_of(UnAvailableCardIdList, [&card](int32_t id) {
        const auto row = card.Repository().GetCardBase(id);
        return row && row->evolve_base_id == card.Family();
    });
}

void Control::OnStart() {
    if (view_) {  // something that lay over the editor has gone
        UpdateCardView();
        if (std::exchange(isOpneEquip, false)) UpdateEquipment();
        OwnView<View>()->SetDispOrderType();
        OwnView<View>()->SetupFilterBtnStatus();
        CardSort::SortTool::SortUnavailableList(Own<Model>().UnAvailableCardIdList);
        return UpdateDeckEditView();
    }
    View* view = View::Create();
    view_ = view;
    const auto& given = Own<Model>().extra_deck_data;
    view->edit_deck_data = given ? AdoptDeck(*given) : repository->selectedUserDeck();
    if (!view->edit_deck_data) view->edit_deck_data = std::make_shared<DeckData>(1, std::vector<CardPtr>(12), 0);
    view->SetDeckView([self = Engine::Ref<Control>(this)] {
        if (self) self->CompleteDeckView();
    });
}

void Control::CompleteDeckView() {
    OwnView<View>()->SetCollectionData(Own<Model>().UnAvailableCardIdList);
    UpdateDeckEditView();
}

// The player's own cards in place of the given ones, each once; whose the given ones are, their numbers don't tell. The
// leader's place stays empty if the player doesn't have him; the others move up.
std::shared_ptr<DeckData> Control::AdoptDeck(const DeckData& given) const {
    std::vector<CardPtr> cards(DeckData::MAX_CARD_NUM);
    size_t next = 0;
    for (const auto& card : given.cards) {
        const CardPtr own = card ? repository->GetCardDataByEvolveId(card->Family()) : nullptr;
        const auto isOwn = [&own](const CardPtr& other) { return IdOf(other.get()) == IdOf(own.get()); };
        if (own && own->individual && std::ranges::none_of(cards, isOwn)) {
            cards[next++] = InForm(*own, card->baseId());
        } else if (next == 0) {
            next = 1;
        }
    }
    // So does the equipment, if it is his, too.
    const auto& equipment = repository->user->equip_items;
    const bool isOwned =
        std::ranges::any_of(equipment, [&](const auto& item) { return item->base_id == given.equipId; });
    const auto stored = repository->selectedUserDeck();
    return std::make_shared<DeckData>(repository->selectedDeckNo(), cards,
                                      isOwned  ? given.equipId
                                      : stored ? stored->equipId
                                               : 0);
}

void Control::StartControl() {
    Dialog::Control::StartControl();
    SetupButtonEvent(true);
    for (const int32_t step : {TutorialManager::Step4, TutorialManager::Step5}) {
        if (StartLesson(step)) break;
    }
    // Another screen may have sent the player here on his way to a card's growth.
    if (repository->AddAppointmentScene("BringUp.Target")) selected_ = -1;
}

void Control::StopControl() {
    Dialog::Control::StopControl();
    SetupButtonEvent(false);
}

void Control::SetupButtonEvent(bool status) {
    if (!view_) return;
    View& view = *OwnView<View>();
    view.onClickUpdate = view.onClickSort = view.onClickFilter = view.onClickRelease = view.onClickEquip = nullptr;
    view.onClickDeckIcon = view.onLongClickDeckIcon = nullptr;
    view.onClickCollectionIcon = view.onLongClickCollectionIcon = nullptr;
    view.onClickClose = nullptr;
    view.SetEnableChangeEquip(repository->HasUserEquipData());
    if (!status) return;
    view.onClickUpdate = [this] { OnClickUpdate(); };
    view.onClickSort = [this] { OnClickSort(); };
    view.onClickFilter = [this] { OnClickFilter(); };
    view.onClickRelease = [this] { OnClickRelease(); };
    view.onClickEquip = [this] { OnClickEquip(); };
    view.onClickClose = [this] { OnClickCancel(); };
    view.onClickDeckIcon = [this](const DeckCardData& card) { OnClickDeckIcon(card); };
    view.onLongClickDeckIcon = [this](const DeckCardData& card) { ShowCharaDetail(card.CardData, false); };
    view.onClickCollectionIcon = [this](CharaIconView& icon) { OnClickCollectionIcon(icon.cardData()); };
    view.onLongClickCollectionIcon = [this](CharaIconView& icon) {
        OwnView<View>()->CollectionView()->SavePanelOffset();
        ShowCharaDetail(icon.cardData(), true);
    };
}

void Control::UpdateDeckEditView() {
    OwnView<View>()->UpdateDeck(selected_ < 0 ? nullptr : Deck().cards[static_cast<size_t>(selected_)].get());
}

void Control::UpdateCardView() {
    for (size_t slot = 0; slot < Deck().cards.size(); ++slot) {
        const CardPtr card = Deck().cards[slot];
        const auto own = card ? repository->GetCardDataByCardId(IdOf(card.get())) : nullptr;
        if (!own || !own->individual) continue;
        // The form that was chosen in the deck stays.
        Deck().SetCard(slot, *InForm(*own, card->baseId()));
    }
}

void Control::UpdateEquipment() {
    if (const auto stored = repository->selectedUserDeck()) Deck().equipId = stored->equipId;
}

// Changing the deck.

void Control::OnClickDeckIcon(const DeckCardData& tapped) {
    if (!tapped.CardData) return;
    const int32_t place = tapped.DeckIndex;
    if (selected_ < 0) {
        selected_ = place;
        UpdateDeckEditView();
        StartLesson(TutorialManager::Step6);
        return;
    }
    const int32_t selected = std::exchange(selected_, -1);
    if (selected == place) return UpdateDeckEditView();
    ChangeDeckCard(static_cast<size_t>(selected), static_cast<size_t>(place));
}

void Control::ChangeDeckCard(size_t from, size_t to) {
    PlayPut();
    const CardPtr first = Deck().cards[from], second = Deck().cards[to];
    Deck().SetCard(to, *first);
    Deck().SetCard(from, *second);
    UpdateDeckEditView();
}

void Control::OnClickCollectionIcon(const CardPtr& card) {
    if (!card || !CardCollectionView::IsPossessed(*card)) return;
    if (selected_ >= 0) return ChangeCollectionCard(card);
    const int32_t place = PlaceOf(Deck(), *card);
    place >= 0 ? DetachDeckCard(place) : SetDeckCard(card);
}

void Control::SetDeckCard(const CardPtr& card) {
    PlayPut();
    const auto free = std::ranges::find(Deck().cards, nullptr);
    if (free == Deck().cards.end() || !Own<Model>().IsAvailableCard(*card)) return;
    Deck().SetCard(static_cast<size_t>(free - Deck().cards.begin()), *card);
    UpdateDeckEditView();
}

void Control::DetachDeckCard(int32_t place) {
    PlayPut();
    Deck().EjectCard(static_cast<size_t>(place));
    UpdateDeckEditView();
}

// A card of the deck is selected, and this one comes into its place.
void Control::ChangeCollectionCard(const CardPtr& card) {
    const int32_t place = PlaceOf(Deck(), *card);
    if (place < 0 && !Own<Model>().IsAvailableCard(*card)) return PlayPut();
    const int32_t selected = std::exchange(selected_, -1);
    if (place == selected) return DetachDeckCard(place);
    if (place >= 0) return ChangeDeckCard(static_cast<size_t>(selected), static_cast<size_t>(place));
    PlayPut();
    Deck().SetCard(static_cast<size_t>(selected), *card);
    UpdateDeckEditView();
    StartLesson(TutorialManager::Step7);
}

void Control::OnClickRelease() {
    Ask("deck_edit_release_conform", Dialog::Size::Medium,
        {{Color::Red, "common_ok", &Control::ReleaseAll}, {Color::Brown, "common_cancel"}});
}

void Control::ReleaseAll() {
    for (size_t slot = 0; slot < DeckData::MAX_CARD_NUM; ++slot) Deck().EjectCard(slot);
    selected_ = -1;
}

void Control::OnClickSort() {
    Manager::AddScene("Common.CardSort", std::make_shared<CardSort::Argument>(Deck().cards, nullptr), {}, true);
}

void Control::OnClickFilter() {
    Manager::AddScene("Common.CardFilter", std::make_shared<CardFilter::Argument>(Deck().cards, nullptr), {}, true);
}

void Control::OnClickEquip() {
    isOpneEquip = true;
    Manager::AddScene("Common.EquipList",
                      std::make_shared<EquipList::Argument>(Deck().equipId, repository->user->equip_items), {}, true);
}

void Control::ShowCharaDetail(const CardPtr& card, bool isFromCollection) {
    if (!card) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    const bool isOwned = CardCollectionView::IsPossessed(*card);
    Charadetail::Options options{.card = isOwned ? card : CardData::GetMaxCard(card->Family()),
                                 .enableBringup = isOwned,
                                 .enableHowToGet = !isOwned,
                                 .isSampleChara = !isOwned,
                                 .doSwitchModeShiftRequest = isFromCollection && isOwned,
                                 .disableModeShift = scene_->prevSceneId_ == "Map.Quest.Multi.Room.Deck",
                                 .enableInfoButton = true};
    Manager::AddScene("Common.Charadetail", std::make_shared<Charadetail::Argument>(std::move(options)), {}, true);
}

// Saving and leaving. The button that calls to act is never the one that loses the player's work.

void Control::Ask(const char* message, Dialog::Size size, std::vector<Choice> choices, const char* title) {
    Dialog::Buttons buttons;
    for (const Choice& choice : choices)
        buttons.push_back({.color = choice.color, .text = TextTable::GetText(choice.text)});
    const auto closed = [self = Engine::Ref<Control>(this), choices = std::move(choices)](int32_t index) {
        if (!self) return;
        if (index >= 0 && choices.at(static_cast<size_t>(index)).action)
            (self->*choices[static_cast<size_t>(index)].action)();
        self->UpdateDeckEditView();
    };
    Manager::AddScene("Common.Dialog",
                      std::make_shared<Dialog::Argument>(TextTable::GetText(title), TextTable::GetText(message), closed,
                                                         size, std::move(buttons)),
                      {}, true);
}

// A deck without its leader can't be kept. True if the player was told.
bool Control::CheckDeckEditLeaderCard() {
    if (Deck().cards.front()) return false;
    Ask("deck_edit_alert_member_is_not_leader", Dialog::Size::Medium,
        {{Color::Brown, "deck_edit_alert_revert", &Control::Leave}, {Color::Red, "common_close"}});
    return true;
}

// A room is no place for half a party.
bool Control::AlertRoom() {
    if (!IsLacking() || !Util::SceneManagerExtension::GetStackScene("Map.Quest.Multi.Room")) return false;
    Ask("multi_room_entry_shortage_msg", Dialog::Size::Medium, {{Color::Brown, "common_close"}},
        "multi_room_entry_shortage_title");
    return true;
}

void Control::OnClickUpdate() {
    if (CheckDeckEditLeaderCard() || AlertRoom()) return;
    if (!IsLacking()) return RequestUpdateDeck();
    Ask("deck_edit_alert_member_is_rack", Dialog::Size::MediumLarge,
        {{Color::Red, "deck_edit_alert_save", &Control::RequestUpdateDeck},
         {Color::Brown, "deck_edit_alert_revert", &Control::Leave},
         {Color::Brown, "common_close"}});
}

void Control::OnClickCancel() {
    if (!CheckDeckUpdate()) return Leave();
    if (CheckDeckEditLeaderCard() || AlertRoom()) return;
    Ask("deck_edit_alert_member_is_not_saved", Dialog::Size::MediumLarge,
        {{Color::Red, "deck_edit_alert_save", &Control::RequestUpdateDeck},
         {Color::Brown, "deck_edit_alert_Interruption", &Control::Leave},
         {Color::Brown, "common_close"}});
}

// The back key loses no more than the close button does.
void Control::OnBack() {
    if (TutorialManager::IsTutorialMainComplete()) OnClickCancel();
}

bool Control::CheckDeckUpdate() const {
    const auto stored = repository->selectedUserDeck();
    if (!stored) return Deck().Length() > 0;
    if (Deck().equipId != stored->equipId) return true;  // it came with a deck that was taken over
    return !std::ranges::equal(Deck().cards, stored->cards, [](const auto& a, const auto& b) {
        return IdOf(a.get()) == IdOf(b.get()) && (!a || a->baseId() == b->baseId());
    });
}

void Control::RequestUpdateDeck() {
    if (!CheckDeckUpdate()) return LeaveSaved();
    constexpr int32_t kRecommended = 3;
    std::vector<int64_t> ids;
    std::vector<int32_t> forms;
    for (const auto& card : Deck().cards) {
        ids.push_back(IdOf(card.get()));
        forms.push_back(card ? card->baseId() : 0);
    }
    SetupButtonEvent(false);
    const auto saved = [self = Engine::Ref<Control>(this)](const auto& answer) {
        if (!self) return;
        if (answer) return self->LeaveSaved();
        self->SetupButtonEvent(true);  // the player knows why, and keeps his work
    };
    Common::Connect::UpdateDeck(repository->selectedDeckNo(), std::move(ids), Deck().equipId, std::move(forms),
                                Own<Model>().extra_deck_data ? kRecommended : 0, saved, false);
}

void Control::Leave() { Dialog::Control::OnClickClose(); }

void Control::LeaveSaved() {
    is_close_to_entry_dialog = true;
    Leave();
}

void Control::OnClosed(int32_t index) {
    // After a save the player is back where he sets out from, whatever lay in between.
    if (is_close_to_entry_dialog) CloseAllPopUp({"Map.Quest.Multi.Room.Deck", "Map.Quest.Entry"});
    Dialog::Control::OnClosed(index);
}

void Control::OnOverrideDestroy() {
    buttonClickedIndex = 0;
    Dialog::Control::OnOverrideDestroy();
    if (!TutorialManager::IsTutorialMainComplete()) StartLesson(TutorialManager::Step8);
}

void Scene::ReceiveArgument(const std::string& prevSceneId, std::shared_ptr<Argument> argument) {
    prevSceneId_ = prevSceneId;
    Own<Model>().extra_deck_data = argument->extra_deck_data;
    Own<Model>().closed = argument->callback;
    Own<Model>().UnAvailableCardIdList = argument->unAvailableCardIdList;
}

}  // namespace Ivra::Scenes::Common::DeckEdit

REGISTER_SCENE(Ivra::Scenes::Common::DeckEdit)
