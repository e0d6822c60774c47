/*
 * Drives the growth tab: Scene passes its lifecycle calls to Control, which builds the shared
 * View, wires the buttons and fills the view from the deck selected in Context. isReady_ is the
 * gate for taps: SetButtonStatus(false) closes it before the shown card changes or control is
 * given up, and the callback handed to View::SetCharacterView opens it again. selectDeckIndex
 * holds the tapped slot, which GetSelectCardData turns into a card. OnStart has to run before
 * StartControl, which uses view_ without a test.
 */
#include "scenes/growth/top/Scene.h"

#include "api/master/Card.h"
#include "api/master/Item.h"
#include "api/tutorial/TutorialDef.h"
#include "api/user/User.h"
#include "assets/sound/BgmPlayer.h"
#include "assets/sound/SePlayer.h"
#include "data/cards/CardData.h"
#include "data/cards/EquipData.h"
#include "data/context/Context.h"
#include "data/resources/ImageResourceManager.h"
#include "data/store/IDataRepository.h"
#include "data/util/SceneReserver.h"
#include "engine/object/ClassRegistry.h"
#include "framework/ui/effects/SortingControls.h"
#include "framework/ui/factory/Manager.h"
#include "scenes/cards/FilterConditionTool.h"
#include "scenes/cards/collection/Scene.h"
#include "scenes/common/tracking/EventTracking.h"
#include "scenes/common/webview_dialog/Scene.h"
#include "scenes/deck/Arguments.h"
#include "scenes/deck/view/DeckDetailView.h"
#include "scenes/detail/Argument.h"
#include "scenes/growth/Arguments.h"
#include "scenes/settings/QRCode.h"
#include "scenes/shell/Entrance.h"
#include "scenes/shell/MainMenuView.h"
#include "scenes/shell/PlayerInfo.h"
#include "scenes/stamps/Argument.h"
#include "scenes/tutorial/TutorialManager.h"

namespace Ivra::Scenes::BringUp {

using Common::DeckView;
using Map::Entrance;
using Map::MainMenuView;
using Tutorial::TutorialManager;
using Util::Context;
using SceneManager = ZLKIT::Scene::Manager;

namespace {

bool HasEquipment() {
    const auto& user = Context::data().user;
    return user && !user->equip_items.empty();
}

}  // namespace

View* View::Create() {
    if (instance) return instance;
    instance = ZLKIT::GUI::Manager::Create<View>("Prefabs/BringUp/bring_up_top", nullptr, "BringUp", "",
                                                 ZLKIT::GUI::Layer::BG);
    View& view = *instance;
    view.status->SetCardStatus(nullptr);
    view.btnQR->gameObject->SetActive(Entrance::Exists("QRCode"));
    Entrance::Mark(view.btnStamp->gameObject, {"Common.Stamp.Edit"});
    Entrance::Mark(view.btnChangeEquip->gameObject, {"Common.EquipList"});
    view.btnChangeEquip->gameObject->SetActive(HasEquipment());
    // Without map effects charaAura stays empty, which is why SetCharacterView tests it before
    // use.
    if (Context::MapEffects) view.charaAura = Battle::CharaAuraView::Create(view.charaAuraPos);
    return instance;
}

// Calls ready on both paths: at once when there is no card, otherwise from the stage's callback.
// UpdateCardinfo keeps the buttons locked until then, so a path without that call would leave the
// screen dead to taps.
void View::SetCharacterView(std::shared_ptr<Common::CardData> card, std::function<void()> ready) {
    emptyHint->SetActive(!card);
    charaAuraPos->gameObject->SetActive(card != nullptr);
    if (!card) {
        stage->Clear();
        status->SetCardStatus(nullptr);
        return ready();
    }
    // Another form of the same character keeps its status while the picture changes.
    const int32_t number = card->master()->card_no;
    // std::exchange stores the new number and returns the old one. With shownNumber_ 0 and a card
    // numbered 12, 0 == 12 fails and the status is blanked until the picture is there; a following
    // card that is also numbered 12 goes into the status at once.
    status->SetCardStatus(std::exchange(shownNumber_, number) == number ? card : nullptr);
    if (charaAura) charaAura->SetCard(*card);
    stage->Show(*card, card->modelId(), [this, card, ready] {
        status->SetCardStatus(card);
        ready();
    });
}

void View::SetEquipView(const Common::DeckData* deck) {
    Util::IDataRepository& store = Context::data();
    const auto equipment = deck && deck->equipId > 0 ? store.GetEquipItemData(deck->equipId) : nullptr;
    // Set before the return below, so that a missing deck, an equipId of 0 or less, or equipment
    // without master data hides the block left from the deck before.
    equipRoot->SetActive(equipment && equipment->master);
    if (!equipment || !equipment->master) return;
    Util::ImageResourceManager::LoadFromAB(equipment->GetEquipImagePath(), equipImage);
    Util::ImageResourceManager::LoadFromAB(equipment->GetTypeIconPath(), equipTypeIcon);
    equipEnergy->SetText(std::to_string(equipment->master->energy));
    const auto condition = store.GetAbilityData(equipment->master->condition_ability_id);
    // deck can't be null here, since equipment is looked up only when there is a deck.
    maskEquipDisable->SetActive(!deck->IsEquipAbilityActive(condition->abilityAffect()));
}

void View::deckDisp(bool isActive) {
    if (!instance) return;
    for (const auto& object : instance->invincibleList) object->SetActive(isActive);
}

void Control::OnInit() {
    SceneManager::ClearStack();
    BgmPlayer::Play(Context::data().BgmHome, 0.5f);
    MainMenuView::SetEnableMenus(false);
}

void Control::OnStart() {
    if (view_) return;
    view_ = View::Create();
    Setup();
    UpdateDeckView();
}

void Control::Setup() {
    MainMenuView::Create()->SetState(MainMenuView::State::BringUp);
    Map::PlayerInfoManager::Show(Map::PlayerInfoManager::Type::Simple);

    // Wraps a handler so that isReady_ is read at the moment of the tap, not at binding. The inner
    // lambda copies the member pointer, because bind's parameters are gone by then.
    const auto bind = [this](IVKT::Scene::UI::ButtonAnimation& button, void (Control::*handler)()) {
        button.onClick = [this, handler] {
            if (isReady_) (this->*handler)();
        };
    };
    bind(*view_->btnBringUp, &Control::OnClickBringUp);
    bind(*view_->btnDeckEdit, &Control::OnClickDeckEdit);
    bind(*view_->btnCharaList, &Control::OnClickCharList);
    bind(*view_->btnHelp, &Control::OnClickHelp);
    bind(*view_->btnQR, &Control::OnClickQR);
    view_->btnCharaImg->onClick.AddListener(this, [this] {
        if (isReady_) ShowCharaDetail(GetSelectCardData());
    });
    // These two belong to other places, which may not be open yet.
    view_->btnStamp->onClick = [this] {
        if (!isReady_) return;
        Entrance::Open("Common.Stamp.Edit", std::make_shared<Common::Stamp::Edit::Argument>(nullptr, true, true));
    };
    // Choosing passes the user's equipment along with the deck's equipId; a tap on the equipment
    // itself leaves items as nullopt.
    const auto openEquipment = [this](bool isToChoose) {
        if (!isReady_ || !Deck()) return;
        std::optional<Common::EquipList::Argument::Items> items;
        if (isToChoose) items = Context::data().user->equip_items;
        Entrance::Open("Common.EquipList", std::make_shared<Common::EquipList::Argument>(Deck()->equipId, items));
    };
    view_->btnChangeEquip->onClick = [openEquipment] { openEquipment(true); };
    view_->btnEquip->onClick.AddListener(this, [openEquipment] { openEquipment(false); });
}

// self is tested in each callback because the deck list may still report a tap or a scroll after
// this control is gone.
void Control::UpdateDeckView() {
    const Engine::Ref<Control> self = this;
    DeckView::ViewDeckList(
        view_->deckRoot,
        [self](const auto& card) {
            if (self) self->OnClickDeckIcon(card);
        },
        [self](const auto& card) {
            if (self) self->OnLongClickDeckIcon(card);
        },
        nullptr,
        [self](const auto&) {
            if (!self) return;
            // This switches the deck's scrolling off as well, so the line that switches it on must
            // follow.
            self->SetButtonStatus(false);
            DeckView::GetInstance()->SetDeckScrollEnable(true);  // it has still to glide to its page
        },
        [self] {
            if (self) self->OnDeckScrollStop();
        },
        [self](DeckView* decks) {
            if (!self) return;
            decks->updateDeckView(nullptr);
            self->view_->SetEquipView(self->Deck().get());
        },
        false);
}

void Control::StartControl() {
    View::deckDisp(true);
    // Both early returns come before UpdateCardinfo and so don't unlock the buttons.
    if (Context::data().AddAppointmentScene("BringUp.Target")) return;
    if (TutorialManager::CheckStartTutorial(IngameTutorialDef::INGAME_TUTORIAL_DECK_SELECT)) return;
    // What lay above may have changed the cards or the deck.
    if (DeckView* const decks = DeckView::GetInstance()) decks->updateDeckView(nullptr);
    view_->SetEquipView(Deck().get());
    UpdateCardinfo();
}

void Control::StopControl() { SetButtonStatus(false); }

void Control::OnOverrideDestroy() {
    // The deck list was given view_->deckRoot as its place, so it gets another parent before the
    // view's object is destroyed.
    DeckView::ReplaceParent(true);
    if (view_) Engine::SceneObject::Destroy(view_->gameObject);
    // Whoever leaves doesn't want to go on there the next time.
    Context::data().RemoveAppointmentScene("");
}

// Asked of the context anew each time instead of kept, so a newly selected deck is seen by the
// next call. It can be null.
std::shared_ptr<Common::DeckData> Control::Deck() const { return Context::data().selectedUserDeck(); }

// The tapped card, or else the leader; nothing in an empty deck.
Control::CardPtr Control::GetSelectCardData() const {
    const auto deck = Deck();
    if (!deck) return nullptr;
    if (deck->cards[selectDeckIndex]) return deck->cards[selectDeckIndex];
    // With slots {empty, A, B}, index 2 gives B above, while index 0 finds its slot empty and ends
    // up with A. selectDeckIndex itself stays 0.
    const auto first = std::ranges::find_if(deck->cards, [](const auto& card) { return card != nullptr; });
    return first == deck->cards.end() ? nullptr : *first;
}

void Control::UpdateCardinfo() {
    // The lock must come before SetCharacterView: with an empty deck ready runs inside that call,
    // and a later lock would undo it.
    SetButtonStatus(false);
    const auto ready = [self = Engine::Ref<Control>(this)] {
        if (!self) return;
        EventTracking::Wrapper::TrackWithoutTutorial(EventTracking::TrackName::DECK_EDIT_TOP);
        self->SetButtonStatus(true);
    };
    view_->SetCharacterView(GetSelectCardData(), ready);
}

// The gate, the player info, the menus and the deck list don't depend on view_ and are switched
// even when there is none.
void Control::SetButtonStatus(bool isOn) {
    isReady_ = isOn;
    Map::PlayerInfoManager::SetUIEvent(isOn);
    MainMenuView::SetEnableMenus(isOn);
    if (DeckView* const decks = DeckView::GetInstance()) decks->SetDeckScrollEnable(isOn);
    if (!view_) return;
    // This follows from the card and not from isOn. While the screen is locked the button may stay
    // enabled, and the wrapper made in Setup drops the tap.
    view_->btnBringUp->EnableButton(GetSelectCardData() != nullptr);
    view_->btnChangeEquip->gameObject->SetActive(HasEquipment());
}

void Control::OnClickBringUp() {
    if (const CardPtr card = GetSelectCardData())
        SceneManager::AddScene("BringUp.Target", std::make_shared<Target::Argument>(card));
}

void Control::OnClickDeckEdit() {
    View::deckDisp(false);
    SceneManager::AddScene("Common.DeckEdit", std::make_shared<Common::DeckEdit::Argument>(nullptr, nullptr));
}

void Control::OnClickCharList() {
    View::deckDisp(false);
    Common::CardCollection::Options options;
    options.listupCards = Common::CardFilter::FilterConditionTool::DoSelect();
    options.maskUnpossess = true;
    SceneManager::AddScene("Common.CardCollection",
                           std::make_shared<Common::CardCollection::Argument>(std::move(options)));
}

void Control::OnClickHelp() { Common::WebViewDialog::OpenHelp("help_bringup"); }

// Writes MAX_CARD_NUM numbers, with 0 for an empty slot, so a number's place tells its slot. Base
// ids 101 and 205 in the first and third slots, with the second empty, start the text as
// "plemxdeck:101,0,205".
std::string Control::DeckText(const Common::DeckData& deck) {
    std::string text = "plemxdeck:";
    for (size_t slot = 0; slot < Common::DeckData::MAX_CARD_NUM; ++slot) {
        if (slot > 0) text += ',';
        text += std::to_string(deck.cards[slot] ? deck.cards[slot]->baseId() : 0);
    }
    return text;
}

void Control::OnClickQR() {
    if (const auto deck = Deck()) Entrance::Open("QRCode", std::make_shared<QRCode::Argument>(DeckText(*deck)));
}

void Control::ShowCharaDetail(const CardPtr& card) {
    if (!card) return;
    SceneManager::AddScene("Common.Charadetail",
                           std::make_shared<Common::Charadetail::Argument>(Common::Charadetail::Options{
                               .card = card, .enableBringup = true, .enableInfoButton = true}));
}

void Control::OnClickDeckIcon(const Common::DeckCardData& tapped) {
    const auto place = static_cast<size_t>(tapped.DeckIndex);
    // A tap on the slot already selected changes nothing. An empty slot can be selected: if slot 3
    // is empty, the index becomes 3 and GetSelectCardData falls back to the first card.
    if (!isReady_ || place == selectDeckIndex) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    selectDeckIndex = place;
    UpdateCardinfo();
}

void Control::OnLongClickDeckIcon(const Common::DeckCardData& tapped) {
    if (!isReady_ || !tapped.CardData) return;
    SePlayer::Play(Sound::COMMON::SE_DECISION);
    // Just the index is stored here; the picture follows when StartControl next runs
    // UpdateCardinfo.
    selectDeckIndex = static_cast<size_t>(tapped.DeckIndex);
    ShowCharaDetail(tapped.CardData);
}

void Control::OnDeckScrollStop() {
    // The old index belonged to the deck shown before. UpdateCardinfo below also ends the lock set
    // by the scroll callback in UpdateDeckView.
    selectDeckIndex = 0;
    view_->SetEquipView(Deck().get());
    UpdateCardinfo();
}

void Control::OnClickHome() { IVKT::Scene::SceneBase::ChangeSceneTransition("Connection", {}, nullptr, {}, true); }

void Scene::OnStartControl() {
    // Going back is enabled just while this scene has control.
    enableBack = true;
    control_->StartControl();
}

void Scene::OnStopControl() {
    enableBack = false;
    control_->StopControl();
}

}  // namespace Ivra::Scenes::BringUp

REGISTER_COMPONENT(Ivra::Scenes::BringUp::View)
VIEW_TEMPLATE("Prefabs/BringUp/bring_up_top", Ivra::Scenes::BringUp::View)
